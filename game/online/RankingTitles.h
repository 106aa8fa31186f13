#pragma once

#include <span>

#include "framework/core/Text.h"

namespace game {

// What the network rankings are called, by the numbers of pelta::Languages. A language beyond the end of a
// row gets the translation of the Japanese title.
struct RankingTitles {
    static constexpr pelta::StringView Sales[] = {u"最高売上本数", u"Sales",  u"最高销量", u"最高銷售數量",
                                                  u"최고 판매량",  u"ยอดขาย", u"Ventes",   u"Verkäufe",
                                                  u"Vendite",      u"Ventas", u"Vendas",   u"Продажи",
                                                  u"翻訳なし",     u"बिक्री",  u"Satışlar"};
    static constexpr pelta::StringView MyHard[] = {u"自社ハード販売数"};
    static constexpr pelta::StringView MoneyY20[] = {u"20年目までの最高資産",    u"Capital Until Year 20",
                                                     u"第20年的最高资产",        u"20年來的最高資產",
                                                     u"20년 차까지의 최고 자산", u"ยอดสินทรัพย์สูงสุดจนถึงปีที่ 20"};
    static constexpr pelta::StringView Kusoge[] = {u"クソゲーム受賞の売上", u"Worst Game Award Sales",
                                                   u"获奖垃圾游戏的销量",   u"最差遊戲獎獲獎作品銷量",
                                                   u"똥게임 수상 매출",     u"ยอดขายเกมยอดแย่"};
    static constexpr pelta::StringView GameDex[] = {u"zorovozの来場者数", u"zorovoz Visitors",
                                                    u"zorovoz的到场人数", u"zorovoz的到場人數",
                                                    u"zorovoz 방문객 수", u"ผู้มาเยือน zorovoz"};
};

} // namespace game
