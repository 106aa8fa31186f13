/*
 * Checks language packs from their text up to the language that the game speaks. A PackTemplate
 * gives the numbered records with their source texts, ReadPackWords puts a pack's words into them,
 * and ComputePackFormulas then works out the words that refer to other records. The later tests
 * run the whole of Language on an emulated device: the locale has to be set before Init, which
 * picks the pack, and a second Init plays a restart of the game.
 */
#include <gtest/gtest.h>

#include "framework/bridge/NativeDialog.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/JLocale.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/PlayerPrefs.h"
#include "framework/storage/Storage.h"
#include "framework/text/LanguageConfig.h"
#include "framework/text/LanguagePackFile.h"
#include "framework/text/LanguageState.h"
#include "package/tool/Archive.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/PackagedFolder.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

// Each record has a number, a file, its places there as line and segment, and a text. A line
// without a number adds a further text to the record above it, so record 1 has two.
constexpr StringView Template =
    u"0,text,0-1,One\n1,text,1-1&2-2,<po=c>Two</po>\n,,,and more\n2,text,1-2,Three\n3,Other,0-0,Four, five\n";

// The template comes first because the words are read into its records, and the formulas last
// because they may refer to records further down.
std::vector<String> WordsOf(StringView pack, int32_t record) {
    LanguagePack read;
    read.Texts = PackTemplate(Template);
    ReadPackWords(pack, read);
    ComputePackFormulas(read.Texts);
    return *read.Texts.Records.at(record)->To;
}

TEST(LanguagePackFile, ReadsTheWordsOfARecord) {
    struct Case {
        StringView Pack;
        int32_t Record;
        std::vector<String> Words;
    };
    // Words that begin with = are a formula. MID counts from 1; a negative start counts from the
    // end, and a negative length leaves off that many characters. So MID(abcdef,2,-2) is bcd, and
    // MID(#0,-2) of Chapitre un is un. What can't be understood, such as an open quote, ends the
    // formula, and the part before it stands.
    const Case Cases[] = {
        {u"#0,un", 0, {u"un"}},
        {u"\"#00000\",\"un, \"\"deux\"\"\"\n\"\",\"trois\"", 0, {u"un, \"deux\"", u"trois"}},
        {u"#1,<po=c><po=c>deux", 1, {u"<po=c>deux</po>"}},
        // A line without a comma costs no other its words; numbers that mean nothing aren't read.
        {u"\n#0\n#0,un\n#x,y\n,deux\n#300,z\n,lost", 0, {u"un", u"deux"}},
        {u"#0,=#2\n#2,trois", 0, {u"trois"}},
        {u"#0,Chapitre un\n#2,\"=MID(#0,1,8)&' 2'\"", 2, {u"Chapitre 2"}},
        {u"#0,Chapitre un\n#2,=mid(#0,-2)　&'!' MID(abcdef,2,-2) nonsense&'x'", 2, {u"un!bcd"}},
        {u"#0,un\n#2,=&'a'&'b #0", 2, {u"a"}},
        {u"#0,abc\n#2,=MID(#0,2,-0)", 2, {u"bc"}},
        // What is worked out stands where the source does.
        {u"#1,=#2\n,=MID(#2,1,2)&'2'\n#2,trois", 1, {u"trois"}},
        {u"#0,trois\n#1,=MID(#0,1,2)&'2'", 1, {u"<po=c>tr2</po>"}},
    };
    // In the pack with #x that number can't be read, so record 0 goes on and deux joins un. The
    // number 300 can be read but has no record, and it takes the line after it along.
    for (const Case& c : Cases) {
        EXPECT_EQ(WordsOf(c.Pack, c.Record), c.Words) << ToUtf8(c.Pack);
    }
}

