#pragma once

#include <concepts>
#include <tuple>

#include "framework/core/JString.h"
#include "framework/core/Types.h"

namespace pelta {

class InputStream;
class OutputStream;

// A value that writes itself to a stream and reads itself back.
class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void Serialize(OutputStream& stream) const = 0;
    virtual void Deserialize(InputStream& stream) = 0;
};

void WriteField(OutputStream& stream, int32_t value);
void WriteField(OutputStream& stream, float value);
void ReadField(InputStream& stream, int32_t& value);
void ReadField(InputStream& stream, float& value);
inline String FieldText(int32_t value) {
    return NumberText(int64_t(value));
}
inline String FieldText(float value) {
    return JString::ValueOf(value);
}

// A whole divisor of 0 gives 0, so that a size of 0 does no harm.
template <class T> constexpr T Quotient(T a, std::type_identity_t<T> b) {
    if constexpr (std::is_integral_v<T>) {
        return b == 0 ? 0 : Div(a, b);
    } else {
        return a / b;
    }
}

// Whether a value is empty. Only a bool says so: a number would be one field too many.
struct EmptyFlag {
    bool Value;
    constexpr EmptyFlag(std::same_as<bool> auto empty) : Value(empty) {}
};

// What positions, areas and sizes have in common: a value can be empty and then stands for none at all.
// Setting its fields keeps it so; reckoning with it gives a value that isn't.
//
// Self lists its fields once: `static constexpr auto Fields = std::tuple(std::pair(u" X:", &Self::X), ...)`.
template <class Self> class GeometryValue {
public:
    constexpr bool IsEmpty() const { return empty_; }
    constexpr explicit operator bool() const { return !empty_; }

    // Two empty values are equal, whatever they hold.
    friend constexpr bool operator==(const Self& a, const Self& b) {
        if (a.empty_ || b.empty_) {
            return a.empty_ && b.empty_;
        }
        return std::apply([&](const auto&... field) { return (... && (a.*field.second == b.*field.second)); },
                          Self::Fields());
    }

    String ToString() const {
        if (empty_) {
            return u"null";
        }
        String out = u"(";
        std::apply(
            [&](const auto&... field) { ((out += field.first + FieldText(This().*field.second)), ...); },
            Self::Fields());
        return out + u" )";
    }
    // An empty value is a null reference here, and nothing is written.
    void Serialize(OutputStream& stream) const {
        if (empty_) {
            ThrowNullReference();
        }
        WriteFields(stream);
    }
    void WriteFields(OutputStream& stream) const {
        std::apply([&](const auto&... field) { (WriteField(stream, This().*field.second), ...); },
                   Self::Fields());
    }
    void Deserialize(InputStream& stream) {
        std::apply(
            [&](const auto&... field) { (ReadField(stream, static_cast<Self*>(this)->*field.second), ...); },
            Self::Fields());
    }

protected:
    constexpr explicit GeometryValue(EmptyFlag empty = false) : empty_(empty.Value) {}

private:
    const Self& This() const { return *static_cast<const Self*>(this); }

    bool empty_;
};

// Values of two types are never equal, whatever they hold.
template <class A, class B>
requires(!std::same_as<A, B> && std::derived_from<A, GeometryValue<A>> &&
         std::derived_from<B, GeometryValue<B>>) constexpr bool
operator==(const A&, const B&) {
    return false;
}

// A value that comes in whole numbers and in fractions. Whole numbers become fractions where those are
// needed; the other way, each field loses what follows its point.
template <template <class> class Shape, class T> class NumericValue : public GeometryValue<Shape<T>> {
public:
    template <class S>
    constexpr explicit(std::is_integral_v<S>) operator Shape<S>() const requires(!std::is_same_v<S, T>) {
        return As<S>(std::make_index_sequence<std::tuple_size_v<decltype(Shape<T>::Fields())>>());
    }

protected:
    using GeometryValue<Shape<T>>::GeometryValue;

private:
    template <class S, size_t... I> constexpr Shape<S> As(std::index_sequence<I...>) const {
        constexpr auto from = Shape<T>::Fields();
        constexpr auto to = Shape<S>::Fields();
        Shape<S> out = this->IsEmpty() ? Shape<S>::Null() : Shape<S>();
        const auto& self = static_cast<const Shape<T>&>(*this);
        ((out.*std::get<I>(to).second = To<S>(self.*std::get<I>(from).second)), ...);
        return out;
    }
    template <class S> static constexpr S To(T value) {
        if constexpr (std::is_integral_v<S>) {
            return ToInt(value);
        } else {
            return S(value);
        }
    }
};

} // namespace pelta
