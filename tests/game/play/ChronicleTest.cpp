// What becomes of companies in their twenty years, against the texts beside this file. Most rules of the game
// leave a trace there. Who changes one on purpose keeps the new texts, and sees in their diff what it does:
//   GAME_CHRONICLES=keep ./test -R Chronicle
#include <cstdlib>
#include <fstream>
#include <sstream>

#include "tests/game/play/Chronicle.h"
#include "tests/game/play/PlayTest.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/SourceFolder.h"

namespace game {
namespace {

using namespace pelta;

std::vector<std::string> Lines(std::istream&& text) {
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);) {
        lines.push_back(line);
    }
    return lines;
}

// The first line that differs, with its year and the lines around it; empty if none does.
std::string Difference(const std::vector<std::string>& before, const std::vector<std::string>& now) {
    const size_t line = size_t(std::ranges::mismatch(before, now).in1 - before.begin());
    if (line == before.size() && line == now.size()) {
        return {};
    }
    std::ostringstream text;
    const auto tell = [&text](const std::vector<std::string>& lines, size_t from, size_t to, char mark) {
        for (size_t i = from; i < std::min(to, lines.size()); ++i) {
            text << mark << lines[i] << '\n';
        }
    };
    constexpr size_t Around = 3;
    const size_t context = line - std::min(line, Around);
    size_t year = context;
    while (year > 0 && !before[year].starts_with("Year")) {
        --year;
    }
    tell(before, year, std::min(year + 1, context), ' ');
    tell(before, context, line, ' ');
    tell(before, line, line + Around, '-');
    tell(now, line, line + Around, '+');
    return text.str();
}

class ChronicleTest : public PlayTest {
protected:
    // Each week has a seed of its own: a changed rule moves what depends on it, and not all chance after it.
    void Play(Player::Character character, int64_t seed) {
        JRandom weeks(seed);
        Player player(character);
        Chronicle chronicle;
        while (TimeDay < GameEndYear * 48 && !HasFailure()) {
            Chance::Rnd.SetSeed(weeks.NextInt());
            for (const int32_t week = TimeDay; TimeDay == week;) {
                player.Frame();
                chronicle.Look();
            }
        }
        if (!HasFailure()) {
            Compare(chronicle.End());
        }
    }

private:
    static void Compare(const std::string& text) {
        const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        const std::filesystem::path file = SourceFolder(__FILE__) / (name + ".txt");
        if (std::getenv("GAME_CHRONICLES")) {
            ASSERT_TRUE(std::ofstream(file) << text) << file;
            return;
        }
        const std::string difference =
            Difference(Lines(std::ifstream(file)), Lines(std::istringstream(text)));
        EXPECT_TRUE(difference.empty())
            << difference << "If that is meant, keep it: GAME_CHRONICLES=keep ./test -R Chronicle";
    }

    ErrorsFail errors;
};

TEST_F(ChronicleTest, ACompanyRunBadly) {
    Play(Player::Careless, 5);
}

TEST_F(ChronicleTest, ACompanyThatWorksForOthers) {
    Play(Player::Versatile, 1);
}

TEST_F(ChronicleTest, ARichCompany) {
    Shikin = 5'000'000;
    Play(Player::Able, 5);
}

} // namespace
} // namespace game
