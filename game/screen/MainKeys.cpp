/*
 * Handles the keys of the main screen while no form or menu is open, and names the soft keys for
 * whatever is. SubKeyEvent sends a key to the office, where it turns pages or opens menus, or to
 * the stage, where each press brings the next line. HardHappyouMode counts those lines and
 * DexIndex decides between the awards and a console's presentation. Both end in SumUp, which
 * queues a closing talk and the step that leaves the stage. All state is in shared game variables,
 * so these methods keep none of their own.
 */
#include "game/screen/MainKeys.h"

#include <algorithm>

#include "framework/core/Config.h"
#include "game/menus/MainMenu.h"
#include "game/menus/Screens.h"
#include "game/menus/SoloWork.h"
#include "game/menus/Training.h"
#include "game/screen/BottomBar.h"
#include "game/screen/GameForm.h"
#include "game/screen/StageLines.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;

void MainKeys::SubKeyEvent() {
    if (ModeForm != 0 || ModeMenu != 0) {
        return;
    }
    // Reset as it is read, so one press sends the saves once. It also goes before any other key of
    // the same step.
    if (std::exchange(ScratchpadKeyDown, 0) == 1) {
        return GameForm::SendSaveData(u"ユーザーによる送信");
    }
    constexpr int32_t ShownFrames = 7; // as long a line stays at least
    if (MainMode == MainScreen::Office) {
        OfficeKey();
    } else if (MainMode == MainScreen::Stage && KeyFlag == GameKey::Select && FormTime >= ShownFrames) {
        NextLine();
    }
}

// The office

void MainKeys::OfficeKey() {
    switch (KeyFlag) {
    case GameKey::Up:
        return TurnPage(-1);
    case GameKey::Down:
        return TurnPage(1);
    // This and the next case match the labels that SoftKeyChange gives the office, save on the
    // left and menu on the right.
    case GameKey::LeftSoft:
        return MainMenu::Save();
    case GameKey::Back:
        return MainMenu::Open();
    case GameKey::Select:
        return BottomBar::OpenPage();
    }
}

void MainKeys::TurnPage(int32_t step) {
    // With no pages the upper bound is 0 and not -1, which std::clamp must not get as it would lie
    // below the lower one. On the last of 3 pages, a step down leaves 2 as it is, and nothing
    // below is set.
    const int32_t page = std::clamp(InfoIndex + step, 0, std::max(InfoMax - 1, 0));
    if (page != InfoIndex) {
        InfoIndex = page;
        InfoKeyFlag = KeyFlag;
        InfoTime = 7;
    }
}

// The stages

void MainKeys::NextLine() {
    // Starts the wait for the next line, which SubKeyEvent checks against ShownFrames.
    FormTime = 0;
    ++HardHappyouMode;
    if (DexIndex != 0) {
        AwardLine();
    } else {
        ConsoleLine();
    }
}

void MainKeys::AwardLine() {
    // The count was raised before this call, so the first line has number 1 and index 0, and the
    // press after the last line ends the ceremony.
    if (HardHappyouMode > int32_t(std::size(StageLines::AWARDS))) {
        return EndAwards();
    }
    const StageLines::Award& line = At(StageLines::AWARDS, HardHappyouMode - 1);
    // A line can leave a field as the line before had set it.
    const auto change = [](int32_t& field, int32_t value) {
        field = value == StageLines::Same ? field : value;
    };
    change(DexTaisyoMode, line.Prize);
    change(DexPanelMode, line.Panel);
    change(HardHappyouHand, line.Hand);
    // A line without text announces the winner of the current prize, so the prize has to be
    // changed before this point.
    if (!line.Text.empty()) {
        HardHappyouMemo = Language::LT(line.Text);
        return;
    }
    DexPanelTime = 0;
    // From 0 up this is one of the player's games; below that it is another company, with -1 for
    // the first name and -3 for the third.
    const int32_t winner = DexZyusyoGame[DexTaisyoMode];
    HardHappyouMemo =
        Language::LT(u"<0>が受賞しました!!", winner < 0 ? TaisyoCorpName[-1 - winner] : GameTitle[winner]);
}

void MainKeys::EndAwards() {
    int32_t trophies = 0;
    for (int32_t award = 0; award < DexZyusyoGame.size(); ++award) {
        if (DexZyusyoGame[award] < 0) {
            continue;
        }
        if (award == GrandPrize) {
            NewsTalk[News::GrandPrize] = NewsTalk[News::GrandPrize] == 0 ? 1 : NewsTalk[News::GrandPrize];
        } else if (award != WorstGame) {
            ++trophies;
            // News that is already waiting isn't replaced, so of several trophies the first is
            // kept. One is added because 0 stands for no news.
            NewsTalk[News::Award] = NewsTalk[News::Award] == 0 ? int16_t(award + 1) : NewsTalk[News::Award];
        }
    }
    // Just one result counts, in this order: a grand prize hides the worst game award, and
    // trophies matter when there is neither. Three trophies alone raise KaishaNinki by 12.
    if (DexZyusyoGame[GrandPrize] >= 0) {
        KaishaNinki += 20;
        SumUp(Language::LT(u"おめでとうございます!!見事にグランプリを受賞しました!!/"
                           u"さっそく会社に戻って社員たちに自慢しましょう。"));
    } else if (DexZyusyoGame[WorstGame] >= 0) {
        KaishaNinki -= 10;
        SumUp(
            Language::LT(u"なんとクソゲーム賞を受賞してしまいました…/二度と受賞しないように努力しましょう…"));
    } else if (trophies > 0) {
        KaishaNinki += 4 * trophies;
        SumUp(Language::LT(
            u"見事に<0>個のトロフィーを受賞しました。これで我が社の知名度もうなぎのぼりですな。", trophies));
    } else {
        SumUp(Language::LT(u"惜しくも受賞を逃しましたが、来年こそはグランプリを狙いましょう!!"));
    }
}

