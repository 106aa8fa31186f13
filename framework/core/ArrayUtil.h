#pragma once

#include <functional>

#include "framework/core/JRandom.h"
#include "framework/core/Types.h"

namespace pelta {

// Sorting, searching and shuffling of indexable lists. A length of -1 reaches to the end; others below 1 do
// nothing.
class ArrayUtil {
public:
    // Negative when x comes before y, positive when after.
    template <class T> using CompareMethod = std::function<int64_t(const T& x, const T& y)>;
    // Exchanges two places of the list that is sorted, and whatever the caller keeps beside it.
    using ChangeMethod = std::function<void(int32_t x, int32_t y)>;

    template <class L, class V> static void Init(L& list, const V& value) {
        std::fill(std::begin(list), std::end(list), value);
    }

    // `match` answers whether an element is the one, or compares it, with 0 for equal ones.
    template <class L, class K, class M>
    static int32_t Search(const L& list, const K& key, M match, int32_t index = 0, int32_t length = -1) {
        for (int32_t i = index, end = End(list, index, length); i < end; i++) {
            const auto answer = match(list[size_t(i)], key);
            if (std::is_same_v<decltype(answer), const bool> ? bool(answer) : answer == 0) {
                return i;
            }
        }
        return -1;
    }

    // Equal elements keep their order.
    template <class L, class C>
    static void Sort(L& list, C compare, const ChangeMethod& change = {}, int32_t index = 0,
                     int32_t length = -1) {
        int32_t last = End(list, index, length) - 1;
        for (int32_t front = index; front < last; front++) {
            for (int32_t k = last; k > front; k--) {
                if (compare(list[size_t(k - 1)], list[size_t(k)]) > 0) {
                    Exchange(list, change, k - 1, k);
                }
            }
        }
    }

    // Equal elements can change places.
    template <class L, class C>
    static void QuickSort(L& list, C compare, const ChangeMethod& change = {}, int32_t index = 0,
                          int32_t length = -1) {
        std::vector<std::pair<int32_t, int32_t>> ranges{{index, End(list, index, length) - 1}};
        while (!ranges.empty()) {
            auto [low, high] = ranges.back();
            ranges.pop_back();
            int32_t other = low + 1;
            while (other <= high && compare(list[size_t(low)], list[size_t(other)]) == 0) {
                other++;
            }
            if (other > high) {
                continue;
            }
            // The larger of two elements that differ, so that neither part is empty. Held by value: it moves
            // meanwhile.
            auto pivot =
                compare(list[size_t(low)], list[size_t(other)]) < 0 ? list[size_t(other)] : list[size_t(low)];
            int32_t left = low, right = high;
            while (left <= right) {
                while (left <= high && compare(list[size_t(left)], pivot) < 0) {
                    left++;
                }
                while (right >= low && compare(list[size_t(right)], pivot) >= 0) {
                    right--;
                }
                if (left <= right) {
                    Exchange(list, change, left++, right--);
                }
            }
            ranges.push_back({left, high});
            ranges.push_back({low, left - 1});
        }
    }

    template <class L> static void Shuffle(L& list) {
        JRandom random;
        for (int32_t i = 0, count = int32_t(std::size(list)); i < count; i++) {
            Change(list, i, random.NextInt(count));
        }
    }

    template <class L> static void Change(L& list, int32_t index1, int32_t index2) {
        std::swap(At(list, index1), At(list, index2));
    }

    // The largest and the smallest number of a list, and where they stand first; -1 for an empty list.
    static int32_t GetHigh(std::span<const int32_t> list);
    static int32_t GetLow(std::span<const int32_t> list);
    static int32_t GetHighIndex(std::span<const int32_t> list);
    static int32_t GetLowIndex(std::span<const int32_t> list);
    static std::vector<int32_t> GetHighIndices(std::span<const int32_t> list);
    static std::vector<int32_t> GetLowIndices(std::span<const int32_t> list);

private:
    template <class L> static int32_t End(const L& list, int32_t index, int32_t length) {
        int32_t count = int32_t(std::size(list));
        if (index < 0 || (length > 0 && index > count - length)) {
            ThrowIndexOutOfRange(int64_t(index) + length, count);
        }
        return length == -1 ? count : index + std::max(length, 0);
    }
    template <class L> static void Exchange(L& list, const ChangeMethod& change, int32_t x, int32_t y) {
        if (change) {
            change(x, y);
        } else {
            std::swap(list[size_t(x)], list[size_t(y)]);
        }
    }
};

} // namespace pelta
