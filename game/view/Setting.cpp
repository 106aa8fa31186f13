/*
 * Joins each of the player's settings to a getter, a setter and, if it is on the settings' screen,
 * its texts and choices, all in one constant table. Code that holds only a touch value's type gets
 * its row from Find and then reads or changes the value through the row's functions. OnScreen
 * gives out the labelled rows at the front of the same table. Checks at compile time keep the
 * types unique and the labelled rows together, which both lookups rely on.
 */
#include "game/view/Setting.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/online/PeltaBase.h"
#include "framework/resources/SoundPlayer.h"
#include "game/media/Sounds.h"
#include "game/saves/AppData.h"
#include "game/state/ClockState.h"
#include "game/state/RecordState.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

using View = GameView;

// A number of the system record. It will be there again after a restart.
template <AppData::Number Number> int32_t GetNumber() {
    return AppData::GetInstance().sysSave_.ints[Number];
}
template <AppData::Number Number> void SetNumber(int32_t value) {
    // The exchange stores the value and compares the old one in one go, so choosing the current
    // value again leads to no save and no redrawing.
    if (std::exchange(AppData::GetInstance().sysSave_.ints[Number], value) == value) {
        return;
    }
    PeltaBase::GetInstance().SetReserveSave(false);
    FormManager::GetInstance().DrawAllForms();
}

// A volume shows what it means at once.
template <int32_t SoundType> int32_t GetVolume() {
    return RecordState::SoundVolume[SoundType];
}
template <int32_t SoundType> void SetVolume(int32_t level) {
    if (std::exchange(RecordState::SoundVolume[SoundType], level) == level) {
        return;
    }
    // Has to come before the tick, which lets the player hear the new level of the effects. A
    // change of the music's volume plays no tick.
    AppData::ApplyVolume();
    if (SoundType == SoundPlayer::TYPE_SE) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Tick);
    }
}

constexpr auto GetQuality = GetNumber<AppData::SYSSAVEI_QUALITY>;
constexpr auto SetQuality = SetNumber<AppData::SYSSAVEI_QUALITY>;
constexpr auto GetMusic = GetVolume<SoundPlayer::TYPE_BGM>, GetEffects = GetVolume<SoundPlayer::TYPE_SE>;
constexpr auto SetMusic = SetVolume<SoundPlayer::TYPE_BGM>, SetEffects = SetVolume<SoundPlayer::TYPE_SE>;

constexpr int32_t Free = -1; // the picture turns with the device

// Keeps the picture as the device is held now, or lets it turn.
void SetOrientation(int32_t value) {
    // A choice above 0 only means "keep": what is stored is the orientation of this moment. If the
    // device answers 2, then 2 is stored, and IsSecond still shows the second choice because 2
    // differs from Free. Free must therefore stay the first choice in the table.
    value = value > 0 ? IApplication::GetOrientation() : Free;
    SetNumber<AppData::SYSSAVEI_SCREEN_ORIENTATION>(value);
    IApplication::SetOrientation(value);
}

// The order of the labelled rows is their order on the screen. IsVolume only says something about
// those rows, since a hidden one such as the currency has no choices either. Two types may share a
// getter and setter, and then they change the same value.
constexpr Setting settings[] = {
    {View::VALUE_GAMESPEED,
     [] { return ClockState::GameSpeed; },
     [](int32_t value) { ClockState::GameSpeed = value; },
     u"ｹﾞｰﾑｽﾋﾟｰﾄﾞ",
     {u"ゲームの動作速度を変更", u"します"},
     {{u"普通", 0}, {u"高速", 1}}},
    {View::VALUE_BGMVOL, GetMusic, SetMusic, u"BGM", {u"ゲーム中のボリュームを", u"設定します"}},
    {View::VALUE_SEVOL, GetEffects, SetEffects, u"効果音", {u"ゲーム中のボリュームを", u"設定します"}},
    {View::VALUE_QUARITY,
     GetQuality,
     SetQuality,
     u"画面",
     {u"速度優先にすると一部の演出や", u"表示が削除されます"},
     {{u"描画優先", 1}, {u"速度優先", 0}}},
    {View::VALUE_ORIENTATION,
     GetNumber<AppData::SYSSAVEI_SCREEN_ORIENTATION>,
     SetOrientation,
     u"画面回転",
     {u"本体の向きに合わせて", u"画面を回転するか設定します"},
     {{u"自動", Free}, {u"固定", 1}}},
    // Settings that aren't on the screen, or are there by another type.
    {View::VALUE_CURRENCY, GetNumber<AppData::SYSSAVEI_CURRENCY>, SetNumber<AppData::SYSSAVEI_CURRENCY>},
    {View::VALUE_QUALITY, GetQuality, SetQuality},
    {View::VALUE_BGM_VOLUME, GetMusic, SetMusic},
    {View::VALUE_SE_VOLUME, GetEffects, SetEffects},
};
// Find stops at the first match, so a second row of the same type could never be reached.
static_assert(std::ranges::all_of(
                  settings,
                  [](int32_t type) { return std::ranges::count(settings, type, &Setting::Type) == 1; },
                  &Setting::Type),
              "two settings have the same type");
static_assert(std::ranges::is_partitioned(settings, [](const Setting& each) { return !each.Label.empty(); }),
              "the settings' screen ends with the first row that has no label");

} // namespace

std::span<const Setting> Setting::OnScreen() {
    // If every row had a label, this would be the table's end, and the span would still be right.
    constexpr auto hidden = std::ranges::find(settings, StringView(), &Setting::Label);
    static_assert(hidden - settings <= 7, "the settings' screen has room for seven");
    return {settings, hidden};
}

const Setting* Setting::Find(int32_t type) {
    // The pointer leads into the constant table, so it stays valid and nobody has to free it.
    const auto* found = std::ranges::find(settings, type, &Setting::Type);
    return found == std::end(settings) ? nullptr : found;
}

} // namespace game
