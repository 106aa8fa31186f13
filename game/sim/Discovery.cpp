/*
 * Unlocks new genres by the staff's job levels, and new contents that are already marked as ready
 * to be found. Both searches go in row order and stop at the first hit, so several candidates need
 * several calls.
 */
#include "game/sim/Discovery.h"

#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/sim/Talk.h"

using namespace pelta;

namespace game {

// Gives 0 when no seat is taken, so a genre that asks for level 0 is open even then.
int32_t Discovery::BestLevel(int32_t job) {
    int32_t best = 0;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] >= 0) {
            best = std::max(best, SyainJobLevel[ZisyaSyain[seat]][job]);
        }
    }
    return best;
}

void Discovery::ZyanruOK() {
    for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
        const bool free = ZyanruJobPoint[genre] == 0 && ZyanruJobLevel[genre] == 0;
        if (ZyanruEnabled[genre] != Topic::Known &&
            (free || BestLevel(ZyanruJobPoint[genre]) >= ZyanruJobLevel[genre])) {
            ZyanruEnabled[genre] = Topic::Known;
            Talk::AddMessage(StringUtil::Replace(Language::LT(u"ｼﾞｬﾝﾙ『<0>』増加"), ZyanruName[genre]), 1);
            return;
        }
    }
}

void Discovery::NaiyoOK() {
    for (int32_t content = 0; content < NaiyoMax; ++content) {
        // Contents in other states are passed over. Something else has to mark them first.
        if (NaiyoEnabled[content] == Topic::ToBeFound) {
            NaiyoEnabled[content] = Topic::Known;
            Talk::AddMessage(StringUtil::Replace(Language::LT(u"内容 <0> 発見"), NaiyoName[content]), 2);
            EduNewNaiyo = StringUtil::Replace(Language::LT(u"内容『<0>』を新発見!!"), NaiyoName[content]);
            return;
        }
    }
}

} // namespace game
