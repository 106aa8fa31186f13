/*
 * Fills the strip with a banner picture until an ad has loaded, and acts on clicks on it. Draw
 * drives everything: it asks StartAd for an ad, loads another banner when its time is over and
 * registers the touch area under the number of the banner, which OnTouchEvent gets back. image_,
 * current_ and currentBeginTime_ belong together; Unload clears all three.
 */
#include "game/screen/GameBanner.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/SNSShareUtil.h"
#include "framework/bridge/AdMobView.h"
#include "framework/core/Config.h"
#include "framework/core/JString.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "game/online/BillingForm.h"
#include "game/online/MyFriend.h"
#include "game/store/MyBilling.h"

namespace game {

using namespace pelta;

namespace {

// The place in this list is the number of the banner, so the first two must stay where FRIEND and
// AD_OFF expect them.
constexpr StringView FILENAMES[] = {u"friend_banner_00.png", u"ad_off_banner_00.png", u"park_banner_00.png",
                                    u"park_banner_01.png",   u"park_banner_02.png",   u"park_banner_03.png",
                                    u"park_banner_04.png"};

} // namespace

bool GameBanner::Visible() const {
    const auto& ad = Canvas::GetInstance().GetAdMobView();
    return GetY() < IApplication::GetHeight() && GetHeight() > 0 && !(ad && ad->IsLoad());
}

// Players see the game's own banner first. Answers whether an ad is on its way.
bool GameBanner::StartAd() const {
    constexpr int64_t Delay = 10000;
    const auto& ad = Canvas::GetInstance().GetAdMobView();
    // The ten seconds count from the making of this surface. IsStart keeps later frames from
    // starting the ad again.
    if (ad && !ad->IsStart() && JSystem::UptimeMillis() - showBeginTime_ >= Delay) {
        ad->Start();
    }
    return ad && ad->IsStart();
}

void GameBanner::Draw(Graphics& g) {
    constexpr int64_t Turn = 20000;
    if (!Visible()) {
        // Frees the picture while it can't be seen. As the time is reset too, the next visible
        // frame loads at once.
        Unload();
        return;
    }
    // Once an ad has been started the banner no longer changes, but stays until the ad has loaded.
    const bool turns = !StartAd();
    if (turns && (!currentBeginTime_ || JSystem::UptimeMillis() - *currentBeginTime_ > Turn)) {
        Load();
    }
    g.FillRect(float(GetX()), float(GetY()), float(GetWidth()), float(GetHeight()), Graphics::BLACK);
    if (!image_) {
        return;
    }
    // The picture fills the height of the strip, keeps its proportions and is centred.
    const float height = float(GetHeight()),
                width = height * float(image_->GetWidth()) / float(image_->GetHeight());
    const float x = (float(GetWidth()) - width) / 2;
    const int32_t strength = CheckFirstTouch(0) ? 255 : 240; // brighter while it is pressed
    g.PushRenderMode(Graphics::OP_ADD, strength, 255 - strength);
    g.DrawScaledImage(image_, float(GetX()) + x, float(GetY()), width, height, 0, 0, image_->GetWidth(),
                      image_->GetHeight());
    g.PopRenderMode();
    AddTouchComponent(0, int32_t(x), 0, int32_t(width), GetHeight(), current_);
}

// What can't be read leaves the strip black until the next turn.
void GameBanner::Load() {
    try {
        if (std::optional<Bytes> banners = Storage::Read(Storage::MEDIA_RESOURCE, u"banner.dat")) {
            Load(JarInflater(std::move(*banners)));
        }
    } catch (const std::exception& error) {
        Log::Error(u"the banners", error);
        Unload();
    }
    // Set after a failure too, and after Unload has cleared it. Otherwise Draw would read the file
    // again in every frame.
    currentBeginTime_ = JSystem::UptimeMillis();
}

// Friends come first; then chance chooses another one than before. Ads can be bought off where there is a
// store, during a game.
void GameBanner::Load(const JarInflater& jar) {
    friendBanner_ = JString::New(jar.GetData(u"friend_banner.txt").value_or(Bytes()));
    const bool sellsAdOff = StoreBase::IsStoreConfigured() && MyBilling::GetInstance().CheckPlayingGame();
    std::vector<int32_t> candidates;
    for (int32_t i = 0; i < int32_t(std::size(FILENAMES)); i++) {
        // Without a picture only FRIEND may come, and with one all but the current. A size of -1
        // marks a picture that the archive doesn't have.
        const bool turn = image_ ? i != current_ : i == FRIEND;
        if (turn && (i != AD_OFF || sellsAdOff) && jar.GetSize(FILENAMES[i]) != -1) {
            candidates.push_back(i);
        }
    }
    // Only now, because the loop above still needs image_ and current_ to know what was shown
    // before.
    Unload();
    if (!candidates.empty()) {
        const int32_t next = candidates[size_t(random_.NextInt(int32_t(candidates.size())))];
        image_ = Image::Load(*jar.GetData(FILENAMES[next]));
        current_ = next;
    }
}

void GameBanner::Unload() {
    if (auto image = std::exchange(image_, nullptr)) {
        image->Dispose();
    }
    current_ = -1;
    currentBeginTime_.reset();
}

void GameBanner::OnTouchEvent(const TouchEvent& event) {
    if (event.type != TouchEvent::TYPE_CLICK) {
        return;
    }
    // Comes before the check of the site's address, because the offer doesn't need one. The other
    // banners, that for friends included, do nothing without it.
    if (event.component.value == AD_OFF) {
        return BillingForm::OfferAdOff();
    }
    if (Config::URL_SITE.empty()) {
        return;
    }
    if (event.component.value == FRIEND) {
        SNSShareUtil::ShareText(friendBanner_, MyFriend::GetPage());
    } else {
        Canvas::OpenBrowser(Config::URL_SITE);
    }
}

} // namespace game
