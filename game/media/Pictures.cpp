#include "game/media/Pictures.h"

#include "game/media/Resources.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"

namespace game {

using namespace pelta;

namespace {

// The sheets by number, as other parts of the game ask for them.
constexpr StringView IMG_LIST[] = {
    u"body0",         u"body1",        u"body2",  u"body3",       u"body4",    u"body5",  u"body6",
    u"body7",         u"body8",        u"body9",  u"body10",      u"body11",   u"body12", u"body13",
    u"body14",        u"body15",       u"body16", u"body17",      u"body18",   u"body19", u"body20",
    u"body21",        u"body22",       u"body23", u"body24", //
    u"chair0_origin", u"desk0_origin",                       //
    u"event0",        u"event1",       u"event2", u"event3",      u"event4",   u"event5", u"event6",
    u"event7",        u"event8",                                               //
    u"face0",         u"face1",        u"face2",                               //
    u"floor0",        u"floor1",       u"floor2", u"floorparts0", u"fukidasi", //
    u"hard00",        u"hard01",       u"hard02", u"hard03",      u"hard04",   u"hard05", u"hard06",
    u"hard07",        u"hard08",       u"hard09", u"hard10",      u"hard11",   u"hard12", u"hard13",
    u"hard14",        u"hard15",       u"hard16", u"hard17",      u"hard18",   u"hard19", u"hard20",
    u"hard21",        u"hard22",       u"hard23", u"hard24",      u"hard25",   u"hard26", u"hard27",
    u"hard28", //
    u"interface0",    u"jobtype",      u"main00", u"main01",      u"pc",       u"title0", u"title1"};
constexpr int32_t DDBody = 0, DDBodyMax = 25, DDChair = 25, DDDesk = 26, DDEvent = 27, DDFloor = 39,
                  DDFloorParts = 42, DDHard = 44, DDInterface = 73, DDJobType = 74, DDMain = 75, DDPC = 77,
                  DDTitle = 78;
static_assert(std::size(IMG_LIST) == DDTitle + 2 && IMG_LIST[DDHard] == u"hard00" &&
              IMG_LIST[DDPC] == u"pc" && IMG_LIST[DDFloorParts] == u"floorparts0");

Pictures::Picture Find(int32_t number) {
    return Resources::GetImage(Text(At(IMG_LIST, number), u".png"));
}

} // namespace

void Pictures::Load() {
    // The loading screen's bar moves by these.
    const auto step = [](int32_t count) { FlowState::DDCount += count; };
    for (int32_t i = 0; i < imgFace.Length; ++i) {
        imgFace[i] = Resources::GetImage(Text(u"face_", i, u".png"));
    }
    step(3);
    for (int32_t i = 0; i < DDBodyMax; ++i) {
        imgBody[i] = Find(DDBody + i);
    }
    imgMain = Find(DDMain);
    step(2);
    imgBihin_[IMG_BIHIN_DISPLAY] = Find(DDPC);
    imgBihin_[IMG_BIHIN_CHAIR] = Find(DDChair);
    imgBihin_[IMG_BIHIN_DESK] = Find(DDDesk);
    step(3);
    bugEff_ = Resources::GetImage(u"bugbubble.png");
    imgMain2 = Find(DDMain + 1);
    imgJobType = Find(DDJobType);
    imgInterface = Find(DDInterface);
    step(4);
    imgFloorMain = Find(DDTitle);
    imgFloorParts = Find(DDTitle + 1);
    step(2);
    imgFloorCover = Resources::GetImage(u"floorCover.png");
    step(2);
}

void Pictures::ShowOffice(int32_t office) {
    imgFloorMain = Find(DDFloor + office);
    imgFloorParts = Find(DDFloorParts);
}

// Its animation starts anew, also with the same picture.
void Pictures::ShowEvent(int32_t picture) {
    EventState::EventTextTime = 0;
    EventState::EventJumpY = 0;
    EventState::EventJumpPower = 0;
    EventState::EventGraphAnime = {0, -2, -4, -6};
    imgEvent = Find(DDEvent + picture);
}

Pictures::Picture Pictures::Hardware(int32_t number) {
    return Find(DDHard + number);
}

} // namespace game
