/*
 * Runs the title: its menu of three entries, its notices and the way out of the game. Init chooses
 * the first entry and gathers notices; each Update then deals with an answered dialog, a waiting
 * notice or the keys, in that order. Key moves StatusY and starts what is chosen, either by
 * opening a panel through ModeForm or by loading a game. Draw paints the street first, then the
 * menu and the logo over it, which move with TitleTime.
 */
#include "game/screen/TitleForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Config.h"
#include "framework/resources/Image.h"
#include "game/media/Sounds.h"
#include "game/menus/Message.h"
#include "game/menus/ScreensForm.h"
#include "game/online/SpForm.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/screen/LanguageForm.h"
#include "game/screen/NamePanel.h"
#include "game/state/MyConfig.h"
#include "game/state/ScreenNumber.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/GamePad.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"
#include "game/view/Square.h"
#include "game/view/SubForm.h"
#include "platform/engine/Preferences.h"
#include "platform/engine/Screen.h"

namespace game {

using namespace pelta;

namespace {

// The entries' numbers serve as values of StatusY, as rows from top to bottom (148, 176, 204) and
// as places in DrawMenu's captions, so all of these must keep the same order.
constexpr int32_t EntryTop = 148, EntryStep = 28, Entries = 3;
enum Entry : int32_t { Begin, Load, Records };

} // namespace

bool TitleForm::Init() {
    MyFormBase::Init();
    canvas_->SetBackground(Graphics::WHITE);
    SetSoftLabel(Config::URL_SITE.empty() ? u"" : u"ｻｲﾄ", u"終了");
    MainMode = MainScreen::Title;
    GameStart = 1;
    // Whoever has a save of either kind finds the cursor on loading.
    StatusY = Saves::Exists(Saves::MANUAL) || Saves::Exists(Saves::AUTOMATIC) ? Load : Begin;
    // Update takes notices from the back, so they appear in reverse: language, then settings, then
    // unreadable saves.
    if (Saves::HasUnreadable()) {
        notices_.push_back(u"読み込めないデータがあります。<br>ファイルは残しておきます。");
    }
    if (!AppData::GetInstance().KeepsSystem()) {
        notices_.push_back(u"設定と記録を読み込めません。<br>今回は保存されません。");
    }
    if (platform::Preferences::AreLeftAlone()) {
        notices_.push_back(u"言語の設定を読み込めません。<br>今回は保存されません。");
    }
    SoundBGM = Sounds::TitleTune;
    Sounds::SoundPlay(Sounds::Music, Sounds::TitleTune);
    MyConfig::UpdataDebugFlag();
    platform::Screen::SetTitle(ToUtf8(LT(u"ゲーム躍進国++"))); // the start didn't know the language yet
    return true;
}

bool TitleForm::Update() {
    MyFormBase::Update();
    if (update_ == 1) {
        MyBilling::GetInstance().GrantOpen();
    }
    // The dialog leaves dialog_ as it is looked at, so an answer counts once. A result of 0 closes
    // every form; after another result this update simply goes on.
    if (dialog_ && std::exchange(dialog_, nullptr)->result_ == 0) {
        formMan_->RemoveAllForms();
        return true;
    }
    // One notice an update, and the return keeps the keys from being handled in the same one.
    if (!notices_.empty() && update_ > 1) { // over the title, not before it
        Push(notices_.back());
        notices_.pop_back();
        return true;
    }
    KeyAnimeT = (KeyAnimeT + 1) % 100'000;
    CountUp(TitleTime);
    keys_.Update(Key);
    Keys::Repeat(Key);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Push(u"ゲームを終了します", u"はい\tいいえ", 1);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT1)) {
        AppData::JumpSite();
    } else if (ScreensForm::IsNeeded()) {
        Push(std::make_shared<ScreensForm>());
    }
    return true;
}

bool TitleForm::Finish() {
    GamePad::versionVisible_ = false; // only the title shows it
    return MyFormBase::Finish();
}

void TitleForm::OnSiteHeld() {
    Push(std::make_shared<SpForm>());
}

// Back becomes a press of the right soft key, so Update asks the same question for both before the
// game ends.
bool TitleForm::ProcessBackKey() {
    canvas_->KeyClick(Canvas::KEY_SOFT2);
    return true;
}

