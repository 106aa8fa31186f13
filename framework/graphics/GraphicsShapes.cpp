/*
 * Turns lines, rectangles, arcs, rounded rectangles, triangles and free polygons into corners and
 * indices for DrawTriangles. A plain shape opens a RenderMatrix at its first point, makes its
 * corners with Corner and ends in DrawShape, which takes the current colour. The arcs share
 * ForSegments, and the filled ones gather their corners in a Fan. The overloads with a colour run
 * the plain ones inside InColor. DrawArc and DrawPolygons keep their corners in static vectors
 * between calls, so two calls of the same one must not overlap.
 */
#include "framework/core/FastMath.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Profiler.h"
#include "framework/graphics/Stage.h"
#include "platform/engine/Mesh.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// Calls `segment(from, to)` for the parts that an arc is drawn in. They end on a grid of angles, so that
// neighbouring arcs meet.
template <class F> void ForSegments(float startAngle, float arcAngle, float step, F segment) {
    arcAngle = std::clamp(arcAngle, -360.0f, 360.0f);
    // fmod keeps the sign, so a start of -90 becomes -90 here and 270 after the next line.
    float angle = std::fmod(startAngle, 360.0f);
    angle += angle < 0 ? 360 : 0;
    // A negative arc is turned round to run upwards: a start of 90 with an arc of -30 becomes 60
    // to 90. Callers thus get `from` below `to` in either direction.
    if (arcAngle < 0) {
        angle += arcAngle;
        arcAngle = -arcAngle;
    }
    const float end = angle + arcAngle;
    float next = step * (std::trunc((angle + step) / step) + 1);
    next += next < angle ? step : 0;
    while (angle < end) {
        // The last part is cut off at the end of the arc. An arc of 0 never enters the loop, so
        // callers have to cope with no segment at all.
        float to = std::min(next, end);
        segment(angle, to);
        angle = to;
        next = to + step;
    }
}

// Triangles around the first corner.
class Fan {
public:
    // There is room for `Most` corners and the count isn't checked here, so a caller has to keep
    // below that with its steps of 8 degrees.
    void Add(const platform::Vertex& corner) { corners_[count_++] = corner; }
    // `rim` gives the corner at an angle.
    template <class F> void AddArc(float startAngle, float arcAngle, F rim) {
        bool first = true;
        ForSegments(startAngle, arcAngle, 8, [&](float from, float to) {
            // Neighbouring segments share a corner. The first segment adds both of its ends, the
            // later ones add just the far end.
            if (std::exchange(first, false)) {
                Add(rim(from));
            }
            Add(rim(to));
        });
    }
    // The span looks into this object, so the Fan has to live until the draw call has returned.
    std::span<platform::Vertex> Corners() { return {corners_.data(), count_}; }
    std::span<const uint32_t> Indices() const {
        // Each corner after the second adds a triangle: 5 corners give 9 indices, 0 1 2, 0 2 3 and
        // 0 3 4. With fewer than three corners the list is empty, which also keeps `count_ - 2`
        // from wrapping.
        return std::span(AllIndices).first(count_ < 3 ? 0 : (count_ - 2) * 3);
    }

private:
    // A full ellipse has 45 segments, and up to two more where it begins and ends.
    static constexpr uint32_t Most = 64;
    static constexpr auto AllIndices = [] {
        std::array<uint32_t, (Most - 2) * 3> indices{};
        for (uint32_t i = 0; i < Most - 2; i++) {
            // The first index of each triangle stays 0, the shared corner. For i = 2 the triangle
            // is 0, 3, 4.
            indices[i * 3 + 1] = i + 1;
            indices[i * 3 + 2] = i + 2;
        }
        return indices;
    }();

    std::array<platform::Vertex, Most> corners_;
    size_t count_ = 0;
};

} // namespace

void Graphics::DrawShape(StringView name, std::span<platform::Vertex> corners,
                         std::span<const uint32_t> indices) {
    platform::Color color = ArgbToColor(color_);
    // A single colour stands for all corners, as it does in DrawPolygons when there is no colour
    // for each vertex.
    DrawTriangles({.Name = name}, corners, indices, {&color, 1});
}

void Graphics::FillRect(float x, float y, float width, float height) {
    RenderMatrix place(*this, x, y);
    // The corners go round the rim from the upper left. The other users of QuadIndices list theirs
    // round the rim too, since the indices count on neighbours following each other.
    std::array corners{Corner(x, y), Corner(x + width, y), Corner(x + width, y + height),
                       Corner(x, y + height)};
    DrawShape(u"* FillRect", corners, QuadIndices);
}

void Graphics::ClearRect(float x, float y, float width, float height) {
    // This paints over the area in the stage's background colour; it is an ordinary fill.
    FillRect(x, y, width, height, Stage::GetBackground());
}

