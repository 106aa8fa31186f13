/*
 * Checks how a text of calls such as AddFuki(1,2,3) becomes rows of the game's tables. Replay goes
 * through the text line by line and hands the arguments to the registrar of that name; LoadPara
 * first fetches the text from an archive in the record store. The fixture inherits the registrars
 * as well, so the tests can read the tables that the calls have filled.
 */
#include "game/catalogue/ParameterText.h"

#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/storage/RecordStore.h"
#include "game/catalogue/Registrars.h"
#include "package/tool/Archive.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

class ParameterTextTest : public platform::HomeTest, protected Registrars, protected ParameterText {
protected:
    // -1 marks a free row. Without it the staff table would have none to give, and AddSyain
    // couldn't put its person into row 0.
    ParameterTextTest() { SyainEnabled.Fill(-1); }
};

TEST_F(ParameterTextTest, AddsARowForEachCall) {
    Replay(u"AddHousin(\"通常開発\",0,\"特に何も指示しません|通常の開発方針です\")\r\n"
           u"// AddHousin(\"なし\",0,\"\")\r\n"
           u"\r\n"
           u"AddJobType(何でも)\r\n"
           u"AddMaker(1,1,\"知らない\")\r\n"
           u"AddGaichu(3,50,\"漫画家\",100,3,4,\"　生き生き&sbquo;\tのびのび\")// 新人\r\n"
           u"AddEdu(14,1,\"ｼﾞｮｷﾞﾝｸﾞ\",2,1200,8,4,80,0,81,-2,50,5,82,40,83)\r\n"
           u"AddSyain(90,0,\"フクメンＹ\",\"ﾌｸﾒY\",41,4,6,1000,5000,45,24,40,25,7,12,14,0,3,5,5,2,0,0,0,0,9,"
           u"\"謎\")\r\n"
           u"AddTaisyoCorp(\"丸い本棚\",\"コーナー社\")");
    EXPECT_EQ(HousinMax, 1);
    EXPECT_EQ(HousinNameOLD[0], u"通常開発");
    EXPECT_EQ(HousinMemo[0], u"特に何も指示しません|通常の開発方針です");
    // Neither the job type nor the maker got a row from its line, and the lines after them were
    // still read.
    EXPECT_EQ(JobTypeMax, 0);
    EXPECT_EQ(MakerMax, 0);
    EXPECT_EQ(GaichuNinki[0], 50);
    // The wide space at the front and the tab are gone, and &sbquo; has become a comma, which
    // written plainly would separate arguments.
    EXPECT_EQ(GaichuMemo[0], u"生き生き,のびのび");
    // The last ten arguments are pairs of gain and limit: 4,80 then 0,81 then -2,50 and so on. The
    // gains go here and the limits into EduPMax.
    EXPECT_EQ(EduPlus[0], (Ints<5>{4, 0, -2, 5, 40}));
    EXPECT_EQ(EduPMax[0], (Ints<5>{80, 81, 50, 82, 83}));
    // The first four values are those in the text; the fifth is 50, not the 14 that follows them
    // there.
    EXPECT_EQ(SyainPara[0], (Ints<5>{40, 25, 7, 12, 50}));
    EXPECT_EQ(SyainJobMuchP[0], 3);
    EXPECT_EQ(SyainJobLevel[0], (Ints<8>{5, 5, 2, 0, 0, 0, 0, 9}));
    EXPECT_EQ(SyainMemo[0], u"謎");
    EXPECT_EQ(TaisyoCorpName[0], u"丸い本棚");
}

TEST_F(ParameterTextTest, EndsAtABadValueAndKeepsTheRowsBefore) {
    // The semicolon after the second call makes it a bad value. The first row stays, and the third
    // line is no longer reached.
    EXPECT_THROW(Replay(u"AddFuki(1,2,3)\r\nAddFuki(1,2,3);\r\nAddFuki(4,5,6)\r\n"), pelta::FormatException);
    EXPECT_EQ(FukiMax, 1);
    EXPECT_THROW(Replay(u"AddFuki(1,2)\r\n"), pelta::FormatException);
    EXPECT_THROW(Replay(pelta::String(40, u',') + u"\r\n"), pelta::IndexOutOfRangeException);
    EXPECT_EQ(FukiMax, 1);
}

TEST_F(ParameterTextTest, ReadsThePackagedText) {
    pelta::Config::ENGINE_EDITOR = true;
    pelta::RecordStore::Setup();
    // With nothing in the record store this adds no row and throws nothing.
    LoadPara(-1);
    EXPECT_EQ(FukiMax, 0);

    // The text starts with a UTF-8 byte order mark, which must not hide the first call. The
    // literal is in two parts because the letters of "Add" are hexadecimal digits and would be
    // read as part of the last escape.
    const std::string text = "\xEF\xBB\xBF"
                             "AddFuki(1,2,3)\r\n";
    pelta::RecordStore::WriteRecord(
        1, 0, package::PackArchive({{"zz_target2.txt", package::Bytes(text.begin(), text.end())}}));
    LoadPara(-1);
    EXPECT_EQ(FukiMax, 0);
    // The number picks the entry zz_target2.txt; -1 above passed it over, and 3 below has no entry
    // and throws.
    LoadPara(2);
    EXPECT_EQ(FukiMax, 1);
    EXPECT_THROW(LoadPara(3), pelta::IndexOutOfRangeException);
}

} // namespace
} // namespace game