void TitleForm::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
        // Adding Entries - 1 steps back without a negative remainder: from 0 it gives 2 % 3 = 2,
        // the last entry.
        StatusY = (StatusY + Entries - 1) % Entries;
        break;
    case GameKey::Down:
        StatusY = (StatusY + 1) % Entries;
        break;
    case GameKey::Select:
        if (StatusY == Load) {
            LoadGame();
        } else if (StatusY == Records) {
            ModeForm = ScreenNumber::HighScores;
            StatusX = StatusY = 0;
        }
        break;
    case GameKey::SelectReleased: // the panel would take the release of a key that opened it
        if (StatusY == Begin) {
            BeginGame();
        }
        break;
    }
    KeyPress = 0; // no key repeats here
}

// The new game takes the suspended one's place.
void TitleForm::BeginGame() {
    Saves::LookAgain();
    if (Saves::IsSuspendedAhead()) {
        Message::Ask(Message::BeginAnew, 0, 1);
    } else if (Saves::HasUnreadable()) {
        Message::Ask(Message::BeginBesideUnreadable, 0, 1);
    } else {
        NamePanel::Open(NamePanel::Company);
    }
}

// No save leads to a message, two lead to a choice, and a single one is loaded without asking.
void TitleForm::LoadGame() {
    IgnoreHeldKey();
    Saves::LookAgain();
    const bool manual = Saves::Exists(Saves::MANUAL), automatic = Saves::Exists(Saves::AUTOMATIC);
    if (!manual && !automatic) {
        ModeFormBack = 0;
        ModeForm = ScreenNumber::Message;
        ModeCaption = MessageNumber::NothingToLoad;
    } else if (manual && automatic) {
        StatusX = 0;
        // Past this branch exactly one of the two exists, so testing the manual one is enough to
        // tell which to load.
        ModeForm = ScreenNumber::SaveChoice;
    } else if (Saves::GameLoad(manual ? Saves::MANUAL : Saves::AUTOMATIC)) {
        GameForm::Open();
    } else {
        FormManager::GetInstance().Push(SubForm::MakeDialog(u"読み込みに失敗しました。"));
    }
}

void TitleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    auto square = PushSquare(g);
    DrawStreet(g);
    DrawMenu(g);
    DrawLogo(g);
    if (Config::DEBUG && Config::DEBUG_CMD && !formMan_->IsCapturing()) {
        DrawBuild(g);
    }
    // With another form on top the button is neither drawn nor offered.
    if (AppData::IsTopForm(*this)) {
        LanguageForm::DrawButton(g, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP,
                                 [this] { EndWithLanguage(); });
    }
}

// The company's house and its neighbours, whose street goes on as far as the window does. In a high window
// there is more sky and more road.
void TitleForm::DrawStreet(Graphics& g) {
    constexpr int32_t Sky = int32_t(0xFF30B5EC), Road = int32_t(0xFF3D4C63), Step = 224;
    const Pictures::Picture& house = Pictures::imgFloorMain;
    // Every measure below comes from this picture, so without it there is no street at all.
    if (!house) {
        return;
    }
    const Square view = Square::Get();
    const int32_t left = (240 - house->StandardWidth()) / 2, right = left + house->StandardWidth(),
                  top = (240 - house->StandardHeight()) / 2 + 5, height = house->StandardHeight(),
                  bottom = top + height;
    g.DrawImage(house, float(left), float(top));
    // x is the edge that has been reached so far. With a house 224 wide in a view of 640, left is
    // 8 and the view begins at -200: one piece from -216 to 8 is enough, and the loop ends.
    for (int32_t x = left; x > -view.X(); x -= Step) {
        Paint::DrawImage(g, Pictures::imgStreet, x - Step, top, 0, 0, Step, height);
    }
    for (int32_t x = right; x < view.ViewWidth - view.X(); x += Step) {
        Paint::DrawImage(g, Pictures::imgStreet, x, top, Step, 0, Step, height);
    }
    // For a house 200 high in a view of 400, top is 25 and the view begins at -80: 105 pixels of
    // sky, 200 of house and 95 of road make up the 400.
    if (top > -view.Y()) {
        g.FillRect(float(-view.X()), float(-view.Y()), float(view.ViewWidth), float(top + view.Y()), Sky);
        g.FillRect(float(-view.X()), float(bottom), float(view.ViewWidth),
                   float(view.ViewHeight - view.Y() - bottom), Road);
    }
}

// The next start loads everything in the new language.
void TitleForm::EndWithLanguage() {
    // Kept in dialog_ so that Update sees the answer and, on 0, closes all forms.
    dialog_ = SubForm::MakeDialog(u"ゲームを再起動してください");
    dialog_->isNotModoru_ = true;
    Push(dialog_);
}

