#pragma once

#include <optional>

#include "framework/app/LibraryFormBase.h"

namespace pelta {

class Image;

// A menu to try the platform's score boards and achievements with, for a player who is signed in there.
class SocialForm : public LibraryFormBase {
public:
    static constexpr int32_t STATE_MAINSELECT = 0, STATE_LEADERBOARD = 1, STATE_ACHIEVEMENT = 2,
                             STATE_LEADERBOARD_RECV = 3; // the rankings are being loaded

    SocialForm() : LibraryFormBase(FORMID_SOCIAL) {}

    void ChangeState(int32_t state);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    String ToString() const override { return Text(u"SocialForm:", state_); }

    // A picture around a point; with the focus it is lighter and a little larger.
    static void DrawButtonImage(Graphics& g, const std::shared_ptr<Image>& img, float buttonX, float buttonY,
                                float buttonW, float buttonH, bool focus);

private:
    struct View;

    void UpdateMenu();
    void MoveSelection();
    void Act();
    void LoadRanking();
    void SendScore();
    void ShowRanking(int32_t result);
    void Tell(StringView message, bool background);
    static bool IsEnabledMenu(int32_t i);
    std::optional<String> GetMenuStringID(int32_t i) const;
    void DrawMenu(Graphics& g, const View& view);
    void DrawMenuRow(Graphics& g, int32_t i, float x, float y);
    void DrawList(Graphics& g, const View& view) const;

    int32_t state_ = STATE_MAINSELECT;
    int32_t selectLDB_ = 0, selectACV_ = 0; // the score board and the achievement that are tried
};

} // namespace pelta
