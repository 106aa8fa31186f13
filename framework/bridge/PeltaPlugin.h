#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <variant>
#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

class Bundle;
template <class T> class BasicSize;
using Size = BasicSize<int32_t>;
using SizeF = BasicSize<float>;

// The bridge to the device's side. Every operation can be called on any thread and does its work on the UI
// thread; an error of the device reaches the caller. Off the device (another platform, or the editor) each
// gives a fixed answer.
class PeltaPlugin {
public:
    // Binds the device's classes; the application object calls it when it wakes, and Finish when it quits.
    static void Init(int32_t language, bool log);
    static void Finish();
    static void LogAndroidOnly(StringView text);

    // The device.
    static int32_t GetSDK();
    static String GetRelease();
    static String GetReleaseNumber(); // its digits and points: "4.4.2"
    static String GetModel();
    static String GetPackageName();
    static int32_t GetEngineVarsion(); // 540 for 5.4.0
    static bool IsTablet();
    static bool SupportsDepth24();
    static bool IsWeakDrawDevice() { return false; }

    // The screen, in pixels of the game: the device's times the resolution that the game draws at. While a
    // text-input panel is open, the whole screen keeps the size it had before.
    static int32_t GetWidth();
    static int32_t GetHeight();
    static int32_t GetAppWidth();
    static int32_t GetAppHeight();
    static void UpdateAppSize(); // at the start of each frame
    static void ResetAppSize();
    static void ResetResolution();
    static int32_t GetSystemBarHeight();
    static int32_t GetStatusBarHeight();
    static int32_t GetStatusBarPosition();
    static void Fullscreen(bool enable);
    static bool IsFullscreen();
    // Percent at which a logical screen of this size fits.
    static float GetScaleRatio(int32_t width, int32_t height);
    // How large a desktop's window should be for its screen: not too flat, and never higher than three
    // quarters of its width.
    static Size GetSteamScreenSize();
    static inline bool ScreenLimit = false; // the window may only be so much wider than high

    // Screens with a notch.
    static constexpr int32_t SAFEAREA_LEFT = 0, SAFEAREA_TOP = 1, SAFEAREA_RIGHT = 2, SAFEAREA_BOTTOM = 3,
                             SAFEAREA_MAX = 4;
    static constexpr int32_t SafeAreaUnit = 3; // in pixels of the screen
    static bool IsBezelless();
    static std::optional<std::array<int32_t, SAFEAREA_MAX>> GetSafeArea(); // none without a notch
    static int32_t GetSensorHousing();                // the notch's side: 0 none, 1 left, 2 top, 3 right
    static inline int32_t sensorHousingAlignment = 1; // the side that the editor shows it on

    // Dialogs. Buttons are captions joined by ","; the answers are OK 1, cancel 2, yes 4, no 8, and -1 when
    // the application has to show the dialog itself.
    static int32_t ShowDialog(int32_t type, const std::optional<String>& title,
                              const std::optional<String>& message, const std::optional<String>& buttons);
    static String ImeOnBlock(StringView text, int32_t displayMode, int32_t inputMode);
    static void ShowToast(StringView text, int32_t duration); // 0: short

    // Text-input panels: blocking, or started, polled once a frame and then read.
    static constexpr int32_t INPUT_IDOK = 1, INPUT_IDCANCEL = 2;
    struct FepResult {
        bool Positive = false; // the positive button closed it
        std::optional<String> Text;
    };
    static FepResult ShowFepPanel(StringView title, StringView text, int32_t mode, StringView positive,
                                  StringView negative, int32_t maxLength);
    static void StartFepPanel(StringView title, StringView text, int32_t mode, StringView positive,
                              StringView negative, int32_t maxLength);
    static bool IsFepPanelFinish();
    static FepResult GetFepPanelResult();
    // With Config::GUI_INPUTPANEL the panel is the application's own.
    static inline Upcall<void(StringView title, StringView text, StringView positive, StringView negative)>
        OpenInputPanel;
    static inline Upcall<bool()> IsInputPanelFinish;
    static inline Upcall<FepResult()> GetInputPanelResult;

    // The language chooser. Answers: a row's number; "-1" to load a pack from the address in Argument; "-2"
    // to make a template, of the Japanese texts when Argument is "ja"; "-3" for the guide page; none when it
    // was closed.
    struct LanguageResult {
        std::optional<String> Answer, Argument;
    };
    // With Config::FORM_LANGUAGESELECT the chooser is a screen of the application's, OpenLanguageForm.
    static void StartLanguagePanel(const std::vector<String>& languages, int32_t index,
                                   const std::optional<String>& customPackLocation, int32_t mode);
    static bool IsLanguagePanelFinish();
    static LanguageResult GetLanguagePanelResult();
    using OnSelectLanguage = std::function<void(int32_t row)>;
    static inline Upcall<void(const std::vector<String>& languages, int32_t index, OnSelectLanguage onSelect)>
        OpenLanguageForm;
    static std::vector<String> GetLanguageCode(bool reCheck) { return {u"ja", u"JP"}; }
    static int32_t GetRegionIndex() { return 0; }
    static String GetRegionName() { return u"jp"; }