void Graphics::DrawRect(float x, float y, float width, float height) {
    RenderMatrix place(*this, x, y);
    // The frame is one unit thick and reaches one unit past the width and height. At 0, 0 with a
    // size of 10 by 5 the outer edge ends at 11, 6 and the inner one runs from 1, 1 to 10, 5.
    float right = x + width + 1, bottom = y + height + 1;
    std::array corners{Corner(x, y),
                       Corner(right, y),
                       Corner(right, bottom),
                       Corner(x, bottom),
                       Corner(x + 1, y + 1),
                       Corner(right - 1, y + 1),
                       Corner(right - 1, bottom - 1),
                       Corner(x + 1, bottom - 1)};
    // Corners 0 to 3 are the outer edge and 4 to 7 the inner one. Each side is two triangles
    // between them, so the middle stays open.
    DrawShape(u"* DrawRect", corners, std::array<uint32_t, 24>{0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5,
                                                               2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7});
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth) {
    float dx = x2 - x1, dy = y2 - y1;
    // A thin straight line is a rectangle that takes in its last pixel: from 2, 3 to 6, 3 it is 5
    // wide and 1 high. A line of no length gets one pixel here, while other widths draw nothing
    // for it.
    if (lineWidth == 1 && (dx == 0 || dy == 0)) {
        FillRect(x1, y1, dx + 1, dy + 1);
        return;
    }
    float length = std::hypot(dx, dy);
    if (length == 0) {
        return;
    }
    RenderMatrix place(*this, x1, y1);
    // An odd width has its middle pixel on the line's right.
    float nx = dy / length, ny = -dx / length, half = std::trunc(lineWidth * 0.5f), rest = lineWidth - half;
    std::array corners{
        Corner(x1 - nx * half, y1 - ny * half), Corner(x1 + dx - nx * half, y1 + dy - ny * half),
        Corner(x1 + dx + nx * rest, y1 + dy + ny * rest), Corner(x1 + nx * rest, y1 + ny * rest)};
    DrawShape(u"* DrawLine", corners, QuadIndices);
}

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                       float lineWidth) {
    RenderMatrix place(*this, x, y);
    float rx = width * 0.5f, ry = height * 0.5f;
    lineWidth = lineWidth == 0 ? 1 : lineWidth; // the thinnest
    // The inset shortens both radii: 0 gives the outer edge, lineWidth the inner one. The sine is
    // subtracted because y grows downwards, so angles run anticlockwise from the right.
    auto rim = [&](float angle, float inset) {
        return Corner(x + rx + (rx - inset) * FastMath::Cos(angle),
                      y + ry - (ry - inset) * FastMath::Sin(angle));
    };
    // Larger arcs get finer steps. A circle of 100 by 100 gives (400 / 50 + 1) * 8 + 8 = 80 parts,
    // so 4.5 degrees each; the limits allow 16 to 2048 parts.
    float step = 360 / std::clamp(std::trunc(((width + height) * 2 / 50 + 1) * 8 + 8), 16.0f, 2048.0f);
    // The corners are kept, so that the next frame takes no memory. A large arc has hundreds of segments:
    // they are one draw.
    static std::vector<platform::Vertex> corners;
    static std::vector<uint32_t> indices;
    corners.clear();
    indices.clear();
    ForSegments(startAngle, arcAngle, step, [&](float from, float to) {
        // Each segment brings four corners of its own, so its indices start at the number of
        // corners before it.
        uint32_t first = uint32_t(corners.size());
        for (const platform::Vertex& corner :
             {rim(from, lineWidth), rim(from, 0), rim(to, 0), rim(to, lineWidth)}) {
            corners.push_back(corner);
        }
        for (uint32_t index : QuadIndices) {
            indices.push_back(first + index);
        }
    });
    if (!indices.empty()) {
        DrawShape(u"* DrawArc", corners, indices);
    }
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle) {
    RenderMatrix place(*this, x, y);
    float rx = width * 0.5f, ry = height * 0.5f;
    Fan fan;
    // The centre has to come first, as it is the corner that the Fan's triangles share.
    fan.Add(Corner(x + rx, y + ry));
    fan.AddArc(startAngle, arcAngle, [&](float angle) {
        return Corner(x + rx + rx * FastMath::Cos(angle), y + ry - ry * FastMath::Sin(angle));
    });
    if (!fan.Indices().empty()) {
        DrawShape(u"* FillArc", fan.Corners(), fan.Indices());
    }
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float r) {
    RenderMatrix place(*this, x, y);
    // At most half of the shorter side: 20 by 10 with a radius of 8 gets 5. The inner max keeps
    // the upper limit from falling below 0, which std::clamp doesn't allow.
    r = std::clamp(r, 0.0f, std::max(0.0f, std::min(width, height) / 2));
    const float left = x + r, top = y + r, right = x + width - r, bottom = y + height - r;
    Fan fan;
    fan.Add(Corner(x + width / 2, y + height / 2));
    // The quarters follow each other anticlockwise. The straight sides need no corners of their
    // own, as they appear between the end of one arc and the start of the next.
    for (auto [cx, cy, angle] : {std::tuple(right, top, 0.0f), std::tuple(left, top, 90.0f),
                                 std::tuple(left, bottom, 180.0f), std::tuple(right, bottom, 270.0f)}) {
        fan.AddArc(angle, 90,
                   [&](float at) { return Corner(cx + r * FastMath::Cos(at), cy - r * FastMath::Sin(at)); });
    }
    // The last quarter ends at the lower end of the right side. This repeats the very first corner
    // of the rim, without which the right side would stay open.
    fan.Add(Corner(x + width, top));
    DrawShape(u"* FillArc", fan.Corners(), fan.Indices());
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3) {
    // Copies go to RenderMatrix, and the corners are offsets from x1, y1 added to them. The
    // triangle thus keeps its form if x and y are changed there.
    float x = x1, y = y1;
    RenderMatrix place(*this, x, y);
    std::array corners{Corner(x, y), Corner(x2 - x1 + x, y2 - y1 + y), Corner(x3 - x1 + x, y3 - y1 + y)};
    DrawShape(u"* FillTriangle", corners, std::array<uint32_t, 3>{0, 1, 2});
}

