#include "game/menus/Settings.h"

#include "framework/app/TouchOption.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/text/Language.h"
#include "game/media/Sounds.h"
#include "game/menus/Writing.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/view/GamePad.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Volumes = 6; // 0 is silent

int32_t Rows() {
    return int32_t(Setting::OnScreen().size());
}

// The rows share out the box.
int32_t RowHeight() {
    return 120 / Rows();
}

int32_t RowTop(int32_t row) {
    return 62 + RowHeight() * row;
}

const Setting& InRow(int32_t row) {
    const auto settings = Setting::OnScreen();
    return At(settings, row);
}

} // namespace

void Settings::Key() {
    switch (KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        StatusY = (StatusY + StepY() + Rows()) % Rows();
        break;
    case GameKey::Right:
    case GameKey::Left:
        return Change(InRow(StatusY), StepX());
    case GameKey::LeftSoft:
        return SwitchPad();
    case GameKey::Back:
        return Leave();
    }
}

void Settings::Change(const Setting& setting, int32_t step) {
    if (!setting.IsVolume()) {
        return setting.Set(setting.Choices[setting.IsSecond() ? 0 : 1].Value);
    }
    const int32_t before = setting.Get();
    setting.Set((before + step + Volumes) % Volumes);
    if (setting.Type == GameView::VALUE_BGMVOL && before == 0) {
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
    Paint::DrawWindow(g, 200, 194, 2, u"設定変更");
    Paint::DrawBox(g, 22, 51, 218, 181); // around the arrows, too
    Writing::Fill(g, Ink::Highlight, 34, RowTop(StatusY), 52, 14);
    for (int32_t row = 0; row < Rows(); ++row) {
        const Setting& setting = InRow(row);
        Writing::Box(g, Ink::Text, setting.Label, 36, RowTop(row), setting.IsVolume() ? 40 : 50, 14);
        if (setting.IsVolume()) {
            DrawVolume(g, setting, RowTop(row));
        }
    }
    for (int32_t row = 0; row < Rows(); ++row) {
        if (!InRow(row).IsVolume()) {
            const bool choicesBelow = row + 1 < Rows() && !InRow(row + 1).IsVolume();
            DrawChoices(g, InRow(row), RowTop(row), choicesBelow ? 0 : 10);
        }
    }
    // Touching a row anywhere chooses it, beside what its controls do.
    for (int32_t row = 0; row < Rows(); ++row) {
        const int32_t top = row == 0 ? 43 : RowTop(row) - 9;
        const int32_t bottom = row + 1 == Rows() ? 191 : RowTop(row + 1) - 1;
        GameView::AddTouch(g, GameView::ID_KEYPRESS, 0, top, 240, bottom - top, GameView::VALUE_STATUSY | row,
                           TouchOption::Create(TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY));
    }
    DrawExplanation(g, InRow(StatusY));
}

void Settings::DrawChoices(Graphics& g, const Setting& setting, int32_t y, int32_t margin) {
    constexpr int32_t Left = 94, Right = 154, Width = 54;
    const int32_t swing = KeyAnimeT / 2 % 3;
    Writing::Fill(g, Ink::Highlight, setting.IsSecond() ? Right : Left, y, Width, 14);
    const auto draw = [&](const Setting::Choice& choice, int32_t x, int32_t touchLeft, int32_t touchRight) {
        Writing::Box(g, Ink::Text, choice.Caption, x, y, Width, 14,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        GameView::AddTouch(g, GameView::ID_DLGSEL, touchLeft, y - 4, touchRight - touchLeft, RowHeight() - 2,
                           GameView::Join(setting.Type, choice.Value),
                           TouchOption::Create().Margin(0, 0, 0, margin));
    };
    draw(setting.Choices[0], Left, 87, 151);
    draw(setting.Choices[1], Right, 151, 231);
    Paint::DrawImage(g, Pictures::imgMain, 89 - swing, y + 3, 20, 0, 4, 8);
    Paint::DrawImage(g, Pictures::imgMain, 209 + swing, y + 2, 16, 0, 4, 8);
}

void Settings::DrawVolume(Graphics& g, const Setting& setting, int32_t y) {
    const int32_t type = setting.Type, volume = setting.Get();
    Writing::Line(g, Ink::Text, Text(volume), 82, y + 13, Paint::CentredAt);
    GameView::AddTouch(g, GameView::ID_TRACKBAR, 120, y, 60, 17, type,
                       TouchOption::Drag(g.GetOriginX() + 120, g.GetOriginY() + y, 60, 17, Volumes, 1,
                                         TouchOption::FLAG_MAX_PRIORITY));
    GameView::AddTouch(g, GameView::ID_MINUS, 104, y, 16, 16, type | (volume + Volumes - 1) % Volumes,
                       TouchOption::Create().Margin(40, 6, 4, 2));
    GameView::AddTouch(g, GameView::ID_PLUS, 180, y, 16, 16, type | (volume + 1) % Volumes,
                       TouchOption::Create().Margin(6, 40, 4, 2));
}

void Settings::DrawExplanation(Graphics& g, const Setting& setting) {
    constexpr size_t Fits = 11; // characters before the secretary
    const auto& lines = setting.Explanation;
    const bool isLong = Language::Japanese() && std::max(lines[0].size(), lines[1].size()) > Fits;
    const auto draw = isLong ? Paint::DrawStringS : Paint::DrawString;
    g.SetColor(25, 25, 120);
    draw(g, lines[0], 39, 198, 0);
    draw(g, lines[1], 39, 213, 0);
    Paint::DrawSecretary(g, 182, 191);
}

} // namespace game
