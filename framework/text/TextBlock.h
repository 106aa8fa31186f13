#pragma once

#include "framework/graphics/Font.h"
#include "framework/text/TextTag.h"

namespace pelta {

class Graphics;

// A part of a laid-out text that is drawn in one piece: characters of one font and colour, a picture or a
// button.
struct TextBlock {
    enum class Kinds { Text, Picture, Button };

    Kinds Kind = Kinds::Text;
    pelta::Font Font;
    int32_t Color = 0;
    std::optional<int32_t> BorderColor;
    String Text;
    int32_t Length = 0;       // characters, a picture or a button being one
    TagParameters Parameters; // of a picture or a button
    // The block's place, from the box's upper left corner.
    float X = 0, Y = 0, Width = 0;
    // The block is shown for so many frames and hidden for as many; 0: always shown.
    int32_t Blink = 0, BlinkCount = 0;

    bool IsText() const { return Kind == Kinds::Text; }
    float Bottom() const { return Y + float(Font.GetHeight()); }
    // The width without the room that a button keeps around it.
    float OwnWidth() const { return Kind == Kinds::Button ? float(Font.GetHeight()) : Width; }
    // The text of the first characters.
    StringView Beginning(int32_t length) const;
    // Draws the block from the box's corner, showing the first `length` characters; `count` is how often the
    // layout was drawn.
    void Draw(Graphics& g, float x, float y, int32_t length, int32_t count) const;

private:
    void DrawText(Graphics& g, float x, float y, int32_t length) const;
    void DrawPicture(Graphics& g, float x, float y, int32_t count) const;
    void DrawButton(Graphics& g, float x, float y) const;
};

// The width that a picture's tag takes in a text.
float PictureWidth(const TagParameters& parameters, const Font& font);

} // namespace pelta
