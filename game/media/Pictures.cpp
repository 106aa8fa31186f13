/*
 * Fills the shared picture slots from the game's resource set, by building file names and asking
 * Resources::GetImage for them. Load fills the lasting ones and lays the title's pictures where
 * ShowOffice later puts the floor, while ShowEvent and Hardware fetch theirs on demand.
 * Resources::LoadGame has to come first.
 */
#include "game/media/Pictures.h"

#include "framework/core/Log.h"
#include "game/media/Resources.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"

namespace game {

using namespace pelta;

namespace {

Pictures::Picture Find(StringView sheet) {
    return Resources::GetImage(Text(sheet, u".png"));
}

// One of several sheets, which are numbered; some numbers have none.
Pictures::Picture Find(StringView sheets, int32_t number) {
    // Number 3 of "face_" becomes "face_3", and then "face_3.png".
    return Find(Text(sheets, number));
}

// A sheet that nobody can play without.
Pictures::Picture Need(StringView sheet) {
    // A missing sheet is logged as an error, but loading goes on and the caller gets null.
    Pictures::Picture picture = Find(sheet);
    if (!picture) {
        Log::Error(Text(u"no picture ", sheet));
    }
    return picture;
}

} // namespace

void Pictures::Load() {
    // The loading screen's bar moves by these steps.
    const auto step = [](int32_t count) { FlowState::DDCount += count; };
    // A number without a picture leaves its slot null.
    for (int32_t i = 0; i < imgFace.Length; ++i) {
        imgFace[i] = Find(u"face_", i);
    }
    step(3);
    for (int32_t i = 0; i < imgBody.Length; ++i) {
        imgBody[i] = Find(u"body", i);
    }
    imgMain = Need(u"main00");
    step(2);
    imgBihin_[IMG_BIHIN_DISPLAY] = Need(u"pc");
    imgBihin_[IMG_BIHIN_CHAIR] = Need(u"chair0_origin");
    imgBihin_[IMG_BIHIN_DESK] = Need(u"desk0_origin");
    step(3);
    bugEff_ = Need(u"bugbubble");
    imgMain2 = Need(u"main01");
    imgJobType = Need(u"jobtype");
    imgInterface = Need(u"interface0");
    step(4);
    imgFloorMain = Need(u"title0");
    imgFloorParts = Need(u"title1");
    imgStreet = Need(u"title2");
    step(2);
    imgFloorCover = Need(u"floorCover");
    step(2);
}

// Office 2 gets "floor2.png"; the parts are the same for every office.
void Pictures::ShowOffice(int32_t office) {
    imgFloorMain = Find(u"floor", office);
    imgFloorParts = Find(u"floorparts0");
}

// The picture's animation starts anew, also with the same picture.
void Pictures::ShowEvent(int32_t picture) {
    EventState::EventTextTime = 0;
    EventState::EventJumpY = 0;
    EventState::EventJumpPower = 0;
    EventState::EventGraphAnime = {0, -2, -4, -6};
    imgEvent = Find(u"event", picture);
}

Pictures::Picture Pictures::Hardware(int32_t number) {
    // Pads to two digits: 7 gives "hard07", 12 gives "hard12".
    return Find(number < 10 ? u"hard0" : u"hard", number);
}

} // namespace game
