/*
 * Keeps the one shared settings record, from its defaults through loading and saving, and paints
 * the frames that screens have in common. The constructor fills in the defaults, so the settings
 * can be indexed even before LoadSystem has run. Changes stay in memory until SaveSystem writes
 * them; RecordError does so by itself.
 */
#include "game/state/AppData.h"

#include <algorithm>

#include "framework/core/ClassName.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/TextLayout.h"
#include "game/app/FormManager.h"

namespace game {

using namespace pelta;

AppData::AppData() {
    InitSystemSaveData();
}

void AppData::InitSystemSaveData() {
    // The SYSSAVEI_ and SYSSAVES_ constants are positions in these lists, so entries must keep
    // their places: the two fives are the sound levels at 3 and 4, and the last string, at 10, is
    // the error log.
    sysSave_.ints = {254, 0, 0, 5, 5, 0, -1, -1, -1, -1, 0, -1, 0, 1, 0, 0, 0, 0, 0, 0};
    sysSave_.lngs = {0, 0, 0, 0};
    sysSave_.strs = {u"記録がありません",
                     u"記録がありません",
                     u"",
                     u"",
                     u"5000",
                     u"5000",
                     u"",
                     u"",
                     u"5000",
                     u"5000",
                     u""};
    sysSave_.bins = {Bytes()};
}

AppData& AppData::GetInstance() {
    static AppData instance;
    return instance;
}

bool AppData::LoadSystem() {
    InitSystemSaveData();
    if (!RecordStore(0).ExistRecord(0)) {
        return false;
    }
    try {
        sysSave_.Load(RecordStore::ReadRecord(0, 0));
    } catch (const std::exception& error) {
        // A damaged record costs the player the settings, not the game.
        Log::Error(u"the system record", error);
        // Loading may have failed halfway, so the defaults are set again rather than keeping a
        // mixture. The result is still true, because a record exists.
        InitSystemSaveData();
        try {
            RecordStore::Backup(0, 0); // the support may want to see it
        } catch (const std::exception& full) {
            Log::Error(u"its copy", full);
        }
    }
    // This changes the level in memory, so the next SaveSystem stores the 0 as well.
    if (Config::MUTE_SE) {
        sysSave_.ints[SYSSAVEI_SE_LEVEL] = 0;
    }
    return true;
}

void AppData::ApplyLevel(int32_t soundType) const {
    SoundPlayer& player = SoundPlayer::GetInstance();
    // Any type other than TYPE_BGM follows the level of the sound effects.
    const int32_t level =
        sysSave_.ints[soundType == SoundPlayer::TYPE_BGM ? SYSSAVEI_BGM_LEVEL : SYSSAVEI_SE_LEVEL];
    // Levels 0 to 5 become volumes 0 to 255, as 5 * 51 = 255.
    player.SetVolume(soundType, level * 51);
    player.SetMute(soundType, level == 0);
}

void AppData::SaveSystem() const {
    RecordStore::WriteRecord(0, 0, sysSave_.ToByteArray());
}

void AppData::RecordError(const std::exception& error) {
    constexpr size_t Longest = 1024;
    String& log = sysSave_.strs[SYSSAVES_ERROR];
    log += Text(ErrorText(error), u":");
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); i++) {
        const FormBase& form = *forms.GetForm(i);
        log += Text(ClassName(form), u"\n");
    }
    // Cuts from the front, so the newest text survives: of 1500 characters the first 476 go. The
    // min keeps the unsigned subtraction from wrapping around when the log is shorter than the
    // limit.
    log.erase(0, log.size() - std::min(log.size(), Longest));
    try {
        SaveSystem();
    } catch (const std::exception& failure) {
        Log::Error(failure); // the player is told of the first one
    }
}

bool AppData::IsTopForm(const FormBase& form) {
    // Compares identity, not class: a second form of the same type doesn't count. With no top form
    // the answer is false.
    return FormManager::GetInstance().GetTopForm().get() == &form;
}

void AppData::DrawWindow(Graphics& g, int32_t width, int32_t height, int32_t top, StringView title) {
    const auto rect = [&g](int32_t x, int32_t y, int32_t w, int32_t h, int32_t color) {
        g.FillRect(float(x), float(y), float(w), float(h), color);
    };
    // The middle of the screen is at 120, 120: a window of 200 by 100 with top 0 begins at 20, 70.
    const int32_t left = 120 - width / 2;
    top += 120 - height / 2;
    // Painted from the outside in, each rectangle covering the middle of the one before, so the
    // order makes the borders.
    rect(left - 2, top - 2, width + 5, height + 4, Graphics::GetColorOfRGB(70, 84, 79));
    rect(left - 1, top - 1, width + 2, height + 1, Graphics::GetColorOfRGB(160, 177, 240));
    rect(left, top, width, height - 1, Graphics::GetColorOfRGB(240, 242, 250));
    rect(left, top, width, 16, Graphics::GetColorOfRGB(202, 212, 244));
    rect(left, top + 16, width + 1, 1, Graphics::GetColorOfRGB(146, 173, 213));
    // The title keeps 18 pixels free on both sides, but its field never gets narrower than 80,
    // which can exceed a small window.
    const int32_t titleWidth = std::max(width - 36, 80);
    TextLayout::Draw(g, title, float(120 - titleWidth / 2), float(top + 2), float(titleWidth), 12,
                     Graphics::GetColorOfRGB(0, 0, 100), 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// Takes edges, not a size as DrawWindow does: left 10 and right 110 make a box 100 wide.
void AppData::DrawBox(Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom) {
    g.FillRect(float(left), float(top), float(right - left), float(bottom - top), Graphics::WHITE);
    g.DrawRect(float(left + 1), float(top + 1), float(right - left - 3), float(bottom - top - 3),
               Graphics::GetColorOfRGB(202, 212, 244));
}

} // namespace game
