/*
 * Runs the ranking screen apart from its drawing: loading, the list and a page for each ranking.
 * Init starts the work that leads to MakeRankings, and Update hands each frame to the step for the
 * current state. Confirming in the list copies the selected row to page_ and opens that page, and
 * the right soft key goes back one step or leaves the screen. The selection and the first visible
 * row are kept apart, as a touch can scroll the list without moving the selection.
 */
#include "game/online/RankForm.h"

#include "framework/app/Canvas.h"
#include "framework/core/Graph.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "game/online/RankingTitles.h"
#include "game/state/Amounts.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

// The cast to size_t turns a negative number into a huge one, so a single comparison sends
// everything outside the row to entry 0. MyHard has one title, so each language gets that one.
String Title(std::span<const StringView> titles) {
    const size_t language = size_t(Language::GetLanguage());
    return String(titles[language < titles.size() ? language : 0]);
}

String Copies(int64_t count) {
    return Language::LT(u"<0>本", Amounts::Comma(count));
}

String Money(int64_t amount) {
    return Amounts::YEN(u"万円", amount);
}

} // namespace

// The player is entry Own of the users: rank 3 + 2 = 5 with 28276479 copies in the first ranking.
// The others place the player far below these users or, without a score, nowhere.
std::vector<RankForm::Ranking> RankForm::MakeRankings() {
    constexpr int64_t Minute = 60, Hour = 60 * Minute;
    constexpr int64_t Scores[] = {56924026, 30203295, 28276479, 25447594, 21223853};
    constexpr int32_t FirstRank = 3, Own = 2; // of these users, and which of them is the player
    static constexpr StringView Japanese[] = {u"もちまる", u"そらまめ堂", u"ゆきだるま", u"ﾊﾞﾅﾅ侍",
                                              u"ねこぜ"},
                                Others[] = {u"Mochimaru", u"Beanie", u"Snowball", u"Waffles", u"Slouchy"};

    const auto users = [&](String (*score)(int64_t)) {
        std::vector<User> best;
        for (size_t i = 0; i < std::size(Scores); ++i) {
            best.push_back(
                {FirstRank + int32_t(i), String(Jp() ? Japanese[i] : Others[i]), score(Scores[i])});
        }
        return best;
    };
    const int64_t now = JSystem::CurrentTimeMillis() / 1000, soon = now + 10 * Minute;
    return {
        {u"qj008A_LDB_Sales", Title(RankingTitles::Sales), now + 73 * Hour, Copies(Scores[Own]),
         FirstRank + Own, 10, users(Copies)},
        {u"qj008A_LDB_MyHard", Title(RankingTitles::MyHard), soon, Copies(10), 324584, 894909, users(Copies)},
        {u"qj008A_LDB_MoneyY20", Title(RankingTitles::MoneyY20), soon, Money(10), 324584, 894909,
         users(Money)},
        {u"qj008A_LDB_Kusoge", Title(RankingTitles::Kusoge), soon, std::nullopt, 0, 100},
        {u"qj008A_LDB_GameDex", Title(RankingTitles::GameDex), soon, std::nullopt, 0, 777}};
}

std::optional<RankForm::TimeLeft> RankForm::GetRankngEndTime(int64_t endTime) {
    if (endTime == -1) {
        return std::nullopt;
    }
    // Each unit is the whole time, not a remainder: 73 hours give 3 days, 73 hours and 4380
    // minutes. A time that has passed gives negative seconds, so callers test Seconds first.
    const int64_t seconds = endTime - JSystem::CurrentTimeMillis() / 1000;
    return TimeLeft{seconds, int32_t(seconds / 86400), int32_t(seconds / 3600), int32_t(seconds / 60)};
}

int32_t RankForm::GetRankingRank(int32_t nowRank, int32_t totalRank, bool isCorrection) {
    constexpr int32_t Many = 500; // players
    const float percent = float(nowRank) / float(totalRank) * 100;
    const float place = percent + (isCorrection ? float(Graph::Easing(-100, 0, Many, totalRank, 0)) : 0);
    // Only the first bound is inclusive. Uncorrected, place 5 of 10 is 50 percent and gives 3,
    // while 324584 of 894909 is about 36 and gives 2.
    return place <= 3 ? 0 : place < 20 ? 1 : place < 50 ? 2 : 3;
}

bool RankForm::Init() {
    MyFormBase::Init();
    loader_.Start([this] {
        JThread::Sleep(150);
        return [this] { rankings_ = MakeRankings(); };
    });
    ChangeState(Loading);
    return true;
}

void RankForm::ChangeState(State state) {
    state_ = state;
    SetSoftLabel(state == Top ? u"確認" : u"", state == Loading ? u"中止" : u"戻る");
}

bool RankForm::Update() {
    MyFormBase::Update();
    switch (state_) {
    case Loading:
        UpdateLoading();
        break;
    case Top:
        UpdateList();
        break;
    case RankState:
        UpdatePage();
        break;
    }
    return true;
}

void RankForm::UpdateLoading() {
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        Pop();
    } else if (loader_.HasEnded()) {
        loader_.Finish();
        ChangeState(Top);
    }
}

void RankForm::UpdateList() {
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        return Pop();
    }
    // Below this line there is at least one row, which Move needs for its modulo and UpdatePage
    // for its own.
    if (rankings_.empty()) {
        return;
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT | Canvas::KEY_SOFT1)) {
        page_ = select_;
        ChangeState(RankState);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        Move(1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        Move(-1);
    }
}

void RankForm::Move(int32_t step) {
    if (select_ < scrollY_ || select_ >= scrollY_ + Shown) { // a finger has scrolled it away
        select_ = scrollY_;
        return;
    }
    const int32_t rows = int32_t(rankings_.size());
    // Adding rows keeps the modulo from going negative. With five rows, up from 0 gives 4 and the
    // clamp to 1..4 scrolls to 1; down from 4 gives 0 and the clamp to -3..0 scrolls back to 0.
    select_ = (select_ + step + rows) % rows;
    scrollY_ = std::clamp(scrollY_, select_ - Shown + 1, select_);
}

void RankForm::UpdatePage() {
    const int32_t pages = int32_t(rankings_.size());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT2)) {
        // select_ stays as it was, so the list comes back on the row that was opened, whatever
        // page was reached since.
        ChangeState(Top);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        page_ = (page_ + pages - 1) % pages;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        page_ = (page_ + 1) % pages;
    }
}

int32_t RankForm::GetTouchValue(int32_t type, int32_t index) {
    return type == GameView::VALUE_FORMY ? scrollY_ : MyFormBase::GetTouchValue(type, index);
}

void RankForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == GameView::VALUE_FORMY) {
        // select_ doesn't follow the scrolling; Move deals with a selection that is out of sight
        // at the next key.
        scrollY_ = value;
    } else {
        MyFormBase::SetTouchValue(type, value);
    }
}

} // namespace game