    // Values that outlive the process, by key; Config::ROOT_FOLDER comes before each. The listed keys carry
    // it.
    static void PutPreference(StringView key, std::span<const uint8_t> data);
    static std::optional<Bytes> GetPreference(StringView key);
    static void RemovePreference(StringView key);
    static std::vector<String> GetPreferenceKeys();

    // The device's user; the owner's number is 0.
    static int64_t GetSerialNumberForUser();
    static bool IsOwner() { return GetSerialNumberForUser() == 0; }
    // Hands the server's time to the device's own clock; false when it has none.
    static bool SetClockTime(int64_t time, int32_t precision);
    static int64_t GetClockTime();
    static std::array<int32_t, 2> GetBatteryInfo();         // 2 while charging; the level in percent
    static void Vibrator(std::span<const int64_t> pattern); // milliseconds off, on, off ...

    // Pictures for the player. "{date}" in a name becomes the time, a name without a point the extension of a
    // file named by it. The answer is the file's name, or none when it wasn't saved.
    static std::optional<String> SaveToSd(StringView file, std::span<const uint8_t> data);
    static std::optional<String> SaveToTmpCaptureDirectory(StringView file, std::span<const uint8_t> data);
    static void DeleteTmpCaptureDirectory();
    static bool FileExists(StringView path);
    static std::optional<Bytes> ReadFile(StringView path);
    static bool ClosePeltaClub();

    // Texts drawn with the device's fonts, as FontTextures reads them. Colours are 0xAARRGGBB, sizes pixels.
    static std::optional<Bytes> MakeFontTexture(StringView text, int32_t color, int32_t size);
    static std::optional<Bytes> MakeFontTextureBold(StringView text, int32_t color, int32_t size,
                                                    int32_t outlineWidth, int32_t outlineQuality);
    static SizeF GetFontTextureSize(StringView text, int32_t size);

    // Texts kept on the device's side while it runs.
    static void SetParam(StringView key, StringView value);
    static String GetParam(StringView key);

    // Records in tables of the device, which makes tables and columns as records bring them. `where` is a
    // condition in SQL, with a "?" for each of its values; without it, all records are meant.
    using Record = std::map<String, std::variant<int32_t, String, Bytes, std::monostate>>;
    static Bytes PackRecords(const Record& record); // as the device reads it
    static void InsertSQL(StringView table, const Record& record);
    static void UpdateSQL(StringView table, const Record& record, const std::optional<String>& where,
                          const std::vector<String>& whereArgs);
    static void DeleteSQL(StringView table, const std::optional<String>& where,
                          const std::vector<String>& whereArgs);
    // This condition begins with a column and "=".
    static bool ExistsSQL(StringView table, const std::optional<String>& where);
    // One column or all; none when there is no such record.
    static std::optional<std::vector<Record>> SelectSQL(StringView table, const std::optional<String>& column,
                                                        const std::optional<String>& where);

    // The player's account in the maker's companion application, and what a server keeps for it.
    static std::optional<String> GetAccount();
    static std::optional<Bytes> GetCloudData();
    static void SetCloudData(const Bytes& data);
    static inline String CLOUD_SERVER; // a setting: the host
    static inline Upcall<Bytes(StringView host, StringView cgi, const std::optional<Bytes>& send)> AskServer;

    // Permissions, by Android's names. The device asks the player and tells IApplication::OnPermit or
    // OnNotPermit; it can know that the player doesn't want to be asked again.
    static bool HasPermission(StringView name);
    static bool CheckPermissionConfirmAfter(StringView name);
    static void RequestPermission2(StringView name);
    static void ShowDetailsSettings(); // the application's page in the device's settings
    static void LaunchSetting();

    // Notifications: those that are shown and those that are scheduled, whether they may come up while the
    // game lies in the background, and what came with them until it is removed.
    static void CancelNotifications(bool notify, bool alarm);
    static void ClearNotifications(bool notify, bool alarm) { CancelNotifications(notify, alarm); }
    static void SetNotificationBackground(bool enable);
    static std::vector<String> GetNotificationData();
    static std::vector<String> GetNotificationDataDirect() { return GetNotificationData(); }
    static void RemoveNotificationData();
    // Schedules a notification, so many milliseconds from now. Options are "@id 3", "@level 0" and
    // "@multiline on", with blanks between them.
    static void SendNotification(int64_t delay, StringView text, StringView option);
    // Which notifications the player wants: 0 none, 1 important ones, 2 some more, 3 all.
    static void SetNotificationFilter(int32_t level);
    static int32_t GetNotificationFilter();
    static bool CheckNotification() { return true; }
    // The name that servers send this device notifications by, while there is one.
    static std::optional<String> GetGCMRegistrationId();
    static void SetGCMRegistrationId(StringView id);
    static bool CheckPlayServices();

