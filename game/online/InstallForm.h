#pragma once

#include "game/online/ScreenWork.h"
#include "game/view/MyFormBase.h"

namespace game {

// What a player does for a bonus (see InstallManager), step by step: each step is a form of its own, which
// shows nothing but that it is loading.
class InstallForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_INSTALL_BONUS = 905;

    static constexpr int32_t TYPE_INSTALL_BONUS = 0, // opens a page with the games that bring one
        TYPE_NO_INSTALL = 1,                         // leads to the maker's companion application
        TYPE_BOOT_WAIT = 2,                          // see MakeInstallBootWait
        TYPE_WEB_VIEW = 3;                           // opens a page

    explicit InstallForm(int32_t type = TYPE_INSTALL_BONUS);
    static std::shared_ptr<InstallForm> CreateWeb(pelta::StringView url);
    // Fetches the bonus once the player is back from the page. Without the page's code it only waits, for
    // whoever takes it away.
    static std::shared_ptr<InstallForm> MakeInstallBootWait(pelta::StringView code = {});

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    pelta::String ToString() const override { return pelta::Text(u"InstallForm:", type_); }
    void Suspend() override { away_ = true; }

private:
    void Step();
    void AskForPage();
    void OpenGuide();
    void OpenPage();
    void WaitForPlayer();

    const int32_t type_;
    pelta::String url_, code_;
    ScreenWork work_;
    bool away_ = false;                     // the player has left the game meanwhile
    static inline bool isPageOpen_ = false; // in the player's browser
};

} // namespace game
