/*
 * Draws text, plain, laid out in lines, or with an outline or shadow. DrawString sends text with
 * tags or spaced lines to TextLayout and the rest to DrawPlain. DrawPlain chooses how it appears:
 * recorded for a picture, drawn from a font texture, queued for GL, or drawn at once as a label.
 * Outlines and shadows repeat these draws at shifted places before the text itself. The font, the
 * font texture setting and the automatic layout each have a stack, whose pushes and pops have to
 * pair up.
 */
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/graphics/FontTextures.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Profiler.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/graphics/TextScope.h"
#include "framework/resources/Image.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "framework/text/TextTag.h"

namespace pelta {
namespace {

// This belongs to the thread, not to one Graphics: a push through one object counts for the others
// on the same thread.
thread_local std::vector<bool> autoTextLayoutStack;

// The eight places around a text, those to its lower right, and those to its upper left.
constexpr float Around[][2] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}};
constexpr float Below[][2] = {{1, 0}, {0, 1}, {1, 1}};
constexpr float Above[][2] = {{0, -1}, {-1, 0}, {0, 0}};

int32_t AnchorInLine(int32_t anchor) {
    // An anchor that says nothing about the vertical puts the text in the middle of its line.
    return anchor & Graphics::ANCHOR_VERTICAL ? anchor : anchor | Graphics::ANCHOR_MIDDLE;
}

} // namespace

// The font

void Graphics::SetFont(const Font& font) {
    // Whether a font texture is used stays as it is here, whatever the new font says. PopFont
    // comes through here too, so popping a font doesn't undo a PushFontTexture.
    bool useFontTexture = font_.IsFontTexture();
    font_ = font;
    font_.SetFontTexture(useFontTexture);
    font_.UpdateFontScale();
}

void Graphics::PushFont(const Font& font) {
    PushFont();
    SetFont(font);
}

void Graphics::PushFont(int32_t fontSize) {
    PushFont();
    font_.SetSize(fontSize, true);
}

void Graphics::PopFont() {
    if (!fontStack_.empty()) {
        // SetFont copies the font out of the stack, so the entry may go only afterwards. With an
        // empty stack the font stays.
        SetFont(fontStack_.back());
        fontStack_.pop_back();
    }
}

void Graphics::PushFontTexture(bool use) {
    useFontTextureStack_.push_back(font_.IsFontTexture());
    font_.SetFontTexture(use);
}

void Graphics::PopFontTexture() {
    if (!useFontTextureStack_.empty()) {
        font_.SetFontTexture(useFontTextureStack_.back());
        useFontTextureStack_.pop_back();
    }
}

// Automatic layout

void Graphics::PushAutoTextLayout(bool enable) {
    autoTextLayoutStack.push_back(enable);
}
bool Graphics::PopAutoTextLayout() {
    // Read before the entry goes, so that the caller gets the value that was in force. With an
    // empty stack that is the common setting.
    const bool last = PeekAutoTextLayout();
    if (!autoTextLayoutStack.empty()) {
        autoTextLayoutStack.pop_back();
    }
    return last;
}
bool Graphics::PeekAutoTextLayout() {
    // The innermost push on this thread wins over the common setting.
    return autoTextLayoutStack.empty() ? autoTextLayout_.load() : autoTextLayoutStack.back();
}
void Graphics::ClearAutoTextLayout() {
    autoTextLayoutStack.clear();
}

// Lines of text

void Graphics::DrawString(const TextFormat& format, StringView source, float x, float y, int32_t anchor) {
    std::shared_ptr<const String> text = Language::SharedText(source, true);
    // DrawPlain knows neither tags nor line spacing. Text with line breaks but a spacing of 0
    // still goes the plain way.
    if ((PeekAutoTextLayout() && HasTags(*text)) || (lineSpacing_ != 0 && text->find(u'\n') != text->npos)) {
        // The format goes on to TextLayout::Draw, so the TextScope is opened just for the plain
        // way below.
        DrawString2(format, *text, x, y, anchor);
        return;
    }
    TextScope scope(*this, format, x, y, anchor);
    DrawPlain(*text, x, y, anchor);
}

