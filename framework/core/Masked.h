#pragma once

#include <atomic>
#include <bit>
#include <concepts>
#include <mutex>
#include <span>

#include "framework/core/JSystem.h"

namespace pelta {

// A fresh mask; never 0 in its low 8 bits, so that nothing that is masked shows its own pattern.
uint64_t NextMask();

// Makes a list of Y from a list of X, or the other way round, also within lists of lists.
template <class X, class Y, class E> auto ConvertArray(const std::vector<E>& list) {
    if constexpr (std::is_same_v<E, X>) {
        return std::vector<Y>(list.begin(), list.end());
    } else if constexpr (std::is_same_v<E, Y>) {
        return std::vector<X>(list.begin(), list.end());
    } else {
        std::vector<decltype(ConvertArray<X, Y>(list[0]))> rows;
        for (const E& row : list) {
            rows.push_back(ConvertArray<X, Y>(row));
        }
        return rows;
    }
}

// A number that never stands in memory as it is: it is kept XOR-ed with a mask, which changes with every
// assignment. It reads and writes like a plain number, also from several threads.
template <class T> class Masked {
public:
    Masked(T value = T()) { Set(value); }
    // A number grows longer by itself, but has to be told to grow shorter or lose its fraction.
    template <class N>
    explicit(sizeof(N) > sizeof(T) || (std::floating_point<N> && std::integral<T>))
        Masked(const Masked<N>& other)
        : Masked(T(other)) {}
    Masked(const Masked& other) : Masked(other.Get()) {}
    Masked& operator=(const Masked& other) {
        Set(other.Get());
        return *this;
    }
    template <class N> Masked& operator=(const Masked<N>& other) { return *this = Masked(other); }
    Masked& operator=(T value) {
        Set(value);
        return *this;
    }

    T Get() const {
        Guard guard(lock_);
        return std::bit_cast<T>(Word(value_ ^ mask_));
    }
    void Set(T value) {
        uint64_t mask = NextMask();
        Guard guard(lock_);
        mask_ = Word(mask);
        value_ = Word(std::bit_cast<Word>(value) ^ mask_);
    }
    operator T() const { return Get(); }
    // A fraction that is told to become a whole number does it as ToInt and ToLong do; by itself, as a plain
    // one does.
    template <std::integral N>
    explicit operator N() const requires(std::floating_point<T> && !std::same_as<N, bool>) {
        return sizeof(N) == 8 ? N(ToLong(Get())) : N(ToInt(Get()));
    }
    // Plain lists as masked ones, and back.
    template <class E> static auto ToArray(const std::vector<E>& list) {
        return ConvertArray<Masked, T>(list);
    }

    Masked& operator++() { return *this = T(Get() + 1); }
    Masked& operator--() { return *this = T(Get() - 1); }
    T operator++(int) {
        T before = Get();
        Set(T(before + 1));
        return before;
    }
    T operator--(int) {
        T before = Get();
        Set(T(before - 1));
        return before;
    }
    Masked& operator+=(T b) { return *this = T(Get() + b); }
    Masked& operator-=(T b) { return *this = T(Get() - b); }
    Masked& operator*=(T b) { return *this = T(Get() * b); }

private:
    using Word = std::conditional_t<
        sizeof(T) == 1, uint8_t,
        std::conditional_t<sizeof(T) == 2, uint16_t, std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>>;

    // A lock that is held for two moves at most.
    struct Guard {
        explicit Guard(std::atomic_flag& flag) : flag(flag) {
            while (flag.test_and_set(std::memory_order_acquire)) {
            }
        }
        ~Guard() { flag.clear(std::memory_order_release); }
        std::atomic_flag& flag;
    };

    mutable std::atomic_flag lock_;
    Word mask_ = 0;
    Word value_ = 0;
};

// Text(number) shows the number.
template <class T> void AppendText(String& out, const Masked<T>& value) {
    AppendText(out, value.Get());
}

using XByte = Masked<int8_t>;
using XShort = Masked<int16_t>;
using XInt = Masked<int32_t>;
using XLong = Masked<int64_t>;
using XFloat = Masked<float>;
using XDouble = Masked<double>;
using SecureByte = XByte;
using SecureShort = XShort;
using SecureInt = XInt;
using SecureLong = XLong;
using SecureChar = Masked<char16_t>;

// Texts and bytes, kept masked one by one. Threads may read and write the same row.
template <class Plain> class MaskedRow {
public:
    using Unit = typename Plain::value_type;

    Plain Get() const {
        std::unique_lock guard(lock_);
        Plain plain = value_;
        Unit mask = mask_;
        guard.unlock();
        Apply(mask, plain);
        return plain;
    }
    int32_t Length() const {
        std::lock_guard guard(lock_);
        return int32_t(value_.size());
    }

protected:
    MaskedRow() = default;
    void Store(Plain plain) {
        Unit mask = Unit(NextMask());
        Apply(mask, plain);
        std::lock_guard guard(lock_);
        mask_ = mask;
        value_ = std::move(plain);
    }
    Unit At(int32_t index) const {
        std::lock_guard guard(lock_);
        return Unit(pelta::At(value_, index) ^ mask_);
    }

private:
    static void Apply(Unit mask, Plain& units) {
        for (Unit& unit : units) {
            unit ^= mask;
        }
    }

    mutable std::mutex lock_;
    Plain value_;
    Unit mask_ = 0;
};

class XString : public MaskedRow<String> {
public:
    XString(StringView text = u"") { Set(text); }
    XString(const String& text) : XString(StringView(text)) {}
    XString(const char16_t* text) : XString(StringView(text)) {}
    XString(const XString& other) : XString(other.Get()) {}
    XString& operator=(const XString& other) {
        Store(other.Get());
        return *this;
    }

    void Set(StringView text) { Store(String(text)); }
    operator String() const { return Get(); }
    char16_t CharAt(int32_t index) const { return At(index); }
    bool operator==(const XString& other) const { return Get() == other.Get(); }
    bool operator==(const std::convertible_to<StringView> auto& text) const {
        return Get() == StringView(text);
    }
    // With plain texts, too.
    friend XString operator+(const XString& a, const XString& b) { return a.Get() + b.Get(); }
    template <class E> static auto ToArray(const std::vector<E>& list) {
        return ConvertArray<XString, String>(list);
    }
};
using SecureString = XString;

class SecureByteArray : public MaskedRow<Bytes> {
public:
    SecureByteArray(std::span<const uint8_t> bytes = {}) { Set(bytes); }
    SecureByteArray(const SecureByteArray& other) : SecureByteArray(other.Get()) {}
    SecureByteArray& operator=(const SecureByteArray& other) {
        Store(other.Get());
        return *this;
    }

    void Set(std::span<const uint8_t> bytes) { Store(Bytes(bytes.begin(), bytes.end())); }
    uint8_t operator[](int32_t index) const { return At(index); }
    static void Arraycopy(const SecureByteArray& from, int32_t fromPosition, SecureByteArray& to,
                          int32_t toPosition, int32_t length) {
        Bytes bytes = to.Get();
        JSystem::Arraycopy(from.Get(), fromPosition, bytes, toPosition, length);
        to.Store(std::move(bytes));
    }
};

} // namespace pelta
