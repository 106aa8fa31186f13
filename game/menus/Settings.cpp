#include "game/menus/Settings.h"

#include "framework/app/TouchOption.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/menus/Writing.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/state/ClockState.h"
#include "game/view/FormManager.h"
#include "game/view/GamePad.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Volumes = 6; // 0 is silent
constexpr int32_t Free = -1;   // the picture turns with the device

int32_t RowTop(int32_t row) {
    return 62 + 24 * row;
}

int32_t Setting(int32_t number) {
    return AppData::GetInstance().sysSave_.ints[number];
}

// As if the player had touched the value.
void Set(int32_t type, int32_t value) {
    Deref(FormManager::GetInstance().GetTopForm()).SetTouchValue(type, value);
}

} // namespace

void Settings::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        StatusY = (StatusY + StepY() + Rows) % Rows;
        break;
    case GameKey::Right:
        return Change(1);
    case GameKey::Left:
        return Change(-1);
    case GameKey::LeftSoft:
        return SwitchPad();
    case GameKey::Back:
        return Leave();
    }
}

void Settings::Change(int32_t step) {
    switch (StatusY) {
    case Speed:
        return Set(GameView::VALUE_GAMESPEED, ClockState::GameSpeed == 0);
    case Music:
        return ChangeVolume(SoundPlayer::TYPE_BGM, step);
    case Effects:
        return ChangeVolume(SoundPlayer::TYPE_SE, step);
    case Quality:
        return Set(GameView::VALUE_QUARITY, Setting(AppData::SYSSAVEI_QUALITY) == 0);
    case Rotation:
        return Set(GameView::VALUE_ORIENTATION, Setting(AppData::SYSSAVEI_SCREEN_ORIENTATION) == Free);
    }
}

void Settings::ChangeVolume(int32_t soundType, int32_t step) {
    const bool music = soundType == SoundPlayer::TYPE_BGM;
    const int32_t before = RecordState::SoundVolume[soundType];
    Set(music ? GameView::VALUE_BGMVOL : GameView::VALUE_SEVOL, (before + step + Volumes) % Volumes);
    if (music && before == 0) {
        Sounds::SoundPlay(Sounds::Music, SoundBGM);
    }
}

void Settings::SwitchPad() {
    int32_t& mode = AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_PADMODE];
    mode = mode == GamePad::MODE_FULL ? GamePad::MODE_PLAIN : GamePad::MODE_FULL;
    Saves::SaveSystemData();
}

void Settings::Leave() {
    ModeForm = ModeMenu = 0;
    IgnoreHeldKey();
    Saves::SaveSystemData();
}

void Settings::Draw(Graphics& g) {
    static constexpr StringView labels[Rows] = {u"ｹﾞｰﾑｽﾋﾟｰﾄﾞ", u"BGM", u"効果音", u"画面", u"画面回転"};
    Paint::DrawWindow(g, 200, 194, 2, u"設定変更");
    Paint::DrawBox(g, 22, 51, 218, 181); // around the arrows, too
    Writing::Fill(g, Ink::Highlight, 34, RowTop(StatusY), 52, 14);
    for (int32_t row = 0; row < Rows; ++row) {
        const bool volume = row == Music || row == Effects;
        Writing::Box(g, Ink::Text, labels[row], 36, RowTop(row), volume ? 40 : 50, 14);
        if (volume) {
            DrawVolume(g, row);
        }
    }
    DrawChoices(g);
    // Touching a row anywhere chooses it, beside what its controls do.
    for (int32_t row = 0; row < Rows; ++row) {
        const int32_t top = row == Speed ? 43 : 53 + 24 * row;
        GameView::AddTouch(g, GameView::ID_KEYPRESS, 0, top, 240, row == Speed || row == Rotation ? 42 : 32,
                           GameView::VALUE_STATUSY | row,
                           TouchOption::Create(TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY));
    }
    DrawExplanation(g);
}

