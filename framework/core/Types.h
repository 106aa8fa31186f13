#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "framework/core/Exception.h"

namespace pelta {

template <class T, size_t N, size_t... More> class Table;

template <class T, size_t... More> struct TableRow { using Type = Table<T, More...>; };
template <class T> struct TableRow<T> { using Type = T; };

// A table of fixed size whose index is always checked, so that a bad index in a rule is an error that the
// frame drops, never a write into another table. Further sizes make it a table of tables.
template <class T, size_t N, size_t... More> class Table {
public:
    using Row = typename TableRow<T, More...>::Type;
    static constexpr int32_t Length = int32_t(N);

    constexpr Table() = default;
    // The table's first rows; the others are empty.
    constexpr Table(std::initializer_list<Row> rows) {
        int64_t index = 0;
        for (const Row& row : rows) {
            (*this)[index++] = row;
        }
    }

    constexpr Row& operator[](int64_t index) { return rows_[Check(index)]; }
    constexpr const Row& operator[](int64_t index) const { return rows_[Check(index)]; }
    constexpr int32_t size() const { return Length; }
    constexpr Row* begin() { return rows_.data(); }
    constexpr Row* end() { return rows_.data() + N; }
    constexpr const Row* begin() const { return rows_.data(); }
    constexpr const Row* end() const { return rows_.data() + N; }
    constexpr void Fill(const Row& value) { rows_.fill(value); }
    bool operator==(const Table&) const = default;

private:
    static constexpr size_t Check(int64_t index) {
        if (index < 0 || index >= int64_t(N)) {
            ThrowIndexOutOfRange(index, int64_t(N));
        }
        return size_t(index);
    }
    std::array<Row, N> rows_{};
};

// An element of a growable sequence, with the same checked index.
template <class C> decltype(auto) At(C& container, int64_t index) {
    if (index < 0 || index >= int64_t(std::size(container))) {
        ThrowIndexOutOfRange(index, int64_t(std::size(container)));
    }
    return (container[size_t(index)]);
}

// What a pointer that the state can leave empty points to.
template <class P> decltype(auto) Deref(P&& pointer) {
    if (!pointer) {
        ThrowNullReference();
    }
    return (*pointer);
}

// Division whose divisor the state can make 0: that is an error of the step, and the smallest number by -1
// wraps.
template <class A, class B> constexpr std::common_type_t<A, B> Div(A a, B b) {
    using T = std::common_type_t<A, B>;
    static_assert(std::is_integral_v<T>);
    if (b == 0) {
        ThrowDivideByZero();
    }
    return std::is_signed_v<T> && T(b) == T(-1) ? T(0 - std::make_unsigned_t<T>(a)) : T(T(a) / T(b));
}

template <class A, class B> constexpr std::common_type_t<A, B> Mod(A a, B b) {
    using T = std::common_type_t<A, B>;
    static_assert(std::is_integral_v<T>);
    if (b == 0) {
        ThrowDivideByZero();
    }
    return std::is_signed_v<T> && T(b) == T(-1) ? T(0) : T(T(a) % T(b));
}

// The whole part of a float; what lies outside the type becomes its nearest number, and NaN 0.
template <class T, class F> constexpr T ToIntegral(F value) {
    if (value != value) {
        return 0;
    }
    // The largest number isn't a float; the power of two above it is.
    constexpr F limit = F(uint64_t(1) << (sizeof(T) * 8 - 2)) * 2;
    if (value >= limit) {
        return std::numeric_limits<T>::max();
    }
    return value < -limit ? std::numeric_limits<T>::min() : T(value);
}
constexpr int32_t ToInt(float value) {
    return ToIntegral<int32_t>(value);
}
constexpr int32_t ToInt(double value) {
    return ToIntegral<int32_t>(value);
}
constexpr int64_t ToLong(float value) {
    return ToIntegral<int64_t>(value);
}
constexpr int64_t ToLong(double value) {
    return ToIntegral<int64_t>(value);
}

} // namespace pelta