void Graphics::FillRect(float x, float y, float width, float height, int32_t color) {
    InColor(color, [&] { FillRect(x, y, width, height); });
}
void Graphics::DrawRect(float x, float y, float width, float height, int32_t color) {
    InColor(color, [&] { DrawRect(x, y, width, height); });
}
void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int32_t color) {
    InColor(color, [&] { DrawLine(x1, y1, x2, y2, lineWidth); });
}
void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                       int32_t color) {
    InColor(color, [&] { FillArc(x, y, width, height, startAngle, arcAngle); });
}
void Graphics::FillRoundRect(float x, float y, float width, float height, float r, int32_t color) {
    InColor(color, [&] { FillRoundRect(x, y, width, height, r); });
}
void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int32_t color) {
    InColor(color, [&] { FillTriangle(x1, y1, x2, y2, x3, y3); });
}

void Graphics::DrawPolygons(const std::shared_ptr<Image>& image, std::span<const PolygonVertex> vertices,
                            std::span<const int32_t> colors, std::span<const uint32_t> indices,
                            std::optional<Position<float>> pivot) {
    // The pivot below reads the first vertex, so there has to be one.
    if (vertices.empty() || indices.empty()) {
        return;
    }
    Profiler::Sample sample(u"DrawPolygons");
    if (!pivot) {
        pivot = {vertices[0].x, vertices[0].y};
        for (const PolygonVertex& vertex : vertices) {
            *pivot = {std::min(pivot->x, vertex.x), std::min(pivot->y, vertex.y)};
        }
    }
    float x = pivot->x, y = pivot->y;
    RenderMatrix place(*this, x, y);
    Picture picture = image ? PictureOf(*image) : Picture();
    // An image without a texture draws nothing, whereas no image at all means plain coloured
    // triangles.
    if (image && !picture.Texture) {
        return;
    }
    // The corners are kept, so that the next frame takes no memory.
    static std::vector<platform::Vertex> corners;
    static std::vector<platform::Color> tints;
    corners.clear();
    tints.clear();
    for (const PolygonVertex& vertex : vertices) {
        corners.push_back(Corner(vertex.x - pivot->x + x, vertex.y - pivot->y + y));
        corners.back().z = vertex.z;
        if (picture.Texture) {
            // u and v count pixels within the picture, which may be a part of a larger texture: u
            // = 10 in an area that starts at 100 of 400 gives 0.275. v is flipped, as it counts
            // from the bottom in the texture.
            corners.back().u = (vertex.u + picture.Area.X) / float(picture.Texture->Width());
            corners.back().v = 1 - (vertex.v + picture.Area.Y) / float(picture.Texture->Height());
        }
    }
    for (int32_t color : colors) {
        tints.push_back(ArgbToColor(color));
    }
    // The colours count if there is one for each vertex. Otherwise one tint serves them all: the
    // default one for an image, the current colour without an image.
    if (tints.size() != corners.size()) {
        tints.assign(1, image ? platform::Color() : ArgbToColor(color_));
    }
    DrawTriangles(picture, corners, indices, tints);
}

} // namespace pelta
