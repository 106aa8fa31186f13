/*
 * Draws images as textured quads and triangles. Whole images, parts and scaled parts go through
 * DrawImagePart, which culls, cuts to the image clip and flips, then chooses by the image's piece
 * map between DrawBlocks, DrawPieces and DrawBitmap. Blocks are split into pieces, and each piece
 * ends in DrawBitmap, which gets its texture from PictureOf and then draws the texts and balloons
 * recorded for the image. Arcs and repeats build their own polygons instead. The flip mode, image
 * clip and expansion are shared state, so they must be set before the draw call they are meant
 * for.
 */
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/FastMath.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Profiler.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/graphics/StateStack.h"
#include "framework/resources/Image.h"
#include "framework/resources/ImageAtlas.h"
#include "framework/resources/PieceMap.h"
#include "framework/text/Balloon.h"
#include "platform/engine/Mesh.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// Edges that merely touch count as overlapping, so 0 to 10 and 10 to 20 are not culled from each
// other.
bool Overlap(const RectF& a, const RectF& b) {
    return a.Left() <= b.Right() && b.Left() <= a.Right() && a.Top() <= b.Bottom() && b.Top() <= a.Bottom();
}

// Pixels of the piece map for each pixel that the picture is drawn with.
std::pair<float, float> PieceScale(const Image& image, const PieceMap& map) {
    // Four columns of 128 pixels with a standard width of 256 give 2. Without a standard size the
    // scale is 1.
    auto scale = [](int32_t pixels, float standard) { return standard > 0 ? float(pixels) / standard : 1; };
    return {scale(map.Columns() * map.BlockWidth(), image.StandardWidth()),
            scale(map.Rows() * map.BlockHeight(), image.StandardHeight())};
}

// The sprites of an optimised animation are drawn whole.
void WarnOfClip() {
    static bool warned = false;
    // PRINT is tested first, so the one warning isn't used up while printing is off.
    if (Config::PRINT && !std::exchange(warned, true)) {
        PeltaPlugin::ShowToast(u"sebを使って最適化した画像に ImageClip は使えません。", 0);
    }
}

bool OnPixel(const platform::Vertex& corner) {
    return corner.x == std::trunc(corner.x) && corner.y == std::trunc(corner.y);
}

// Taken between transformed corners, this is the drawn length of an edge even when the picture is
// rotated.
float Distance(const platform::Vertex& a, const platform::Vertex& b) {
    return std::hypot(b.x - a.x, b.y - a.y);
}

// The part of a texture from one edge of a picture to the other, without the neighbours in the texture.
// Smoothing mixes pixels up to half a pixel beyond the point that it is asked for. Only a picture that isn't
// enlarged and lies on whole pixels is asked for nothing nearer to its edge than that.
std::pair<float, float> Inside(float first, float last, float drawnLength, bool onPixel,
                               platform::TextureFilter filter) {
    constexpr float Enlarged = 1.001f;
    if (filter == platform::TextureFilter::Point || (onPixel && drawnLength <= (last - first) * Enlarged)) {
        // A sliver is enough here: 0 to 64 becomes 0.005 to 63.99, so rounding can't reach the
        // next pixel.
        return {first + 0.005f, last - 0.01f};
    }
    // An enlarged part from 10 to 74 is read from 10.5 to 73.5. The limit of half the length keeps
    // the two ends from crossing in parts narrower than a pixel: 0.6 wide gives an inset of 0.3,
    // and both ends meet in the middle.
    const float inset = std::min(0.5f, (last - first) / 2);
    return {first + inset, last - inset};
}

} // namespace

// The texture that holds the image, and where in it.
Graphics::Picture Graphics::PictureOf(Image& image) {
    image.CheckUse();
    image.MarkUsed();
    if ((keptBy_ || offscreen_) && !image.IsDisposed()) {
        GetMeshManager().Keep(image);
    }
    const StringView name = image.GetName().empty() ? StringView(u"unknown") : image.GetName();
    const std::shared_ptr<AtlasRegion>& region = image.AtlasRegion();
    // For an image in an atlas, the texture is that of the atlas and the area is offset within it.
    // Otherwise the area starts at 0 and spans the image, so callers can add Area.X and Area.Y in
    // both cases.
    if (region && region->IsValid() && region->Atlas) {
        RectF area(float(region->X), float(region->Y), float(region->Width), float(region->Height));
        return {region->Atlas->GetImage()->GetImage(), image.GetAlphaType(), image.GetRenderQueue(), area,
                name};
    }
    RectF area(0, 0, float(image.GetWidth()), float(image.GetHeight()));
    return {image.GetImage(), image.GetAlphaType(), image.GetRenderQueue(), area, name};
}