void Graphics::DrawString(const TextFormat& format, StringView text, float x, float y, int32_t anchor,
                          int32_t color) {
    InColor(color, [&] { DrawString(format, text, x, y, anchor); });
}

void Graphics::DrawString2(const TextFormat& format, StringView text, float x, float y, int32_t anchor) {
    DrawString2(format, text, x, y, anchor, color_);
}
void Graphics::DrawString2(const TextFormat& format, StringView text, float x, float y, int32_t anchor,
                           int32_t color) {
    TextLayout::Draw(format, *this, text, x, y, color, anchor);
}

// Works the render mode into the colour, since labels take nothing but a colour. OP_REPL darkens
// by the ratio and keeps the alpha, OP_ADD scales the alpha, and other modes ignore the ratio.
// White at a SrcRatio of 51 becomes a fifth as bright under OP_REPL and a fifth as opaque under
// OP_ADD.
platform::Color Graphics::TextColor() const {
    platform::Color color = ArgbToColor(color_);
    float ratio = std::clamp(float(renderMode_.SrcRatio) / 255, 0.0f, 1.0f);
    if (renderMode_.Operator == OP_REPL) {
        return {color.r * ratio, color.g * ratio, color.b * ratio, color.a};
    }
    return {color.r, color.g, color.b, renderMode_.Operator == OP_ADD ? color.a * ratio : color.a};
}

// The upper left corner of a text that has its anchor there.
Graphics::Position<float> Graphics::TextCorner(StringView text, float x, float y, int32_t anchor) const {
    const int32_t height = font_.GetHeight();
    if (anchor & (ANCHOR_CENTER | ANCHOR_RIGHT)) {
        x -= font_.PlainWidth(text) * (anchor & ANCHOR_CENTER ? 0.5f : 1);
    }
    if (!IsAtTop(anchor)) {
        y -= float(height) * (anchor & ANCHOR_MIDDLE ? 0.5f : 1);
    } else if (fontScaleOffsetEnable_) {
        // The text stands in the middle of the line that it would fill without the language's font scale.
        y += float((height * 100 / font_.FontScale() - height) / 2);
    }
    return {x, y};
}

// Measures how the current transform stretches a box of the font's size. Text can't be stretched
// one way, so the smaller scale counts, and the shift centres it in the taller line. With a height
// of 20 and scales of 1 and 2 the shift is (20 - 20 / 2) * 0.5 = 5, which the transform makes 10
// on the screen.
Graphics::LineScale Graphics::TextScale() const {
    const float height = float(font_.GetHeight());
    RectangleF line = GetTransRect(0, 0, font_.GetWidth(), height);
    const float scaleX = line.Width() / font_.GetWidth(), scaleY = line.Height() / height;
    const float scale = std::min(scaleX, scaleY);
    return {scale, (height - scale * height / scaleY) * 0.5f};
}

