#include "framework/resources/PieceMap.h"

#include "framework/core/DataInputStream.h"

namespace pelta {
namespace {

constexpr uint8_t SPRITES = 255;

int32_t ReadCount(DataInputStream& in) {
    int32_t count = in.ReadByte();
    if (count < 0) {
        throw FormatException(u"A piece map has a negative count.");
    }
    return count;
}

Piece ReadPiece(DataInputStream& in) {
    Piece piece;
    for (auto field :
         {&Piece::Ref, &Piece::X, &Piece::Y, &Piece::SrcX, &Piece::SrcY, &Piece::SrcW, &Piece::SrcH}) {
        piece.*field = in.ReadShort();
    }
    return piece;
}

} // namespace

PieceMap::PieceMap(std::span<const uint8_t> data) {
    ByteArrayInputStream bytes(data);
    DataInputStream in(bytes);
    uint8_t first = in.ReadUnsignedByte();
    int32_t parts = 0;
    if (first == SPRITES) {
        parts = ReadCount(in);
    } else {
        blockWidth_ = first;
        blockHeight_ = in.ReadUnsignedByte();
        columns_ = ReadCount(in);
        rows_ = ReadCount(in);
        parts = columns_ * rows_;
    }
    for (int32_t part = 0; part < parts; part++) {
        int32_t count = ReadCount(in);
        if (first == SPRITES) {
            Area& area = sprites_.emplace_back();
            for (int32_t* field : {&area.u, &area.v, &area.width, &area.height}) {
                *field = in.ReadUnsignedByte();
            }
        }
        for (int32_t i = 0; i < count; i++) {
            pieces_.push_back(ReadPiece(in));
        }
        ends_.push_back(uint32_t(pieces_.size()));
    }
}

std::span<const Piece> PieceMap::Part(size_t index) const {
    size_t begin = index == 0 ? 0 : ends_[index - 1];
    return std::span(pieces_).subspan(begin, ends_[index] - begin);
}

std::span<const Piece> PieceMap::Block(int32_t column, int32_t row) const {
    bool inside = column >= 0 && column < columns_ && row >= 0 && row < rows_;
    return inside ? Part(size_t(row * columns_ + column)) : std::span<const Piece>();
}

std::span<const Piece> PieceMap::Sprite(int32_t u, int32_t v, int32_t width, int32_t height) const {
    auto found = std::find(sprites_.begin(), sprites_.end(), Area{u, v, width, height});
    return found == sprites_.end() ? std::span<const Piece>() : Part(size_t(found - sprites_.begin()));
}

} // namespace pelta