// A pack may come from anywhere, so each of these has to end in an exception and not in endless
// work or memory. Some are wrong in a single line; the others are made of harmless lines that add
// up.
TEST(LanguagePackFile, RefusesWhatIsMadeForAnotherGameOrToHarm) {
    EXPECT_THROW(WordsOf(u"#-1,x", 0), FormatException);
    EXPECT_THROW(WordsOf(u"#2147483647,x", 0), FormatException);
    // The third character exists, but nine from there on do not.
    EXPECT_THROW(WordsOf(u"#0,abc\n#2,=MID(#0,3,9)", 2), IndexOutOfRangeException);
    EXPECT_THROW(WordsOf(Text(u"#0,", String(10001, u'x')), 0), FormatException);
    String empty = u"#0,\n";
    for (int32_t i = 0; i < 100'000; i++) {
        empty += u",\n";
    }
    EXPECT_THROW(WordsOf(empty, 0), FormatException);
    String repeated = Text(u"#0,", String(5000, u'x'), u"\n#2,x\n");
    // Each of these short lines copies 5000 characters, so a small pack would grow to five
    // million.
    for (int32_t i = 0; i < 1000; i++) {
        repeated += u",\"=MID(#0,1)&' '\"\n";
    }
    EXPECT_THROW(WordsOf(repeated, 2), FormatException);
    String shared = u"#0,=#3\n#2,=#3\n#3,x\n";
    // Record 3 gets some two million characters, and two other records ask for a copy of them.
    for (int32_t i = 0; i < 200; i++) {
        shared += u',' + String(10000, u'x') + u'\n';
    }
    EXPECT_THROW(WordsOf(shared, 0), FormatException);
    String doubling = u"#0,0123456789\n";
    LanguagePack pack;
    // Each record is the one before it twice over, so the last would have 10 * 2^59 characters.
    // Reading such a pack succeeds; only the computing can notice it.
    for (int32_t i = 1; i < 60; i++) {
        doubling += Text(u"#", i, u",=MID(#", i - 1, u",1)MID(#", i - 1, u",1)\n");
    }
    String records;
    for (int32_t i = 0; i < 60; i++) {
        records += Text(i, u",text,0-0,x\n");
    }
    pack.Texts = PackTemplate(records);
    ReadPackWords(doubling, pack);
    EXPECT_THROW(ComputePackFormulas(pack.Texts), FormatException);
}

// Lines and segments count from 0, and tabs divide the segments. A tab within the new words
// becomes a space, or it would begin another column.
TEST(LanguagePackFile, ReplacesWordsInTheResources) {
    LanguagePack pack;
    pack.Texts = PackTemplate(Template);
    ReadPackWords(u"#0,un\n#1,deux\n#2,\"tr\tois\"", pack);
    PackFile file;
    auto place = [&](int32_t line, int32_t segment, int32_t record) {
        file.Lines[line].push_back({segment, pack.Texts.Records.at(record)});
    };
    place(0, 1, 0);
    // The source of record 1 has two texts, so it stands for segments 1 and 2 of this line, and
    // the single new word replaces both. Record 2 therefore follows at segment 3.
    place(1, 1, 1);
    place(1, 3, 2);
    // This line ends with segment 2 and has no room for the record's second text, so it stays as
    // it is.
    place(2, 2, 1);
    place(3, 0, 3);
    place(9, 0, 0);
    EXPECT_EQ(ToUtf8(file.Convert(u"a\tOne\tb\nc\tTwo\tand more\tThree\td\ne\tshort\tline\nFour\n")),
              "a\tun\tb\nc\t<po=c>deux</po>\ttr ois\td\ne\tshort\tline\nFour\n");
}

TEST(LanguagePackFile, LeavesOtherResourcesAsTheyAre) {
    auto pack = std::make_shared<LanguagePack>();
    pack->Files[u"menu"]; // divided as usual, without words for it
    LanguageState state = LanguageState::Initial();
    state.Pack = pack;
    const LanguageTrial trial(state);
    // These bytes are no valid UTF-8. Read as text and written again they would come out changed,
    // so without words for the file the very same bytes must come back.
    const Bytes shiftJis = {0x83, 0x81, 0x83, 0x6A, 0x83, 0x85, 0x81, 0x5B, '\r', '\n'};
    EXPECT_EQ(Language::ConvertLanguagePack(u"a/menu.txt", shiftJis), shiftJis);
}

TEST(LanguagePackFile, ScalesTheFont) {
    struct Case {
        StringView Scale, Code;
        int32_t Percent;
    };
    const platform::Headless device;
    const String source(100, u'8'); // as wide in the font of each language
    // The translation is 125 characters for 100 of the source, so an empty scale is worked out as
    // 100 / 125, or 80 percent. A given scale is kept between 25 and 200; zero and what is no
    // number count as 100. Thai takes 85 percent of what is given.
    for (const Case& c : {Case{u"90%", u"fr", 90},
                          {u"1000000", u"fr", 200},
                          {u"1", u"fr", 25},
                          {u"0", u"fr", 100},
                          {u"100", u"th-TH", 85},
                          {u"?", u"fr", 100},
                          {u"", u"fr", 80}}) {
        LanguagePack pack;
        pack.Texts = PackTemplate(Text(u"0,text,0-1,", source));
        ReadPackWords(
            Text(u"#0,", source, source.substr(0, 25), u"\n@language,", c.Code, u"\n@scale,", c.Scale), pack);
        EXPECT_EQ(pack.FontScale(), c.Percent) << ToUtf8(c.Scale);
    }
}

