#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/view/Keys.h"
#include "game/view/MyFormBase.h"

namespace game {

// The title, from which a game is begun or loaded.
class TitleForm : public MyFormBase, CursorState, FlowState, KeyState {
public:
    TitleForm() : MyFormBase(1) {}

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    bool ProcessBackKey() override;
    void OnSiteHeld() override; // by players who were asked to send their saves
    pelta::String ToString() const override { return u"TitleForm:0"; }

private:
    static void Key();
    static void BeginGame();
    static void LoadGame();
    static void DrawStreet(pelta::Graphics& g);
    void DrawMenu(pelta::Graphics& g) const;
    void DrawLogo(pelta::Graphics& g) const;
    static void DrawTranslatedTitle(pelta::Graphics& g);
    void DrawBuild(pelta::Graphics& g) const;

    void EndWithLanguage();

    Keys keys_;
    std::vector<pelta::StringView> notices_;      // still to be shown, the last one first
    const bool japanese_ = Jp(), english_ = En(); // as the logo is, whatever language is chosen meanwhile
};

} // namespace game