void Graphics::DrawImage(const std::shared_ptr<Image>& image, float x, float y) {
    if (!image) {
        Log::Info(u"[drawImage] image=null");
        return;
    }
    image->CheckUse();
    const PieceMap* map = image->GetOptimize();
    // The standard size wins if there is one; otherwise the size comes from the piece map's grid,
    // or from the image itself if it has no map.
    auto size = [](float standard, int32_t own) { return standard > 0 ? standard : float(own); };
    float width = size(image->StandardWidth(), map ? map->Columns() * map->BlockWidth() : image->GetWidth());
    float height = size(image->StandardHeight(), map ? map->Rows() * map->BlockHeight() : image->GetHeight());
    // A whole picture with a piece map can span many blocks, which DrawPieces doesn't handle in
    // one call, hence allBlocks.
    DrawImagePart(*image, RectF(x, y, width, height), RectF(0, 0, width, height), map != nullptr);
}

void Graphics::DrawImage(const std::shared_ptr<Image>& image, float dx, float dy, int32_t sx, int32_t sy,
                         int32_t width, int32_t height) {
    DrawScaledImage(image, dx, dy, float(width), float(height), sx, sy, width, height);
}

void Graphics::DrawScaledImage(const std::shared_ptr<Image>& image, float dx, float dy, float width,
                               float height, int32_t sx, int32_t sy, int32_t swidth, int32_t sheight) {
    if (!image) {
        Log::Info(u"[drawImage] image=null");
        return;
    }
    // allBlocks keeps its default here, so for an image with a piece map the source has to fit
    // what DrawPieces expects.
    DrawImagePart(*image, RectF(dx, dy, width, height),
                  RectF(float(sx), float(sy), float(swidth), float(sheight)));
}

// Cuts the picture to the image clip; what is cut off on the left of a mirrored picture lies on its right.
bool Graphics::ClipImage(RectF& to, RectF& from) const {
    auto cut = [](float& at, float& length, float& source, float& sourceLength, float clip, float clipLength,
                  bool mirrored) {
        // A clip that is NaN on one axis leaves that axis uncut.
        if (std::isnan(clip) || std::isnan(clipLength)) {
            return true;
        }
        float first = std::max(at, clip), last = std::min(at + length, clip + clipLength),
              scale = sourceLength / length;
        // Cut lengths are converted to source pixels. A picture 100 wide at 0, with a source of 0
        // to 50 and a clip of 20 to 100, has a scale of 0.5 and loses 10 in front: the source
        // becomes 10 to 50, or 0 to 40 when mirrored.
        float before = (first - at) * scale, after = (at + length - last) * scale;
        source += mirrored ? after : before;
        sourceLength -= before + after;
        at = first;
        length = last - first;
        // False means that nothing is left to draw. The rectangles have been changed by then and
        // must not be used.
        return length > 0 && sourceLength > 0;
    };
    return cut(to.X, to.Width, from.X, from.Width, imageClip_->X, imageClip_->Width,
               flipmode_ & FLIP_HORIZONTAL) &&
           cut(to.Y, to.Height, from.Y, from.Height, imageClip_->Y, imageClip_->Height,
               flipmode_ & FLIP_VERTICAL);
}

