// Pack files for translators, from the game's own texts.
#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/Storage.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/LanguagePackFile.h"
#include "framework/text/LanguagePackMaker.h"
#include "framework/text/LanguageState.h"
#include "package/tool/Archive.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/PackagedFolder.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

// What a player of the made pack reads for the record.
std::vector<String> Read(StringView file, StringView texts, int32_t record) {
    LanguagePack pack;
    pack.Texts = PackTemplate(texts);
    ReadPackWords(file, pack);
    // Has to follow the reading, since a formula may refer to a record that comes later in the
    // pack.
    ComputePackFormulas(pack.Texts);
    return *pack.Texts.Records.at(record)->To;
}

TEST(PackMaker, TextsWithNumbersReferToTheFirst) {
    // Texts that differ only in their number, or not at all, should be translated once. Records 30
    // and 31 are nothing but a number and have no words to share, so they stay as they are.
    constexpr StringView Texts =
        u"10,text,0-0,Sword\n11,text,1-0,Sword2\n12,text,2-0,Sword\n20,text,3-0,Map-1\n"
        u"21,text,4-0,Map-23\n22,text,5-0,Map-4\n30,text,6-0,7\n31,text,7-0,8\n";
    // Record 22 already differs from its source, Map-4. It has been translated by hand, and no
    // formula may replace it.
    constexpr StringView Pack = u"\"@title\",\"x\"\n\"#00010\",\"Sword\"\n\"#00011\",\"Sword2\"\n"
                                u"\"#00012\",\"Sword\"\n\"#00020\",\"Map-1\"\n\"#00021\",\"Map-23\"\n"
                                u"\"#00022\",\"Fourth map\"\n\"#00030\",\"7\"\n\"#00031\",\"8\"";
    const auto made = LanguagePackMaker::OptimizeLanguagePack(Pack, PackTemplate(Texts), false);
    EXPECT_EQ(made.Text, u"\"@title\",\"x\"\n\"#00010\",\"Sword\"\n\"#00011\",\"=MID(#00010,1)&'2'\"\n"
                         u"\"#00012\",\"=#00010\"\n\"#00020\",\"Map-1\"\n"
                         u"\"#00021\",\"=MID(#00020,1,-2)&'-23'\"\n\"#00022\",\"Fourth map\"\n"
                         u"\"#00030\",\"7\"\n\"#00031\",\"8\"");
    EXPECT_EQ(made.Copy, u"");
    // The translator has only the first texts to do.
    const String translated =
        StringUtil::Replace(StringUtil::Replace(made.Text, u"\"Sword\"", u"\"Épée\""), u"Map-1", u"Carte-1");
    EXPECT_EQ(Read(translated, Texts, 11), (std::vector<String>{u"Épée2"}));
    EXPECT_EQ(Read(translated, Texts, 12), (std::vector<String>{u"Épée"}));
    // Carte-1 without its last two characters is Carte, and the formula adds -23 to it. The
    // reference thus holds for a translation of another length.
    EXPECT_EQ(Read(translated, Texts, 21), (std::vector<String>{u"Carte-23"}));
}

class PackMakerTest : public platform::HomeTest {};

