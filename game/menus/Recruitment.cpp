/*
 * Supplies the head, the entries and the action of the list of hiring methods. The method's index
 * is shared by the name, price, note and day tables and by the announcements, so all of them must
 * keep the same order. A method that can be paid for is booked and noted together with its day
 * value, and then the office opens with the announcement.
 */
#include "game/menus/Recruitment.h"

#include "framework/graphics/Graphics.h"
#include "game/menus/Message.h"
#include "game/menus/StaffPaint.h"
#include "game/sim/Ledger.h"
#include "game/sim/Talk.h"
#include "game/state/ScreenNumber.h"

namespace game {

using namespace pelta;
using Look = StaffPaint;

void Recruitment::DrawHead(Graphics& g) {
    Look::DrawImage(g, Pictures::imgMain2, 27, 65, 196 + 17 * (KeyAnimeT / 8 % 2), 0, 17, 19);
    Look::DrawString(g, u"募集方法", 56, 82);
    DrawPriceHead(g);
    // Without a chosen entry there is no index into the notes, so the hint is left out.
    if (Chosen() >= 0) {
        DrawHint(g, Ink::Label, BosyuMemo[Chosen()]);
    }
}

void Recruitment::DrawEntry(Graphics& g, int32_t method, int32_t y) {
    Look::Line(g, Look::Row, BosyuName[method], 32, y + 13);
    DrawPrice(g, BosyuHiyou[method], y);
}

void Recruitment::Choose(int32_t method) {
    static constexpr StringView announcements[] = {
        u"さっそく私や社員の知り合いを当たってみます!!/"
        u"良い人が見つかったらお知らせしますので、少々お待ち下さい。",
        u"本日からゲーム雑誌へ求人広告を掲載いたしました。/"
        u"しばらくすると多数の応募があると思うので、楽しみにお待ち下さい。",
        u"本日から求人サイトに広告を掲載いたいます。/"
        u"少しすると結果が出てくると思いますので、期待してお待ち下さい。",
        u"各地の専門学校で求人募集をしてきました。/"
        u"生徒からの応募をまとめてから結果をお知らせできると思います。",
        u"帝都ホテル鳳凰の間を会場にして、大々的に会社社説明会を行います。/"
        u"いままでの作品なども入念に説明して、会社の魅力を説明してきます。/"
        u"厳選された人材を紹介できると思いますので、期待してお待ちください。",
        u"これから飛行機に乗ってハリウッド中の協力を仰いで優秀な人材を探してきます!!/"
        u"結果をまとめたら連絡しますので、それまでお待ち下さい。",
    };
    // This is set even if the money is short; BosyuKetteiIndex and BosyuKetteiDay change after
    // payment.
    BosyuIndex = method;
    if (Shikin < BosyuHiyou[method]) {
        return Message::Tell(Message::NoMoney, Number);
    }
    // Expenses go to the ledger as negative amounts.
    Ledger::Calcu(-BosyuHiyou[method], Ledger::Salaries);
    BosyuKetteiIndex = method;
    BosyuKetteiDay = BosyuDay[method];
    Talk::AddKaiwa(Talk::Say(At(announcements, method)), ScreenNumber::Office);
}

} // namespace game