TEST(LanguageConfig, SaysWhichLanguagesAreOffered) {
    const LanguageConfig config(u"; comment\r\nskipped\r\n[ Config ]\nversion=2\n[Global "
                                u"Settings]\nflag=switch\n[language settings.en]\n"
                                u"code=en\nflag=disable\n[language settings]\ncode = "
                                u"!fr\ncode=zh\npriority=3\ncode=zh-TW\nflag=Create | disable\n");
    struct Case {
        StringView Code;
        int32_t Priority, Flag;
    };
    // A code without a region covers its regions: fr-FR comes under !fr, whose mark disables it,
    // and zh-CN under zh. The entry for zh-TW itself goes before that for zh, whatever the case of
    // the letters. Italian has no entry and gets the global flag.
    const Case Cases[] = {
        {u"fr-FR", 2, LanguageConfig::Disable},
        {u"zh-CN", 302, LanguageConfig::Switch},
        {u"ZH-tw", 0, LanguageConfig::Create | LanguageConfig::Disable},
        {u"it", 0, LanguageConfig::Switch},
    };
    for (const Case& c : Cases) {
        LanguageConfig::Settings settings = config.GetLanguageSettings(c.Code, true);
        EXPECT_EQ(settings.priority_, c.Priority) << ToUtf8(c.Code);
        EXPECT_EQ(settings.flag_, c.Flag) << ToUtf8(c.Code);
    }
    // In turn a priority before any code, a line without an equals sign, an unknown flag, and a
    // priority that is no number.
    for (StringView wrong : {u"[language settings]\npriority=1", u"[config]\nx",
                             u"[global settings]\nflag=swich", u"[language settings]\ncode=a\npriority=x"}) {
        EXPECT_THROW(LanguageConfig{wrong}, FormatException) << ToUtf8(wrong);
    }
    // The message names the line counted from 1, with comments and empty lines included, so that
    // it can be found in an editor.
    EXPECT_NE(platform::ErrorOf<FormatException>([] {
                  LanguageConfig(u"; comment\r\n\r\n[config]\r\nx\r\n");
              }).find("\r\n4:x"),
              std::string::npos);
}

class LanguageTest : public platform::HomeTest {
protected:
    // Has to come before Init, which takes the emulated locale for that of the device.
    static void SetDevice(StringView locale) {
        Config::ENGINE_EDITOR = true;
        native::util::Dialog::Program = "/bin/true"; // nobody answers
        platform::Preferences::SetString("LANGUAGE_EMULATION", ToUtf8(locale));
    }
    static void Start(StringView locale) {
        SetDevice(locale);
        Language::Init();
    }
};

// With a package that offers all of its packs.
class AllLanguagesTest : public LanguageTest {
protected:
    // Builds a package folder of its own and points the game at it before Init. Its language.dat
    // is packed anew from the real one with everything but config.inf, the file that limits which
    // languages are offered. It hides the Start of the base class, which uses the package as it
    // is.
    void Start(StringView locale) {
        SetDevice(locale);
        const std::filesystem::path& package = platform::PackageFolder();
        for (const char* file : {"language_pack_format.txt", "language_pack_template_ja.txt",
                                 "language_pack_template_en.txt", "langpack.dat", "xls.dat"}) {
            std::filesystem::copy_file(package / file, folder.Path() / file);
        }
        const JarInflater archive(platform::ReadWholeFile(package / "language.dat").value());
        std::vector<package::Entry> packs;
        for (const String& file : archive.GetFiles()) {
            if (file != u"config.inf") {
                packs.push_back({ToUtf8(file), archive.GetData(file).value()});
            }
        }
        package::WriteFile(folder.Path() / "language.dat", package::PackArchive(packs));
        Config::ROOT_FOLDER = ToUtf16(folder.Name(""));
        Language::Init();
    }

    const platform::PackagedFolder folder;
};

// What a device's locale leads to: the stored pack file, the language code, the word for yes, and
// whether a pack for the device's language was found (1) or English had to stand in (0). Names
// with an asterisk are built-in languages, not files.
struct Device {
    StringView Locale, File, Code, Yes;
    int32_t Match;
};
class FirstStart : public AllLanguagesTest, public testing::WithParamInterface<Device> {};

