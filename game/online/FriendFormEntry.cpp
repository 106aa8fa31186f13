// The pages on which the player types something, and what all pages are drawn with.
#include "framework/app/TouchOption.h"
#include "game/online/FriendForm.h"
#include "game/online/WindowKit.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t FieldX = 36, FieldWidth = 171, FieldHeight = 24;
constexpr int32_t Pale = int32_t(0xFFCFF5FF);

void DrawLine(Graphics& g, StringView text, int32_t y, int32_t color) {
    g.DrawString(text, 120, float(y), Graphics::ANCHOR_CENTER, color);
}

// A number in groups of three digits is easier to read out.
String GroupId(String id) {
    // Going from the right keeps the positions still to be visited unmoved by each insertion:
    // "123456789" becomes "123456,789", then "123,456,789". The loop ends at three digits or
    // fewer, so no comma is ever put in front and end - 3 can't drop below zero.
    for (size_t end = id.size(); end > 3; end -= 3) {
        id.insert(end - 3, u",");
    }
    return id;
}

} // namespace

void FriendForm::DrawLabel(Graphics& g, StringView text, int32_t x, int32_t y, int32_t anchor,
                           int32_t color) {
    g.DrawString(text, float(x), float(y), anchor, color);
}

String FriendForm::Name(const Friend& player) {
    return LT(u"<0>さん", player.name_.Get());
}

String FriendForm::PlayTime(StringView form, int32_t minutes) {
    // The tab parts the values for <0> and <1>: 135 minutes give 2 and 15.
    return LT(form, Text(minutes / 60, u'\t', minutes % 60));
}

void FriendForm::AddTouch(Graphics& g, const Rect& area, int32_t value, const Margin& margin) {
    GameView::AddTouch(g, GameView::ID_DLGSEL, area.X, area.Y, area.Width, area.Height, value,
                       TouchOption::Create().Margin(margin.Left, margin.Right, margin.Top, margin.Bottom));
}

void FriendForm::DrawButton(Graphics& g, StringView text, int32_t x, int32_t y, int32_t value, bool lit,
                            const Margin& margin, int32_t space) {
    // DrawCommand gives back the rectangle it used, so the touch area follows the button as drawn,
    // widened by the margin.
    const Rect area = WindowKit::DrawCommand(g, text, x, y, Graphics::ANCHOR_CENTER, lit, space);
    AddTouch(g, area, GameView::VALUE_SELECT | value, margin);
}

void FriendForm::DrawPanel(Graphics& g) {
    WindowKit::FillRect2(g, 12, 60, 216, 128, int32_t(0xFF9595AB), int32_t(0xFFCCCEF1));
    WindowKit::DrawGradation(g, 14, 62, 0, 0, 212, 124, 0x01, 0x7D, 0xFF, 0x6B, 0xDC, 0xFF);
}

// What has been typed, or where to touch for it.
void FriendForm::DrawField(Graphics& g, int32_t y, StringView hint, const Margin& margin) {
    WindowKit::FillRect2(g, FieldX, y, FieldWidth, FieldHeight, int32_t(0xFFB8B8B8), Graphics::WHITE);
    DrawLine(g, text_.empty() ? hint : text_, y + 6, int32_t(0xFFA6A7B3));
    // This is value 0, while the button below the field on both pages passes 1. StepName and
    // StepSearch tell select_ apart by the same numbers: 0 opens the input, 1 sends off what was
    // typed.
    AddTouch(g, {FieldX, y, FieldWidth, FieldHeight}, GameView::VALUE_SELECT, margin);
}

void FriendForm::DrawName(Graphics& g) {
    DrawPanel(g);
    // First naming and later renaming share this page; they differ in the heading and the prompt.
    const bool first = type_ == TYPE_INPUT_NAME;
    if (first) {
        DrawLine(g, u"ゲームの前に", 70, int32_t(0xFFA4A8B2));
    }
    DrawLine(g, first ? u"あなたのﾆｯｸﾈｰﾑを入力してね" : u"新しいﾆｯｸﾈｰﾑを入力してね", 88, Pale);
    DrawField(g, 107, u"ここをタッチ", {5, 5, 10, 10});
    DrawLine(g, u"※あとで変更できます※", 137, Pale);
    DrawSeb(g, RESFRIEND_SEB_OBJ01, 154, 169);
    g.SetColor(int32_t(0xFF464646));
    DrawButton(g, u"OK", 120, 163, 1, true, {40, 40, 10, 20}, 20);
}

void FriendForm::DrawSearch(Graphics& g) {
    DrawPanel(g);
    DrawLine(g, u"あなたのIDはこちら(ﾀｯﾁしてね)", 70, Pale);
    WindowKit::FillRect2(g, FieldX, 85, FieldWidth, FieldHeight, int32_t(0xFF6A6A6A), int32_t(0xFF989898));
    // The commas are for the eye alone: SendMail puts the ungrouped ID into its text, and Search
    // takes commas out again.
    DrawLine(g, GroupId(FriendData::GetFriendID()), 92, Graphics::WHITE);
    // StepSearch sends the introduction mail when select2_ is 1, the number joined to VALUE_MAIL
    // here.
    AddTouch(g, {FieldX, 85, FieldWidth, FieldHeight}, VALUE_MAIL | 1, {40, 40, 10, 10});
    DrawLine(g, u"検索はこちら", 116, Pale);
    DrawField(g, 131, u"ここに入力", {5, 5, 20, 5});
    g.SetColor(int32_t(0xFF464646));
    DrawButton(g, u"検索", 120, 163, 1, true, {40, 40, 10, 20});
}

} // namespace game
