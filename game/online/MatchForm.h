#pragma once

#include <optional>

#include "game/online/MatchJob.h"
#include "game/online/ScreenWork.h"
#include "game/view/MyFormBase.h"

namespace game {

// Other players that the server knows. The matching screen lists some whose game is about as old as the own;
// their games can be visited. The ranking screen has those who are visited most.
class MatchForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_MATCH = 904;
    enum Type { TYPE_MATCHING, TYPE_RANKING };
    explicit MatchForm(Type type = TYPE_MATCHING) : MyFormBase(FORMID_MATCH), type_(type) {}

    // A picture of the player's company. With the next request others get to see it and can visit the manual
    // save.
    static inline std::optional<pelta::Bytes> upload;

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool CheckMainWindow() const override { return false; }
    pelta::String ToString() const override { return pelta::Text(u"MatchForm:", int32_t(type_)); }

    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

private:
    static constexpr int32_t USER_MAX = MatchJob::USER_MAX, TOPRANK_MAX = MatchJob::TOPRANK_MAX;
    enum Command : int32_t { Refresh, ShowRanking }; // the last row, below the players

    void ThreadStart(MatchJob::Type job, const UserRecord& user = {});
    void EndJob();
    void SetSoftlabel();
    void Key();
    void Select();
    void Enter(std::span<const uint8_t> game);

    void DrawRanking(pelta::Graphics& g);
    static void DrawPlace(pelta::Graphics& g, const UserRecord& user, bool sameRank, const Edges& box,
                          int32_t y);
    void DrawMatching(pelta::Graphics& g);
    static void DrawPlates(pelta::Graphics& g, const UserRecord* user, const Edges& box, int32_t middle);
    static void DrawUser(pelta::Graphics& g, const UserRecord& user, const Edges& box, int32_t middle);
    void DrawCommand(pelta::Graphics& g, Command command, pelta::StringView text, int32_t x, int32_t y);

    Type type_;
    int32_t command_ = Refresh; // the one that was touched last
    ScreenWork work_;
    std::shared_ptr<MatchJob> job_;    // what it is doing; none: nothing
    std::vector<UserRecord> userList_; // those listed, or the top of the ranking
    std::vector<UserRecord> self_;     // the own place in it
};

} // namespace game