TEST_P(FirstStart, SpeaksTheLanguageOfTheDevice) {
    Start(GetParam().Locale);
    EXPECT_EQ(ToUtf8(PlayerPrefs::GetString(u"_language_pack")), ToUtf8(GetParam().File));
    EXPECT_EQ(PlayerPrefs::GetInt(u"_language_pack_match"), GetParam().Match);
    EXPECT_EQ(ToUtf8(Language::GetLanguageCode()), ToUtf8(GetParam().Code));
    EXPECT_EQ(ToUtf8(Language::TranslateText(u"はい", true)), ToUtf8(GetParam().Yes));
}
// The region decides between the two Chinese packs: zh-SG gets zh-cn and zh-HK gets zh-tw. Arabic
// of any other region here takes the one Arabic pack, and French has none.
INSTANTIATE_TEST_SUITE_P(Devices, FirstStart,
                         testing::Values(Device{u"ja-JP", u"*Japanese", u"ja-JP", u"はい", 1},
                                         Device{u"en-GB", u"*English", u"en-US", u"Yes", 1},
                                         Device{u"fr-FR", u"*English", u"en-US", u"Yes", 0},
                                         Device{u"ko", u"ko-kr.csv", u"ko-KR", u"예", 1},
                                         Device{u"zh-SG", u"zh-cn.csv", u"zh-CN", u"是", 1},
                                         Device{u"zh-HK", u"zh-tw.csv", u"zh-TW", u"是", 1},
                                         Device{u"ar-EG", u"ar-sa.csv", u"ar-SA", u"نعم", 1}));

TEST_F(AllLanguagesTest, KeepsThePlayersChoiceOverARestart) {
    Start(u"fr-FR");
    for (StringView file : {u"*Japanese", u"*English", u"th-th.csv"}) {
        // The last argument has the choice stored, which is what the Init after it finds.
        EXPECT_TRUE(Language::SetLanguagePack(String(file), std::nullopt, true));
        Language::Init();
        EXPECT_EQ(ToUtf8(Language::GetLanguagePackFile().value_or(u"")), ToUtf8(file));
    }
    EXPECT_EQ(Language::LT(u"<0>分", 5), u"5 นาที");
    // The Thai pack of the last round is still in use, and this text comes out in English under
    // it.
    EXPECT_EQ(Language::TranslateText(u"通貨単位", true), u"Currency");
    // The device speaks another language now.
    PlayerPrefs::SetString(u"_language_pack_locale", u"de-DE");
    // The stored locale no longer equals the device's fr-FR, so the Thai choice is dropped and the
    // pack is picked as on a first start, which ends at English.
    Language::Init();
    EXPECT_EQ(Language::GetLanguagePackFile(), u"*English");
}

TEST_F(LanguageTest, AGameCanSetItsTablesItself) {
    Start(u"en-US");
    const String packaged = Language::TranslateText(u"最初から", true);
    // The function is called again at each change of language, after the new one is in force;
    // otherwise Japanese() would answer for the old one and the wrong word would be set.
    Language::RegistTranslateTable([] {
        Language::SetTextTable({{u"最初から", Language::Japanese() ? u"はじめ" : u"Go"}});
    });
    EXPECT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    EXPECT_EQ(Language::TranslateText(u"最初から", true), u"Go");
    // A game's function that throws must not keep the language from being set.
    Language::RegistTranslateTable([] { throw FormatException(u"no table"); });
    EXPECT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    // An empty function takes the registration back, and the next change of language brings the
    // packaged text again.
    Language::RegistTranslateTable({});
    EXPECT_TRUE(Language::SetLanguagePack(String(Language::PELTA_ENGLISH), std::nullopt, false));
    EXPECT_EQ(Language::TranslateText(u"最初から", true), packaged);
}

TEST_F(LanguageTest, TheNextGameInTheProcessHasItsOwnTables) {
    Start(u"en-US");
    const String packaged = Language::TranslateText(u"最初から", true);
    Language::RegistTranslateTable([] { Language::SetTextTable({{u"最初から", u"Go"}}); });
    // Forgets the registered function. Without this the Init that follows would serve the next
    // game the words of the last one.
    Language::InitStaticFields();
    Language::Init();
    EXPECT_EQ(Language::TranslateText(u"最初から", true), packaged);
}

