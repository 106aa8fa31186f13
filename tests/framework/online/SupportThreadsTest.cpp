/*
 * Sends reports to the support server, fetches files from it and handles language packs. The
 * script for save.php plays a small file store: it notes each uploaded piece, and cuts downloads
 * out of a string that the test sets. Two switches make it misbehave, size for a false length and
 * most for pieces that are too short. The clock is held, because the time becomes part of the name
 * of a report.
 */
#include "framework/core/PeltaException.h"
#include "framework/core/Progress.h"
#include "framework/online/Http.h"
#include "platform/engine/Clock.h"
#include "tests/shared/Browser.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

class SupportThreads : public StandInTest {
protected:
    SupportThreads() {
        Servers::SUPPORT = ToUtf16(server.url) + u"/";
        platform::Clock::Hold(1704443407000); // 2024-01-05 08:30:07 UTC
        scripts["save.php"] = [this](const std::string& request) { return Answer(request); };
    }

    // Keeps what comes, and gives a file in pieces.
    std::string Answer(const std::string& request) {
        const std::string url = request.substr(0, request.find(" HTTP"));
        // Finds a parameter only behind an &, so the first one after the question mark is out of
        // reach. For the last one the length wraps to a huge number, and substr then stops at the
        // end.
        auto value = [&](const std::string& name) {
            const size_t at = url.find("&" + name + "=");
            return at == url.npos
                       ? ""
                       : url.substr(at + name.size() + 2, url.find('&', at + 1) - at - name.size() - 2);
        };
        if (url.find("&file=") != url.npos) {
            const std::string body = request.substr(request.find("\r\n\r\n") + 4);
            // The last four bytes of the body don't belong to the piece, so they aren't counted.
            sent.push_back(value("file") + value("index") + " " + std::to_string(body.size() - 4));
            information = value("file") == "info" ? body.substr(0, body.size() - 4) : information;
            name = value("name");
            return "OK";
        }
        if (url.find("&delete=") != url.npos) {
            return "NG\n1"; // it is gone already
        }
        // The remaining requests either ask for the length or, with pos and len, for a piece.
        if (url.find("&size=") != url.npos) {
            return size.empty() ? std::to_string(file.size()) : size;
        }
        return file.substr(std::stoul(value("pos")), std::min(std::stoul(value("len")), most));
    }

    std::vector<std::string> sent;
    std::string information, name, file, size;
    size_t most = std::string::npos;
};

TEST_F(SupportThreads, GetTheDataInPiecesAndWhatWentWrong) {
    client.userId_ = u"123";
    client.login_ = true;
    // The reply is a refusal with code 7, which the client remembers for a later report.
    scripts["a.php"] = [](auto&) { return "NG\n7\nno"; };
    Run([&] {
        EXPECT_THROW(PeltaBase::Connect(u"a.php?code=secret"), PeltaException);
        Progress progress;
        PeltaBase::SpOut(Bytes(2'500'000), u"\n my data\t", u"stuck", nullptr, &progress);
        EXPECT_EQ(progress.Value, 100);
        // The line break and the tab around the title don't get into the name.
        EXPECT_EQ(name, "(2024.01.05_08.30.07)+%6D%79+%64%61%74%61");
        // Cuts "info0" and its size down to "info0", since that size hangs on the text of the
        // report.
        sent[0].resize(5); // less the length
        // Pieces hold up to 1048576 bytes: 2500000 less two of them leaves 402848.
        EXPECT_EQ(sent,
                  (std::vector<std::string>{"info0", "save0 1048576", "save1 1048576", "save2 402848"}));
        const std::string device = "dev=Desktop[Desktop]\nver=254\nuserid=123\nlocale=en-US\n";
        // Without an error handed over, the report has no error line, though a request has just
        // failed.
        EXPECT_EQ(information, device + "pkg=game.company\nstuck\n");

        EXPECT_THROW(PeltaBase::Connect(u"a.php?code=secret"), PeltaException);
        const IOException error(u"broken");
        const auto tasks = PeltaBase::MakeSendDataTask(std::nullopt, u"", &error);
        ASSERT_EQ(tasks.size(), 1u);
        // The failed request appears as "a,7", the script and its code. What was in its address,
        // here "secret", stays out. Without data there is one task only, the report.
        EXPECT_EQ(std::string(tasks[0].Data.begin(), tasks[0].Data.end()),
                  device + "error=a,7\nIOException: broken");
    });
}

TEST_F(SupportThreads, GiveAFileWholeOrNotAtAll) {
    // The file begins like a refusal and is longer than one piece, so the reader mustn't take its
    // first bytes for an answer of the server.
    file = "NG" + std::string(1'500'000, 'a');
    Run([&] {
        const Bytes received = PeltaBase::SpIn(u"code 1");
        EXPECT_EQ(std::string(received.begin(), received.end()), file);
        // The code -200 gives an empty result, another code such as 1 throws.
        size = "NG\n-200";
        EXPECT_TRUE(PeltaBase::SpIn(u"code").empty());
        size = "NG\n1";
        EXPECT_THROW(PeltaBase::SpIn(u"code"), IOException);
        size = "2000000000"; // more than there is
        EXPECT_THROW(PeltaBase::SpIn(u"code"), IOException);
        size.clear();
        // The length is right again, but a piece brings only 1000 bytes. The reader doesn't accept
        // a file with gaps.
        most = 1000;
        EXPECT_THROW(PeltaBase::SpIn(u"code"), IOException);
        // With no support server set, the call throws as well.
        Servers::SUPPORT.clear();
        EXPECT_THROW(PeltaBase::SpIn(u"code"), IOException);
    });
}

TEST_F(SupportThreads, CollectLanguagePacks) {
    client.login_ = true;
    client.commonServer_ = ToUtf16(server.url) + u"/";
    std::string reply = "1", pack;
    scripts["langpack.php"] = [&](const std::string& request) {
        pack = request.substr(request.find("\r\n\r\n") + 4);
        return "OK\n" + reply;
    };
    Run([&] {
        EXPECT_TRUE(PeltaBase::ConnectLangPackCheck(u"a b.csv", 254, -5));
        reply = "0";
        EXPECT_FALSE(PeltaBase::ConnectLangPackCheck(u"a", 254, 5));
        PeltaBase::ConnectLangPackSet(u"a", 254, 5, u"ねこ");
        // Only the beginning is compared, as more bytes may follow the text in the body.
        EXPECT_TRUE(pack.starts_with("ねこ"));
        EXPECT_EQ(Asked(), "langpack.php?mode=check&file=a b.csv&ver=254&hash=-5" // the version is the pack's
                           " langpack.php?mode=check&file=a&ver=254&hash=5"
                           " langpack.php?mode=set&file=a&ver=254&hash=5");
    });
    const platform::Browser browser(home);
    // Both blanks vanish from the name, the plain one and the wide Japanese one.
    PeltaBase::ConnectLangPackWeb(u"a b\u3000c.csv", u"");
    EXPECT_EQ(browser.Opened(), server.url + "/com/cgi/langpack.php?file=abc.csv&_lh=en-US");
}

} // namespace
} // namespace pelta
