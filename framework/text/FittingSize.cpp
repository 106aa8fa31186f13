#include "framework/text/FittingSize.h"

#include "framework/graphics/Font.h"
#include "framework/graphics/Stage.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

// All that an answer depends on beside the text.
struct Question {
    Font Fitted; // in the size that it begins with
    int32_t Height, Smallest;
    float Room, ScreenScale;
    int32_t (*WidthOf)(const Font&, StringView);
    int32_t Texts;
    bool operator==(const Question&) const = default;
};

struct Answer {
    String Text;
    Question Asked{};
    int32_t Size = 0;
};

} // namespace

int32_t FittingSize(Font font, StringView text, int32_t size, int32_t smallest, float room,
                    int32_t (*widthOf)(const Font& font, StringView text)) {
    // Where two texts share a place, they are measured in turn.
    static std::array<Answer, 256> answers;
    Answer& answer = answers[std::hash<StringView>()(text) % answers.size()];
    font.SetSize(size, true);
    const Font fitted = font.Fitting();
    const Question question{fitted,  fitted.GetHeight(), smallest, room, Stage::GetScreenScale(),
                            widthOf, Language::Version()};
    if (answer.Text != text || !(answer.Asked == question)) {
        while (size > smallest && float(widthOf(font, text)) > room) {
            font.SetSize(--size, true);
        }
        answer = {String(text), question, size};
    }
    return answer.Size;
}

} // namespace pelta
