#pragma once

#include "framework/core/JString.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Storage.h"

namespace pelta {

// Stores the maker's other games as if the server had sent them: which are out, and the lines that say what
// there is to tell of each.
inline void StoreLineup(StringView applis, StringView lineup) {
    const auto store = [](StringView name, const Bytes& data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, name, data);
    };
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, 1);
    StreamUtil::WriteString(stream, applis);
    Bytes list = stream.ToByteArray();
    Encrypter::Encode(list);
    store(u"app/list.bin", list);
    store(u"lineup/list.bin", Compressor::Compress(StringEx::GetBytes(lineup)));
}

} // namespace pelta
