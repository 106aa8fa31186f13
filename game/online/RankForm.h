#pragma once

#include <optional>

#include "game/online/ScreenWork.h"
#include "game/view/MyFormBase.h"

namespace game {

// The player's places in the network rankings: a list of those that are held, and a page for each with its
// best players. No server is asked: the rankings are always the same ones.
class RankForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_RANK = 3;

    RankForm() : MyFormBase(FORMID_RANK) {}

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

protected:
    struct User {
        int32_t Rank;
        pelta::String Name, Score;
    };
    struct Ranking {
        pelta::String Id, Name;
        int64_t Date = -1; // when it ends, in seconds since 1970; -1: it doesn't
        std::optional<pelta::String> Score;
        int32_t Rank = 0; // 0: none, as without a score
        int32_t All = 0;  // how many players have one
        std::vector<User> Users = {};
        bool NowLoad = false; // scores that were sent may not count yet
    };
    std::vector<Ranking> rankings_;
    int32_t page_ = 0; // the ranking that is open

    // What is left until a time in seconds since 1970, in whole days, hours or minutes. None: for ever.
    struct TimeLeft {
        int64_t Seconds;
        int32_t Days, Hours, Minutes;
    };
    static std::optional<TimeLeft> GetRankngEndTime(int64_t endTime);
    static pelta::String ListTime(const std::optional<TimeLeft>& left); // for the list, in few words
    static pelta::String PageTime(const std::optional<TimeLeft>& left);
    // How good a place is, from 0, the best, to 3. Among few players it counts for more, unless
    // `isCorrection` is off.
    static int32_t GetRankingRank(int32_t nowRank, int32_t totalRank, bool isCorrection = true);

private:
    enum State { Loading, Top, RankState }; // being loaded, the list, one ranking

    static std::vector<Ranking> MakeRankings();

    void ChangeState(State state);
    void UpdateLoading();
    void UpdateList();
    void UpdatePage();
    void Move(int32_t step);

    static void DrawBackground(pelta::Graphics& g);
    static void DrawLoading(pelta::Graphics& g);
    void DrawList(pelta::Graphics& g) const;
    static void DrawRow(pelta::Graphics& g, const Ranking& ranking, int32_t y);
    static void DrawHint(pelta::Graphics& g);
    void DrawPage(pelta::Graphics& g) const;
    static void DrawResult(pelta::Graphics& g, const Ranking& ranking);
    static void DrawUsers(pelta::Graphics& g, const Ranking& ranking);
    void DrawArrows(pelta::Graphics& g) const;

    static constexpr int32_t Shown = 4; // rows of the list

    State state_ = Loading;
    ScreenWork loader_;
    int32_t scrollY_ = 0; // the first row that shows
};

} // namespace game
