/*
 * Shows a menu for trying out leaderboards and achievements, and waits for a ranking that it has
 * asked for. state_ decides what Update and Draw do: the menu handles keys and runs the chosen
 * entry, while the receiving state polls Leaderboard until a result is there and then returns to
 * the menu with a dialog. select_ is the row, and selectLDB_ and selectACV_ remember the board and
 * the achievement that the rows work on.
 */
#include "framework/app/SocialForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/DialogForm.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/bridge/Achievement.h"
#include "framework/bridge/Leaderboard.h"
#include "framework/core/JRandom.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

// The order matters: Captions follows it, and MoveSelection takes the entries before
// MENU_SHOW_ACHIEVEMENTS for those about leaderboards. MENU_MAX is the number of rows.
enum Menu : int32_t {
    MENU_SHOW_SCORES,
    MENU_LOAD_SCORE,
    MENU_SEND_SCORE,
    MENU_SHOW_ACHIEVEMENTS,
    MENU_LOAD_ACHIEVEMENTS,
    MENU_UNLOCK_ACHIEVEMENT,
    MENU_RESET_ACHIEVEMENT,
    MENU_MAX
};
constexpr StringView Captions[MENU_MAX] = {u"Show Scores",       u"Load Scores",       u"Send Score",
                                           u"Show Achievements", u"Load Achievements", u"Unlock Achievement",
                                           u"Reset Achievement"};
constexpr StringView SOFTLABEL_CANCEL = u"ｷｬﾝｾﾙ", TITLE_SOCIAL_MENU = u"Game Center";
constexpr int32_t Middle = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

} // namespace

// The surface that the menu is drawn on.
struct SocialForm::View {
    float Width, Height;
    // Cut to a whole number: a width of 321 gives 160.
    float Center() const { return std::trunc(Width / 2); }
};

void SocialForm::DrawButtonImage(Graphics& g, const std::shared_ptr<Image>& img, float buttonX, float buttonY,
                                 float buttonW, float buttonH, bool focus) {
    if (focus) {
        g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
        // The shift is half of the growth: a button 100 wide becomes 110 wide and is shifted by 5.
        g.PushMatrix(Matrix::Translate(-0.05f * buttonW, -0.05f * buttonH));
        g.PushMatrix(Matrix::Scale(1.1f, 1.1f));
    }
    // The position is the button's middle: with a width of 100, a buttonX of 60 puts the left edge
    // at 10.
    g.DrawImage(img, buttonX - buttonW / 2, buttonY - buttonH / 2);
    if (focus) {
        g.PopMatrix();
        g.PopMatrix();
        g.PopBlendMode();
    }
}

bool SocialForm::Init() {
    LibraryFormBase::Init();
    ChangeState(STATE_MAINSELECT);
    return true;
}

void SocialForm::ChangeState(int32_t state) {
    // Update asks for the label by its text, so the choice made here and the one there have to
    // match.
    SetSoftLabel(u"", String(state == STATE_LEADERBOARD_RECV ? SOFTLABEL_CANCEL : u"戻る"));
    state_ = state;
}

bool SocialForm::Update() {
    LibraryFormBase::Update();
    if (state_ == STATE_MAINSELECT) {
        // The label is looked at before the result, so if both come in one frame, cancelling wins
        // and no ranking is shown.
        UpdateMenu();
    } else if (IsPushSoftLabel(state_ == STATE_LEADERBOARD_RECV ? SOFTLABEL_CANCEL : u"戻る", 0)) {
        ChangeState(STATE_MAINSELECT);
    } else if (state_ == STATE_LEADERBOARD_RECV) {
        const int32_t result = Leaderboard::IsEndRankingLoad();
        // Everything but "still connecting" ends the wait, errors included.
        if (result != Leaderboard::RESULT_CONNECTING) {
            ShowRanking(result);
        }
    }
    return true;
}

void SocialForm::UpdateMenu() {
    // Done before the select key is read, so that a key pressed in the same frame acts on the row
    // now chosen.
    MoveSelection();
    if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Asked for each entry alike, even those that only show something.
        if (Leaderboard::IsLogin()) {
            Act();
        } else {
            Tell(u"この機能を利用するにはGame Centerへのログインが必要です。<br><br>設定アプリ > Game Center",
                 true);
        }
    } else if (IsPushSoftLabel(u"戻る", 0)) {
        Pop();
    }
}