void Graphics::DrawPlain(StringView text, float x, float y, int32_t anchor) {
    Profiler::Sample sample(u"DrawString");
    if (Config::COUNT_ENABLE) {
        Config::drawStringCount++;
    }
    // On a picture the text isn't drawn yet. RecordText keeps it and calls back into this method
    // when the picture is shown.
    if (!isGUI_) {
        RecordText(text, x, y, anchor);
        return;
    }
    if (font_.IsFontTexture()) {
        DrawFontTexture(text, x, y, anchor, false);
        return;
    }
    RenderMatrix place(*this, x, y);
    const float height = float(font_.GetHeight());
    const auto [scale, shift] = TextScale();
    // Put this way round, the test also stops a scale that is NaN.
    if (!(scale > 0)) {
        return;
    }
    auto [left, top] = TextCorner(text, x, y, anchor);
    Position<float> corner = GetTransPoint(left, top + shift);
    // The small addition keeps a size that rounding left just under a whole number: 19.9995
    // becomes 20.0005.
    int32_t size = ToInt(scale * height + 0.001f);
    corner.y += (scale * height - float(size)) * 0.5f; // in the line's middle
    // Texts keep to the clip rectangle even where pictures don't.
    std::optional<Rectangle> clip =
        setFigureClip_ || useFigureClip_ ? std::nullopt : std::optional(clipRegion_);
    if (glRender_) {
        // Entries are used again in each round, and glTextCount_ tells how many are in use. An
        // entry may hold an older text, so every field is set below.
        if (glTextCount_ == glTextList_.size()) {
            glTextList_.emplace_back();
        }
        GLText& label = glTextList_[glTextCount_++];
        label.Text.assign(text);
        label.X = corner.x;
        label.Y = corner.y;
        label.Size = size;
        label.Style = font_.GetFontStyle();
        label.Color = TextColor();
        label.Clip = clip;
        return;
    }
    DrawLabel(text, corner.x, corner.y, size, font_.GetFontStyle(), TextColor(), clip);
}

// Draws one text straight away, at a place and size in screen pixels. The style object is shared
// between calls, so each call sets the font, size, style and colour anew.
void Graphics::DrawLabel(StringView text, float x, float y, int32_t size, platform::FontStyle style,
                         const platform::Color& color, const std::optional<Rectangle>& clip) {
    if (Log::IsLoggingDrawCall) {
        Log::AddLogDrawCall(u"* DrawString", 1);
    }
    guiStyle_.font = Font::GetDefaultGUIFont();
    guiStyle_.fontSize = size;
    guiStyle_.fontStyle = style;
    guiStyle_.textColor = color;
    Rectangle group = clip.value_or(Rectangle());
    if (clip) {
        platform::Gui::BeginGroup(
            {float(group.left), float(group.top), float(group.Width()), float(group.Height())});
    }
    String room;
    // Within a group, places count from the group's corner: a text at 130 in a clip that starts at
    // 100 goes to 30.
    platform::Gui::Label({x - float(group.left), y - float(group.top), 1, float(size) * 2},
                         Language::UnicodeToChanakya(text, room), guiStyle_);
    if (clip) {
        platform::Gui::EndGroup();
    }
}

// The text is drawn as large as it appears, in its full colour; how translucent it is comes with the picture.
void Graphics::DrawFontTexture(StringView text, float x, float y, int32_t anchor, bool outlined) {
    const float scale = TextScale().scale;
    if (!(scale > 0)) {
        return;
    }
    platform::Color color = TextColor();
    // The alpha is taken out and the colour made opaque, so a text that fades asks for the same
    // style in each frame.
    int32_t alpha = ToInt(std::exchange(color.a, 1.0f) * 255);
    FontTextures::Style style{ColorToArgb(color), ToInt(scale * float(font_.GetHeight()) + 0.001f)};
    if (outlined) {
        style.OutlineWidth = ToInt(outlineWidth_ * scale);
        style.OutlineQuality = outlineQuality_;
    }
    std::shared_ptr<Image> image = FontTextures::Get(Language::UnicodeToChanakya(text), style);
    if (!image) {
        return;
    }
    auto [left, top] = TextCorner(text, x, y, anchor);
    // The outline makes the picture larger on every side. Its width is in screen pixels, so it is
    // divided by the scale before the corner moves by it.
    float edge = float(style.OutlineWidth) / scale;
    int32_t width = image->GetWidth(), height = image->GetHeight();
    // An opaque text replaces what is below. Others are mixed with it: an alpha of 128 takes 128
    // parts of the text and 127 of the ground.
    PushRenderMode(alpha < 255 ? OP_ADD : OP_REPL, alpha, 255 - alpha);
    // The transform will enlarge the picture again, so its size is divided by the scale: 40 pixels
    // at a scale of 2 are drawn as 20 and appear as 40.
    DrawScaledImage(image, left - edge, top - edge, float(width) / scale, float(height) / scale, 0, 0, width,
                    height);
    PopRenderMode();
}

