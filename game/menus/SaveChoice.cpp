/*
 * Lets the player go on from the suspended game or from the manual save, with StatusX as the
 * chosen row. Choose decides whether to load at once or to ask first, and Load opens the game or
 * reports the failure. Deleting everything takes two steps: Key puts up a dialog, and Step acts
 * later when the answer is there.
 */
#include "game/menus/SaveChoice.h"

#include "framework/app/IApplication.h"
#include "framework/app/TouchOption.h"
#include "framework/core/Config.h"
#include "game/menus/Message.h"
#include "game/menus/Writing.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

namespace {

// Held here as well as by the form manager, so that Step can still read the result. It is null
// until the question is first asked.
constinit std::shared_ptr<SubForm> question; // for developers; answered or not

} // namespace

void SaveChoice::Key() {
    KeyPress = 0; // no key repeats here
    if (StepY() != 0) {
        // With two rows, up and down both lead to the other one.
        StatusX = 1 - StatusX;
    } else if (KeyFlag == GameKey::Select) {
        Choose();
    } else if (KeyFlag == GameKey::LeftSoft && Config::DEBUG) {
        AskToDeleteAll();
    }
}

int32_t SaveChoice::SaveOf(int32_t row) {
    return row == Automatic ? Saves::AUTOMATIC : Saves::MANUAL;
}

// The game that is played next takes the suspended one's place.
void SaveChoice::Choose() {
    Saves::LookAgain();
    // The suspended game displaces nothing, so it needs no question. An unreadable manual save
    // goes straight to Load as well, which reports the failure without asking about a replacement
    // first.
    if (StatusX == Automatic || Saves::IsUnreadable(Saves::MANUAL)) {
        // From here on the manual save is chosen and readable, and what is left to decide is
        // whether the suspended one deserves a warning.
        Load();
    } else if (Saves::IsUnreadable(Saves::AUTOMATIC)) {
        Message::Ask(Message::LoadBesideUnreadable, ScreenNumber::SaveChoice, 1);
    } else if (Saves::IsSuspendedAhead()) {
        Message::Ask(Message::LoadOlder, ScreenNumber::SaveChoice, 1);
    } else {
        Load();
    }
}

// A damaged save leaves the player here, with the other one to choose.
void SaveChoice::Load() {
    if (Saves::GameLoad(SaveOf(StatusX))) {
        GameForm::Open();
    } else {
        FormManager::GetInstance().Push(SubForm::MakeDialog(u"読み込みに失敗しました。"));
    }
}

void SaveChoice::AskToDeleteAll() {
    question = SubForm::MakeDialog(u"全てのセーブデータを削除します", u"はい\tいいえ", 1);
    FormManager::GetInstance().Push(question);
}

void SaveChoice::Step() {
    // Yes stands first in the dialog, so its result is 0. With another answer nothing is deleted.
    if (question && question->result_ == 0) {
        // Cleared first, so that the answer is acted on once.
        question = nullptr;
        AppData::GetInstance().ResetAllSaveData();
        Deref(IApplication::GetCurrentApp()).Terminate();
    }
}

void SaveChoice::Draw(Graphics& g) {
    Paint::DrawWindow(g, 200, 145, 11, u"セーブデータを選んで下さい");
    Paint::DrawHuman(g, 34, 83, 2, 0, 4);
    Paint::DrawHuman(g, 190, 83, 10, 15, 8);
    Paint::DrawBox(g, 27, 102, 213, 146);
    Paint::DrawBox(g, 27, 152, 213, 196);
    Writing::Box(g, Ink::Label, StatusX == Automatic ? u"中断データから再開" : u"セーブデータを読込", 55, 86,
                 130, 13, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // The bar must match DrawSave, where a name begins at y - 31: 110 for the first row and 160
    // for the second.
    Writing::Fill(g, Ink::Highlight, 80, 110 + 50 * StatusX, 96, 14);
    Writing::DrawHand(g, 176 + KeyAnimeT / 3 % 2, 112 + 50 * StatusX);
    Paint::DrawImage(g, Pictures::imgMain, 34, 107, 216, 0, 27, 22);
    Paint::DrawResearchData(g, 38, 159); // its icon is a disk
    DrawSave(g, Automatic, KirokuLoadAutoName, KirokuLoadAutoDay, KirokuLoadAutoMoney);
    DrawSave(g, Manual, KirokuLoadGameName, KirokuLoadGameDay, KirokuLoadGameMoney);
}

void SaveChoice::DrawSave(Graphics& g, int32_t row, StringView company, int32_t day, int64_t money) {
    const int32_t y = 141 + 50 * row;
    // Registered before the save is examined, so an unreadable one can be touched too and its
    // failure is reported by Load.
    GameView::AddTouch(g, GameView::ID_LIST, 80, y - 31, 96, 14, GameView::VALUE_STATUSX | row,
                       TouchOption::Create(TouchOption::FLAG_MARKER).Margin(240, 240, 10, 35));
    const bool unreadable = Saves::IsUnreadable(SaveOf(row));
    Writing::Box(g, Ink::Text, unreadable ? Language::LT(u"読み込めません") : String(company), 80, y - 31, 96,
                 14, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // An unreadable save has no date or money worth showing.
    if (unreadable) {
        return;
    }
    Writing::Line(g, Ink::Text, Writing::Date(day), 34, y);
    Writing::Line(g, Ink::Text, Amounts::YEN(u"万円", money), 206, y, Paint::EndsAt);
}

} // namespace game