    // Other applications of the device.
    static constexpr StringView PeltaClubPackage =
        u"net.peltasoft.android.peltaclub"; // the maker's companion
    static bool IsInstalledApplication(StringView packageName);
    static bool IsInstalledPeltaClub() { return IsInstalledApplication(PeltaClubPackage); }
    static std::optional<String> InstalledApplicationList();
    // Where the application is missing, its page in the store can open instead.
    static bool LaunchApplication(StringView packageName, StringView arguments, bool notInstalledMarket);
    static void jumpStore(StringView id) {}
    static void jumpStorePeltasoft() {}
    // Lets the companion give the player a bonus for what is installed, and waits for it. Data and Bonus are
    // packed by IntentUtil.
    struct BonusResult {
        String Status, Message; // "0" when all went well, "-2" without a device
        std::optional<String> Bonus;
    };
    static BonusResult LaunchBonusFlow(StringView data, int32_t requestCode);
    // The companion's community: its chat (0) or its rankings (1), or else the page about it.
    static void LaunchLobi(StringView data, int32_t type);
    static String GetPeltaClubSite();
    // Offers the player to send the text, an address and a picture's file to somebody.
    static void ShowShareChooser(StringView text, StringView url, const std::optional<String>& imagePath);
    static bool OpenPage(StringView url);                             // in the player's browser
    static inline Upcall<bool(StringView url)> OpenBrowser{OpenPage}; // the application adds to its addresses

    // What the application was started with, in one text.
    static String GetLaunchArguments();
    // What the store knows of how the player found the application: one value of "name=value&name=value", or
    // all.
    static std::optional<String> GetInstallReferrer(const std::optional<String>& key = std::nullopt);
    // What another application started this one for, if it did, and what it is answered.
    static bool HasIntent();
    static std::optional<String> GetIntentAction();
    static std::optional<String> GetIntentPackage();
    static std::optional<String> GetIntentScheme();
    static std::optional<Bundle> GetIntentExtras();
    static void setEmptyIntent();
    static void SetResult(int32_t resultCode, const std::vector<std::pair<String, String>>& extras);

    // A folder of the application's own.
    static bool ExistsSaveDirectory(StringView name);
    // Afterwards the destination has what the source has, and nothing else. Neither may lie in the other.
    static void CopyDirectory(StringView source, StringView destination);

    // The id that advertisers know the player by, if the device has one and the player allows it. The device
    // looks for it in the background: 0 and 1 tell that this is over.
    static void StartAdvertisingId();
    static int32_t CheckAdvertisingId();
    static String GetAdvertisingId();

    // Services of other devices, which this one answers for without asking.
    static bool IsPB() { return false; }
    static bool IsTapjoyRestriction() { return false; }
    static void BackupCreate() {}
    static bool BackupExists() { return false; }
    static bool BackupRestore() { return false; }
    static void TrophyInitialise() {}
    static void TrophyTerminate() {}
    static void TrophyUnlock(int32_t trophyId) {}
    static bool TrophyIsUnlock(int32_t trophyId) { return false; }
    static void iCloudLoadStart(StringView key) {}
    static int32_t iCloudLoadingCount() { return 0; }
    static void iCloudLoadEnded() {}
    static void iCloudSave(StringView key, std::span<const uint8_t> data) {}
    static bool iCloudCheckUpdateSync() { return false; }
    static void StartArcadeSplash() {}
    static bool IsEndArcadeSplash() { return true; }
    static void AuthenticateNativeUser() {}
    static bool IsAuthenticateNativeUser() { return false; }
    static std::optional<String> GetAuthenticateNativeUserName() { return std::nullopt; }
    static std::optional<Bytes> GetAuthenticateNativeUserImage() { return std::nullopt; }
    static void ShowScores() {}
    static void SendScore(StringView scoreId, int64_t score) {}
    static void StartRankingLoad(StringView scoreIds) {}
    static int32_t IsEndRankingLoad() { return -1; }
    static String GetResultRankingLoad() { return String(); }
    static void AchievementShow() {}
    static void AchievementSend(StringView achievementId, int32_t progress) {}
    static void AchievementLoad() {}
    static void AchievementResetAll();
    static int64_t GetServerResponseTime() { return 0; }

private:
    // A text-input panel is open: on a phone its keyboard takes part of the screen, to which the game must
    // not adapt.
    static inline std::atomic<bool> fepPanelOpen_ = false;
};

} // namespace pelta
