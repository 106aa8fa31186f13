/*
 * Draws the parts of a laid-out text and measures the pictures among them. Draw skips a block
 * while its blinking hides it, moves to the block's place and hands over to the method for its
 * kind. Texts are cut to the characters shown so far, while pictures are looked up by name in
 * TextLayout's table at each draw.
 */
#include "framework/text/TextBlock.h"

#include <unicode/utf16.h>

#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/Language.h"
#include "framework/text/Pictograph.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

// Pictures are measured for a font of this height.
constexpr float DesignHeight = 12;

// A frame that the animation has; its mirrored form stays mirrored.
int32_t ValidFrame(const Seb& seb, int32_t frame) {
    // With 5 frames, 10007 splits into 10000 and 7 and becomes 10004; a negative frame becomes 0.
    int32_t mirrored = std::max(frame, 0) / 10000 * 10000;
    return mirrored + std::clamp(frame - mirrored, 0, std::max(seb.GetMaxFrame() - 1, 0));
}

// Letters of other scripts reach below the line that full-width characters stand on.
bool HasFullWidthLetters() {
    String code = Language::GetLanguageCode();
    return code.starts_with(u"ja") || code.starts_with(u"ko") || code.starts_with(u"zh");
}

} // namespace

float PictureWidth(const TagParameters& parameters, const Font& font) {
    const Pictograph* picture = TextLayout::GetPictograph(parameters.Name);
    // An unknown picture takes no room. Whether pictures are visible isn't asked here, so hidden
    // ones keep theirs.
    if (!picture || !picture->Seb) {
        return 0;
    }
    int32_t frame = parameters.Numbers[0].value_or(picture->Frame);
    Rect area =
        frame == -1 ? picture->Seb->GetBRect() : picture->Seb->GetBRect(ValidFrame(*picture->Seb, frame));
    float right = float(area.Right()), bottom = float(area.Bottom());
    picture->Transform.MapPoints(right, bottom);
    int32_t width = parameters.Numbers[2].value_or(picture->X) + picture->Margin + ToInt(right + 0.9f);
    // Whole numbers: a width of 15 at 50 percent is 7, which a font 24 pixels high doubles to 14.
    width = width * picture->Scale / 100;
    return float(ToInt(float(font.GetHeight()) / DesignHeight * float(width) + 0.01f));
}

StringView TextBlock::Beginning(int32_t length) const {
    if (length >= Length) {
        return Text;
    }
    int32_t end = 0, size = int32_t(Text.size());
    // Counts code points, not units: with a letter before a surrogate pair, a length of 2 ends at
    // unit 3.
    U16_FWD_N(Text, end, size, length);
    return StringView(Text).substr(0, size_t(end));
}

void TextBlock::Draw(Graphics& g, float x, float y, int32_t length, int32_t count) const {
    if (Blink > 0 && BlinkCount >= Blink) {
        return;
    }
    x += X;
    y += Y;
    switch (Kind) {
    case Kinds::Text:
        return DrawText(g, x, y, length);
    case Kinds::Picture:
        return DrawPicture(g, x, y, count);
    case Kinds::Button:
        return DrawButton(g, x, y);
    }
}

void TextBlock::DrawText(Graphics& g, float x, float y, int32_t length) const {
    g.SetColor(Color);
    g.PushFont(Font);
    // Without the unsigned type the shift would keep the sign, and an opaque colour would give -1
    // instead of 255.
    bool opaque = uint32_t(Color) >> 24 == 255;
    if (BorderColor && opaque) {
        g.DrawPlainBold(Beginning(length), x, y, *BorderColor);
    } else {
        g.DrawPlain(Beginning(length), x, y);
    }
    g.PopFont();
}

void TextBlock::DrawPicture(Graphics& g, float x, float y, int32_t count) const {
    const Pictograph* picture = TextLayout::GetPictograph(Parameters.Name);
    if (!picture || !picture->Seb || !TextLayout::IsPictographVisible()) {
        return;
    }
    const Seb& seb = *picture->Seb;
    int32_t frame = Parameters.Numbers[0].value_or(picture->Frame);
    if (frame == -1) {
        // Kept at 1 or more because it divides. With 4 frames and a wait of 3, count 10 shows
        // frame 3 and count 12 frame 0 again.
        int32_t wait = std::max(Parameters.Numbers[1].value_or(picture->Wait), 1);
        frame = count / wait % std::max(seb.GetMaxFrame(), 1);
    }
    float ratio = float(Font.GetHeight()) / DesignHeight;
    float left = float(Parameters.Numbers[2].value_or(picture->X));
    float top = float(Parameters.Numbers[3].value_or(picture->Y) + (HasFullWidthLetters() ? 0 : 1));
    float scale = ratio * float(picture->Scale) / 100;
    // A copy, as the registered picture serves other texts too and must keep its own transform.
    Matrix matrix(picture->Transform);
    g.PushMatrix(matrix.PostScale(scale, scale));
    if (picture->EnableColor) {
        g.PushBlendMode(Graphics::BLEND_LIGHT, g.GetColor());
    }
    seb.Draw(g, x + ratio * left, y + ratio * top, ValidFrame(seb, frame), -1);
    if (picture->EnableColor) {
        g.PopBlendMode();
    }
    g.PopMatrix();
}

void TextBlock::DrawButton(Graphics& g, float x, float y) const {
    // The glyphs are four times as large as in a text, and centred.
    float height = float(Font.GetHeight()), scale = height / DesignHeight / 4;
    // A button's tile is two pixels wider than the font is high: at 24 pixels it is 26 wide, and
    // 13 is its middle.
    g.PushMatrix(Matrix::Scale(scale, scale).PostTranslate(height * 0.5f + 1, height * 0.5f));
    Peltalib::DrawButtons(g, std::trunc(x), std::trunc(y), TagNumber(Parameters.Name),
                          Parameters.Numbers[0].value_or(0), true, true);
    g.PopMatrix();
}

} // namespace pelta
