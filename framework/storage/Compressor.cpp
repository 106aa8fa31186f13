#include "framework/storage/Compressor.h"

#include <bitset>

#include "framework/core/Config.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/storage/ByteListOutputStream.h"

namespace pelta {
namespace {

constexpr int16_t None = -1;

struct Node {
    int32_t weight = 0;
    int16_t left = None, right = None;
    uint8_t value = 0;
    bool IsLeaf() const { return left == None; }
};

struct Code {
    std::bitset<256> bits;
    int length = 0;
};

// Reads bits and ends where their writer did, within the last byte.
class BitReader {
public:
    BitReader(std::span<const uint8_t> data, int32_t bits) : stream_(data), left_(bits) {}
    bool HasMore() const { return left_ > 0; }
    int32_t Get() {
        if (left_ <= 0) {
            throw IOException(u"The compressed data ends too early.");
        }
        left_--;
        return stream_.Read();
    }
    uint8_t GetByte() {
        int32_t out = 0;
        for (int i = 0; i < 8; i++) {
            out |= Get() << i;
        }
        return uint8_t(out);
    }

private:
    BitArrayInputStream stream_;
    int32_t left_;
};

// The place of the lightest node but the one left out; among equals, the one nearest the end.
size_t Lightest(const std::vector<Node>& nodes, const std::vector<int16_t>& list, size_t without) {
    auto weight = [&](size_t place) { return nodes[size_t(list[place])].weight; };
    size_t best = without == list.size() - 1 ? list.size() - 2 : list.size() - 1;
    for (size_t i = best; i-- > 0;) {
        if (i != without && weight(i) < weight(best)) {
            best = i;
        }
    }
    return best;
}

// Answers the nodes, the root last.
std::vector<Node> MakeTree(std::span<const uint8_t> data) {
    std::array<int32_t, 256> weights{};
    for (uint8_t byte : data) {
        weights[byte]++;
    }
    std::vector<Node> nodes;
    std::vector<int16_t> list;
    for (size_t value = 0; value < 256; value++) {
        if (weights[value] > 0) {
            list.push_back(int16_t(nodes.size()));
            nodes.push_back({weights[value], None, None, uint8_t(value)});
        }
    }
    if (list.size() == 1) {
        nodes.push_back({weights[nodes[0].value] * 2, 0, 0, 0});
        return nodes;
    }
    while (list.size() > 1) {
        size_t first = Lightest(nodes, list, list.size()), second = Lightest(nodes, list, first);
        int16_t left = list[second], right = list[first];
        list.push_back(int16_t(nodes.size()));
        nodes.push_back({nodes[size_t(left)].weight + nodes[size_t(right)].weight, left, right, 0});
        list.erase(list.begin() + ptrdiff_t(std::max(first, second)));
        list.erase(list.begin() + ptrdiff_t(std::min(first, second)));
    }
    return nodes;
}

// An inner node: 0, its left side, 0, its right side. A leaf: 1 and its value.
void PutTree(BitArrayOutputStream& bits, const std::vector<Node>& nodes, int16_t index, Code code,
             std::array<Code, 256>& codes) {
    const Node& node = nodes[size_t(index)];
    if (node.IsLeaf()) {
        bits.Write(1);
        for (int i = 0; i < 8; i++) {
            bits.Write(node.value >> i);
        }
        codes[node.value] = code;
        return;
    }
    Code left = code, right = code;
    left.length = right.length = code.length + 1;
    right.bits.set(size_t(code.length));
    bits.Write(0);
    PutTree(bits, nodes, node.left, left, codes);
    bits.Write(0);
    // Where both sides are one leaf, the way to the left counts.
    PutTree(bits, nodes, node.right, node.left == node.right ? left : right, codes);
}

int16_t ReadTree(BitReader& bits, std::vector<Node>& nodes, int depth) {
    // 256 values make 511 nodes at most, and no longer way.
    if (depth > 256 || nodes.size() > 1024) {
        throw IOException(u"The compressed data has no code tree.");
    }
    int16_t index = int16_t(nodes.size());
    nodes.emplace_back();
    if (bits.Get() == 1) {
        nodes[size_t(index)].value = bits.GetByte();
        return index;
    }
    int16_t left = ReadTree(bits, nodes, depth + 1);
    int16_t right = bits.Get() == 0 ? ReadTree(bits, nodes, depth + 1) : None;
    nodes[size_t(index)].left = left;
    nodes[size_t(index)].right = right;
    return index;
}

class Timer {
public:
    void Log(StringView what) const {
        if (Config::LOG_COMPRESS) {
            pelta::Log::Info(Text(what, JSystem::UptimeMillis() - begin_));
        }
    }

private:
    int64_t begin_ = JSystem::UptimeMillis();
};

} // namespace

// int32: the number of bits; then the bits: the code tree, and the code of every byte, from the root down
Bytes Compressor::Compress(std::span<const uint8_t> data) {
    if (data.empty()) {
        return {};
    }
    Timer timer;
    std::vector<Node> nodes = MakeTree(data);
    timer.Log(u"符号化時間=");
    BitArrayOutputStream bits;
    std::array<Code, 256> codes;
    PutTree(bits, nodes, int16_t(nodes.size() - 1), Code(), codes);
    for (uint8_t byte : data) {
        const Code& code = codes[byte];
        for (int at = 0; at < code.length; at++) {
            bits.Write(code.bits[size_t(at)]);
        }
    }
    auto length = EncodeUtil::ToByteAry(bits.BitCount(), true);
    Bytes out = bits.ToByteArray();
    out.insert(out.begin(), length.begin(), length.end());
    timer.Log(u"圧縮時間=");
    return out;
}

Bytes Compressor::Expand(std::span<const uint8_t> data) {
    if (data.empty()) {
        return {};
    }
    Timer timer;
    int32_t count = data.size() < 4 ? -1 : EncodeUtil::ByteAryTo<int32_t>(data, true);
    if (count < 0 || size_t((int64_t(count) + 7) / 8) > data.size() - 4) {
        throw IOException(u"The compressed data has no length.");
    }
    BitReader bits(data.subspan(4), count);
    std::vector<Node> nodes;
    ReadTree(bits, nodes, 0);
    if (nodes[0].IsLeaf()) {
        throw IOException(u"The compressed data has no code tree.");
    }
    Bytes out;
    while (bits.HasMore()) {
        int16_t at = 0;
        while (!nodes[size_t(at)].IsLeaf()) {
            at = bits.Get() == 1 ? nodes[size_t(at)].right : nodes[size_t(at)].left;
            if (at == None) {
                throw IOException(u"The compressed data has an unknown code.");
            }
        }
        out.push_back(nodes[size_t(at)].value);
    }
    timer.Log(u"解凍時間=");
    return out;
}

} // namespace pelta
