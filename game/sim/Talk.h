#pragma once

#include <span>
#include <vector>

#include "framework/text/Language.h"
#include "game/state/TalkState.h"

namespace game {

// What a talk leads to when the player leaves its last page, as TalkState::KaiwaNextAction has it.
struct FollowUp {
    enum Number : int32_t {
        GrantLicense = 1, // for the console of ConsoleState::HardIndex
        ChoosePlanner = 2,
        DeliverContract = 3,
        RefuseLicense = 4,
        HireAfterDismissal = 5,
        OpenStage = 6,
        LeaveStage = 7,
        LoseContract = 9,
        TellLostTrust = 10,
        TryPowerUp = 11,
        AskWhatElseToBuy = 13,
        RefreshStaff = 14,
        OpenExpo = 15,
        CloseExpo = 16,
        OfferMove = 17,
        FirstWeekSeen = 18,
        ShowAdvertising = 19, // what it has done for the fans
        ChooseDesigner = 21,
        ChooseMusician = 22,
        LoseMorale = 23,
        PaySalaries = 24,
        TellOfLargerOffice = 25,
        ShowGenerations = 26,
        NameOwnConsole = 27,
        ShowFans = 28,
        AskForOwnConsole = 29,
        BeginSecondHalf = 30, // of an own console
    };
};

// Fills the conversation's pages and the bar's messages. In a text "|" ends a line and "/" a page.
struct Talk : TalkState {
    // A text in the player's language, with texts and numbers for "<0>", "<1>" ...
    template <class... More> static pelta::String Say(pelta::StringView text, const More&... more) {
        pelta::String arguments;
        ((pelta::AppendText(arguments, more), arguments += u'\t'), ...);
        if constexpr (sizeof...(more) > 0) {
            arguments.pop_back();
        }
        return pelta::Language::LT(text, arguments);
    }

    // The secretary, an employee or anybody else says the text; then `back` is the screen.
    static void AddKaiwa(pelta::StringView text, int32_t back);
    static void Answer(int32_t syain, pelta::StringView text, int32_t back);
    static void AddKaiwa(pelta::StringView text, int32_t back, pelta::StringView name, int32_t face,
                         int32_t body);
    // Only fills the lines, so many kana wide, for the screen that shows them itself. Without `hanging`, it
    // has no room for a "。" behind them.
    static void FillPages(pelta::StringView text, int32_t back, int32_t width, int32_t linesOfPage,
                          bool hanging = true);

    // Conversations by tag: tag, speaker and pages, separated by tabs. No package of this game brings any.
    static inline std::vector<pelta::String> talks_{};
    static void AddKaiwaTalkData(pelta::StringView tag, pelta::StringView arguments);
    static int32_t GetTalkIndex(pelta::StringView tag); // -1: there is none
    // The pages of a conversation as a text to be said.
    static pelta::String GetTalkTexts(pelta::StringView tag, pelta::StringView arguments = {});
    static pelta::String GetHumanTalkName(int32_t speaker);

    // A message that finds no room among the sixteen is lost.
    static void AddMessage(pelta::StringView text, int32_t icon = -1);

private:
    static void AddLines(std::span<const pelta::StringView> paragraph);
    static pelta::String FindTalk(pelta::StringView tag, pelta::StringView arguments);
};

} // namespace game