void Graphics::DrawImagePart(Image& image, RectF to, RectF from, bool allBlocks) {
    // The culling area is compared with the untransformed target, so the test is skipped when
    // CheckLocalMatrix reports true.
    if (!culling_.IsEmpty() && !CheckLocalMatrix() && !Overlap(to, culling_)) {
        return;
    }
    Profiler::Sample sample(u"DrawImage");
    image.CheckUse();
    const PieceMap* map = image.GetOptimize();
    if (imageClip_ && map && map->HasSprites()) {
        WarnOfClip();
    } else if (imageClip_ && !ClipImage(to, from)) {
        return;
    }
    if (flipmode_ != FLIP_NONE) {
        // Half of the size after clipping, so the flip turns about the middle of what is left.
        // This is why ClipImage takes the source from the other side when mirrored. The position
        // isn't part of it: the centre counts from the picture's own corner.
        float px = to.Width / 2, py = to.Height / 2;
        PushMatrix(flipmode_ == FLIP_ROTATE_LEFT ? Matrix::Rotate(-90, px, py)
                   : flipmode_ == FLIP_ROTATE_RIGHT
                       ? Matrix::Rotate(90, px, py)
                       : Matrix::Scale(flipmode_ & FLIP_HORIZONTAL ? -1 : 1,
                                       flipmode_ & FLIP_VERTICAL ? -1 : 1, px, py));
    }
    // Pops the flip matrix on every way out of the drawing below, exceptions included. The flip
    // mode must stay the same until then, or push and pop no longer match.
    Finally flipped([&] {
        if (flipmode_ != FLIP_NONE) {
            PopMatrix();
        }
    });
    if (allBlocks) {
        DrawBlocks(image, to, from);
    } else if (map) {
        DrawPieces(image, to, from);
    } else {
        DrawBitmap(image, to, from);
    }
}

void Graphics::DrawBlocks(Image& image, const RectF& to, const RectF& from) {
    const PieceMap& map = *image.GetOptimize();
    auto [rx, ry] = PieceScale(image, map);
    // Block size in the units of from. A block of 128 pixels at a scale of 2 covers 64 units, so a
    // source of 0 to 100 takes 0 to 64 from the first column and 64 to 100 from the second.
    float width = float(map.BlockWidth()) / rx, height = float(map.BlockHeight()) / ry;
    float scaleX = to.Width / from.Width, scaleY = to.Height / from.Height;
    for (int32_t row = 0; row < map.Rows(); row++) {
        for (int32_t column = 0; column < map.Columns(); column++) {
            float left = std::max(from.Left(), float(column) * width),
                  top = std::max(from.Top(), float(row) * height);
            RectF block(left, top, std::min(from.Right(), float(column + 1) * width) - left,
                        std::min(from.Bottom(), float(row + 1) * height) - top);
            // Blocks outside the source come out with a size of zero or less.
            if (block.Width > 0 && block.Height > 0) {
                // Each block keeps the picture's own position and gets its place as an offset, so
                // that a flip turns all blocks about the same centre.
                DrawPieces(image, RectF(to.X, to.Y, block.Width * scaleX, block.Height * scaleY), block,
                           (left - from.X) * scaleX, (top - from.Y) * scaleY);
            }
        }
    }
}

// The part lies in one block or is one sprite.
void Graphics::DrawPieces(Image& image, const RectF& to, const RectF& from, float dx, float dy) {
    const PieceMap& map = *image.GetOptimize();
    RectF part = from;
    int32_t left = 0, top = 0; // of the block, on the picture; pieces count from it
    std::span<const Piece> pieces;
    if (map.HasSprites()) {
        // Sprites are looked up by their source rectangle. Their pieces count from the sprite's
        // own corner, so the part then starts at 0.
        pieces = map.Sprite(int32_t(from.X), int32_t(from.Y), int32_t(from.Width), int32_t(from.Height));
        part.X = part.Y = 0;
    } else if (map.BlockWidth() > 0 && map.BlockHeight() > 0) {
        auto [rx, ry] = PieceScale(image, map);
        // Scaling can leave 127.996 where 128 is meant. Plain truncation would give 127 and, with
        // blocks of 128, choose column 0 instead of 1.
        auto whole = [](float pixels) { return std::trunc(pixels + 0.01f); };
        part = RectF(whole(part.X * rx), whole(part.Y * ry), whole(part.Width * rx), whole(part.Height * ry));
        int32_t column = int32_t(part.X) / map.BlockWidth(), row = int32_t(part.Y) / map.BlockHeight();
        pieces = map.Block(column, row);
        left = column * map.BlockWidth();
        top = row * map.BlockHeight();
    }
    // Target units for each pixel of the piece map. If neither branch above applied, pieces is
    // empty and the loop draws nothing.
    float scaleX = to.Width / part.Width, scaleY = to.Height / part.Height;
    for (const Piece& piece : pieces) {
        std::shared_ptr<Image> sheet = image.GetOptimizeImage(piece);
        if (!sheet) {
            continue;
        }
        // What of the piece lies in the part that is asked for.
        float x = float(left + piece.X), y = float(top + piece.Y);
        // With a part from 24 to 64, a piece at 16 that is 32 wide gives x0 = 24 and a width of
        // 24, and its source starts 8 pixels into the piece.
        float x0 = std::max(x, part.Left()), y0 = std::max(y, part.Top());
        float width = std::min(x + float(piece.SrcW), part.Right()) - x0,
              height = std::min(y + float(piece.SrcH), part.Bottom()) - y0;
        if (width <= 0 || height <= 0) {
            continue;
        }
        DrawBitmap(*sheet, RectF(to.X, to.Y, width * scaleX, height * scaleY),
                   RectF(float(piece.SrcX) + x0 - x, float(piece.SrcY) + y0 - y, width, height),
                   dx + (x0 - part.X) * scaleX, dy + (y0 - part.Y) * scaleY);
    }
}

