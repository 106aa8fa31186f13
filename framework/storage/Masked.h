#pragma once

#include <atomic>
#include <bit>
#include <cstdint>
#include <type_traits>

#include "framework/core/Text.h"

namespace pelta {

// A fresh mask; never 0 in its low 8 bits, so that nothing that is masked shows its own pattern.
uint64_t NextMask();

// A number that never stands in memory as it is: it is kept XOR-ed with a mask, which changes with every assignment.
// It reads and writes like a plain number, also from several threads.
template <class T>
class Masked {
public:
    Masked(T value = T()) { Set(value); }
    Masked(const Masked& other) : Masked(other.Get()) {}
    Masked& operator=(const Masked& other) {
        Set(other.Get());
        return *this;
    }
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
        sizeof(T) == 1, uint8_t, std::conditional_t<sizeof(T) == 2, uint16_t, std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>>;

    // Held for two moves at most.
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

// A text that is kept masked. It belongs to one thread at a time.
class XString {
public:
    XString(StringView text = u"") { Set(text); }
    XString(const String& text) : XString(StringView(text)) {}
    XString(const char16_t* text) : XString(StringView(text)) {}
    XString(const XString& other) : XString(other.Get()) {}
    XString& operator=(const XString& other) {
        Set(other.Get());
        return *this;
    }

    String Get() const;
    void Set(StringView text);
    operator String() const { return Get(); }
    int32_t Length() const { return int32_t(value_.size()); }
    char16_t CharAt(int32_t index) const;
    bool operator==(const XString& other) const { return Get() == other.Get(); }
    bool operator==(StringView text) const { return Get() == text; }

private:
    String value_;
    char16_t mask_ = 0;
};
using SecureString = XString;

// Bytes that are kept masked; they belong to one thread at a time.
class SecureByteArray {
public:
    SecureByteArray(std::span<const uint8_t> bytes = {}) { Set(bytes); }
    SecureByteArray(const SecureByteArray& other) : SecureByteArray(other.Get()) {}
    SecureByteArray& operator=(const SecureByteArray& other) {
        Set(other.Get());
        return *this;
    }

    Bytes Get() const;
    void Set(std::span<const uint8_t> bytes);
    int32_t Length() const { return int32_t(value_.size()); }
    uint8_t operator[](int32_t index) const;

private:
    Bytes value_;
    uint8_t mask_ = 0;
};

} // namespace pelta