// The text is drawn where the picture is shown, with the size, the place, the colour and the clip that it has
// on the picture.
void Graphics::RecordText(StringView text, float x, float y, int32_t anchor) {
    RenderMatrix place(*this, x, y);
    const auto [scale, shift] = TextScale();
    if (!(scale > 0)) {
        return;
    }
    const float height = float(font_.GetHeight());
    // Only the vertical part of the anchor is settled now. The horizontal part is kept for the
    // showing, where the width is measured in the font used there.
    const float top = TextCorner(text, x, y, anchor & ANCHOR_VERTICAL).y;
    const Position<float> point = GetTransPoint(x, top + shift);
    // This runs after the method has returned, so it holds copies, the text included, as a
    // StringView owns nothing.
    auto show = [text = String(text), anchor = anchor & ANCHOR_HORIZONTAL, color = ColorToArgb(TextColor()),
                 font = font_, height = scale * height, clip = ActiveClip(),
                 point](Graphics& g, float left, float top, float zoom) {
        g.PushClip();
        if (clip) {
            // The clip keeps its place relative to the text and grows with the zoom. With the clip
            // at 10, the text at 30, a zoom of 2 and the text shown at 100, it starts at 100 + 2 *
            // (10 - 30) = 60.
            g.ClipRect(left + zoom * (float(clip->left) - point.x), top + zoom * (float(clip->top) - point.y),
                       zoom * float(clip->Width()), zoom * float(clip->Height()), false);
        }
        Font shown = font.InPixels(ToInt(zoom * height + 0.01f));
        // The font is swapped directly, since SetFont would replace its font texture setting by
        // that of g. Font and clip come back even if the drawing throws.
        Finally restore([&g, own = std::exchange(g.font_, shown)] {
            g.font_ = own;
            g.PopClip();
        });
        // If g draws on a picture itself, the text is recorded again there.
        g.InColor(color, [&] { g.DrawPlain(text, left, top, anchor); });
    };
    Recorded().Texts.push_back({point.x, point.y, std::move(show)});
}

// Boxes of text

// The line stands at the point by `lineAnchor`, the text in the line by `anchor`.
void Graphics::DrawTextLine(StringView text, float x, float y, float width, int32_t anchor,
                            int32_t lineAnchor) {
    const float height = float(font_.GetHeight());
    // The width is given as 0 because just y is taken from the result; TextLayout places the text
    // across the width.
    y = GetAnchorPositionF(x, y, 0, height, lineAnchor).y;
    TextLayout::Draw(*this, text, x, y, width, height, color_, lineSpacing_, anchor);
}

void Graphics::DrawText(const TextFormat& format, StringView text, float x, float y, float width,
                        int32_t anchor) {
    // The original anchor still places the line as a whole, while this one places the text inside
    // it.
    int32_t inLine = AnchorInLine(anchor);
    TextScope scope(*this, format, x, y, inLine);
    DrawTextLine(text, x, y, width, inLine, anchor);
}

// Outlines and shadows

// Draws the text in the colour at each place, in rings up to the outline's width, and then itself.
template <size_t N, class F>
void Graphics::DrawWithBorder(const float (&places)[N][2], int32_t color, F draw) {
    // With a width of 4 and a quality of 1 there are two rings, at distances 2 and 4. A quality of
    // 0 leaves one ring at the full width.
    InColor(color, [&] {
        for (int32_t ring = 1; ring <= outlineQuality_ + 1; ring++) {
            float distance = outlineWidth_ * float(ring) / float(outlineQuality_ + 1);
            for (const auto& [dx, dy] : places) {
                draw(dx * distance, dy * distance, true);
            }
        }
    });
    // Drawn last to lie on top of the rings, and outside InColor to have its own colour.
    draw(0, 0, false);
}

