/*
 * Writes typed records as a row of typed lists and reads them back onto a template. Load reads the
 * number of sections and hands each to Read, which picks the list by its type and lets Overlay
 * fill it. A record inside a record is a block of its own, for which Load calls itself one level
 * deeper. Convert carries a record over between the plain and the masked form.
 */
#include "framework/storage/Property.h"

#include "framework/core/StreamUtil.h"

namespace pelta {
namespace {

// Puts what is stored into the template's places and drops the rest. A missing list takes all.
template <class T, class F> void Overlay(PropertyList<T>& list, int32_t size, F read) {
    // Asked once, before the list is made below; from then on IsNull would answer false and the
    // items would be dropped.
    bool takeAll = list.IsNull();
    if (takeAll) {
        if (size < 0) {
            throw IOException(Text(u"no count: ", size));
        }
        list = PropertyList<T>(std::vector<T>());
    }
    for (int32_t i = 0; i < size; i++) {
        // Places are added one by one as items are read, so the stored count by itself reserves no
        // memory.
        if (takeAll) {
            list.Add(T());
        }
        if (i < list.size()) {
            read(list[i]);
        } else {
            // An item without a place must still be read, or the next one would start in the wrong
            // spot. With 3 places and 5 stored items, the last two end here; with 2 stored items,
            // the third place keeps its default.
            T dropped;
            read(dropped);
        }
    }
}

} // namespace

template <class Int, class Long, class Text> Bytes BasicProperty<Int, Long, Text>::ToByteArray() const {
    ByteArrayOutputStream stream;
    ToByteArray(stream);
    return stream.ToByteArray();
}

// int32 5, then for each type from 0 to 4: int32 type, int32 count, and the items. Records, texts and blobs
// are blocks with their length.
template <class Int, class Long, class Text>
void BasicProperty<Int, Long, Text>::ToByteArray(OutputStream& stream) const {
    // A missing list is written with the count 0, just like an empty one, so the stored form
    // doesn't tell them apart.
    auto section = [&](int32_t type, const auto& list, auto write) {
        StreamUtil::WriteInt(stream, type);
        StreamUtil::WriteInt(stream, list.size());
        for (const auto& item : list) {
            write(item);
        }
    };
    // TYPE_END is also the number of sections that follow, which Load reads first.
    StreamUtil::WriteInt(stream, TYPE_END);
    section(TYPE_PRO, pros,
            [&](const BasicProperty& item) { StreamUtil::WriteBlock(stream, item.ToByteArray()); });
    section(TYPE_INT, ints, [&](const Int& item) { StreamUtil::WriteInt(stream, item); });
    section(TYPE_LNG, lngs, [&](const Long& item) { StreamUtil::WriteLong(stream, item); });
    section(TYPE_STR, strs, [&](const Text& item) { StreamUtil::WriteString(stream, String(item)); });
    section(TYPE_BIN, bins, [&](const std::optional<Bytes>& item) { StreamUtil::WriteBlock(stream, item); });
}

template <class Int, class Long, class Text>
void BasicProperty<Int, Long, Text>::Load(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    Load(stream);
}

template <class Int, class Long, class Text>
void BasicProperty<Int, Long, Text>::Load_iOS_OLD(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    Load_iOS_OLD(stream);
}

template <class Int, class Long, class Text>
void BasicProperty<Int, Long, Text>::Load(InputStream& stream, int32_t depth, bool mayEnd) {
    // Nothing that the game stores goes deeper than a few records.
    constexpr int32_t Deepest = 64;
    // Each nested record is a further call, so this bounds the stack. The outermost record has
    // depth 0: depth 64 still loads, 65 throws.
    if (depth > Deepest) {
        throw IOException(u"The record holds too many records in each other.");
    }
    int32_t sections = StreamUtil::ReadInt(stream);
    // With mayEnd, the end of the data is accepted only here, before a section's type; inside a
    // section the reads go on as usual.
    for (int32_t i = 0; i < sections && !(mayEnd && stream.Available() <= 0); i++) {
        int32_t type = StreamUtil::ReadInt(stream), size = StreamUtil::ReadInt(stream);
        Read(stream, type, size, depth);
    }
}

template <class Int, class Long, class Text>
void BasicProperty<Int, Long, Text>::Read(InputStream& stream, int32_t type, int32_t size, int32_t depth) {
    switch (type) {
    case TYPE_PRO:
        Overlay(pros, size, [&](BasicProperty& place) {
            std::optional<Bytes> block = StreamUtil::ReadBlock(stream);
            // The inner record reads from its own block, so whatever it leaves unread doesn't
            // shift the position in the outer stream.
            ByteArrayInputStream inner(Deref(block));
            place.Load(inner, depth + 1, false);
        });
        break;
    case TYPE_INT:
        Overlay(ints, size, [&](Int& place) { place = StreamUtil::ReadInt(stream); });
        break;
    case TYPE_LNG:
        Overlay(lngs, size, [&](Long& place) { place = StreamUtil::ReadLong(stream); });
        break;
    case TYPE_STR:
        Overlay(strs, size, [&](Text& place) {
            std::optional<String> text = StreamUtil::ReadString(stream);
            place = Deref(text);
        });
        break;
    case TYPE_BIN:
        Overlay(bins, size, [&](std::optional<Bytes>& place) { place = StreamUtil::ReadBlock(stream); });
        break;
    default:
        break;
    }
}

template <class Int, class Long, class Text> void BasicProperty<Int, Long, Text>::DisposeBin() {
    for (int32_t i = 0; i < bins.size(); i++) {
        // The places stay, each with an empty blob, so the count and the indexes of the list don't
        // change.
        bins[i] = Bytes();
    }
}

template <class Int, class Long, class Text>
template <class I, class L, class T>
BasicProperty<I, L, T> BasicProperty<Int, Long, Text>::Convert() const {
    auto convert = [](auto& to, const auto& from, auto make) {
        if (!from.IsNull()) {
            // The empty braces make a list that exists and has no items. A missing list is skipped
            // above and stays missing, which matters to Overlay when the result serves as a
            // template.
            to = std::remove_reference_t<decltype(to)>({});
            for (const auto& item : from) {
                to.Add(make(item));
            }
        }
    };
    BasicProperty<I, L, T> out;
    convert(out.pros, pros, [](const BasicProperty& item) { return item.template Convert<I, L, T>(); });
    convert(out.ints, ints, [](const Int& item) { return I(int32_t(item)); });
    convert(out.lngs, lngs, [](const Long& item) { return L(int64_t(item)); });
    convert(out.strs, strs, [](const Text& item) { return T(String(item)); });
    out.bins = bins;
    return out;
}

// The bodies of the template stand only here, so each form that other code links against has to be
// named. A further kind of record or conversion needs its own line.
template class BasicProperty<int32_t, int64_t, String>;
template class BasicProperty<SecureInt, SecureLong, SecureString>;
template Property SecureProperty::Convert<int32_t, int64_t, String>() const;
template SecureProperty Property::Convert<SecureInt, SecureLong, SecureString>() const;

} // namespace pelta
