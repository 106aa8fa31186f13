#include "framework/core/FixedFloat.h"

#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"

namespace pelta {

String FixedFloat::ToString() const {
    int64_t size = Size(value_);
    return Text(value_ < 0 ? u"-" : u"", size / 100, u'.', StringUtil::Format(size % 100, 2, u'0'));
}

FixedFloat FixedFloat::Parse(StringView text) {
    std::vector<String> parts = StringUtil::Split(text, u".", false, false, false);
    int32_t whole = JInteger::ParseInt(parts.empty() ? String() : parts[0]);
    if (parts.size() < 2) {
        return FixedFloat(whole);
    }
    FixedFloat number(whole, JInteger::ParseInt(parts[1]));
    // A whole part of 0 can't carry the sign.
    bool negative = StringUtil::Trim(parts[0]).starts_with(u'-');
    return negative && number.value_ > 0 ? FromValue(-number.value_) : number;
}

bool FixedFloat::TryParse(StringView text, FixedFloat& result) {
    std::optional<FixedFloat> number = pelta::TryParse(text, Parse);
    result = number.value_or(FixedFloat());
    return number.has_value();
}

void FixedFloat::Serialize(OutputStream& stream) const {
    StreamUtil::WriteLong(stream, value_);
}
void FixedFloat::Deserialize(InputStream& stream) {
    value_ = StreamUtil::ReadLong(stream);
}

} // namespace pelta