void Graphics::DrawBitmap(Image& image, const RectF& to, RectF from, float dx, float dy) {
    if (!image.GetOptimize() || image.GetOptimize()->HasSprites()) {
        // Turns standard units into pixels of the image: with 512 pixels for a standard width of
        // 256, a source X of 10 becomes 20. Block maps skip this, since DrawPieces has already
        // scaled to pixels.
        float rx = image.StandardWidth() > 0 ? float(image.GetWidth()) / image.StandardWidth() : 1;
        float ry = image.StandardHeight() > 0 ? float(image.GetHeight()) / image.StandardHeight() : 1;
        from = RectF(from.X * rx, from.Y * ry, from.Width * rx, from.Height * ry);
    }
    Picture picture = PictureOf(image);
    if (!picture.Texture) {
        return;
    }
    const RectF& area = picture.Area;
    // The source is moved to its place in the texture and held within the image's area, which
    // keeps neighbours in an atlas out.
    float left = std::max(area.X, from.X + area.X), top = std::max(area.Y, from.Y + area.Y);
    float right = std::min(area.Right(), from.Right() + area.X),
          bottom = std::min(area.Bottom(), from.Bottom() + area.Y);
    if (right <= left || bottom <= top) {
        return;
    }
    float x = to.X, y = to.Y;
    {
        // Lives until the closing brace, so it is gone before DrawTasks, where ClipRect sets up
        // its own.
        RenderMatrix place(*this, x, y);
        // Added after the matrix is placed, so all pieces of a picture share one origin.
        x += dx;
        y += dy;
        auto quad = [&](float more) {
            float x0 = x - more, y0 = y - more, x1 = x + to.Width + more, y1 = y + to.Height + more;
            return std::array{Corner(x0, y0), Corner(x1, y0), Corner(x1, y1), Corner(x0, y1)};
        };
        std::array corners = quad(0);
        const platform::Texture& texture = *picture.Texture;
        const platform::TextureFilter filter = texture.Filter();
        // Two opposite corners are enough for an upright picture, as they hold all four edges.
        // Both this and the lengths below are taken before the quad is expanded.
        const bool onPixel = OnPixel(corners[0]) && OnPixel(corners[2]);
        const auto [u0, u1] = Inside(left, right, Distance(corners[0], corners[1]), onPixel, filter);
        const auto [v0, v1] = Inside(top, bottom, Distance(corners[0], corners[3]), onPixel, filter);
        // Neighbours that meet on whole pixels leave no gap, and are quicker to draw as they are.
        if (imageExpand_ != DefaultImageExpand || !onPixel) {
            // Half on each side, so the picture grows by imageExpand_ in all. The texture range
            // stays as it is.
            corners = quad(imageExpand_ / 2);
        }
        for (auto [i, u, v] :
             {std::tuple(0, u0, v0), std::tuple(1, u1, v0), std::tuple(2, u1, v1), std::tuple(3, u0, v1)}) {
            corners[size_t(i)].u = u / float(texture.Width());
            // Rows are counted from the top, but v from the bottom: row 64 of a texture 256 high
            // is at 0.75.
            corners[size_t(i)].v = 1 - v / float(texture.Height());
        }
        const platform::Color white;
        DrawTriangles(picture, corners, QuadIndices, {&white, 1});
    }
    if (isGUI_ && image.Tasks) {
        DrawTasks(image, to, from);
    }
}

