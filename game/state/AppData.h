#pragma once

#include <optional>

#include "framework/storage/Property.h"

namespace pelta {
class FormBase;
class Graphics;
} // namespace pelta

namespace game {

// What all screens of the game share: the settings, the game that is being played, and the look of their
// windows.
class AppData {
public:
    // Numbers of the system record.
    static constexpr int32_t SYSSAVEI_BGM_LEVEL = 3, SYSSAVEI_SE_LEVEL = 4, // 0 to 5
        SYSSAVEI_SCREEN_ORIENTATION = 11,                                   // -1: as the device is held
        SYSSAVEI_CURRENCY = 12, SYSSAVEI_PADMODE = 13, SYSSAVEI_QUALITY = 14;
    static constexpr int32_t SYSSAVEI_REVIEW = 18; // 1: the player will be asked for one, 2: was asked
    static constexpr int32_t SYSSAVES_ERROR = 10;  // the last errors, for the support

    static AppData& GetInstance();

    pelta::Property sysSave_; // the system record
    std::optional<pelta::Property> save_;

    // False: there is none yet, and the settings are as at the first start.
    bool LoadSystem();
    void SaveSystem() const;
    void InitSystemSaveData();                // as at the first start
    void ApplyLevel(int32_t soundType) const; // the volume that is set for it
    // Notes an error and the screens it happened on, for the support. Earlier ones give way.
    void RecordError(const std::exception& error);

    static bool IsTopForm(const pelta::FormBase& form);

    // A window with its title, `top` below the middle of the screen.
    static void DrawWindow(pelta::Graphics& g, int32_t width, int32_t height, int32_t top,
                           pelta::StringView title);
    // The white box inside of one.
    static void DrawBox(pelta::Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom);

private:
    AppData();
};

} // namespace game
