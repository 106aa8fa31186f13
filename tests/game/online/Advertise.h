#pragma once

#include "framework/resources/Image.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Lineup.h"

namespace game {

// Another of the maker's games, as if the server had sent what there is to say of it.
inline void Advertise(pelta::StringView description) {
    using namespace pelta;
    StoreLineup(u"0,12\n5,0", Text(u"5\t", description, u"@http://store/5@_a@0@0,1"));
    const auto picture = Image::CreateImage(62, 59, Image::Format::ARGB32);
    picture->Clear(Graphics::RED);
    Storage::Write(Storage::MEDIA_DATAFOLDER, u"lineup/qj5_a.png", picture->GetTexture2D()->EncodePng());
}

} // namespace game
