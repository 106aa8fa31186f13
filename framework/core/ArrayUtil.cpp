/*
 * Finds the largest and smallest numbers of a list in one pass each; the lists of all their places
 * take a second pass, which compares every element with the extreme.
 */
#include "framework/core/ArrayUtil.h"

namespace pelta {
namespace {

std::vector<int32_t> IndicesOf(std::span<const int32_t> list, int32_t value) {
    std::vector<int32_t> out;
    for (size_t i = 0; i < list.size(); i++) {
        if (list[i] == value) {
            out.push_back(int32_t(i));
        }
    }
    return out;
}

} // namespace

int32_t ArrayUtil::GetHigh(std::span<const int32_t> list) {
    return list.empty() ? INT32_MIN : *std::max_element(list.begin(), list.end());
}
int32_t ArrayUtil::GetLow(std::span<const int32_t> list) {
    return list.empty() ? INT32_MAX : *std::min_element(list.begin(), list.end());
}
// max_element stops at the first of equal elements, so {3, 7, 7} gives 1, while GetHighIndices
// gives 1 and 2.
int32_t ArrayUtil::GetHighIndex(std::span<const int32_t> list) {
    return list.empty() ? -1 : int32_t(std::max_element(list.begin(), list.end()) - list.begin());
}
int32_t ArrayUtil::GetLowIndex(std::span<const int32_t> list) {
    return list.empty() ? -1 : int32_t(std::min_element(list.begin(), list.end()) - list.begin());
}
// For an empty list GetHigh gives INT32_MIN, but there is no element to compare with it, so the
// result is empty.
std::vector<int32_t> ArrayUtil::GetHighIndices(std::span<const int32_t> list) {
    return IndicesOf(list, GetHigh(list));
}
std::vector<int32_t> ArrayUtil::GetLowIndices(std::span<const int32_t> list) {
    return IndicesOf(list, GetLow(list));
}

} // namespace pelta