void TitleForm::DrawMenu(Graphics& g) const {
    static constexpr StringView Captions[Entries] = {u"最初から", u"ゲームロード", u"ハイスコア"};
    for (int32_t i = 0; i < Entries; ++i) {
        const int32_t y = EntryTop + EntryStep * i;
        // While a panel is open ModeForm isn't 0, and no entry is lit or pointed at.
        const bool chosen = ModeForm == 0 && i == StatusY;
        Paint::DrawImage(g, Pictures::imgFloorParts, 68, y, chosen ? 104 : 0, 0, 104, 22);
        GameView::AddTouch(g, GameView::ID_TITLEMENU, 68, y, 104, 22, i);
        if (chosen) { // the hand that points at it
            Paint::DrawHand(g, 162 + TitleTime / 6 % 2, y + 5);
        }
        g.SetColor(chosen ? Graphics::GetColorOfRGB(114, 51, 15) : Graphics::GetColorOfRGB(190, 247, 243));
        g.DrawString(Captions[i], 120, float(y + 3), Graphics::ANCHOR_CENTER);
    }
}

// The logo bobs, and a part of it moves.
void TitleForm::DrawLogo(Graphics& g) const {
    static constexpr int32_t Heights[] = {0, 0, 0, 1, 1, 2, 2, 2, 2, 1, 1},
                             Cells[] = {0, 0, 1, 2, 3, 4, 5, 4, 3, 2, 1};
    // Both tables need 11 values for these remainders. At a TitleTime of 40 the logo is 40 / 8 %
    // 11 = 5, so 2 pixels down, and the part shows cell 40 / 4 % 11 = 10, so 51 + 30 * 1 = 81.
    const int32_t bob = Heights[TitleTime / 8 % 11], cell = 51 + 30 * Cells[TitleTime / 4 % 11];
    // The logo goes down by a third of what the square does: in a view 420 high the square begins
    // at 90, the logo at 30. So it rises away from the menu in high windows.
    g.PushOrigin(float(g.GetOriginX()), float((Deref(view_).GetGameHeight() - 240) / 6), false);
    const auto& parts = Pictures::imgFloorParts;
    if (japanese_) {
        Paint::DrawImage(g, parts, -6, bob + 16, 0, 22, 252, 120);
        Paint::DrawImage(g, parts, 185, bob + 44, 0, 142, 13, 26);
        Paint::DrawImage(g, parts, 210, bob + 43, 13, 142, 17, 26);
        Paint::DrawImage(g, parts, 10, bob + 105, cell, 142, 30, 23);
    } else {
        Paint::DrawImage(g, parts, 3, bob + 4, 3, 26, 234, 149);
        // Both parts keep clear of the button for the language.
        Paint::DrawImage(g, parts, 173, bob + 24, 0, 222, 13, 26);
        Paint::DrawImage(g, parts, 187, bob + 24, 13, 222, 17, 26);
        Paint::DrawImage(g, parts, 9, bob + 81, cell, 222, 30, 23);
        if (!english_) {
            DrawTranslatedTitle(g);
        }
    }
    g.PopOrigin();
}

// Nobody takes a developers' build for the players'.
void TitleForm::DrawBuild(Graphics& g) const {
    const String code = Language::GetLanguageCode();
    // From the square's origin to the window's corner, and back at the end.
    g.PushOrigin(0, 0, false);
    g.SetColor(Graphics::RED);
    g.DrawString(Text(u"DEBUG MODE[", code.empty() ? u" null " : code, u"]"), 0, 0);
    g.DrawString(BuildInfo::BUILD_TIMESTAMP, 0, float(g.GetFont().GetHeight()));
    g.PopOrigin();
}

// The picture has the title in English only.
void TitleForm::DrawTranslatedTitle(Graphics& g) {
    // Must come before the measuring below, which depends on the font's size.
    const auto small = PushFontSize(g, 9);
    const String title = LT(u"ゲーム躍進国++");
    // The box is at least 82 wide and leaves a pixel on either side: a title of 100 covers 70 to
    // 170, its box 69 to 171.
    const int32_t width = std::max(g.StringWidth(title), 80);
    const int32_t height = g.GetFont().GetHeight() + (Language::GetLanguageCode() == u"th" ? 6 : 1);
    g.FillRect(float(119 - width / 2), 129.5f, float(width + 2), float(height),
               Graphics::GetColorOfRGB(0, 0, 0, 96));
    g.SetColor(Graphics::WHITE);
    g.DrawString(title, 120, 130, Graphics::ANCHOR_CENTER);
}

} // namespace game
