/*
 * Shows the table KumiZyanruNaiyo as coloured cells, a column for each genre and a row for each
 * content, and moves a cursor over it. The content under the cursor isn't stored as such: it is
 * the first visible row, DebugKumiFormY, plus the row within the view, DebugKumiY. Scroll changes
 * both together, and Draw reads them for the grid, the frame and the lines about the cell.
 */
#include "game/menus/PairingEditor.h"

#include <algorithm>

#include "framework/core/Log.h"
#include "game/menus/Writing.h"
#include "game/state/KeyState.h"

namespace game {

using namespace pelta;

void PairingEditor::Key() {
    switch (KeyState::KeyFlag) {
    case GameKey::Up:
    case GameKey::Down:
        return Scroll(KeyState::StepY());
    case GameKey::Right:
    case GameKey::Left:
        // The inner max keeps the upper bound at 0 when there are no genres, as clamp needs bounds
        // in order.
        DebugKumiX = std::clamp(DebugKumiX + KeyState::StepX(), 0, std::max(ZyanruMax - 1, 0));
        return;
    case GameKey::LeftSoft:
        return WriteLog();
    }
}

// The view moves only as far as the cursor forces it. With the view at 0 and the cursor in its
// last row, 47, a step down gives content 48, view 1 and row 47 again.
void PairingEditor::Scroll(int32_t step) {
    const int32_t content = std::clamp(Content() + step, 0, std::max(NaiyoMax - 1, 0));
    DebugKumiFormY = std::clamp(DebugKumiFormY, content - Shown + 1, content);
    DebugKumiY = content - DebugKumiFormY;
}

void PairingEditor::WriteLog() {
    // The head holds both dimensions, and the marks follow content by content without separators,
    // so each has to be a single digit.
    String marks = Text(u"\"", ZyanruMax, u"_", NaiyoMax, u"_");
    for (int32_t content = 0; content < NaiyoMax; ++content) {
        for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
            AppendText(marks, int32_t(KumiZyanruNaiyo[genre][content]));
        }
    }
    Log::Info(u"-Start");
    Log::Info(marks + u"\"");
    Log::Info(u"-End");
}

void PairingEditor::Draw(Graphics& g) {
    static constexpr Table<StringView, 6> meanings{u"何もなし", u"まあ良い", u"傑作です",
                                                   u"微妙だな", u"悪いです", u"独創的だ"};
    Writing::Fill(g, int32_t(0xFF1E1E1E), 0, 0, 240, 240);
    DrawGrid(g);
    g.DrawRect(float(Cell * DebugKumiX), float(Cell * DebugKumiY), Cell, Cell, Graphics::WHITE);
    // The mark is an index into the meanings here and the colours in DrawGrid, so it has to lie
    // between 0 and 5.
    const int32_t mark = KumiZyanruNaiyo[DebugKumiX][Content()];
    // The column is a position, which ZyanruPointIndex turns into the genre whose name is shown;
    // the marks themselves go by position.
    Writing::Line(g, Graphics::WHITE, Text(DebugKumiX, u" ", ZyanruName[ZyanruPointIndex[DebugKumiX]]), 120,
                  14);
    Writing::Line(g, Graphics::WHITE, Text(Content(), u" ", NaiyoName[NaiyoPointIndex[Content()]]), 120, 29);
    Writing::Line(g, Graphics::WHITE, Text(mark, u" ", meanings[mark]), 120, 44);
}

void PairingEditor::DrawGrid(Graphics& g) {
    static constexpr Ints<6> colors{Graphics::BLACK,     int32_t(0xFF1E1EA0), Graphics::BLUE,
                                    int32_t(0xFFA01E1E), Graphics::RED,       int32_t(0xFF00FF00)};
    for (int32_t content = DebugKumiFormY; content < std::min(DebugKumiFormY + Shown, NaiyoMax); ++content) {
        for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
            Writing::Fill(g, colors[KumiZyanruNaiyo[genre][content]], Cell * genre,
                          Cell * (content - DebugKumiFormY), Cell, Cell);
        }
    }
}

} // namespace game