void Graphics::DrawTasks(Image& image, const RectF& to, const RectF& from) {
    const RenderTasks& tasks = *image.Tasks;
    // The smaller ratio keeps text in proportion. A source of 200 by 100 drawn at 100 by 100 gives
    // 0.5, so an overlay 40 to the right of from.X lands 20 to the right of to.X.
    const float scale = std::min(to.Width / from.Width, to.Height / from.Height);
    auto draw = [&](const std::vector<RenderTasks::Overlay>& overlays) {
        for (const RenderTasks::Overlay& overlay : overlays) {
            overlay.Draw(*this, to.X + scale * (overlay.X - from.X), to.Y + scale * (overlay.Y - from.Y),
                         scale * overlay.Zoom);
        }
    };
    // Drawn before the clip is set, so touches aren't cut to the picture as texts and balloons
    // are.
    draw(tasks.Touches);
    if (tasks.Texts.empty() && tasks.Balloons.empty()) {
        return;
    }
    ClipRect(to.X, to.Y, to.Width, to.Height, true);
    Font::PushLocalizeSetting(false);
    // Undoes the two pushes in reverse order, even if an overlay throws.
    Finally restore([&] {
        Font::PopLocalizeSetting();
        PopClip();
    });
    draw(tasks.Texts);
    draw(tasks.Balloons);
}

void Graphics::MaskBalloon(float x, float y, float width, float height) {
    if (isGUI_) {
        return;
    }
    RectangleF area = GetTransRect(x, y, width, height);
    // Masks the balloons recorded so far; one recorded after this call doesn't get the mask.
    for (const RenderTasks::Overlay& overlay : Recorded().Balloons) {
        overlay.Balloon->AddMask(ToInt(area.left), ToInt(area.top), ToInt(area.Width()),
                                 ToInt(area.Height()));
    }
}

void Graphics::DrawImageArc(const std::shared_ptr<Image>& image, float x, float y, float startAngle,
                            float arcAngle) {
    if (!image) {
        Log::Info(u"[drawImage] image=null");
        return;
    }
    DrawImageArc(image, x, y, 0, 0, image->GetWidth(), image->GetHeight(), startAngle, arcAngle);
}

