/*
 * Reads an animation from the bytes of its file and answers what a layer shows at a frame. The
 * constructor takes the layers first, then measures what each frame covers, and last goes through
 * the parts that follow. This order matters, since measuring looks sprites up in the layers, and
 * the RECT part fills its gaps from the measured areas. The lookup hands out copies of the keys'
 * sprites, so animations that share the data can mirror them without touching it.
 */
#include "framework/resources/SebData.h"

#include "framework/core/DataInputStream.h"

namespace pelta {
namespace {

int32_t ReadCount(DataInputStream& in) {
    int32_t count = in.ReadShort();
    if (count < 0) {
        throw FormatException(u"An animation has a negative count.");
    }
    return count;
}

void ReadShorts(DataInputStream& in, std::initializer_list<int32_t*> fields) {
    for (int32_t* field : fields) {
        *field = in.ReadShort();
    }
}

int32_t Argb(uint32_t alpha, uint32_t rgb) {
    return int32_t(alpha << 24 | rgb);
}

// In the first form of the file, the fields that say how a picture is mirrored hold the colour of a shape: a
// bit for the blend mode and red, then green and blue.
Sprite ReadFirstForm(DataInputStream& in) {
    Sprite sprite;
    ReadShorts(in, {&sprite.TexId, &sprite.U, &sprite.V, &sprite.W, &sprite.H, &sprite.X, &sprite.Y});
    uint32_t reverseU = uint32_t(in.ReadUnsignedShort());
    uint32_t reverseV = uint32_t(in.ReadUnsignedShort());
    if (sprite.TexId >= 0) {
        sprite.ReverseU = reverseU != 0;
        sprite.ReverseV = reverseV != 0;
        return sprite;
    }
    // Example: 0x80FF and 0x8000 give mode 0x80, so Blend 3, and the colour 0x80FF8000.
    uint32_t mode = reverseU >> 8;
    sprite.Blend = mode == 0x80 ? 3 : mode == 0x40 ? 2 : mode == 0x20 ? 1 : 0;
    sprite.Color = Argb(sprite.Blend == 0 ? 0xFF : 0x80, (reverseU & 0xFF) << 16 | reverseV);
    return sprite;
}

Sprite ReadSecondForm(DataInputStream& in) {
    Sprite sprite;
    ReadShorts(in, {&sprite.TexId, &sprite.X, &sprite.Y});
    sprite.Blend = in.ReadUnsignedByte();
    bool isPicture = sprite.TexId >= 0;
    // Which fields follow depends on the id: a picture has a colour only with a blend mode,
    // anything else only with an id from -2 to -6. A field wrongly read or left out shifts all
    // that come after it.
    if (isPicture ? sprite.Blend != 0 : sprite.TexId <= -2 && sprite.TexId >= -6) {
        sprite.Color = in.ReadInt();
    }
    if (isPicture || sprite.TexId == Sprite::TEXID_HIDELINE) {
        ReadShorts(in, {&sprite.U, &sprite.V});
    }
    ReadShorts(in, {&sprite.W, &sprite.H});
    if (isPicture) {
        int32_t flips = in.ReadUnsignedByte();
        sprite.ReverseU = (flips & 1) != 0;
        sprite.ReverseV = (flips & 2) != 0;
    }
    // Translucent, but of full strength.
    if (sprite.Blend == 1 && uint32_t(sprite.Color) >> 24 == 0xFF) {
        // Mode 1 would weigh the picture with 255 and what lies beneath with 0, so the drawing can
        // do without a render mode of its own.
        sprite.Blend = 0;
    }
    return sprite;
}

std::vector<Rect> ReadRects(DataInputStream& in) {
    std::vector<Rect> areas(size_t(ReadCount(in)));
    for (Rect& area : areas) {
        ReadShorts(in, {&area.X, &area.Y, &area.Width, &area.Height});
    }
    return areas;
}

// A value on its way between two keys, `passed` of `span` frames after the first.
int32_t Between(int32_t from, int32_t to, int32_t passed, int32_t span) {
    // Counts in steps of 1/4096, cut towards zero: from 0 to 10, frame 1 of 3 gives 40960 / 3 =
    // 13653, and 13653 * 1 / 4096 = 3. The span must not be 0.
    return from + (to - from) * 4096 / span * passed / 4096;
}

// A line has a direction, so its end is mirrored too; anything else keeps its size.
void Mirror(Sprite& sprite, bool horizontal, bool vertical) {
    bool isLine = sprite.TexId == Sprite::TEXID_HIDELINE;
    if (horizontal) {
        sprite.ReverseU = !sprite.ReverseU;
        // A sprite 20 wide at 10 goes to -30 and so covers -30 to -10. An odd width counts as one
        // less: 5 wide at 0 goes to -4.
        sprite.X = Mirrored(sprite.X, isLine ? 0 : sprite.W);
        sprite.U = isLine ? -sprite.U : sprite.U;
        sprite.W = isLine ? -sprite.W : sprite.W;
    }
    if (vertical) {
        sprite.ReverseV = !sprite.ReverseV;
        sprite.Y = Mirrored(sprite.Y, isLine ? 0 : sprite.H);
        sprite.V = isLine ? -sprite.V : sprite.V;
        sprite.H = isLine ? -sprite.H : sprite.H;
    }
}

Rect Union(const std::vector<Rect>& areas) {
    Extent extent;
    // An area of 0, 0, 0, 0 still counts as a point, so a frame with nothing in it draws the
    // origin into the whole.
    for (const Rect& area : areas) {
        extent.Add(area);
    }
    return extent.Get();
}

} // namespace

Seb::Data::Data(std::span<const uint8_t> file) {
    ByteArrayInputStream bytes(file);
    DataInputStream in(bytes);
    ReadLayers(in);
    Measure();
    // Then come further parts, each with its length; one is known.
    while (size_t(in.Position()) < file.size()) {
        int32_t length = in.ReadInt();
        std::span<const uint8_t> rest = file.subspan(size_t(in.Position()));
        if (length < 0 || size_t(length) > rest.size()) {
            throw FormatException(u"A part of an animation has a wrong length.");
        }
        ReadPart(rest.first(size_t(length)));
        // ReadPart has a stream of its own, so this one still stands at the part's start, however
        // much was read there.
        in.SkipBytes(length);
    }
}

void Seb::Data::ReadLayers(DataInputStream& in) {
    // -1 says the second form; in the first, this is the upper half of the number of layers.
    int32_t first = in.ReadByte();
    if (first < -1) {
        throw FormatException(u"An animation is of an unknown form.");
    }
    bool isFirstForm = first >= 0;
    // Example: the bytes 0x01 0x02 mean 258 layers of the first form; after a -1 the number
    // follows as a short.
    int32_t layers = isFirstForm ? first << 8 | in.ReadUnsignedByte() : ReadCount(in);
    MaxFrame = ReadCount(in);
    // Every frame of every layer is measured. No animation comes near this, and more would hold up the game.
    constexpr int64_t MostSprites = 10'000'000;
    if (int64_t(layers) * MaxFrame > MostSprites) {
        throw FormatException(u"An animation has too many frames.");
    }
    for (int32_t i = 0; i < layers; i++) {
        std::vector<Key>& keys = Layers.emplace_back();
        int32_t count = ReadCount(in);
        if (isFirstForm) {
            in.ReadShort();
        }
        for (int32_t k = 0; k < count; k++) {
            int32_t frame = in.ReadShort();
            // Equal frames are let through and make a jump: with keys at 0, 5, 5 and 10, frame 5
            // shows the first of the two, and frame 6 is on its way from the second to the key at
            // 10.
            if (!keys.empty() && frame < keys.back().Frame) {
                throw FormatException(u"The frames of an animation's layer don't ascend.");
            }
            keys.push_back({frame, isFirstForm ? ReadFirstForm(in) : ReadSecondForm(in)});
        }
    }
}

void Seb::Data::ReadPart(std::span<const uint8_t> part) {
    constexpr std::string_view Tag = "RECT";
    if (part.size() < Tag.size() || !std::equal(Tag.begin(), Tag.end(), part.begin())) {
        return;
    }
    ByteArrayInputStream bytes(part.subspan(Tag.size()));
    DataInputStream in(bytes);
    PixelBounds = ReadRects(in);
    // Frames without an area of their own keep what their sprites cover.
    size_t given = std::min(PixelBounds.size(), Bounds.size());
    // With 2 areas for 5 frames, frames 2 to 4 take theirs from Bounds; areas beyond the last
    // frame are dropped.
    PixelBounds.resize(Bounds.size());
    std::copy(Bounds.begin() + ptrdiff_t(given), Bounds.end(), PixelBounds.begin() + ptrdiff_t(given));
    PixelBound = Union(PixelBounds);
}

void Seb::Data::Measure() {
    auto extents = std::vector<Extent>(size_t(MaxFrame));
    for (int32_t layer = 0; layer < int32_t(Layers.size()); layer++) {
        const std::vector<Key>& keys = Layers[size_t(layer)];
        if (keys.empty()) {
            continue;
        }
        int32_t end = std::min(keys.back().Frame + 1, MaxFrame);
        // Keys may lie before frame 0 or past MaxFrame; both ends are cut so that the index into
        // extents stays within it.
        for (int32_t frame = std::max(0, keys.front().Frame); frame < end; frame++) {
            Sprite sprite = GetSprite(frame, layer, false, false);
            if (sprite.TexId != Sprite::TEXID_NONE && sprite.TexId != Sprite::TEXID_HIDELINE &&
                sprite.TexId != Sprite::TEXID_HIDERECT) {
                extents[size_t(frame)].Add(sprite);
            }
        }
    }
    for (const Extent& extent : extents) {
        Bounds.push_back(extent.Get());
    }
    Bound = PixelBound = Union(Bounds);
}

Sprite Seb::Data::GetSprite(int32_t frame, int32_t layer, bool flipHorizontal, bool flipVertical) const {
    if (layer < 0 || layer >= int32_t(Layers.size())) {
        return {};
    }
    const std::vector<Key>& keys = Layers[size_t(layer)];
    auto next = std::lower_bound(keys.begin(), keys.end(), frame,
                                 [](const Key& key, int32_t f) { return key.Frame < f; });
    if (next == keys.end() || (next == keys.begin() && next->Frame != frame)) {
        return {};
    }
    if (next->Frame == frame) {
        Sprite sprite = next->Sprite;
        Mirror(sprite, flipHorizontal, flipVertical);
        return sprite;
    }
    auto last = next - 1;
    Sprite sprite = last->Sprite, towards = next->Sprite;
    // Both keys are mirrored before the position is worked out, because each is mirrored by its
    // own size. Picture and size stay those of the earlier key.
    Mirror(sprite, flipHorizontal, flipVertical);
    Mirror(towards, flipHorizontal, flipVertical);
    int32_t passed = frame - last->Frame, span = next->Frame - last->Frame;
    sprite.X = Between(sprite.X, towards.X, passed, span);
    sprite.Y = Between(sprite.Y, towards.Y, passed, span);
    return sprite;
}

} // namespace pelta
