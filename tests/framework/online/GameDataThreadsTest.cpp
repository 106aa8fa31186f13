// The server's table of game data, as the stand-in server sees it.
#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/Compressor.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using GameDataThreads = StandInTest;

// Makes the bytes that records and parts take. Zero bytes inside the view are kept, as its length
// counts and not a terminator.
Bytes ToBytes(std::string_view text) {
    return Bytes(text.begin(), text.end());
}
std::string ToText(std::span<const uint8_t> bytes) {
    return std::string(bytes.begin(), bytes.end());
}

// The rows of a request: "2 rows: 1/7 v0=5 d0?;" with owner and number, set values and wanted ones.
std::string ReadRows(const std::string& request) {
    // The body starts after the blank line that ends the headers, and 4 is the length of
    // "\r\n\r\n".
    const Bytes body = ToBytes(std::string_view(request).substr(request.find("\r\n\r\n") + 4));
    ByteArrayInputStream stream{std::span(body).first(body.size() - 4)}; // less the mark
    std::string text;
    // No count of the groups is sent, so the end of the stream ends the loop. A request that sets,
    // changes and fetches holds three groups, one after the other.
    while (stream.Available() > 0) {
        const int32_t rows = StreamUtil::ReadInt(stream);
        text += std::to_string(rows) + " rows:";
        for (int32_t row = 0; row < rows; row++) {
            EXPECT_EQ(StreamUtil::ReadInt(stream), -1);
            // Read in a statement of its own: two reads within one expression could run in either
            // order and swap owner and number.
            const int32_t friendId = StreamUtil::ReadInt(stream);
            text += " " + std::to_string(friendId) + "/" + std::to_string(StreamUtil::ReadInt(stream));
            for (int32_t columns = StreamUtil::ReadInt(stream); columns > 0; columns--) {
                text += " " + ToUtf8(StreamUtil::ReadString(stream).value());
                // A block that is absent marks a column whose value is wanted. An empty block
                // would be a value and print as "=".
                const auto value = StreamUtil::ReadBlock(stream);
                text += value ? "=" + ToText(*value) : "?";
            }
            text += ";";
        }
    }
    return text;
}

// A part of a reply: numbers and texts in their order, each text after its length.
struct Part {
    Part& operator<<(int32_t number) { return StreamUtil::WriteInt(os, number), *this; }
    Part& operator<<(std::string_view text) { return StreamUtil::WriteBlock(os, ToBytes(text)), *this; }
    // Puts the length of everything collected ahead of it, which is how the reply is cut into
    // parts again. A Part that nothing was added to still counts as one part, without content.
    std::string Whole() const {
        ByteArrayOutputStream part;
        StreamUtil::WriteBlock(part, os.Content());
        return ToText(part.Content());
    }
    ByteArrayOutputStream os;
};

