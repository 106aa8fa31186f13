/*
 * Holds trigonometry in degrees, the vector's normalising and stored form, and the 4 x 4
 * transform. Translate, Scale and Rotate each build a small matrix and multiply it onto the right
 * of the current one, so their order decides the result. They refuse infinite arguments before the
 * matrix is touched. LookAt discards what was there and starts afresh, and the TransVector methods
 * apply the result to points.
 */
#include "framework/core/Transform.h"

#include "framework/core/FastMath.h"
#include "framework/core/JMath.h"
#include "framework/core/Point.h"

namespace pelta {

// An operation has no answer for the number.
class ArithmeticException : public Exception {
public:
    using Exception::Exception;
};

float FastMath::Sqrt(float x) {
    return std::sqrt(x);
}
float FastMath::Sin(float degrees) {
    return float(std::sin(JMath::ToRadians(degrees)));
}
float FastMath::Cos(float degrees) {
    return float(std::cos(JMath::ToRadians(degrees)));
}
float FastMath::Tan(float degrees) {
    // NaN and infinity have no tangent and give 0 here, whereas Sin and Cos pass them on to the
    // library.
    return std::isfinite(degrees) ? float(std::tan(JMath::ToRadians(degrees))) : 0;
}

float FastMath::Asin(float x) {
    // NaN compares false with both bounds, so the range test below wouldn't catch it.
    if (std::isnan(x)) {
        throw ArgumentException();
    }
    if (x < -1 || x > 1) {
        throw ArithmeticException(Text(u"asin OutOfRange:", JString::ValueOf(x), u" / [-1, 1]"));
    }
    return float(JMath::ToDegrees(std::asin(double(x))));
}

float FastMath::Acos(float x) {
    return float(JMath::ToDegrees(std::acos(double(x))));
}
float FastMath::Atan(float x) {
    return float(JMath::ToDegrees(std::atan(double(x))));
}

float FastMath::Atan2(float a, float b) {
    // The first argument goes in as x and the second as y, the reverse of std::atan2. Below the
    // axis half a turn is added: (1, -1) gives -45 + 180 = 135, and (-1, -1) gives -135 + 180 =
    // 45.
    double degrees = JMath::ToDegrees(std::atan2(double(b), double(a)));
    return float(b < 0 ? degrees + 180 : degrees);
}

int32_t FastMath::FloatToInnerInt(float value) {
    // The result is fixed point with 12 fraction bits: 1.5 becomes 6144. NaN passes both tests and
    // becomes 0 in ToInt, and exactly 2^31 passes too and is held at the largest int32_t.
    if (std::isinf(value) || std::abs(double(value) * 4096) > 2147483648.0) {
        throw ArgumentException();
    }
    return ToInt(value * 4096);
}

void Vector3D::Normalize() {
    if (X == 0 && Y == 0 && Z == 0) {
        throw ArithmeticException();
    }
    // A vector whose square is too small to hold stays as it is.
    if (float square = Dot(*this); square != 0) {
        *this = *this / std::sqrt(square);
    }
}

void Vector3D::Serialize(OutputStream& stream) const {
    // Deserialize reads in this same order, so the two must change together.
    for (float value : {X, Y, Z}) {
        WriteField(stream, value);
    }
}

void Vector3D::Deserialize(InputStream& stream) {
    for (float* value : {&X, &Y, &Z}) {
        ReadField(stream, *value);
    }
}

// The vector's Z is handed over second and its Y third.
template <class T>
BasicPoint<T>::BasicPoint(const Vector3D& vector) requires std::is_floating_point_v<T>
    : BasicPoint(vector.X, vector.Z, vector.Y) {}
// The constructor's body is in a source file, so the float version has to be instantiated here for
// other files to link to it.
template BasicPoint<float>::BasicPoint(const Vector3D& vector);

namespace {

void CheckFinite(float x, float y, float z) {
    if (std::isinf(x) || std::isinf(y) || std::isinf(z)) {
        throw ArgumentException();
    }
}

} // namespace

void Transform::Multiply(const Transform& transform) {
    // The product is gathered apart, because each row's old values are needed for all four
    // columns, and `transform` may be this very object.
    std::array<float, 16> out{};
    for (size_t row = 0; row < 4; row++) {
        for (size_t column = 0; column < 4; column++) {
            for (size_t i = 0; i < 4; i++) {
                out[row * 4 + column] += mtx_[row * 4 + i] * transform.mtx_[i * 4 + column];
            }
        }
    }
    mtx_ = out;
}

void Transform::Translate(float x, float y, float z) {
    CheckFinite(x, y, z);
    // The offsets sit in the fourth column, at indices 3, 7 and 11, where TransVector adds them.
    Multiply(Transform({1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, z, 0, 0, 0, 1}));
}

void Transform::Scale(float x, float y, float z) {
    CheckFinite(x, y, z);
    Multiply(Transform({x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}));
}

void Transform::Rotate(Vector3D axis, float degrees) {
    CheckFinite(axis.X, axis.Y, axis.Z);
    CheckFinite(degrees, 0, 0);
    if (axis == Vector3D() && degrees != 0) {
        throw ArgumentException();
    }
    // The formula below holds only for an axis of length 1. For the z axis and 90 degrees, s = 1,
    // c = 0 and d = 1, so (1, 0, 0) turns to (0, 1, 0), apart from rounding.
    axis.Normalize();
    float s = FastMath::Sin(degrees), c = FastMath::Cos(degrees), d = 1 - c, x = axis.X, y = axis.Y,
          z = axis.Z;
    Multiply(Transform({x * x * d + c, x * y * d - s * z, x * z * d + s * y, 0, x * y * d + s * z,
                        y * y * d + c, y * z * d - s * x, 0, x * z * d - s * y, y * z * d + s * x,
                        z * z * d + c, 0, 0, 0, 0, 1}));
}

void Transform::Transpose() {
    for (size_t row = 0; row < 4; row++) {
        // Starts right of the diagonal so that each pair is swapped once; a full loop would swap
        // everything back.
        for (size_t column = row + 1; column < 4; column++) {
            std::swap(mtx_[row * 4 + column], mtx_[column * 4 + row]);
        }
    }
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up) {
    Vector3D forward = look - position;
    // Throws if the position and the point looked at are the same, or below if `up` is zero; the
    // matrix is unchanged then.
    forward.Normalize();
    up.Normalize();
    Vector3D side = forward.Cross(up), down = side.Cross(forward) * -1;
    // With the axes as rows, a transformed point holds its components along side, down and
    // forward.
    mtx_ = {side.X,    side.Y,    side.Z,    0, down.X, down.Y, down.Z, 0,
            forward.X, forward.Y, forward.Z, 0, 0,      0,      0,      1};
    // Multiplied on last, so it acts first: the position moves to the origin before the axes are
    // applied.
    Translate(-position.X, -position.Y, -position.Z);
}

Vector3D Transform::TransVector(const Vector3D& v) const {
    // `i` is where a row begins. The point counts as having a fourth component of 1, so
    // translation applies, and the matrix's last row isn't used.
    auto row = [&](size_t i) { return mtx_[i] * v.X + mtx_[i + 1] * v.Y + mtx_[i + 2] * v.Z + mtx_[i + 3]; };
    return {row(0), row(4), row(8)};
}

void Transform::TransVectorXY(float& x, float& y) const {
    // Both results are worked out before x is overwritten, since each depends on both old values.
    const Vector3D moved = TransVector({x, y, 0});
    x = moved.X;
    y = moved.Y;
}

void Transform::TransVectorXZ(float& x, float& z) const {
    const Vector3D moved = TransVector({x, 0, z});
    x = moved.X;
    z = moved.Z;
}

} // namespace pelta
