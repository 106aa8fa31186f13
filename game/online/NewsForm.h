#pragma once

#include <atomic>

#include "framework/core/Config.h"
#include "game/view/MyFormBase.h"

namespace pelta {
class Image;
}

namespace game {

// The maker's news in the player's language: each has a banner, a text, one for the banner, and a link. They
// stay on the device, for when there is no connection. No screen shows them yet.
class NewsForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_NEWS = 913;
    static inline pelta::Config::Server domein_; // a setting: where the news lie, with a "/" at its end

    static NewsForm& GetInstance();

    // Fetches the news, or else takes those of the last time. Waits for the server, so call it on a worker.
    void GetNewsData();
    // Whether all of the news are there. Before that, the lists belong to the thread that fetches them.
    bool isNewsActive() const { return active_; }

    // An element for each of the news.
    using Images = std::vector<std::shared_ptr<pelta::Image>>;
    using Strings = std::vector<pelta::String>;
    const Images& GetBnrImgList() const { return bnrImgList_; }
    const Strings& GetIntroList() const { return introList_; }
    const Strings& GetBnrIntroList() const { return bnrIntroList_; }
    const Strings& GetUrlList() const { return urlList_; }

private:
    NewsForm() : MyFormBase(FORMID_NEWS) {}

    static std::optional<pelta::Bytes> GetNewsDataListFrmSrv();
    static std::optional<pelta::Bytes> GetImgDataFrmSrv(pelta::StringView imgName);
    void TakeList(std::span<const uint8_t> data);

    std::atomic<bool> active_ = false;
    Strings imgNameList_, introList_, bnrIntroList_, urlList_;
    Images bnrImgList_;
};

} // namespace game
