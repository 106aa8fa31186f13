/*
 * Draws whole numbers from a Mersenne Twister that is seeded on first use at the latest, and
 * writes doubles with a fixed number of decimals.
 */
#include "framework/core/JRandom.h"

#include "framework/core/JSystem.h"
#include "framework/core/StringUtil.h"

namespace pelta {

void JRandom::SetSeed(int64_t seed) {
    seeded_ = true;
    random_.seed(FixedSeed ? 0 : uint32_t(seed));
}

int32_t JRandom::NextInt() {
    if (!seeded_) {
        SetSeed(JSystem::CurrentTimeMillis());
    }
    uint32_t value;
    // The one number too many is drawn again.
    do {
        // Dropping one bit leaves 0 to 2147483647, so the value is never negative.
        value = uint32_t(random_()) >> 1;
    } while (value == INT32_MAX);
    return int32_t(value);
}

int32_t JRandom::NextInt(int32_t n) {
    int32_t value = NextInt();
    return n == 0 ? value : Mod(value, n);
}

double Extensions::GetDecimals(double value) {
    return value - std::trunc(value);
}

String Extensions::ToString(double value, int32_t figures, int32_t decimals) {
    String whole = StringUtil::Format(ToLong(value), figures);
    if (decimals < 1) {
        return whole;
    }
    // The fraction becomes a whole number: 1.25 with one decimal gives 2.5, cut to 2, hence "1.2".
    double fraction = std::abs(GetDecimals(value)) * std::pow(10.0, decimals);
    return whole + u"." + StringUtil::Format(ToLong(fraction), decimals, u'0');
}

} // namespace pelta
