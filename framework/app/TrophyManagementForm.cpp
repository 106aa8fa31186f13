/*
 * Shows a list of achievements with their state, to lock or unlock them one by one or all
 * together. Init collects the names, Update moves the selection and acts on it, and Draw paints
 * the rows and registers their touch regions. One row number, select_, covers both parts: first
 * the achievements, where it is also the trophy's number, then the commands.
 */
#include "framework/app/TrophyManagementForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/SteamInputManager.h"
#include "framework/app/Trophy.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Graphics.h"

namespace pelta {
namespace {

constexpr float Top = 10, Left = 25, RowHeight = 18;

void UnlockAll(int32_t trophies) {
    // With false, the platform is told even of those that are unlocked already.
    for (int32_t id = 0; id < trophies; id++) {
        Trophy::Unlock(id, false);
    }
}

// The rows below the achievements.
struct Command {
    StringView Name, Done;
    float Y; // from the end of the list
    void (*Act)(int32_t trophies);
};
// The first two are one RowHeight apart. The third leaves room for the line that Draw puts at 41,
// and stands 5 below it, as the first does below the line at 0.
constexpr Command Commands[] = {
    {u"All Unlock", u"全ての実績をアンロックしました", 5, UnlockAll},
    {u"All Reset", u"全ての実績をリセットしました", 23, [](int32_t) { Trophy::Clear(); }},
    {u"Thanks Reset", u"フラグをリセットしました", 46, [](int32_t) { SteamInputManager::ResetReview(); }},
};

} // namespace

bool TrophyManagementForm::Init() {
    constexpr int32_t Most = 100;
    LibraryFormBase::Init();
    SetSoftLabel(u"", u"戻る");
    trophyList_.clear();
    // Stops at the first number without a name. Skipping a gap instead would break the match
    // between row and trophy number.
    for (auto id = Trophy::GetAchievementId(0); id && Count() < Most;
         id = Trophy::GetAchievementId(Count())) {
        trophyList_.push_back(*id);
    }
    return true;
}

bool TrophyManagementForm::Update() {
    constexpr int32_t LogSteps = 20;
    Canvas& canvas = Canvas::GetInstance();
    const int32_t rows = Count() + int32_t(std::size(Commands));
    if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) {
        // Adding rows - 1 keeps the value from going negative: with 10 achievements there are 13
        // rows, and up from 0 leads to 12.
        select_ = (select_ + rows - 1) % rows;
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % rows;
    }
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) {
        Act();
    } else if (IsPushSoftLabel(u"戻る", 0)) {
        Pop();
    }
    if (++logTime_ >= LogSteps) {
        log_.clear();
    }
    return true;
}

void TrophyManagementForm::Act() {
    if (select_ >= Count()) {
        // With 10 achievements, row 11 is Commands[1].
        const Command& command = Commands[select_ - Count()];
        command.Act(Count());
        Log(command.Done);
        return;
    }
    // Read before the change, because the message below still needs the old state.
    const bool unlocked = Trophy::IsUnlock(select_);
    unlocked ? Trophy::Lock(select_) : Trophy::Unlock(select_, true);
    Log(Text(u"[", At(trophyList_, select_), u"] を", unlocked ? u"リセット" : u"アンロック", u"しました"));
}

void TrophyManagementForm::Log(StringView text) {
    log_ = text;
    logTime_ = 0;
}

void TrophyManagementForm::Draw(Graphics& g) {
    const float width = LogicalWidth(), height = LogicalHeight();
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 192));
    g.SetColor(Graphics::WHITE);
    int32_t widest = 80;
    for (const String& id : trophyList_) {
        widest = std::max(widest, g.StringWidth(id));
    }
    // Two digits are enough, as Init takes at most 100 names and so the last number is 99.
    const float numbers = float(g.StringWidth(u"No.00 "));
    float y = Top;
    for (int32_t i = 0; i < Count(); i++) {
        DrawRow(g, i, y, Text(u"No.", StringUtil::Format(i, 2, u' ', true), u" ", trophyList_[size_t(i)]));
        g.DrawString(Trophy::IsUnlock(i) ? u"[UNLOCK]" : u"[------]", Left + numbers + float(widest + 10), y);
        y += RowHeight;
    }
    for (int32_t i = 0; i < int32_t(std::size(Commands)); i++) {
        DrawRow(g, Count() + i, y + Commands[i].Y, Commands[i].Name);
    }
    for (float line : {y, y + 41}) {
        g.FillRect(Left - 15, line, width - 20, 1);
    }
    g.DrawString(log_, std::trunc(width / 2), height - 10, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM,
                 Graphics::YELLOW);
    g.PopOrigin();
}

void TrophyManagementForm::DrawRow(Graphics& g, int32_t row, float y, StringView text) {
    if (row == select_) {
        g.DrawString(u"○", Left - 15, y);
    }
    g.DrawString(text, Left, y);
    // The region reaches from y - 2 to y + 14, which leaves 2 free between rows 18 apart. The row
    // fits into the lower 16 bits of the value, beside the type.
    AddTouch(ID_DLGCMD, Left, y - 2, LogicalWidth(), 16, VALUE_SELECT | row,
             TouchOption::Create(TouchOption::FLAG_MARKER));
}

} // namespace pelta
