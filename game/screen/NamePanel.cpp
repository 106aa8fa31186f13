/*
 * Asks for a name in a panel and puts the answer where it belongs. Ask turns the kind into a
 * label, a reference to the stored name and a length. Open shows the panel, and the callback later
 * writes the name or, for a company, begins a new game. PanelMode holds the kind until the answer
 * comes.
 */
#include "game/screen/NamePanel.h"

#include "framework/app/IApplication.h"
#include "framework/core/JSystem.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Pictures.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/screen/GameForm.h"
#include "game/screen/MainKeys.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/ScreenNumber.h"
#include "game/store/MyBilling.h"
#include "game/view/MainPanel.h"

namespace game {

using namespace pelta;

namespace {

struct Question {
    StringView Label;
    String& Name;
    int32_t Longest; // in half-width characters
};

// The row is picked now, so the answer reaches the same game or console even if the index changes
// meanwhile.
Question Ask(NamePanel::Kind kind) {
    switch (kind) {
    case NamePanel::Game:
        return {u"ゲームタイトル", GameState::GameTitle[GameState::GameIndex], 20};
    case NamePanel::Console:
        return {u"ゲーム機", ConsoleState::HardName[ConsoleState::HardIndex], 14};
    default:
        return {u"会社名", CompanyState::KaishaName, 14};
    }
}

void BeginGame(const String& company) {
    NewGame::NewGamePara();
    // Comes after NewGamePara, so that setting up the new game can't overwrite it.
    CompanyState::KaishaName = company;
    Pictures::ShowOffice(CompanyState::KaishaOffice);
    FlowState::MainMode = MainScreen::Office;
    FlowState::ModeForm = ScreenNumber::Office;
    AppData& data = AppData::GetInstance();
    if (IApplication::GetWidth() <= 480 || IApplication::GetHeight() <= 480) {
        data.sysSave_.ints[AppData::SYSSAVEI_QUALITY] = 1; // a small screen is drawn fast enough
    }
    // Replaces any earlier record, so no reference into the old one may be used after this.
    Property& record = data.save_.emplace(SaveStore::NewGameRecord());
    record.strs[0] = company;
    record.lngs[SaveStore::FOUNDED] = JSystem::CurrentTimeMillis();
    MyBilling::GetInstance().OpenGame(std::nullopt);
    GameForm::Open();
}

} // namespace

void NamePanel::Open(Kind kind) {
    const Question question = Ask(kind);
    FlowState::PanelMode = kind;
    // `name` is bound to the game's own string, not to the local question, which is gone when the
    // answer comes.
    auto answered = [kind, &name = question.Name](const std::optional<String>& text) {
        FlowState::PanelMode = 0;
        // Without a text the old name stays, but the panel still counts as closed.
        if (text && kind == Company) {
            BeginGame(*text);
        } else if (text) {
            name = *text;
        }
        MainKeys::SoftKeyChange();
    };
    std::make_shared<panel::MainPanel>(question.Label, question.Name, question.Longest)->Show(answered);
}

} // namespace game