void SocialForm::MoveSelection() {
    Canvas& canvas = Canvas::GetInstance();
    const bool boards = select_ < MENU_SHOW_ACHIEVEMENTS;
    // A reference, so that left and right change the board or the achievement, whichever the
    // current row is about.
    int32_t& chosen = boards ? selectLDB_ : selectACV_;
    // At least 1, because an empty list would otherwise mean a division by zero below.
    const int32_t count =
        std::max(1, int32_t(boards ? Leaderboard::GetData().size() : Achievement::GetData().size()));
    if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) {
        // Adding MENU_MAX keeps the value from going negative: from row 0 of 7, (0 + 7 - 1) % 7
        // gives 6, the last row.
        select_ = (select_ + MENU_MAX - 1) % MENU_MAX;
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % MENU_MAX;
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
        chosen = (chosen + count - 1) % count;
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        chosen = (chosen + 1) % count;
    }
}

void SocialForm::Act() {
    // Greyed rows can still be selected, so the check has to be made here again. It keeps an index
    // into an empty list from being used.
    if (!IsEnabledMenu(select_)) {
        return;
    }
    switch (select_) {
    case MENU_SHOW_SCORES:
        return Leaderboard::Show();
    case MENU_LOAD_SCORE:
        return LoadRanking();
    case MENU_SEND_SCORE:
        return SendScore();
    case MENU_SHOW_ACHIEVEMENTS:
        return Achievement::Show();
    case MENU_LOAD_ACHIEVEMENTS:
        return Achievement::LoadAll();
    case MENU_UNLOCK_ACHIEVEMENT:
        return Achievement::Unlock(selectACV_, 100, true);
    case MENU_RESET_ACHIEVEMENT:
        return Achievement::ResetAll();
    }
}

void SocialForm::LoadRanking() {
    if (Leaderboard::StartRankingLoad()) {
        // From now on Update polls for the result; the menu takes no keys until then.
        ChangeState(STATE_LEADERBOARD_RECV);
    } else {
        ShowRanking(Leaderboard::RESULT_ERROR); // all are switched off
    }
}

void SocialForm::SendScore() {
    // The score comes from JRandom and not from play.
    const int32_t score = JRandom().NextInt(100);
    Leaderboard::Send(selectLDB_, score);
    Log::Info(Text(Leaderboard::GetKey(selectLDB_), u"へ\n", score, u"点 を送信しました。"));
}

void SocialForm::ShowRanking(int32_t result) {
    // Leaves the receiving state first, so that the next Update doesn't fetch the same result and
    // push a second dialog.
    ChangeState(STATE_MAINSELECT);
    switch (result) {
    case Leaderboard::RESULT_ERROR_CLOSE:
        return Tell(u"このランキングは現在開催していません。", false);
    case Leaderboard::RESULT_ERROR_NODATA:
        return Tell(u"このランキングにはまだ登録していません。", false);
    case Leaderboard::RESULT_ERROR_OS:
        return Tell(u"この機能をご利用になるには[iOS 14～]が必要です。", false);
    default:
        // Above zero there is a ranking to show. Otherwise the code is added to the translated
        // sentence: a result of -5 that has no case of its own ends the message with "(-5)".
        return Tell(result > 0 ? Leaderboard::GetResultRankingLoad()
                               : Text(Language::LT(u"順位を取得できませんでした。"), u"\n\n(", result, u")"),
                    false);
    }
}

void SocialForm::Tell(StringView message, bool background) {
    // Translates the message here, so callers can pass it as it stands in the source.
    auto dialog = std::make_shared<DialogForm>(ui::Dialog::DIALOG_INFO, u"メッセージ", Language::LT(message),
                                               std::vector<String>(), false, nullptr);
    dialog->SetDrawBG(background);
    Push(dialog);
}

bool SocialForm::IsEnabledMenu(int32_t i) {
    // Loading and sending need at least one leaderboard, and unlocking at least one achievement;
    // the other entries use no index.
    const bool scores = i == MENU_LOAD_SCORE || i == MENU_SEND_SCORE;
    return scores                         ? !Leaderboard::GetData().empty()
           : i == MENU_UNLOCK_ACHIEVEMENT ? !Achievement::GetData().empty()
                                          : true;
}

// The key of what the entry would try, or none.
std::optional<String> SocialForm::GetMenuStringID(int32_t i) const {
    const bool scores = i == MENU_LOAD_SCORE || i == MENU_SEND_SCORE;
    // An empty list is caught here, before a key is asked for by index.
    if ((!scores && i != MENU_UNLOCK_ACHIEVEMENT) || !IsEnabledMenu(i)) {
        return std::nullopt;
    }
    const String key = scores ? Leaderboard::GetKey(selectLDB_) : Achievement::GetKey(selectACV_);
    return key.empty() ? std::nullopt : std::optional(key);
}

void SocialForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
    const View view{float(surface.GetGameWidth()), float(surface.GetGameHeight())};
    g.PushOrigin(0, 0, false);
    if (state_ == STATE_LEADERBOARD_RECV) {
        g.FillRect(0, 0, view.Width, view.Height, Graphics::GetColorOfRGB(0, 0, 0, 64));
        Peltalib::DrawConnectingAnim(g, view.Center(), std::trunc(view.Height / 2) + 12, false);
    } else if (state_ == STATE_MAINSELECT) {
        DrawMenu(g, view);
    } else {
        DrawList(g, view);
    }
    g.PopOrigin();
}

