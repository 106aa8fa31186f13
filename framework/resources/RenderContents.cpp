#include "framework/resources/RenderContents.h"

#include "framework/core/ClassName.h"
#include "framework/graphics/AtPoint.h"
#include "framework/resources/Seb.h"

namespace pelta {

RenderContents::RenderContents(std::shared_ptr<pelta::Seb> seb, int32_t frame, int32_t blendMode,
                               int32_t blendColor)
    : RenderContents(std::move(seb), frame, nullptr, blendMode, blendColor) {}

RenderContents::RenderContents(std::shared_ptr<pelta::Seb> seb, int32_t frame, Method method,
                               int32_t blendMode, int32_t blendColor)
    : Seb(std::move(seb)), Frame(frame), RenderMethod(std::move(method)),
      Rectangle(Deref(Seb).GetBRect(frame)), BlendMode(blendMode), BlendColor(blendColor) {}

RenderContents::RenderContents(Method method, const Rect& rectangle, int32_t blendMode, int32_t blendColor)
    : RenderMethod(std::move(method)), Rectangle(rectangle), BlendMode(blendMode), BlendColor(blendColor) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
    if (BlendMode != Graphics::BLEND_NONE) {
        g.PushBlendMode(BlendMode, BlendColor);
    }
    if (Seb) {
        Seb->Draw(g, x, y, Frame);
    }
    if (RenderMethod) {
        AtPoint place(g, x, y);
        RenderMethod(g, {x + float(Rectangle.X), y + float(Rectangle.Y), float(Rectangle.Width),
                         float(Rectangle.Height)});
    }
    if (BlendMode != Graphics::BLEND_NONE) {
        g.PopBlendMode();
    }
}

String RenderContents::ToString() const {
    return Seb ? Seb->GetName() : ClassName(*this);
}

} // namespace pelta