template <size_t N>
void Graphics::DrawBorderedPlain(const float (&places)[N][2], StringView text, float x, float y,
                                 int32_t color, int32_t anchor) {
    // FontTextures can make the outline as one picture, which replaces the many draws of the
    // rings. That fits an outline on all eight sides, recognised by the number of places; shadows
    // and recorded text take the rings.
    if (isGUI_ && font_.IsFontTexture() && N == std::size(Around)) {
        InColor(color, [&] { DrawFontTexture(text, x, y, anchor, true); });
        DrawPlain(text, x, y, anchor);
    } else {
        DrawWithBorder(places, color,
                       [&](float dx, float dy, bool) { DrawPlain(text, x + dx, y + dy, anchor); });
    }
}

template <size_t N>
void Graphics::DrawBorderedString(const float (&places)[N][2], const TextFormat& format, StringView source,
                                  float x, float y, int32_t color, int32_t anchor, bool tags) {
    std::shared_ptr<const String> text = Language::SharedText(source, true);
    TextScope scope(*this, format, x, y, anchor);
    if (tags || (PeekAutoTextLayout() && HasTags(*text))) {
        // A colour tag would override the outline's colour, so the copies around the text go
        // without them.
        String plain = TextLayout::RemoveColorTag(*text);
        DrawWithBorder(places, color, [&](float dx, float dy, bool border) {
            DrawString2(border ? plain : *text, x + dx, y + dy, anchor);
        });
    } else {
        DrawBorderedPlain(places, *text, x, y, color, anchor);
    }
}

template <size_t N>
void Graphics::DrawBorderedText(const float (&places)[N][2], const TextFormat& format, StringView source,
                                float x, float y, float width, int32_t color, int32_t anchor) {
    std::shared_ptr<const String> text = Language::SharedText(source, true);
    String plain = TextLayout::RemoveColorTag(*text);
    int32_t inLine = AnchorInLine(anchor);
    TextScope scope(*this, format, x, y, inLine);
    bool visible = TextLayout::IsPictographVisible();
    // The setting belongs to TextLayout and outlasts this call, so it is put back even if a draw
    // throws.
    Finally restore([&] { TextLayout::SetPictographVisible(visible); });
    DrawWithBorder(places, color, [&](float dx, float dy, bool border) {
        // Pictographs are left out of the border copies and appear once, with the text itself.
        TextLayout::SetPictographVisible(visible && !border);
        DrawTextLine(border ? plain : *text, x + dx, y + dy, width, inLine, anchor);
    });
}

// Takes the text as it is, without Language::SharedText or a TextScope, and with its upper left
// corner at the point.
void Graphics::DrawPlainBold(StringView text, float x, float y, int32_t color) {
    DrawBorderedPlain(Around, text, x, y, color, TopLeft);
}
void Graphics::DrawStringBold(const TextFormat& format, StringView text, float x, float y, int32_t color,
                              int32_t anchor) {
    DrawBorderedString(Around, format, text, x, y, color, anchor, false);
}
void Graphics::DrawStringBold2(const TextFormat& format, StringView text, float x, float y, int32_t color,
                               int32_t anchor) {
    // The last argument sends the text through TextLayout even if automatic layout is off or there
    // are no tags.
    DrawBorderedString(Around, format, text, x, y, color, anchor, true);
}
void Graphics::DrawStringShadow(const TextFormat& format, StringView text, float x, float y, int32_t color,
                                int32_t anchor) {
    DrawBorderedString(Below, format, text, x, y, color, anchor, false);
}
void Graphics::DrawStringShadow2(const TextFormat& format, StringView text, float x, float y, int32_t color,
                                 int32_t anchor) {
    DrawBorderedString(Below, format, text, x, y, color, anchor, true);
}
void Graphics::DrawTextBold(const TextFormat& format, StringView text, float x, float y, float width,
                            int32_t color, int32_t anchor) {
    DrawBorderedText(Around, format, text, x, y, width, color, anchor);
}
void Graphics::DrawTextShadow(const TextFormat& format, StringView text, float x, float y, float width,
                              int32_t color, int32_t anchor) {
    DrawBorderedText(Above, format, text, x, y, width, color, anchor);
}

} // namespace pelta
