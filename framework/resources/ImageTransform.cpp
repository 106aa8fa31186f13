#include "framework/resources/ImageTransform.h"

#include "framework/core/FastMath.h"

namespace pelta {

std::array<int32_t, 6> ImageTransform::GetTransform() const {
    float sin = FastMath::Sin(rotate), cos = FastMath::Cos(rotate);
    float pointX = scaleX * float(imageTransX + localX), pointY = scaleY * float(imageTransY + localY);
    auto fixed = [](float value) { return ToInt(value * 4096); };
    return {fixed(cos * scaleX * imageScaleX),
            fixed(-sin * scaleY * imageScaleY),
            fixed(cos * pointX - sin * pointY + float(x)),
            fixed(sin * scaleX * imageScaleX),
            fixed(cos * scaleY * imageScaleY),
            fixed(sin * pointX + cos * pointY + float(y))};
}

std::array<int32_t, 2> ImageTransform::GetPoint() const {
    std::array<int32_t, 6> matrix = GetTransform();
    return {matrix[2] / 4096, matrix[5] / 4096};
}

} // namespace pelta