TEST_F(PackMakerTest, AnUntouchedPackSaysWhatTheSourceSays) {
    Speak(u"ja-JP");
    // The version is given in hundredths: 254 becomes 2.54 and 5 becomes 0.05.
    const auto made = LanguagePackMaker::MakeLangPackTemplate(true, 254);
    EXPECT_EQ(made.File, u"output_ja.csv");
    EXPECT_TRUE(
        made.Text.starts_with(u"\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"\n\"@scale\",\"auto\"\n"));
    EXPECT_NE(made.Text.find(u"\"@version\",\"2.54 - Do not change\"\n"), made.Text.npos);
    EXPECT_NE(LanguagePackMaker::MakeLangPackTemplate(false, 5).Text.find(u"\"0.05 - Do"), made.Text.npos);

    // The pack is read back into the template of the package, as the game would do it, so the
    // formulas in it are put to the test as well.
    const PackTemplate texts(StringUtil::GetString(
        Storage::Read(Storage::MEDIA_RESOURCE, u"language_pack_template_ja.txt").value()));
    LanguagePack pack;
    pack.Texts = texts;
    ReadPackWords(made.Text, pack);
    ComputePackFormulas(pack.Texts);
    int32_t left = 0;
    for (const auto& [id, record] : pack.Texts.Records) {
        // Records without words are those that the maker left out; each other one must say exactly
        // what its source says, whether written out or worked out by a formula.
        if (!record->To->empty()) {
            EXPECT_EQ(*record->To, record->From) << id;
            left++;
        }
    }
    // Without this the loop would also pass for a pack that has no words at all.
    EXPECT_GT(left, 1000);
    const auto hasRecord = [&](StringView source) {
        return std::ranges::any_of(pack.Texts.Records, [&](const auto& entry) {
            return entry.second->From.front() == source && !entry.second->To->empty();
        });
    };
    EXPECT_FALSE(hasRecord(BUILTIN_MULTI_LANG_TABLE.front().Japanese)); // comes with every language
}

// Another game's pack comes in the package, with the template that it was made for.
TEST_F(PackMakerTest, TakesOverWhatAnotherGameHasTranslated) {
    const platform::PackagedFolder folder;
    // Turns literal text into the bytes of an archive entry.
    auto bytes = [](std::string_view text) { return package::Bytes(text.begin(), text.end()); };
    package::WriteFile(
        folder.Path() / "language.dat",
        package::PackArchive({{"other/language_pack_template_ja.txt",
                               bytes("7,text,0-0,Yes\n8,text,1-0,No\n9,menu,0-0,End\n")},
                              {"other/game_de.csv", bytes("\"@language\",\"de-DE\"\n\"#00007\",\"Ja\"")},
                              {"other/game_fr.csv",
                               bytes("\"@title\",\"Français\"\n\"@language\",\"fr\"\n\"@author\",\"Ann\"\n"
                                     "\"#00007\",\"Oui\"\n\"#00008\",\"=#7\"\n\"#00009\",\"Fin\"")}}));
    // The game has to look into the folder made above, and its device has to be French, for the
    // French pack to be chosen over the German one.
    Config::ROOT_FOLDER = ToUtf16(folder.Name(""));
    Config::ENGINE_EDITOR = true;
    platform::Preferences::SetString("LANGUAGE_EMULATION", "fr-FR");

    // The same source texts have other numbers here: Yes is 1, but 7 in the other game. They can
    // be matched only by what they say, through the other game's template.
    const PackTemplate texts(u"1,text,0-0,Yes\n2,text,1-0,No\n3,text,2-0,End\n4,text,3-0,Yes2\n");
    constexpr StringView Pack =
        u"\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"\n\"@author\",\"x\"\n"
        u"\"#00001\",\"Yes\"\n\"#00002\",\"No\"\n\"#00003\",\"End\"\n\"#00004\",\"Yes2\"";
    // Title, language and author come from the pack that is taken over. Yes is known from it as
    // Oui. No stays open, as the other pack has only a reference for it, and so does End, which
    // belongs to another file there. The fourth text is made from the first and would read Oui2.
    const String header = u"\"@title\",\"Français\"\n\"@language\",\"fr\"\n\"@author\",\"Ann\"\n",
                 known = u"\"#00001\",\"Oui\"\n", open = u"\"#00002\",\"No\"\n\"#00003\",\"End\"",
                 made = u"\"#00004\",\"=MID(#00001,1)&'2'\"";
    // With true the translator's file holds only what is still to do, and the finished lines go to
    // Copy under the same header. With false everything stays in one text and Copy is empty.
    const auto apart = LanguagePackMaker::OptimizeLanguagePack(Pack, texts, true);
    const auto together = LanguagePackMaker::OptimizeLanguagePack(Pack, texts, false);
    EXPECT_EQ(apart.FileFooter, u"fr");
    EXPECT_EQ(apart.Text, header + open);
    EXPECT_EQ(apart.Copy, header + known + made);
    EXPECT_EQ(together.Text, header + known + open + u"\n" + made);
    EXPECT_EQ(together.Copy, u"");
}

} // namespace
} // namespace pelta
