/*
 * Works out the font scale of a pack in percent, either from the number that the pack asks for or
 * by measuring its translations against their sources.
 */
#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Font.h"
#include "framework/text/LanguagePack.h"
#include "framework/text/TextLayout.h"
#include "platform/engine/Gui.h"

namespace pelta {
namespace {

constexpr size_t ShortestSample = 50, LongestSample = 199, Samples = 20;
constexpr int32_t SampleSize = 24;                        // pixels
constexpr int32_t SmallestScale = 25, LargestScale = 200; // what a pack can ask for and still be read

// The translations' room against that of the sources, in percent, by some twenty long texts.
// Each is measured in the font of its language.
int32_t MeasureScale(const PackTemplate& texts, StringView languageCode) {
    auto file = texts.Files.find(u"text");
    std::vector<const LangPackRecord*> samples;
    // A pack without the file "text" yields no samples, and so a scale of 100.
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
    int32_t scale = UiThread::Run([&] {
        auto width = [](StringView text, const platform::GuiStyle& style) {
            return platform::Gui::CalcSize(TextLayout::RemoveTag(text), style).width;
        };
        const platform::GuiStyle from{Font::GetGUIFont(u"ja-JP"), SampleSize},
            to{Font::GetGUIFont(languageCode), SampleSize};
        float sum = 0;
        int32_t measured = 0;
        // The step spreads the samples over the file: 100 texts are taken at every 5th, which
        // makes 20. As the division rounds down, up to 39 can be measured.
        for (size_t i = 0; i < samples.size(); i += std::max(samples.size() / Samples, size_t(1))) {
            float translation = width(samples[i]->To->front(), to);
            // A source 300 wide against a translation 400 wide gives 75. A translation without
            // width adds 0, which avoids a division by zero.
            sum += translation > 0 ? width(samples[i]->From.front(), from) * 100 / translation : 0;
            measured++;
        }
        return int32_t(sum) / measured;
    });
    // 97 becomes 100, 90 stays, and 60 is raised to 75.
    return scale >= 96 ? 100 : std::max(scale, 75);
}

} // namespace

int32_t LanguagePack::FontScale() const {
    int32_t scale = 100;
    String asked = StringEx::ToLowerCase(Info.Scale);
    if (asked.empty() || asked == u"auto") {
        scale = MeasureScale(Texts, Info.Code);
    } else {
        std::erase(asked, u'%');
        // "80%" gives 80 and "500" is cut to 200, while "0" or a word that isn't a number gives
        // 100. For Thai, 100 then ends as 85.
        int32_t percent = JInteger::TryParse(asked).value_or(0);
        scale = percent < 1 ? 100 : std::clamp(percent, SmallestScale, LargestScale);
    }
    // Thai letters stand taller than the font's size.
    return StringEx::ToLowerCase(Info.Code).starts_with(u"th") ? scale * 85 / 100 : scale;
}

} // namespace pelta