// Three records go through one call. Those made with true are sent in the first group and the one
// made with false in the second, while the columns that have a name but no value are gathered in
// the third.
TEST_F(GameDataThreads, WriteAndFetchInOneRequest) {
    const std::string large(500, 'a');
    const std::string packed = ToText(Compressor::Compress(ToBytes(large)));
    std::string sent, reply;
    scripts["gamedata.php"] = [&](const std::string& request) {
        sent = ReadRows(request);
        return "OK\n" + reply;
    };
    GameDataRecord visited(2, 1, true);
    // One list can mix both kinds: "v1=v1+1" is sent as a change, while the bare v1 and
    // t_user.name are asked for. The assignment to t_user.name doesn't reach the request.
    visited.AddList(u"v1=v1+1, v1, t_user.name, t_user.name=not written");
    GameDataRecord own(1, 7, true);
    // Sent as 'it''s', with the outer blanks gone, the inner quote doubled and quotes around it.
    // The time function in the next column goes out bare, or it would be stored as text.
    own.Add(u"s0", u" it's ");
    own.Add(u"ins_date", u"CURRENT_TIMESTAMP()");
    own.Add(u"d1", ToBytes("xy"));
    own.Add(u"d1", ToBytes(large)); // in place of the first
    GameDataRecord changed(1, 3, false);
    changed.Add(u"v0", int64_t(5));
    changed.Add(u"d0");
    const GameDataRecord rows[] = {visited, own, changed};

    // The part answered tells of row 1/3 and second of row 2/1, each with a column count and then
    // pairs of name and value. The empty part between them must be passed over.
    Part answered, empty, second;
    // The data has a byte 1 ahead of its packed form, just as in the request, and GetData has to
    // return it unpacked.
    answered << 900 << 1 << 3 << 1 << "d0"
             << "\1" + packed;
    // Numbers arrive as text too, so "12" has to be read as 12. The three bytes ahead of the name
    // are a UTF-8 byte order mark, which GetString must not hand on.
    second << 901 << 2 << 1 << 2 << "v1"
           << "12"
           << "t_user.name"
           << "\xEF\xBB\xBFねこ";
    reply = answered.Whole() + empty.Whole() + second.Whole();
    Run([&] {
        // Results stand in the order of the given rows, although the request lists 1/7 before 2/1
        // and the reply tells of 1/3 first.
        const std::vector<GameDataRecord> result = PeltaBase::ConnectGameData(rows);
        ASSERT_EQ(result.size(), 3u);
        EXPECT_EQ(result[0].GetInteger(u"v1"), 12);
        EXPECT_EQ(result[0].GetString(u"t_user.name"), u"ねこ");
        // No part of the reply tells of row 1/7, which only set values and wanted none.
        EXPECT_FALSE(result[1].Exist());
        EXPECT_TRUE(result[2].Exist());
        EXPECT_EQ(ToText(result[2].GetData(u"d0").value()), large);
        // The reply has no v0; the 5 is the value that this record itself has sent. The v1 that it
        // neither sent nor asked for reads as the smallest long.
        EXPECT_EQ(result[2].GetValue(u"v0"), 5);
        EXPECT_EQ(result[2].GetValue(u"v1"), JLong::MIN_VALUE);
        EXPECT_EQ(Asked(), "login.php gamedata.php?mode=set,upd,get");
        EXPECT_EQ(sent, "2 rows: 1/7 s0='it''s' ins_date=CURRENT_TIMESTAMP() d1=\1" + packed +
                            "; 2/1 v1=v1+1;1 rows: 1/3 v0=5;2 rows: 1/3 d0?; 2/1 v1? t_user.name?;");

        // A reply that breaks off, or tells of somebody else, changes nothing.
        reply.resize(reply.size() - 5);
        EXPECT_THROW(PeltaBase::ConnectGameData(rows), IOException);
        // Row 1/4 is none of the three that were sent, so there is no record to put the answer in.
        reply = (Part() << 900 << 1 << 4 << 0).Whole();
        EXPECT_THROW(PeltaBase::ConnectGameData(rows), IndexOutOfRangeException);

        // Asked() forgets what it has listed, so this call clears the requests of the failed
        // attempts before the next check.
        Asked();
        EXPECT_TRUE(PeltaBase::ConnectGameData(GameDataRecord(2, 1, true)).Exist()); // asks for nothing
        PeltaBase::SetOfflineMode(true);
        // Offline the record itself is the answer, with its text as it was added, without the
        // quoting that a request needs. A search has nothing to answer from and finds no rows.
        EXPECT_EQ(PeltaBase::ConnectGameData(own).GetString(u"s0"), u" it's ");
        EXPECT_TRUE(PeltaBase::ConnectGameDataSearch(u"", u"", u"", u"10", 0).empty());
        EXPECT_EQ(Asked(), "");
    });
}