void SocialForm::DrawMenu(Graphics& g, const View& view) {
    // Seven rows of 28 and the title's 24 make a height of 220. On a surface of 480 by 320 the
    // window begins at 164, 50; the last row begins at 242 and ends at 270, the window's lower
    // edge.
    constexpr int32_t Width = 152, TitleHeight = 24, RowHeight = 28,
                      Height = MENU_MAX * RowHeight + TitleHeight;
    const float x = view.Center() - Width / 2, y = std::trunc(view.Height / 2) - Height / 2;
    DrawWindow(g, x, y, Width, Height, u"");
    TextLayout::Draw(g,
                     Text(Language::LT(TITLE_SOCIAL_MENU), u"(",
                          Language::LT(Leaderboard::IsLogin() ? u"ログイン済み" : u"未ログイン"), u")"),
                     x + 3, y + 4, Width - 6, 13, TitleColor, 6, Middle);
    for (int32_t i = 0; i < MENU_MAX; i++) {
        DrawMenuRow(g, i, x, y + float(TitleHeight + RowHeight * i));
    }
}

void SocialForm::DrawMenuRow(Graphics& g, int32_t i, float x, float y) {
    constexpr int32_t ButtonWidth = 118, ArrowSide = 28;
    const bool selected = i == select_;
    const std::optional<String> key = GetMenuStringID(i);
    // Both branches push a blend mode, so the one pop below fits either way.
    if (!IsEnabledMenu(i)) {
        g.PushBlendMode(Graphics::BLEND_COLOR, 128, 128, 128, 255);
    } else {
        g.PushBlendMode();
    }
    Peltalib::Window()->DrawHorizontalLayer(g, x + 16, y + 6, ButtonWidth, selected ? 2 : 1, 0);
    g.PopBlendMode();
    TextLayout::Draw(g, Captions[i], x + 20, y + 4, ButtonWidth - 8, 20, selected ? SelectedColor : TextColor,
                     0, Middle);
    // The row number is part of the value, which is how a touch tells the rows apart.
    AddTouch(ID_DLGCMD, x, y, 150, 28, VALUE_SELECT | i);
    // Without a key there is nothing to choose between, so the row gets neither a second line nor
    // arrows.
    if (!key) {
        return;
    }
    g.PushFont(7);
    g.DrawString(*key, x + 16 + ButtonWidth / 2, y + 22, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP,
                 TextColor);
    g.PopFont();
    // Arrows to the other boards or achievements.
    const std::tuple<int32_t, float, int32_t> arrows[] = {
        {Canvas::JOYSTICK_INDEX_Left, 0, Canvas::KEYID_LEFT},
        {Canvas::JOYSTICK_INDEX_Right, 150, Canvas::KEYID_RIGHT}};
    for (const auto& [glyph, at, keyId] : arrows) {
        g.PushMatrix(Matrix::Scale(0.3f, 0.3f));
        Peltalib::DrawButtons(g, x + at, y + 14, glyph, 0, true);
        g.PopMatrix();
        // The touch carries the row as well as the arrow key, because left and right act on the
        // list that belongs to the selected row. The area is centred on the arrow: the left one
        // reaches from x - 14 to x + 14.
        AddTouch(ID_ARROW, x + at - ArrowSide / 2, y, ArrowSide, ArrowSide, VALUE_SELECT | i,
                 TouchOption::Create().ExtendValues({VALUE_KEY | keyId}));
    }
}

void SocialForm::DrawList(Graphics& g, const View& view) const {
    constexpr int32_t Width = 224, RowHeight = 32;
    // At most 304 high: a surface of 480 is first limited to 320, and one of 240 gives 224.
    const int32_t height = std::min(int32_t(view.Height), 320) - 16;
    const float x = view.Center() - Width / 2, y = std::trunc(view.Height / 2) - float(height / 2);
    // The remainder keeps states of MENU_MAX and above inside the array.
    DrawWindow(g, x, y, Width, height, Captions[state_ % MENU_MAX]);
    const float top = y + 22, rows = float(height - 24);
    g.FillRect(x, top, Width, rows, TitleColor);
    g.PushClip();
    // The last row may stick out: a height of 304 leaves 280 for rows, so nine are drawn, and the
    // ninth, from 256 to 288, is cut off at 280.
    g.ClipRect(x, top, Width, rows, false);
    for (float row = 0; row < rows; row += RowHeight) {
        g.DrawRect(x, top + row, Width - 1, RowHeight - 1, Graphics::GetColorOfRGB(30, 30, 30));
    }
    g.PopClip();
}

} // namespace pelta
