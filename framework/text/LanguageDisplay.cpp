/*
 * Draws the notice for new languages, which moves with a frame counter, and a page of the built-in
 * source texts.
 */
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/text/BuiltInTexts.h"
#include "framework/text/Language.h"

namespace pelta {

void Language::DrawNewLanguage(Graphics& g, int32_t x, int32_t y, int32_t yFrame, int32_t sebFrame) {
    // Shared by the callers and advanced at each drawn call, so two notices in one frame run at
    // double speed.
    static int32_t frame = 0;
    if (newState_ != LANGUAGENEW_STATE_DISP) {
        return;
    }
    frame = (frame + 1) % 16;
    // Frames 0 to 7 give 0 and 8 to 15 give 1, a hop of one unit.
    int32_t rise = (yFrame == -1 ? frame : yFrame) / 8;
    Peltalib::DrawNewText(g, float(x) - 0.5f, float(y + 16 - rise), sebFrame == -1 ? frame : sebFrame, 0.75f);
}

// A page of the sources, two to a row, for a look at their glyphs.
void Language::DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int32_t viewW, int32_t viewH, int32_t frame) {
    constexpr int32_t RowHeight = 12;
    if (!Japanese()) {
        Log::Info(u"DrawDisplay_BUILTIN_TRANSLATE_TABLE    [not japanese]");
        return;
    }
    g.SetColor(255, 255, 255, 0);
    int32_t shown = viewH / RowHeight * 2;
    for (int32_t i = 0; i < shown; i++) {
        // A height of 480 shows 80 texts, so page 3 starts at row 240; past the table's end it
        // begins again.
        size_t row = (size_t(frame) * size_t(shown) + size_t(i)) % BUILTIN_TRANSLATE_TABLE.size();
        g.DrawString(BUILTIN_TRANSLATE_TABLE[row].Japanese, float(i % 2 * (viewW / 2)),
                     float(i / 2 * RowHeight));
    }
}

} // namespace pelta