// The game can't be read in such a language, even if an earlier version spoke it.
TEST_F(LanguageTest, SpeaksEnglishInPlaceOfALanguageThatIsntOffered) {
    Start(u"ko-KR");
    EXPECT_EQ(Language::GetLanguageCode(), u"en-US");
    // The choice is accepted and stored, but Init asks again what the package offers and goes back
    // to English.
    EXPECT_TRUE(Language::SetLanguagePack(u"ko-kr.csv", std::nullopt, true));
    Language::Init();
    EXPECT_EQ(Language::GetLanguageCode(), u"en-US");
    EXPECT_TRUE(Language::IsLanguageSwitch());
    EXPECT_EQ(Language::GetSystemLanguagePackFiles().size(), 2u) << "Japanese and English";
}

TEST_F(LanguageTest, TakesAPackOfThePlayersOwn) {
    Start(u"ja-JP");
    const String address = u"https://example.com/pack.csv";
    auto download = [&](const std::string& data) {
        return Language::SetLanguagePack(address, Bytes(data.begin(), data.end()), true);
    };
    // Nothing, a web page, a header without words, and a pack with a number far beyond the game's
    // texts. Each has to leave the language as it was and store no file, or the next start would
    // read it.
    for (const char* wrong :
         {"", "<html>Not found, sorry</html>", "@language,fr\n", "#00007,Connexion\n#999999,x"}) {
        EXPECT_FALSE(download(wrong)) << wrong;
        EXPECT_TRUE(Language::Japanese());
        EXPECT_EQ(Language::TranslateText(u"通信中", true), u"通信中");
        EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, u"_custom_lang_pack.csv"));
    }
    // A file name that the package doesn't have is refused when no data comes with it.
    EXPECT_FALSE(Language::SetLanguagePack(u"xx.csv", std::nullopt, true));

    ASSERT_TRUE(
        download("\"@language\",\"FR-fr\"\r\n\"#00007\",\"Connexion\"\r\n\"#10002\",\"<0> minutes\"\r\n"));
    // The code is brought into its usual form, from FR-fr to fr-FR, and the folders go from the
    // narrower to the wider.
    EXPECT_EQ(Language::GetLanguagePackFolders(), (std::vector<String>{u"fr-FR", u"fr"}));
    Language::Init();
    EXPECT_EQ(Language::GetLanguagePackFile(), address);
    EXPECT_EQ(Language::TranslateText(u"通信中", true), u"Connexion");
    EXPECT_EQ(Language::LT(u"<0>分", 5), u"5 minutes");
    // The player's pack lacks this text, and English fills the gap although the device is
    // Japanese.
    EXPECT_EQ(Language::TranslateText(u"メッセージ", true), u"Message");
}

TEST_F(LanguageTest, DataWithoutAFileIsNoPackOfThePlayers) {
    Start(u"ja-JP");
    const std::string data = "@language,fr-FR\n@author,A player\n@version,Ver.1.2 (new)\n#00007,Connexion\n";
    const Bytes pack(data.begin(), data.end());
    // Only the number is kept of what the author wrote as the version.
    EXPECT_EQ(Language::GetLanguagePackInfo(pack).Version, u"1.2");
    EXPECT_TRUE(Language::SetLanguagePack(std::nullopt, pack, true));
    EXPECT_EQ(Language::TranslateText(u"通信中", true), u"Connexion");
    // The words of the data are used, but the author it names is not taken over, and no file is
    // written for the next start.
    EXPECT_EQ(Language::Current()->Pack->Info.Author, u"Peltasoft");
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, u"_custom_lang_pack.csv"));
}

TEST_F(LanguageTest, AnotherLanguageThanTheDevicesCountsForEveryLocale) {
    Start(u"ja-JP");
    // While the game speaks Japanese as the device does, Get tells the locales apart. Once English
    // is chosen, even the Japanese locale gets English.
    const struct {
        StringView file;
        int32_t japan, others;
    } cases[] = {{Language::PELTA_JAPANESE, Language::JAPANESE, Language::ENGLISH},
                 {Language::PELTA_ENGLISH, Language::ENGLISH, Language::ENGLISH}};
    for (const auto& c : cases) {
        Language::SetLanguagePack(String(c.file), std::nullopt, false);
        EXPECT_EQ(Language::Get(JLocale::JAPAN), c.japan);
        EXPECT_EQ(Language::Get(JLocale::ENGLISH), c.others);
    }
}

} // namespace
} // namespace pelta
