/*
 * Checks that fields, methods and enum values can be reached by their registered names, and that a
 * wrong name or type ends in an error that can be told apart. The fixture registers Coder and
 * Genre before each test, and the tests then go through ReflectionUtil with names alone.
 */
#include "framework/core/ReflectionUtil.h"

#include <gtest/gtest.h>

#include "framework/core/Exception.h"

namespace pelta {
namespace {

enum class Genre { Puzzle, Racing = 4 };

struct Staff {
    virtual ~Staff() = default;
    int32_t Skill = 3;
    // Static, so an office set by Move outlasts the test, while coder starts afresh with each one.
    static inline String Office = u"Tokyo";
};

struct Coder : Staff {
    String Name = u"Mika";
    int32_t Train(int32_t points) { return Skill += points; }
    String Train(StringView title) { return Text(Name, u" ", title); }
    static void Move(StringView office) { Office = office; }
};

struct ReflectionTest : testing::Test {
    ReflectionTest() {
        // The fixture is built anew for each test, so registering the same names again has to
        // work. The casts pick one overload of Train each.
        ReflectionUtil::Regist<Coder>(u"team.Coder")
            .Field(u"Name", &Coder::Name)
            .Field(u"Skill", &Coder::Skill)
            .Field(u"Office", &Coder::Office)
            .Method(u"Train", static_cast<int32_t (Coder::*)(int32_t)>(&Coder::Train))
            .Method(u"Train", static_cast<String (Coder::*)(StringView)>(&Coder::Train))
            .Method(u"Move", &Coder::Move);
        ReflectionUtil::Regist<Genre>(u"team.Game.Genre");
    }
    Coder coder;
};

TEST_F(ReflectionTest, ReachesMembersByName) {
    Staff& staff = coder; // the object's own type counts
    ReflectionUtil::SetValue(staff, u"Skill", 5);
    EXPECT_EQ(ReflectionUtil::Invoke<int32_t>(staff, u"Train", 2), 7);
    // The bare name finds an overload by its arguments. A parameter list in the name states which
    // one is meant.
    EXPECT_EQ(ReflectionUtil::Invoke<String>(staff, u"Train(string)", u"Engineer"), u"Mika Engineer");
    ReflectionUtil::Invoke(u"team.Coder", u"Move", u"Osaka");
    EXPECT_EQ(ReflectionUtil::GetValue<String>(u"[team] team.Coder", u"Office"), u"Osaka");
    EXPECT_EQ(ReflectionUtil::GetMethod(ReflectionUtil::GetType(coder), u"Move").Parameters.size(), 1u);
    // The number is the enum's value, not its place in the list: Racing is second but has the
    // value 4.
    EXPECT_EQ(ReflectionUtil::GetEnum<Genre>(u"team.Game.Genre", 4), Genre::Racing);
}

TEST_F(ReflectionTest, NamesWhatIsMissing) {
    auto message = [](auto reach) {
        try {
            reach();
        } catch (const Exception& error) {
            return ToUtf8(error.Message());
        }
        // Reached when nothing was thrown. The empty text then fails the comparison.
        return std::string();
    };
    // A name without a dot has no library part, so the library is reported missing before any
    // class is looked for.
    EXPECT_EQ(message([] { ReflectionUtil::GetType(u"Coder"); }), "DLLが見つかりません:Coder");
    EXPECT_EQ(message([] { ReflectionUtil::GetType(u"team.Artist"); }), "クラスが見つかりません:team.Artist");
    EXPECT_EQ(message([&] { ReflectionUtil::GetValue<int32_t>(coder, u"Age"); }),
              "フィールド名が見つかりません:team.Coder.Age");
    // A float fits neither overload of Train and isn't converted, so the method counts as missing.
    EXPECT_EQ(message([&] { ReflectionUtil::Invoke(coder, u"Train", 1.5f); }),
              "メソッド名が見つかりません:team.Coder.Train");
    // The name is right but the type is not, which is a different error from a missing name.
    // Below, Move returns nothing, so it can't give a bool.
    EXPECT_THROW(ReflectionUtil::SetValue(coder, u"Skill", u"high"), std::bad_any_cast);
    EXPECT_THROW(ReflectionUtil::Invoke<bool>(u"team.Coder", u"Move", u"Kobe"), std::bad_any_cast);
}

} // namespace
} // namespace pelta
