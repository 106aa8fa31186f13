#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class Graphics;
class JLocale;
struct LanguagePackInfo;
struct LanguageState;
struct TextPair;

// The languages that packs come in.
enum class Languages : int32_t {
    Japanese,
    English,
    Chinese,
    TraditionalChinese,
    Korean,
    Thai,
    French,
    German,
    Italian,
    Spanish,
    Portuguese,
    Russian,
    Arabic,
    Hindi,
    Turkish,
    Other
};

// A pack that can be chosen.
struct LanguagePackEntry {
    String Title; // in the language itself
    String File;  // two files of the language archive are joined by ","; the first goes over the second
    String Code;
};

// Every text of the system is written in Japanese in the source and comes from here in the player's language.
// Translating works on any thread; the language is chosen on the UI thread.
class Language {
public:
    static constexpr int32_t JAPANESE = 0;
    static constexpr int32_t ENGLISH = 1;
    // The two packs that are built in, as they are stored.
    static constexpr StringView PELTA_JAPANESE = u"*Japanese";
    static constexpr StringView PELTA_ENGLISH = u"*English";

    // Translates the text and fills "<0>", "<1>" ... with the arguments, which are separated by tabs and
    // translated as well.
    static String LT(StringView text, StringView arguments = {});
    static String LT(StringView text, int64_t number);
    static String LT(StringView text, const std::exception& error);
    // With `tabCheck`, a text that isn't known as a whole is translated by the parts between its tabs.
    static String TranslateText(StringView text, bool tabCheck);
    // The translation of what is drawn in every frame: shared with the cache instead of copied.
    static std::shared_ptr<const String> SharedText(StringView text, bool tabCheck);
    static String TranslateSoftLabel(StringView softlabel);
    // The wording that makers of consoles ask for.
    static String TranslateConsoleText(StringView text);

    // What is drawn and measured for a text: other codes, where the font has its own for Hindi
    // (Config::CHANAKYA_FONT).
    static String UnicodeToChanakya(StringView text);
    // The codes for each draw: only a text that has to be converted is copied, into `room`.
    static StringView UnicodeToChanakya(StringView text, String& room);

    static bool TranslateEnable();
    static void SetTranslateEnable(bool enable);
    static bool IsUSA();

    // Tables of sources and translations. A text table answers to a source however its colours are written.
    static void SetTextTable(std::vector<TextPair> texts);
    static void SetSoftLabelTable(std::vector<TextPair> labels);
    // Sets both tables whenever a language was chosen, in place of those of the package; none: as usual.
    static void RegistTranslateTable(std::function<void()> method);
    // Sets both tables anew, in the same way.
    static void LoadTranslateTable();
    // Translates by patterns too, for texts that are put together. For developers.
    static void StartForceTranslation();
    // Forgets cached translations that no update has asked for lately. Called after each update.
    static void RemoveExpiredTranslateCache();
    static void DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int32_t viewW, int32_t viewH, int32_t frame);

    // The language as it is spoken now, for as long as the caller holds it.
    static std::shared_ptr<const LanguageState> Current();
    // Replaces the language whole, and drops what was translated before.
    static void Publish(LanguageState next);
    // Changes with each new language: what was made of texts before is out of date.
    static int32_t Version();

    // The language of the source or English: what the built-in texts and the packaged resources come in.
    static int32_t Get();
    // The one for a device's locale, unless the player has chosen another than this device's.
    static int32_t Get(const JLocale& locale);
    static bool Japanese() { return Get() == JAPANESE; }
    static bool English() { return Get() == ENGLISH; }
    static String GetLanguageCode(); // such as "fr-FR"
    static Languages GetLanguage();
    static bool IsJapaneseStyleCalendar();
    static bool IsJapaneseStyleTextLayout();
    static bool JapanesePackage();
    static bool IsLanguageSwitch();
    static bool IsLanguageCreate();

    // Lists the packs and speaks the language that was chosen before or else suits the device. Called once
    // the application is made.
    static void Init();
    // For another game in the same process: nothing is chosen any more.
    static void InitStaticFields();

    // The packs that the player can choose from, the best first.
    static const std::vector<LanguagePackEntry>& GetSystemLanguagePackFiles();
    // Chooses a pack by its file, or one of the player's own by the address it came from, perhaps with the
    // data that was just downloaded. Data without a file is a pack of ours. False leaves everything as it
    // was; without a file, the language is the device's again.
    static bool SetLanguagePack(const std::optional<String>& file, const std::optional<Bytes>& data,
                                bool save);
    static std::optional<String> GetLanguagePackFile();
    // The player's own pack, titled with its author; its file is the address that it came from.
    static std::optional<LanguagePackEntry> GetCustomLanguagePack();
    static LanguagePackInfo GetLanguagePackInfo(std::span<const uint8_t> data);
    // The title of a language that is always called the same, whatever its pack says; empty for others.
    static StringView GetTitle(StringView code);
    // Source and translation of the framework's own texts in the language of the code; its region may be
    // missing.
    static std::vector<TextPair> GetBuiltInLanguagePack(StringView code, bool japaneseSource);

    // The mark at the language button while there are packs that the player hasn't seen.
    static constexpr int32_t LANGUAGENEW_STATE_INIT = 0, LANGUAGENEW_STATE_NONE = 1,
                             LANGUAGENEW_STATE_DISP = 2;
    static void CheckNewLanguage(); // decides once, from INIT, whether it is shown
    static void SetNewLanguageState(int32_t state) { newState_ = state; }
    static void SaveNewLanguage();
    static void DeleteNewLanguage();
    static void DrawNewLanguage(Graphics& g, int32_t x, int32_t y, int32_t yFrame, int32_t sebFrame);

    // Where packaged resources lie that come by language: in the folders of the pack, the most specific
    // first, or else in that of the source or English.
    static std::vector<String> GetLanguagePackFolders();
    static String GetFolder() { return GetFolder(Get()); }
    static String GetFolder(int32_t language);
    static std::vector<String> GetResourceFolders(); // those that count on this thread
    // Puts the pack's texts into a resource file; a file that the pack doesn't know comes back as it is.
    static Bytes ConvertLanguagePack(StringView file, Bytes data);

    // Whether this thread looks for resources in the pack's folders.
    static bool UseResourceLanguage();
    // While such an object lives, this thread doesn't look in the pack's folders.
    class PlainResources {
    public:
        PlainResources();
        ~PlainResources();
        PlainResources(const PlainResources&) = delete;

    private:
        bool before_;
    };

private:
    static inline int32_t newState_ = LANGUAGENEW_STATE_INIT; // of the mark of new languages
};

} // namespace pelta
