#pragma once

#include "framework/core/StreamUtil.h"
#include "framework/resources/Image.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Storage.h"
#include "platform/engine/Texture.h"

namespace game {

// Another of the maker's games, as if the server had sent what there is to say of it.
inline void Advertise(pelta::StringView description) {
    using namespace pelta;
    const auto store = [](StringView name, const Bytes& data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, true, name, data);
    };
    ByteArrayOutputStream applis;
    StreamUtil::WriteInt(applis, 1);
    StreamUtil::WriteString(applis, StringView(u"0,12\n5,0"));
    Bytes list = applis.ToByteArray();
    Encrypter::Encode(list);
    store(u"app/list.bin", list);
    const std::string lineup = ToUtf8(Text(u"5\t", description, u"@http://store/5@_a@0@0,1"));
    store(u"lineup/list.bin",
          Compressor::Compress({reinterpret_cast<const uint8_t*>(lineup.data()), lineup.size()}));
    const auto picture = Image::CreateImage(62, 59, Image::Format::ARGB32);
    picture->Clear(Graphics::RED);
    store(u"lineup/qj5_a.png", picture->GetTexture2D()->EncodePng());
}

} // namespace game
