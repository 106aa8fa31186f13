#pragma once

#include <optional>

#include "framework/core/Masked.h"
#include "framework/core/Types.h"

namespace pelta {

class InputStream;
class OutputStream;

// One list of a record; it can be missing, and its index is checked.
template <class T> class PropertyList {
public:
    PropertyList() = default;
    PropertyList(std::vector<T> list) : list_(std::move(list)) {}
    PropertyList(std::initializer_list<T> list) : list_(std::vector<T>(list)) {}
    // A plain list becomes a masked one.
    template <class Plain>
    PropertyList(const std::vector<Plain>& list) requires std::convertible_to<Plain, T>
        : list_(std::vector<T>(list.begin(), list.end())) {}

    T& operator[](int64_t index) { return At(Need(), index); }
    const T& operator[](int64_t index) const { return At(const_cast<PropertyList*>(this)->Need(), index); }
    int32_t size() const { return list_ ? int32_t(list_->size()) : 0; }
    bool IsNull() const { return !list_; }
    void Add(T value) { Need(true).push_back(std::move(value)); }
    auto begin() const { return list_ ? list_->begin() : Nothing().begin(); }
    auto end() const { return list_ ? list_->end() : Nothing().end(); }
    bool operator==(const PropertyList&) const = default;

private:
    std::vector<T>& Need(bool make = false) {
        if (!list_ && !make) {
            ThrowNullReference();
        }
        return list_ ? *list_ : list_.emplace();
    }
    static const std::vector<T>& Nothing() {
        static const std::vector<T> nothing;
        return nothing;
    }
    std::optional<std::vector<T>> list_;
};

// A typed record: lists of records, numbers, texts and blobs. A stored record is loaded onto a template: the
// template's lists keep their lengths, what is stored beyond them is dropped, and what isn't stored keeps its
// default. All kinds of records have the same stored form.
template <class Int, class Long, class Text> class BasicProperty {
public:
    static constexpr int32_t TYPE_PRO = 0, TYPE_INT = 1, TYPE_LNG = 2, TYPE_STR = 3, TYPE_BIN = 4,
                             TYPE_END = 5;
    // "pro", "int", "lng", "str" or "bin"; empty for any other number.
    static StringView GetTypeTag(int32_t type) {
        constexpr StringView Tags[TYPE_END] = {u"pro", u"int", u"lng", u"str", u"bin"};
        return type >= 0 && type < TYPE_END ? Tags[type] : StringView();
    }

    PropertyList<BasicProperty> pros;
    PropertyList<Int> ints;
    PropertyList<Long> lngs;
    PropertyList<Text> strs;
    PropertyList<std::optional<Bytes>> bins;

    Bytes ToByteArray() const;
    void ToByteArray(OutputStream& stream) const;
    void Load(std::span<const uint8_t> data);
    void Load(InputStream& stream) { Load(stream, 0, false); }
    // Data that ends between two lists is whole.
    void Load_iOS_OLD(std::span<const uint8_t> data);
    void Load_iOS_OLD(InputStream& stream) { Load(stream, 0, true); }
    // Lets go of the blobs' bytes.
    void DisposeBin();

    template <class I, class L, class T> BasicProperty<I, L, T> Convert() const;

private:
    void Load(InputStream& stream, int32_t depth, bool mayEnd);
    void Read(InputStream& stream, int32_t type, int32_t size, int32_t depth);
};

using Property = BasicProperty<int32_t, int64_t, String>;
// A record whose numbers and texts stay masked in memory.
using SecureProperty = BasicProperty<SecureInt, SecureLong, SecureString>;
using XProperty = SecureProperty;

} // namespace pelta
