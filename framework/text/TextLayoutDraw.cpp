/*
 * Draws a text that is already laid out. Draw first adjusts the transform and the font settings,
 * then fits the text again if needed, draws the debug frames, clips if a block sticks out, and
 * draws the blocks as far as the typewriter has come. What it changes on the Graphics is undone by
 * one cleanup object when it returns.
 */
#include "framework/core/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

// Letters reach below the line, where Japanese ones don't.
constexpr float DescenderRoom = 2;

} // namespace

void TextLayout::Draw(Graphics& g, float x, float y, float scrollV) {
    // A transform that stretches the text less in height than in width would make it wider than its box.
    float width = box_.Font.GetWidth(), height = float(box_.Font.GetHeight());
    bool squeezed = false;
    if (g.CheckLocalMatrix()) {
        RectangleF area = g.GetTransRectGUI(0, 0, width, height);
        // A 20 by 20 cell that comes out 20 wide and 10 high gives 0.5, so the text is drawn at
        // half its width. From 1 on nothing changes.
        float ratio = area.Height() / height / (area.Width() / width);
        squeezed = ratio < 1;
        if (squeezed) {
            g.PushMatrix(Matrix::Scale(ratio, 1));
        }
    }
    bool local = g.CheckLocalMatrix();
    if (local) {
        g.BeginLocalCoordination(x, y);
        x = y = 0;
    }
    Graphics::PushAutoTextLayout(false);
    Font::PushLocalizeSetting(false);
    bool clipped = false;
    // Captures by reference because `clipped` is set later. The squeeze was pushed before the
    // local coordinates began, so it is popped after they end.
    Finally restore([&] {
        Font::PopLocalizeSetting();
        if (local) {
            g.EndLocalCoordination();
        }
        if (squeezed) {
            g.PopMatrix();
        }
        Graphics::PopAutoTextLayout();
        if (clipped) {
            g.PopClip();
        }
    });
    FitAgain(g.GetFont().IsFontTexture());
    DrawFrames(g, x, y);
    clipped = IsOverArea();
    if (clipped) {
        float below = Language::Japanese() ? 0 : DescenderRoom;
        // Room for hanging punctuation, by the font height asked for: at 20, a box 200 wide is
        // clipped at 220.
        float beside = fitted_.Hanging ? height : 0;
        g.ClipRect(x, y, fitted_.Width + beside, fitted_.Height + below, true);
    }
    DrawBlocks(g, x, y, scrollV);
    draws_ = draws_ == std::numeric_limits<int32_t>::max() ? draws_ : draws_ + 1;
}

void TextLayout::DrawBlocks(Graphics& g, float x, float y, float scrollV) const {
    // A position of 7500 shows 7 characters: with blocks of 4 and 5, the first is given 7 and the
    // second 3.
    int32_t left = position_ / 1000;
    for (const TextBlock& block : flow_.Blocks) {
        if (left <= 0) {
            break;
        }
        bool inBox =
            fitted_.Height == -1 || (block.Bottom() >= scrollV && block.Y <= scrollV + fitted_.Height);
        if (inBox) {
            block.Draw(g, x, y - scrollV, left, draws_);
        }
        // Blocks scrolled out of the box count too, so scrolling doesn't change which characters
        // are shown.
        left -= block.Length;
    }
}

bool TextLayout::IsOverArea() const {
    if (fitted_.Width == -1 || fitted_.Height == -1) {
        // One side without a limit is enough to turn clipping off for both.
        return false;
    }
    return std::any_of(flow_.Blocks.begin(), flow_.Blocks.end(), [&](const TextBlock& block) {
        return block.X + block.Width > fitted_.Width || block.Bottom() > fitted_.Height;
    });
}

void TextLayout::DrawFrames(Graphics& g, float x, float y) const {
    if (fitted_.Width == -1 || fitted_.Height == -1) {
        return;
    }
    auto frame = [&](float distance) {
        g.DrawRect2(x - distance, y - distance, fitted_.Width + 2 * distance, fitted_.Height + 2 * distance);
    };
    if (renderRectVisible_) {
        g.SetColor(0, 255, 0);
        frame(2);
    }
    if (textCheckSize_ != 0 && autoScale_) {
        int32_t asked = box_.Font.GetHeight(), size = GetRenderingFontSize();
        // With 30 asked and a check size of 20, a text that came out at 24 gets no frame and one
        // at 18 does. With -1 both do.
        if (size != -1 && size != asked && size < (textCheckSize_ == -1 ? asked : textCheckSize_)) {
            g.SetColor(255, 0, 0);
            frame(2);
            frame(3);
        }
    }
}

} // namespace pelta
