#pragma once

#include <optional>
#include <span>
#include <vector>

#include "framework/core/JRandom.h"
#include "framework/storage/Property.h"
#include "game/saves/SystemNumbers.h"

namespace pelta {
class FormBase;
} // namespace pelta

namespace game {

// What all screens of the game share: the settings and the game that is being played.
class AppData : public SystemNumbers {
public:
    static constexpr int32_t SYSSAVES_ERROR = 10; // a text of the record: the last errors, for the support

    static AppData& GetInstance();

    pelta::Property sysSave_; // the system record
    std::optional<pelta::Property> save_;

    // False: there is no record yet, and the settings are as at the first start.
    bool LoadSystem();
    // Nothing is written before the record was read or found missing: what is to be saved is saved then. An
    // error where the record has to stay as it is.
    void SaveSystem();
    // False: the record couldn't be read. It may be sound, and nothing takes its place until the next start.
    bool KeepsSystem() const { return record_ != LeftAlone; }
    void InitSystemSaveData(); // as at the first start
    // Clears the records and both games, and keeps the settings; developers only.
    void ResetAllSaveData();
    // Sets the sounds to what RecordState::SoundVolume says, 0 to 5.
    static void ApplyVolume();
    // Notes an error and the screens it happened on, for the support. Earlier ones give way.
    void RecordError(const std::exception& error);

    static bool IsTopForm(const pelta::FormBase& form);
    // Close what the game has opened over its main screen or the title, the second one only with the menu.
    static void PopAllSubForms();
    static void RemoveAllMenuForms();
    // Opens the maker's site, if there is one.
    static void JumpSite();
    // Tells the platform's service of the rankings in the game's table, and sends it a score for one of them,
    // by its place there.
    static void InitGamecenter();
    static void SendScore(int32_t leaderboardID, int64_t score);

    // Chance that the rules of the game know nothing of: 0 to n - 1.
    static int32_t Random(int32_t n) { return random.NextInt(n); }
    static int32_t FrameToMilliSecond(int32_t frame) { return frame * 1000 / 20; }

    // Lists as texts: "1,2" and "1,2&3".
    static std::vector<int32_t> GetIntArray(pelta::StringView src);
    static std::vector<std::vector<int32_t>> GetInt2Array(pelta::StringView src);
    // Lists as bytes, after their length in 32 bits. They are read with so many places, or as they are.
    static pelta::Bytes BooleanToByteArray(const std::vector<bool>& bools);
    static pelta::Bytes IntToByteArray(const std::vector<int32_t>& ints);
    static std::vector<bool> SbyteArrayToBoolean(std::span<const uint8_t> src, int32_t size = -1);
    static std::vector<int32_t> SbyteArrayToInt(std::span<const uint8_t> src, int32_t size = -1);

private:
    static inline pelta::JRandom random;

    AppData();
    void LoadPurchases();
    void KeepDamaged();

    enum { Unread, Kept, LeftAlone } record_ = Unread;
};

} // namespace game