void Graphics::DrawImageArc(const std::shared_ptr<Image>& image, float x, float y, int32_t sx, int32_t sy,
                            int32_t width, int32_t height, float startAngle, float arcAngle) {
    if (!image) {
        Log::Info(u"[drawImage] image=null");
        return;
    }
    image->CheckUse();
    const float sweep = std::min(std::abs(arcAngle), 360.0f);
    // Written as a negation so that a NaN angle is turned away too.
    if (!(sweep >= 0.1f) || width <= 0 || height <= 0) {
        return;
    }
    // A negative arc is drawn forwards from its other end: start 90 with arc -60 becomes start 30
    // with sweep 60.
    float start = std::fmod(arcAngle < 0 ? startAngle - sweep : startAngle, 360.0f);
    // fmod keeps the sign, so -30 becomes 330 here and start lies in one turn.
    start += start < 0 ? 360 : 0;
    const float halfW = float(width) / 2, halfH = float(height) / 2, grow = imageExpand_ / 2;

    // A fan from the centre to where the first ray leaves the picture, over the corners, to the last ray.
    std::array<PolygonVertex, 7> fan;
    size_t count = 0;
    // Target positions include the expansion and source positions don't, so the picture is
    // stretched slightly over its enlarged outline.
    auto add = [&](float dx, float dy) { // in halves of the picture
        fan[count++] = {x + halfW + dx * (halfW + grow), y + halfH + dy * (halfH + grow),
                        float(sx) + halfW + dx * halfW, float(sy) + halfH + dy * halfH};
    };
    auto addRay = [&](float angle) {
        // Angles are in degrees and run counterclockwise from the right; the sine is negated
        // because y grows downwards. Dividing by the longer part puts the point on the outline:
        // for 200 by 100 without expansion, 45 degrees gives (0.5, -1), on the top edge.
        const float dx = FastMath::Cos(angle) / (halfW + grow), dy = -FastMath::Sin(angle) / (halfH + grow);
        const float longest = std::max(std::abs(dx), std::abs(dy));
        add(dx / longest, dy / longest);
    };
    add(0, 0);
    addRay(start);
    const float corner = FastMath::Atan((halfH + grow) / (halfW + grow));
    // The second turn finds corners beyond 360 degrees. For a square, an arc from 330 to 390
    // doesn't reach the corner at 45 + 360 = 405, but one to 420 does. Rising angles also keep the
    // fan's points in order.
    for (float turn : {0.0f, 360.0f}) {
        for (auto [angle, dx, dy] :
             {std::tuple(corner, 1.0f, -1.0f), std::tuple(180 - corner, -1.0f, -1.0f),
              std::tuple(180 + corner, -1.0f, 1.0f), std::tuple(360 - corner, 1.0f, 1.0f)}) {
            // Corners exactly on a ray are left out, as the ray adds that point itself. One place
            // stays free for the last ray.
            if (angle + turn > start && angle + turn < start + sweep && count < fan.size() - 1) {
                add(dx, dy);
            }
        }
    }
    addRay(start + sweep);
    static constexpr std::array<uint32_t, 15> Triangles{0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    // Each triangle starts at the centre, so there are two fewer triangles than points: 4 points
    // use 6 indices.
    DrawPolygons(image, std::span(fan).first(count), {}, std::span(Triangles).first((count - 2) * 3),
                 Position<float>{x, y});
}

void Graphics::DrawImageRepeat(const std::shared_ptr<Image>& image, float x, float y, int32_t sx, int32_t sy,
                               int32_t width, int32_t height) {
    if (!image) {
        Log::Info(u"[drawImage] image=null");
        return;
    }
    const Picture picture = PictureOf(*image);
    if (!picture.Texture || width <= 0 || height <= 0) {
        return;
    }
    // Source and target have the same size in pixels, so tiles are repeated without scaling.
    auto draw = [&](int32_t left, int32_t top, int32_t w, int32_t h, int32_t u, int32_t v) {
        const float x0 = x + float(left), y0 = y + float(top), x1 = x0 + float(w), y1 = y0 + float(h);
        const float u0 = float(u), v0 = float(v), u1 = float(u + w), v1 = float(v + h);
        const PolygonVertex corners[] = {
            {x0, y0, u0, v0}, {x1, y0, u1, v0}, {x1, y1, u1, v1}, {x0, y1, u0, v1}};
        DrawPolygons(image, corners, {}, QuadIndices, Position<float>{x, y});
    };
    const int32_t tileW = image->GetWidth(), tileH = image->GetHeight();
    // Equal sizes mean that the image fills its texture, so one quad can run past the edge and
    // wrap. The wrap mode stays set afterwards.
    if (picture.Texture->Width() == tileW && picture.Texture->Height() == tileH) {
        picture.Texture->SetWrap(platform::TextureWrap::Repeat);
        draw(0, 0, width, height, sx, sy);
        return;
    }
    // A texture that holds other pictures too can't be repeated.
    auto within = [](int32_t at, int32_t length) { return (at % length + length) % length; };
    for (int32_t top = 0, h; top < height; top += h) {
        const int32_t v = within(sy + top, tileH);
        // The first strip may start inside a tile and the last may end early. With tiles 64 high,
        // sy = 50 and a height of 100, the strips are 14, 64 and 22 high.
        h = std::min(tileH - v, height - top);
        for (int32_t left = 0, w; left < width; left += w) {
            const int32_t u = within(sx + left, tileW);
            w = std::min(tileW - u, width - left);
            draw(left, top, w, h, u, v);
        }
    }
}

void Graphics::PushImageClip(float x, float y, float width, float height) {
    PushImageClip();
    SetImageClip(x, y, width, height);
}

void Graphics::PopImageClip() {
    // What comes back may be no clip at all, which switches the cutting in DrawImagePart off
    // again.
    Restore(imageClip_, imageClipStack_);
}

void Graphics::PushImageExpand(float expand) {
    PushImageExpand();
    // Replaces the expansion rather than adding to it, so nested pushes don't build up.
    imageExpand_ = expand;
}

void Graphics::PopImageExpand() {
    Restore(imageExpand_, imageExpandStack_);
}

} // namespace pelta
