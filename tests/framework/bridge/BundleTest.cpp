#include "framework/bridge/Bundle.h"

#include <gtest/gtest.h>

#include "framework/core/Exception.h"

namespace pelta {
namespace {

TEST(BundleTest, SeparatorsAreAlikeAndQuotesHoldThem) {
    using Pairs = std::vector<std::pair<String, String>>;
    const std::pair<StringView, Pairs> cases[] = {
        {u"a=1,b=2", {{u"a", u"1"}, {u"b", u"2"}}},
        {u" a 1\u3000b = 2 ,", {{u"a", u"1"}, {u"b", u"2"}}},
        {u"msg=\"hello, world\" b=1", {{u"b", u"1"}, {u"msg", u"hello, world"}}},
        {u"a=\" x\",b=y\"z", {{u"a", u"x"}, {u"b", u"y\"z"}}},
        {u"a=\"say \\\"x\\\"\" b=c:\\\\d\\e", {{u"a", u"say \"x\""}, {u"b", u"c:\\d\\e"}}},
        {u"a=\"\" b=1", {{u"a", u""}, {u"b", u"1"}}}, // nothing takes the next pair's place
        {u"a=\"x\\\\\",b=1", {{u"a", u"x\\"}, {u"b", u"1"}}},
        {u"a=1,a=2", {{u"a", u"2"}}},
        {u"a=1,b", {{u"a", u"1"}, {u"b", u""}}},
        {u"a=\"open", {{u"a", u"open"}}},
        {u"", {}},
        {u" ,=", {}},
    };
    for (const auto& [text, pairs] : cases) {
        const Bundle bundle(text);
        Pairs read;
        for (const String& key : bundle.Keys()) {
            read.emplace_back(key, bundle.GetString(key));
        }
        EXPECT_EQ(read, pairs) << ToUtf8(text);
        EXPECT_EQ(bundle.IsEmpty(), pairs.empty());
    }
}

TEST(BundleTest, DefaultsStandInForWhatIsNoNumber) {
    const Bundle bundle(u"i=\"-7\" l=5000000000 f=2.5 x=y");
    EXPECT_EQ(bundle.GetInt(u"i"), -7);
    EXPECT_EQ(bundle.GetLong(u"l"), 5000000000);
    EXPECT_EQ(bundle.GetFloat(u"f"), 2.5f);
    EXPECT_EQ(bundle.GetInt(u"x", 5), 5);
    EXPECT_EQ(bundle.GetInt(u"l", 5), 5); // too large
    EXPECT_EQ(bundle.GetString(u"no", u"z"), u"z");
    EXPECT_THROW(bundle.GetInt(u"x"), Exception);
    EXPECT_THROW(bundle.GetInt(u"no", 5), Exception);
    EXPECT_THROW(bundle.GetString(u"no"), Exception);
}

} // namespace
} // namespace pelta
