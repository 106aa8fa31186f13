#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Font.h"
#include "framework/text/LanguagePack.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

constexpr size_t ShortestSample = 50, LongestSample = 199, Samples = 20;
constexpr int32_t SmallestScale = 25, LargestScale = 200; // what a pack can ask for and still be read

// The translations' room against that of the sources, in percent, by some twenty long texts.
int32_t MeasureScale(const PackTemplate& texts) {
    auto file = texts.Files.find(u"text");
    std::vector<const LangPackRecord*> samples;
    for (const auto& record :
         file == texts.Files.end() ? std::vector<std::shared_ptr<LangPackRecord>>() : file->second) {
        size_t length = record->From.front().size();
        if (record->From.size() == 1 && record->To->size() == 1 && length >= ShortestSample &&
            length <= LongestSample) {
            samples.push_back(record.get());
        }
    }
    if (samples.empty()) {
        return 100;
    }
    const Font font;
    auto width = [&](StringView text) { return font.PlainWidth(TextLayout::RemoveTag(text)); };
    float sum = 0;
    int32_t measured = 0;
    for (size_t i = 0; i < samples.size(); i += std::max(samples.size() / Samples, size_t(1))) {
        float translation = width(samples[i]->To->front());
        sum += translation > 0 ? width(samples[i]->From.front()) * 100 / translation : 0;
        measured++;
    }
    int32_t scale = int32_t(sum) / measured;
    return scale >= 96 ? 100 : std::max(scale, 75);
}

} // namespace

int32_t LanguagePack::FontScale() const {
    int32_t scale = 100;
    String asked = StringEx::ToLowerCase(Info.Scale);
    if (asked.empty() || asked == u"auto") {
        scale = MeasureScale(Texts);
    } else {
        std::erase(asked, u'%');
        int32_t percent = JInteger::TryParse(asked).value_or(0);
        scale = percent < 1 ? 100 : std::clamp(percent, SmallestScale, LargestScale);
    }
    // Thai letters stand taller than the font's size.
    return StringEx::ToLowerCase(Info.Code).starts_with(u"th") ? scale * 85 / 100 : scale;
}

} // namespace pelta
