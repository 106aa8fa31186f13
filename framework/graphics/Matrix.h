#pragma once

#include <array>
#include <cmath>
#include <span>

#include "framework/core/Exception.h"
#include "framework/core/FastMath.h"

namespace pelta {

// A transform of the plane. `a * b` applies a first; the Post operations act after what the matrix does
// already, the Pre operations before it. Angles are in degrees and turn from the right to the bottom of the
// screen.
class Matrix {
public:
    static Matrix Translate(float x, float y) { return Matrix(1, 0, 0, 1, Number(x), Number(y)); }
    // Scales about a point that stays where it is.
    static Matrix Scale(float x, float y, float px = 0, float py = 0) {
        return About(Matrix(Number(x), 0, 0, Number(y), 0, 0), px, py);
    }
    static Matrix Rotate(float angle, float px = 0, float py = 0) {
        float cos = FastMath::Cos(Number(angle)), sin = FastMath::Sin(angle);
        return About(Matrix(cos, sin, -sin, cos, 0, 0), px, py);
    }

    Matrix() = default;
    // Three rows, for points as row vectors. The third column stays 0, 0, 1.
    Matrix(const std::array<float, 9>& rows) : Matrix(rows[0], rows[1], rows[3], rows[4], rows[6], rows[7]) {}

    void Reset() { *this = Matrix(); }
    bool IsIdentity() const { return *this == Matrix(); }
    bool operator==(const Matrix&) const = default;

    friend Matrix operator*(const Matrix& a, const Matrix& b) {
        return Matrix(a.xx_ * b.xx_ + a.xy_ * b.yx_, a.xx_ * b.xy_ + a.xy_ * b.yy_,
                      a.yx_ * b.xx_ + a.yy_ * b.yx_, a.yx_ * b.xy_ + a.yy_ * b.yy_,
                      a.x_ * b.xx_ + a.y_ * b.yx_ + b.x_, a.x_ * b.xy_ + a.y_ * b.yy_ + b.y_);
    }
    Matrix& PostConcat(const Matrix& transform) { return *this = *this * transform; }
    Matrix& PreConcat(const Matrix& transform) { return *this = transform * *this; }
    Matrix& PostTranslate(float x, float y) { return PostConcat(Translate(x, y)); }
    Matrix& PreTranslate(float x, float y) { return PreConcat(Translate(x, y)); }
    Matrix& PostScale(float x, float y, float px = 0, float py = 0) {
        return PostConcat(Scale(x, y, px, py));
    }
    Matrix& PreScale(float x, float y, float px = 0, float py = 0) { return PreConcat(Scale(x, y, px, py)); }
    Matrix& PostRotate(float angle, float px = 0, float py = 0) { return PostConcat(Rotate(angle, px, py)); }
    Matrix& PreRotate(float angle, float px = 0, float py = 0) { return PreConcat(Rotate(angle, px, py)); }

    void MapPoints(float& x, float& y) const {
        MapDistance(x, y);
        x += x_;
        y += y_;
    }
    // Points as pairs of x and y, in place or from one list into another.
    void MapPoints(std::span<float> points) const { MapPoints(points, points); }
    void MapPoints(std::span<const float> from, std::span<float> to) const {
        if (from.size() % 2 != 0 || to.size() < from.size()) {
            throw ArgumentException(u"Points are pairs, and need as much room.");
        }
        for (size_t i = 0; i < from.size(); i += 2) {
            float x = from[i], y = from[i + 1];
            MapPoints(x, y);
            to[i] = x;
            to[i + 1] = y;
        }
    }
    // Maps a distance, without the translation.
    void MapDistance(float& x, float& y) const {
        float from = x;
        x = from * xx_ + y * yx_;
        y = from * xy_ + y * yy_;
    }
    void SetValues(const std::array<float, 9>& rows) { *this = rows; }
    std::array<float, 9> GetValues() const { return {xx_, xy_, 0, yx_, yy_, 0, x_, y_, 1}; }

private:
    Matrix(float xx, float xy, float yx, float yy, float x, float y)
        : xx_(xx), xy_(xy), yx_(yx), yy_(yy), x_(x), y_(y) {}

    static Matrix About(const Matrix& transform, float px, float py) {
        return px == 0 && py == 0 ? transform
                                  : Matrix(1, 0, 0, 1, -px, -py) * transform * Matrix(1, 0, 0, 1, px, py);
    }
    static float Number(float value) {
        return std::isnan(value) ? throw ArgumentException(u"NaN in a transform") : value;
    }

    // How much of x and of y goes into x' and y', and what is added.
    float xx_ = 1, xy_ = 0, yx_ = 0, yy_ = 1, x_ = 0, y_ = 0;
};

} // namespace pelta