TEST_F(GameDataThreads, SearchAndRank) {
    std::string reply;
    scripts["gamedata.php"] = [&](const std::string&) { return "OK\n" + reply; };
    // Found rows come without column names: after owner and number the texts follow in the order
    // of the wanted columns, here friendid, number and v0. The -1 stands where a length would be
    // and means that the second row has no v0.
    reply = (Part() << 5 << 0 << "5"
                    << "0"
                    << "90")
                .Whole() +
            (Part() << 6 << 1 << "6"
                    << "1" << -1)
                .Whole();
    // Marked as logged in, or login.php would come first in the list of requests.
    client.login_ = true;
    Run([&] {
        const auto search = [&](StringView where, int64_t value, int64_t low, int64_t high) {
            return PeltaBase::ConnectGameDataSearch(u"friendid, number, v0", where, u"", u"v0", value, low,
                                                    high, u"50,50", 2);
        };
        // Without a value the middle of the range is sent: 10 and 21 give 15, the half being
        // dropped. A range of 5 to 5 sends the column alone. An empty condition is replaced by a
        // standard one.
        const std::vector<GameDataRecord> found = search(u"", PeltaBase::NO_VALUE, 10, 21);
        ASSERT_EQ(found.size(), 2u);
        EXPECT_EQ(found[0].GetFriendId(), 5);
        EXPECT_EQ(found[0].GetValue(u"v0"), 90);
        EXPECT_FALSE(found[1].GetData(u"v0"));
        // Conditions are split at the commas and then at their first operator, so s1<>x= compares
        // with 'x=' and s_a=1<>2 with '1<>2'. Texts get quotes, while the number after v0>= and
        // the empty value of s2 stay bare.
        search(u"s0=a'b, s1<>x=,v0>=3,s_a=1<>2,s2=", 7, 2, 12);
        search(u"a=1", PeltaBase::NO_VALUE, 5, 5);
        const std::string begin = "gamedata.php?mode=search&get=friendid,number,v0&where=";
        EXPECT_EQ(Asked(),
                  begin + "pid=8,ban=0,is_alive=1,reg_friend=1&value=v0,15&low=10&high=21&count=50,50" +
                      "&logic=2 " + begin +
                      "s0='a''b', s1<>'x=',v0>=3,s_a='1<>2',s2=&value=v0,7&low=2&high=12&count=50,50" +
                      "&logic=2 " + begin + "a=1&value=v0&low=5&high=5&count=50,50&logic=2");

        // The only row that comes back lands in Top. Self stays empty although self=1 asked for
        // it.
        reply = (Part() << 1 << 5 << 0 << 1 << "ねこ").Whole();
        const auto ranking =
            PeltaBase::ConnectGameDataRanking(u"77", u"t_user.name", u"a=1", u"v0", u"7", true);
        ASSERT_EQ(ranking.Top.size(), 1u);
        EXPECT_EQ(ranking.Top[0].GetInteger(u"_rank"), 1);
        EXPECT_EQ(ranking.Top[0].GetString(u"t_user.name"), u"ねこ");
        EXPECT_TRUE(ranking.Self.empty());
        EXPECT_EQ(Asked(),
                  "gamedata.php?mode=rank&friendid=77&get=t_user.name&where=a=1&column=v0&top=7&self=1"
                  "&order=DESC");
        // An empty friend id leaves its parameter out altogether, whereas an empty top is sent as
        // 0.
        PeltaBase::ConnectGameDataRanking(u"", u"v0", u"a=1", u"v0", u"", false);
        EXPECT_EQ(Asked(), "gamedata.php?mode=rank&get=v0&where=a=1&column=v0&top=0&self=0&order=DESC");

        // This answer is plain text split at commas, without lengths ahead of it.
        reply = "3,1,20";
        EXPECT_EQ(PeltaBase::ConnectGameDataNumbers(u"t_other"), (std::vector<int32_t>{3, 1, 20}));
        EXPECT_EQ(Asked(), "gamedata.php?mode=num&tbname=t_other");
    });
}

} // namespace
} // namespace pelta
