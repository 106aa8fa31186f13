/*
 * Sends a person from every signpost of an office to its goals and checks that the person arrives
 * without jerking, then tests the angles and the speech balloons that people use. Walks prepares
 * the shared state for one route and steps until the person stops. The routes that fail are
 * collected and compared as a set, so a failure shows them all at once.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/office/Ways.h"
#include "tests/shared/Office.h"

namespace game {
namespace {

struct Route {
    int32_t From, To;
    // The set of stranded routes needs an order.
    auto operator<=>(const Route&) const = default;
};

class WalkingTest : public testing::TestWithParam<int32_t> {};

// Whether somebody who starts at a point gets to another in some time, as people do it.
bool Walks(Route route) {
    struct Walker : People {
        static bool Arrives(Route route) {
            // Frees all the points and, with the lines after it, clears what the last route left
            // behind, so that the routes don't influence each other.
            ObjecPoint.Fill(-1);
            HumanNowPoint[0] = route.From;
            HumanGoalPoint[0] = route.To;
            HumanStop[0] = HumanMode[0] = HumanWalkLong[0] = HumanMeetMode[0] = 0;
            PutAt(0, route.From);
            for (int32_t tick = 0; tick < 1000 && HumanStop[0] == 0; ++tick) {
                const int32_t x = HumanX[0], y = HumanY[0], degree = HumanDegree[0];
                StepPeople();
                if (HumanStop[0] == 0) { // on the way nobody jerks
                    // A turn across the end of the circle is short: from 350 to 10 degrees the
                    // difference is 340, and the smaller of 340 and 20 counts.
                    const int32_t turn = std::abs(HumanDegree[0] - degree) % 360;
                    // At the start of a stretch people may turn as far as they like. Later, 65
                    // degrees in one tick is the most.
                    EXPECT_TRUE(HumanWalkLong[0] <= 1 || std::min(turn, 360 - turn) <= 65) << turn;
                    EXPECT_LE(std::abs(HumanX[0] - x) + std::abs(HumanY[0] - y), 76);
                }
            }
            // Whoever reaches the entrance goes on and is outside at the end.
            const int32_t end = route.To == Entrance ? Outside : route.To;
            return HumanStop[0] == 1 && HumanNowPoint[0] == end;
        }
    };
    return Walker::Arrives(route);
}

TEST_P(WalkingTest, EveryWayLeadsToItsGoal) {
    const int32_t office = GetParam();
    static constexpr std::span<const Signpost> ways[] = {SMALL_WAYS, MEDIUM_WAYS, LARGE_WAYS};
    OfficeState::ChairMainObjec.Fill(1);
    CompanyState::KaishaOffice = office;
    Layout::Furnish(office);
    ASSERT_TRUE(People::BringIn(0, Staffer::Visitor)); // a visitor, who sits down nowhere

    std::set<Route> stranded;
    for (const Signpost& signpost : ways[office]) {
        for (const int32_t goal : Signpost::GOALS) {
            const Route route{signpost.Point, goal};
            // Goals up to 8 are seats, and those from KaishaZisyaMax on don't exist in this
            // office. Higher goals are tried in all of them.
            if ((goal > 8 || goal < CompanyState::KaishaZisyaMax) && !Walks(route)) {
                stranded.insert(route);
            }
        }
    }
    // Only the president of the small office stays in his corner.
    std::set<Route> corner;
    // Eight routes, from points 0 and 60 to four goals each. The sets have to be equal, so the
    // test also fails if one of these suddenly works.
    for (const int32_t goal : {2, 3, 4, 100}) {
        corner.insert({{0, goal}, {60, goal}});
    }
    EXPECT_EQ(stranded, office == 0 ? corner : std::set<Route>());
}

INSTANTIATE_TEST_SUITE_P(Offices, WalkingTest, testing::Values(0, 1, 2));

TEST(AnglesTest, GoRoundFromTheRightUpwards) {
    struct Way {
        int32_t X, Y, Degree;
    };
    // Y grows downwards, so a negative Y points up. The angles are approximate: for 2000, -1000
    // the exact one would be about 26.6, and 24 is expected. Two equal points give 0.
    for (const Way way : {Way{0, 0, 0},
                          {9, 0, 0},
                          {5, -5, 45},
                          {0, -7, 90},
                          {-5, -5, 135},
                          {-1, 0, 180},
                          {-5, 5, 225},
                          {0, 3, 270},
                          {5, 5, 315},
                          {2000, -1000, 24},
                          {-1000, -2000, 116}}) {
        EXPECT_EQ(Angles::Atan2(100, 100, 100 + way.X, 100 + way.Y), way.Degree) << way.X << ", " << way.Y;
    }
}

TEST(BalloonTest, PolitePeopleLetOthersFinish) {
    struct Speakers : People {
        static bool Says(int32_t own, int32_t others, int32_t most, int32_t manners) {
            constexpr int32_t Time = 40;
            HumanMax = 3;
            HumanEnabled.Fill(1);
            HumanFukiTime.Fill(0);
            // Balloons that are already open have 5 ticks left and a new one gets 40, so the time
            // afterwards tells whether the person spoke.
            HumanFukiTime[0] = own;
            std::fill_n(HumanFukiTime.begin() + 1, others, 5);
            CallFuki(0, Word::Hey, Time, most, manners);
            return HumanFukiTime[0] == Time;
        }
    };
    const struct {
        int32_t Own, Others, Most, Manners;
        // Polite people wait for their own balloon to end and, if Most isn't 0, until fewer than
        // Most others speak. With 0 the others don't matter. Whoever cuts in heeds neither.
        bool Says;
    } cases[] = {{5, 0, 0, People::Polite, false},
                 {0, 2, 0, People::Polite, true},
                 {0, 1, 2, People::Polite, true},
                 {0, 2, 2, People::Polite, false},
                 {5, 2, 2, People::CutsIn, true}};
    for (const auto& c : cases) {
        EXPECT_EQ(Speakers::Says(c.Own, c.Others, c.Most, c.Manners), c.Says) << &c - cases;
    }
}

} // namespace
} // namespace game
