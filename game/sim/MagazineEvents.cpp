/*
 * Makes up the magazine article or fan letter that EventSuzi asks for, and opens it as a message.
 * Print gets the letter about the newest game from FanLetter, and the other texts from Write,
 * which fills in an Article. Once the text is done and the changes among the fans are noted, Vary
 * adds some chance to them and applies the limit.
 */
#include "game/sim/MagazineEvents.h"

#include "game/saves/AppData.h"
#include "game/sim/Articles.h"
#include "game/sim/Chance.h"
#include "game/sim/EventScreen.h"
#include "game/sim/FanLetter.h"
#include "game/sim/Talk.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

using namespace pelta;

namespace game {

namespace {

// What the argument means depends on the name: the index of an employee, console or game, or an
// award counted from 1. Company and NewestGame don't use it.
StringView NameFor(Article::Name name, int32_t argument) {
    static constexpr StringView Awards[] = {u"ﾃﾞｻﾞｲﾝ賞", u"音楽賞", u"ｸｿｹﾞｰﾑ賞", u"準ｸﾞﾗﾝﾌﾟﾘ", u"ｸﾞﾗﾝﾌﾟﾘ"};
    switch (name) {
    case Article::Company:
        return CompanyState::KaishaName;
    case Article::Employee:
        return StaffState::SyainName[argument];
    case Article::Console:
        return ConsoleState::HardName[argument];
    case Article::Game:
        return GameState::GameTitle[argument];
    case Article::Genre:
        return GenreState::ZyanruName[GameState::GameZyanru[argument]];
    case Article::Content:
        return GenreState::NaiyoName[GameState::GameNaiyo[argument]];
    case Article::Award:
        return At(Awards, argument - 1);
    case Article::NewestGame:
        return GameState::GameTitle[FanLetter::NewestGame()];
    default:
        return {};
    }
}

} // namespace

void MagazineEvents::Print() {
    const bool letter = EventSuzi >= News::FirstLetter;
    String text;
    int32_t limit = 0;
    if (EventSuzi == News::NewestGameLetter) {
        const FanLetter about = FanLetter::Write();
        NewsTitle = about.Sender;
        text = about.Text;
        limit = about.FansLimit;
    } else if (const Article* article = Article::Find(EventSuzi)) {
        NewsTitle = Talk::Say(article->Title);
        text = Write(*article);
        limit = article->FansLimit;
    }
    Talk::FillPages(text, ScreenNumber::Office, 13, 6);
    HenkaMode = letter;
    // This has to wait until the text is written, since writing it also notes the changes in
    // ZinkoHenka. A limit of 0 means that there is none.
    Vary(limit);

    FlowState::ModeFormBack = ScreenNumber::Article;
    FlowState::ModeCaption = letter ? MessageNumber::FanLetter : MessageNumber::NewMagazine;
    EventScreen::Open(ScreenNumber::Message);
}

String MagazineEvents::Write(const Article& article) {
    if (article.Number == News::GrandPrize) {
        // Who has just won may like to write a review.
        int32_t& review = AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_REVIEW];
        // The max leaves a higher value that is already stored.
        review = std::max(review, 1);
    }
    if (article.Number == News::DisappointedLetter) {
        for (int32_t generation = 0; generation < 5; ++generation) {
            for (int32_t sex = 0; sex < 2; ++sex) {
                // Each group loses 30 % of its present fans: 250 fans lose 75.
                ZinkoHenka[generation][sex] -= GameZinko[generation][sex] * 30 / 100;
            }
        }
    }
    Expect(article.Fans);
    // All three names share the one argument, so an article that asks for a game, its genre and
    // its content gets those of the same game.
    const auto name = [&](size_t index) { return NameFor(article.Names[index], EventSuzi2); };
    return Talk::Say(article.Text, name(0), name(1), name(2));
}

void MagazineEvents::Vary(int32_t limit) {
    for (int32_t generation = 0; generation < 5; ++generation) {
        for (int32_t sex = 0; sex < 2; ++sex) {
            int32_t& change = ZinkoHenka[generation][sex];
            if (change > 0) {
                // The draw shifts a gain by -2 to +1 but leaves at least 1: 15 becomes 13 to 16,
                // and 1 becomes 1 or 2. Losses and zeros aren't varied.
                change = std::max(change + Chance::Rndm(4) - 2, 1);
                // With a limit of 500, a group of 501 fans wins none, while one of exactly 500
                // still gets the full change.
                if (limit > 0 && GameZinko[generation][sex] > limit) {
                    change = 0;
                }
            }
        }
    }
}

} // namespace game
