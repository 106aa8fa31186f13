#pragma once

#include <optional>
#include <type_traits>
#include <vector>

#include "framework/core/DataInputStream.h"
#include "framework/core/DataOutputStream.h"
#include "framework/core/EOFException.h"
#include "framework/core/Finally.h"
#include "game/state/Values.h"

namespace game {

// How a value differs between two moments of one game if the player has decided nothing in between.
enum class Change { None, Grows, Falls, Passes };

// A save is a row of values. One list names them in their order; a writer and a reader walk it alike, so that
// the two can't drift apart. What the list needs to know while it is walked, such as a count, is the value
// that a call answers, for the reader changes nothing until it has read everything.
class BlockWriter {
public:
    template <class T> T operator()(const T& field, int64_t least = 0, int64_t most = 0) {
        if constexpr (std::is_same_v<T, pelta::String>) {
            data_.WriteUTF(field);
        } else if constexpr (sizeof(T) == 8) {
            data_.WriteLong(field);
        } else if constexpr (sizeof(T) == 4) {
            data_.WriteInt(field);
        } else if constexpr (sizeof(T) == 2) {
            data_.WriteShort(field);
        } else {
            data_.WriteByte(field);
        }
        return field;
    }
    // What the game knows better than its save: written, but never taken back.
    int32_t Known(int32_t value) { return (*this)(value); }
    static bool Ends() { return false; }
    static void Leave(size_t) {}
    template <class F> static void Expect(int64_t, F) {} // what the game holds is written as it is
    template <class F> static auto Within(Change, F fields) { return fields(); }
    pelta::Bytes Take() const { return bytes_.ToByteArray(); }

private:
    pelta::ByteArrayOutputStream bytes_{40'000};
    pelta::DataOutputStream data_{bytes_};
};

// Reads values, and stores them when all were sound. Two limits that differ say which values are.
class BlockReader {
public:
    enum Care { Strict, Lenient };
    // A strict reader refuses data that ends early or holds a wrong value; a lenient one leaves such fields
    // as they are.
    BlockReader(std::span<const uint8_t> data, Care care) : bytes_(data), care_(care) {}

    template <class T> T operator()(T& field, int64_t least = 0, int64_t most = 0) {
        std::optional<T> value = Next<T>();
        if (!value) {
            return field;
        }
        if constexpr (std::is_same_v<T, pelta::String>) {
            if (!IsSound(int64_t(value->size()), 0, LongestName)) {
                return field;
            }
        } else if (least != most && !IsSound(*value, least, most)) {
            return field;
        }
        Fields<T>().push_back({&field, *value, change_});
        return *value;
    }
    int32_t Known(int32_t value) { return Next<int32_t>().value_or(value); }
    // The last so many 32-bit numbers aren't taken from the save after all.
    void Leave(size_t numbers);
    // For a value whose limits don't say all: it is refused unless `fits` answers true.
    template <class F> static void Expect(int64_t value, F fits) {
        if (!fits()) {
            Refuse(value);
        }
    }
    // All fields that the call reads change in this way: see IsIn.
    template <class F> auto Within(Change change, F fields) {
        const pelta::Finally after([this, before = std::exchange(change_, change)] { change_ = before; });
        return fields();
    }
    // Nothing follows: the save is older than the next field.
    bool Ends() { return bytes_.Available() == 0; }
    // What will be stored in a field.
    template <class T> T Found(const T& field) {
        for (const Pending<T>& each : Fields<T>()) {
            if (each.Field == &field) {
                return each.Value;
            }
        }
        return field;
    }
    // Whether the other save holds all that this one does, but for what has changed by itself. What an older
    // save doesn't know yet is as the game has it now.
    bool IsIn(const BlockReader& other) const;
    void Store();

private:
    // Twice as much as anybody can type in any version. Texts of the game repeat names, and measure them.
    static constexpr int64_t LongestName = 2000;

    bool IsSound(int64_t value, int64_t least, int64_t most) const {
        const bool sound = value >= least && value <= most;
        if (!sound && care_ == Strict) {
            Refuse(value);
        }
        return sound;
    }
    [[noreturn]] static void Refuse(int64_t value);
    template <class T> struct Pending {
        T* Field;
        T Value;
        Change Course;
    };
    template <class T> std::optional<T> Next() {
        try {
            return Read<T>();
        } catch (const pelta::EOFException&) {
            if (care_ == Strict) {
                throw;
            }
            return std::nullopt;
        }
    }
    template <class T> T Read() {
        if constexpr (std::is_same_v<T, pelta::String>) {
            return data_.ReadUTF();
        } else if constexpr (sizeof(T) == 8) {
            return data_.ReadLong();
        } else if constexpr (sizeof(T) == 4) {
            return data_.ReadInt();
        } else if constexpr (sizeof(T) == 2) {
            return data_.ReadShort();
        } else {
            return data_.ReadByte();
        }
    }
    template <class T> auto& Fields() { return std::get<std::vector<Pending<T>>>(pending_); }

    pelta::ByteArrayInputStream bytes_;
    pelta::DataInputStream data_{bytes_};
    Care care_;
    Change change_ = Change::None;
    std::tuple<std::vector<Pending<int32_t>>, std::vector<Pending<int64_t>>, std::vector<Pending<int16_t>>,
               std::vector<Pending<int8_t>>, std::vector<Pending<pelta::String>>>
        pending_;
};

} // namespace game
