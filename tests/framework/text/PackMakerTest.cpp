// Pack files for translators, from the game's own texts.
#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/Storage.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/LanguagePackFile.h"
#include "framework/text/LanguagePackMaker.h"
#include "framework/text/LanguageState.h"
#include "tests/framework/text/Speak.h"
#include "tests/platform/engine/TemporaryHome.h"

namespace pelta {
namespace {

// What a player of the made pack reads for the record.
std::vector<String> Read(StringView file, StringView texts, int32_t record) {
    LanguagePack pack;
    pack.Texts = PackTemplate(texts);
    ReadPackWords(file, pack);
    ComputePackFormulas(pack.Texts);
    return *pack.Texts.Records.at(record)->To;
}

TEST(PackMaker, TextsWithNumbersReferToTheFirst) {
    constexpr StringView Texts =
        u"10,text,0-0,Sword\n11,text,1-0,Sword2\n12,text,2-0,Sword\n20,text,3-0,Map-1\n"
        u"21,text,4-0,Map-23\n22,text,5-0,Map-4\n30,text,6-0,7\n31,text,7-0,8\n";
    constexpr StringView Pack = u"\"@title\",\"x\"\n\"#00010\",\"Sword\"\n\"#00011\",\"Sword2\"\n"
                                u"\"#00012\",\"Sword\"\n\"#00020\",\"Map-1\"\n\"#00021\",\"Map-23\"\n"
                                u"\"#00022\",\"Fourth map\"\n\"#00030\",\"7\"\n\"#00031\",\"8\"";
    const auto made = LanguagePackMaker::OptimizeLanguagePack(Pack, PackTemplate(Texts), false);
    EXPECT_EQ(made.Text, u"\"@title\",\"x\"\n\"#00010\",\"Sword\"\n\"#00011\",\"=MID(#00010,1)&'2'\"\n"
                         u"\"#00012\",\"=#00010\"\n\"#00020\",\"Map-1\"\n"
                         u"\"#00021\",\"=MID(#00020,1,-2)&'-23'\"\n\"#00022\",\"Fourth map\"\n"
                         u"\"#00030\",\"7\"\n\"#00031\",\"8\"");
    EXPECT_EQ(made.Copy, u"");
    // The translator has only the first ones to do.
    const String translated =
        StringUtil::Replace(StringUtil::Replace(made.Text, u"\"Sword\"", u"\"Épée\""), u"Map-1", u"Carte-1");
    EXPECT_EQ(Read(translated, Texts, 11), (std::vector<String>{u"Épée2"}));
    EXPECT_EQ(Read(translated, Texts, 12), (std::vector<String>{u"Épée"}));
    EXPECT_EQ(Read(translated, Texts, 21), (std::vector<String>{u"Carte-23"}));
}

class PackMakerTest : public platform::HomeTest {};

TEST_F(PackMakerTest, AnUntouchedPackSaysWhatTheSourceSays) {
    Speak(u"ja-JP");
    const auto made = LanguagePackMaker::MakeLangPackTemplate(true, 254);
    EXPECT_EQ(made.File, u"output_ja.csv");
    EXPECT_TRUE(
        made.Text.starts_with(u"\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"\n\"@scale\",\"auto\"\n"));
    EXPECT_NE(made.Text.find(u"\"@version\",\"2.54 - Do not change\"\n"), made.Text.npos);
    EXPECT_NE(LanguagePackMaker::MakeLangPackTemplate(false, 5).Text.find(u"\"0.05 - Do"), made.Text.npos);

    const PackTemplate texts(StringUtil::GetString(
        Storage::Read(Storage::MEDIA_RESOURCE, false, u"language_pack_template_ja.txt").value()));
    LanguagePack pack;
    pack.Texts = texts;
    ReadPackWords(made.Text, pack);
    ComputePackFormulas(pack.Texts);
    int32_t left = 0;
    for (const auto& [id, record] : pack.Texts.Records) {
        if (!record->To->empty()) {
            EXPECT_EQ(*record->To, record->From) << id;
            left++;
        }
    }
    EXPECT_GT(left, 1000);
    const auto hasRecord = [&](StringView source) {
        return std::ranges::any_of(pack.Texts.Records, [&](const auto& entry) {
            return entry.second->From.front() == source && !entry.second->To->empty();
        });
    };
    EXPECT_FALSE(hasRecord(BUILTIN_MULTI_LANG_TABLE.front().Japanese)); // comes with every language
}

} // namespace
} // namespace pelta