void MainKeys::ConsoleLine() {
    const auto say = [](StringView text, const auto&... more) {
        HardHappyouMemo = Language::LT(text, more...);
    };
    // NextLine has already counted up, so the first press shows case 1, and the one after the
    // fifth line ends the presentation.
    switch (HardHappyouMode) {
    case 1:
        return say(u"本日は弊社最新ハードの…");
    case 2:
        HardHappyouOpen = 1;
        return say(u"<0>の発表です！！", HardName[HardIndex]);
    case 3:
        HardHappyouHand = 0;
        return say(u"次々とおもしろいゲームを出すので");
    case 4:
        return say(u"皆さん楽しみにお待ち下さい!!");
    case 5:
        // The unit in the text is ten thousand, so 250,000 consoles are announced as 25.
        return say(u"なお初回出荷台数は <0>の予定です",
                   Amounts::UNI(u"万台", HardSyukka[HardIndex] / 10'000));
    default:
        return EndConsole();
    }
}

void MainKeys::EndConsole() {
    // Looks for the remark whose points are exactly those of the console; without a match the
    // general one is used.
    const auto* comment =
        std::ranges::find(StageLines::CONSOLES, HardPoint[HardIndex], &std::pair<int32_t, StringView>::first);
    SumUp(Language::LT(comment == std::end(StageLines::CONSOLES) ? StageLines::OTHER_CONSOLE
                                                                 : comment->second));
}

void MainKeys::SumUp(StringView text) {
    FormTime = 999;
    Talk::AddKaiwa(text, 0);
    // The stage isn't left here: this only notes what is to follow the talk.
    KaiwaNextAction = FollowUp::LeaveStage;
}

// The soft keys

void MainKeys::SoftKeyChange() {
    const auto show = [](StringView left, StringView right) {
        SoftLabel1 = left;
        SoftLabel2 = right;
    };
    // Without an address there is no site to go to.
    const StringView site = Config::URL_SITE.empty() ? u"" : u"ｻｲﾄ";
    const bool office = MainMode == MainScreen::Office && ModeForm == 0;
    if (office && ModeMenu == 0) {
        // Both labels stay empty until the welcome advice has the value 1.
        return HelpTalk[Advice::Welcome] == 1 ? show(u"セーブ", u"メニュー") : show(u"", u"");
    }
    // Comes before the switch, so on a stage or at the expo the labels are empty whichever form is
    // open.
    if (MainMode == MainScreen::Stage || MainMode == MainScreen::Expo) {
        return show(u"", u"");
    }
    switch (ModeForm) {
    case ScreenNumber::Office:
        return MainMode == MainScreen::Title ? show(site, u"") : show(site, u"戻る");
    case ScreenNumber::SystemMenu:
        return show(site, u"戻る");
    case ScreenNumber::Message:
        // Messages numbered from EndGame up offer no way back.
        return show(u"", ModeCaption >= MessageNumber::EndGame ? u"" : u"戻る");
    case ScreenNumber::Project:
        return show(u"", KikakuMode == Project::FinishedGame ? u"" : u"戻る");
    case ScreenNumber::StaffChoice:
        // Choosing a designer or musician is called off rather than gone back from, so the right
        // label differs.
        return FormPageNow == StaffChoice::Designer || FormPageNow == StaffChoice::Musician
                   ? show(u"", u"中止")
                   : show(FormPageNow == StaffChoice::Hire ? u"自社" : u"", u"戻る");
    case ScreenNumber::CharacterViewer:
        return show(u"切替", u"戻る");
    case ScreenNumber::SoloWork: // a power-up that runs can't be left
        return show(u"", FormPageNow == SoloWork::Stake && FormTime <= 0 ? u"戻る" : u"");
    case ScreenNumber::Training:
        return show(u"", FormPageNow == Training::Result ? u"" : u"戻る");
    case ScreenNumber::DirectionPoints:
        return show(u"ヘルプ", u"戻る");
    case ScreenNumber::SaveChoice:
        return show(Config::DEBUG ? u"D_削除" : u"", u"戻る");
    default:
        const Screen* screen = FindScreen(ModeForm);
        // A screen that isn't found still gets the label for going back; it is left out just for
        // those that name no screen to return to.
        return show(u"", screen && screen->Back == Screen::None ? u"" : u"戻る");
    }
}

} // namespace game
