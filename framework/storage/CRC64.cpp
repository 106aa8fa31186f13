#include "framework/storage/CRC64.h"

#include <array>

#include "framework/storage/EncodeUtil.h"

namespace pelta {
namespace {

using Row = std::array<uint32_t, 256>;

// Row k carries a byte on over k further bytes, so that eight can be taken at once.
constexpr std::array<Row, 8> MakeCrcTable() {
    std::array<Row, 8> table{};
    for (uint32_t i = 0; i < 256; i++) {
        uint32_t a = i;
        for (int bit = 0; bit < 8; bit++) {
            a = a & 1 ? a >> 1 : a >> 1 ^ 0xEDB88320;
        }
        table[0][i] = a;
    }
    // The step isn't linear, because an even bit takes the polynomial: row k is the difference to a byte of 0.
    for (size_t k = 1; k < 8; k++) {
        for (size_t i = 0; i < 256; i++) {
            uint32_t a = table[k - 1][i] ^ table[k - 1][0];
            table[k][i] = table[0][a & 0xFF] ^ table[0][0] ^ a >> 8;
        }
    }
    return table;
}

constexpr std::array<Row, 8> Rows = MakeCrcTable();

constexpr uint32_t Step(uint32_t crc, uint8_t byte) { return Rows[0][(crc ^ byte) & 0xFF] ^ crc >> 8; }

// What eight bytes of 0 make of a register of 0.
constexpr uint32_t Constant = [] {
    uint32_t crc = 0;
    for (int i = 0; i < 8; i++) {
        crc = Step(crc, 0);
    }
    return crc;
}();

} // namespace

uint32_t CRC64::Update(uint32_t crc, std::span<const uint8_t> bytes) {
    // Row 0 carries its own share of the constant; the others are differences.
    constexpr uint32_t Share = Constant ^ Rows[0][0];
    while (bytes.size() >= 8) {
        uint64_t eight = EncodeUtil::ByteAryTo<uint64_t>(bytes, false) ^ crc;
        crc = Share;
        for (size_t i = 0; i < 8; i++) {
            crc ^= Rows[7 - i][eight >> 8 * i & 0xFF];
        }
        bytes = bytes.subspan(8);
    }
    for (uint8_t byte : bytes) {
        crc = Step(crc, byte);
    }
    return crc;
}

int64_t CRC64::GetValue(std::span<const uint8_t> bytes) { return int64_t(~Update(0xFFFFFFFF, bytes)); }

} // namespace pelta