void Settings::DrawChoices(Graphics& g) {
    DrawChoice(g, Speed, {u"普通", GameView::VALUE_GAMESPEED}, {u"高速", GameView::VALUE_GAMESPEED | 1},
               ClockState::GameSpeed != 0);
    DrawChoice(g, Quality, {u"描画優先", GameView::VALUE_QUARITY | 1}, {u"速度優先", GameView::VALUE_QUARITY},
               Setting(AppData::SYSSAVEI_QUALITY) == 0);
    DrawChoice(g, Rotation, {u"自動", GameView::VALUE_ORIENTATION},
               {u"固定", GameView::VALUE_ORIENTATION | 1},
               Setting(AppData::SYSSAVEI_SCREEN_ORIENTATION) != Free);
}

void Settings::DrawChoice(Graphics& g, int32_t row, const Choice& first, const Choice& second,
                          bool isSecond) {
    constexpr int32_t Left = 94, Right = 154, Width = 54;
    const int32_t y = RowTop(row), swing = KeyAnimeT / 2 % 3;
    Writing::Fill(g, Ink::Highlight, isSecond ? Right : Left, y, Width, 14);
    const auto draw = [&](const Choice& choice, int32_t x, int32_t touchLeft, int32_t touchRight) {
        Writing::Box(g, Ink::Text, choice.Caption, x, y, Width, 14,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        GameView::AddTouch(g, GameView::ID_DLGSEL, touchLeft, y - 4, touchRight - touchLeft, 22, choice.Value,
                           TouchOption::Create().Margin(0, 0, 0, row == Quality ? 0 : 10));
    };
    draw(first, Left, 87, 151);
    draw(second, Right, 151, 231);
    Paint::DrawImage(g, Pictures::imgMain, 89 - swing, y + 3, 20, 0, 4, 8);
    Paint::DrawImage(g, Pictures::imgMain, 209 + swing, y + 2, 16, 0, 4, 8);
}

void Settings::DrawVolume(Graphics& g, int32_t row) {
    const int32_t y = RowTop(row);
    const int32_t type = row == Music ? GameView::VALUE_BGMVOL : GameView::VALUE_SEVOL;
    const int32_t volume =
        RecordState::SoundVolume[row == Music ? SoundPlayer::TYPE_BGM : SoundPlayer::TYPE_SE];
    Writing::Line(g, Ink::Text, Text(volume), 82, y + 13, Paint::CentredAt);
    GameView::AddTouch(g, GameView::ID_TRACKBAR, 120, y, 60, 17, type,
                       TouchOption::Drag(g.GetOriginX() + 120, g.GetOriginY() + y, 60, 17, Volumes, 1,
                                         TouchOption::FLAG_MAX_PRIORITY));
    GameView::AddTouch(g, GameView::ID_MINUS, 104, y, 16, 16, type | (volume + Volumes - 1) % Volumes,
                       TouchOption::Create().Margin(40, 6, 4, 2));
    GameView::AddTouch(g, GameView::ID_PLUS, 180, y, 16, 16, type | (volume + 1) % Volumes,
                       TouchOption::Create().Margin(6, 40, 4, 2));
}

void Settings::DrawExplanation(Graphics& g) {
    static constexpr StringView explanations[Rows][2] = {
        {u"ゲームの動作速度を変更", u"します"},
        {u"ゲーム中のボリュームを", u"設定します"},
        {u"ゲーム中のボリュームを", u"設定します"},
        {u"速度優先にすると一部の演出や", u"表示が削除されます"},
        {u"本体の向きに合わせて", u"画面を回転するか設定します"},
    };
    const bool isLong = Language::Japanese() && StatusY >= Quality;
    const auto draw = isLong ? Paint::DrawStringS : Paint::DrawString;
    g.SetColor(25, 25, 120);
    draw(g, explanations[StatusY][0], 39, 198, 0);
    draw(g, explanations[StatusY][1], 39, 213, 0);
    Paint::DrawSecretary(g, 182, 191);
}

} // namespace game
