/*
 * Forwards single int32_t or float fields to StreamUtil, where overloading on the field's own type
 * picks the same format for writing and reading.
 */
#include "framework/core/GeometryValue.h"

#include "framework/core/StreamUtil.h"

namespace pelta {

void WriteField(OutputStream& stream, int32_t value) {
    StreamUtil::WriteInt(stream, value);
}
void WriteField(OutputStream& stream, float value) {
    StreamUtil::WriteFloat(stream, value);
}
void ReadField(InputStream& stream, int32_t& value) {
    value = StreamUtil::ReadInt(stream);
}
void ReadField(InputStream& stream, float& value) {
    value = StreamUtil::ReadFloat(stream);
}

} // namespace pelta
