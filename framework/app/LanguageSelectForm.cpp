/*
 * Lays the names out as a centred grid, moves a selection through it and hands the chosen index to
 * a callback. Draw works out the layout anew each time and registers a touch region with each
 * cell, so touches match what is on the screen. A touch sets select_ through the base class and
 * then clicks the select key, so fingers and keys end in the same branch of Update. index_ stays
 * on the current language while select_ moves.
 */
#include "framework/app/LanguageSelectForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/core/JCalendar.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/LanguagePackMaker.h"
#include "framework/text/TextLayout.h"
#include "platform/engine/Files.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Resources.h"

namespace pelta {
namespace {

// Arrange adds this to the window's height and DrawLanguage starts the rows below it, so both must
// use the same value.
constexpr int32_t TitleHeight = 24;

// Frames of the window's animation.
constexpr int32_t Button = 1, SelectedButton = 2, CurrentButton = 3;

// Both the label on the soft key and the name by which Update recognizes its press.
constexpr StringView MakePack = u"CSV出力";

} // namespace

// Sizes are in the window's own units, before Scale. A point x inside it lies at X + x * Scale on
// the screen.
struct LanguageSelectForm::Window {
    float X, Y; // on the screen
    int32_t Width, Height;
    int32_t CellWidth, RowHeight;
    float Scale;
};

// The seventh language brings the second column. columns_ reads langs_ and not the parameter,
// which has been moved from by then, so langs_ must stay declared before it.
LanguageSelectForm::LanguageSelectForm(std::vector<String> languages, int32_t index, OnSelectMethod onSelect)
    : LibraryFormBase(FORMID_LANGUAGESELECT), langs_(std::move(languages)), index_(index),
      columns_(langs_.size() > 6 ? 2 : 1), onSelect_(std::move(onSelect)) {
    select_ = index;
}

bool LanguageSelectForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel(String(Config::DEBUG && Config::ENGINE_EDITOR ? MakePack : u""), u"戻る");
    return true;
}

bool LanguageSelectForm::Update() {
    LibraryFormBase::Update();
    // Moving comes first: if a direction and the select key arrive in the same step, the cell
    // moved to is chosen.
    MoveSelection();
    if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) {
        Pop();
        // An empty list has no valid index, so the form just closes without calling back.
        if (!langs_.empty()) {
            onSelect_(select_);
        }
    } else if (IsPushSoftLabel(MakePack, 0)) {
        CreateLangPack();
    } else if (IsPushSoftLabel(u"戻る", 0)) {
        Pop();
    }
    return true;
}

void LanguageSelectForm::MoveSelection() {
    const std::pair<int32_t, int32_t> steps[] = {{Canvas::KEY_UP, -columns_},
                                                 {Canvas::KEY_DOWN, columns_},
                                                 {Canvas::KEY_LEFT, -1},
                                                 {Canvas::KEY_RIGHT, 1}};
    const int32_t count = int32_t(langs_.size());
    // The order of the table matters: one column uses just its first two rows, up and down, and
    // two columns use all four.
    for (const auto& [key, step] : std::span(steps).first(size_t(columns_ * 2))) {
        if (Canvas::GetInstance().CheckKeyRepeat(key) && count > 0) {
            // Adding count keeps the left side from going negative. Wrapping runs through the
            // list, not within a column: with 7 languages in two columns, up from 0 gives (0 - 2 +
            // 7) % 7 = 5, which is in the right column.
            select_ = (select_ + step + count) % count;
        }
    }
}

// Writes the pack file of the current language, from the source that its translators read.
void LanguageSelectForm::CreateLangPack() const {
    // Names must match the entries of langs_ exactly. The endings take the place of "_ja" in the
    // file's name.
    static constexpr std::pair<StringView, StringView> FromJapanese[] = {
        {u"日本語", u"_ja"}, {u"中文(简体)", u"_SC"}, {u"中文(繁體)", u"_TC"}, {u"한국어", u"_ko"}};
    // Goes by index_, the language in use, not by the one that is selected in the list.
    const auto* language =
        std::ranges::find(FromJapanese, At(langs_, index_), [](const auto& row) { return row.first; });
    const bool japanese = language != std::end(FromJapanese);
    const JCalendar now;
    // Year and month make one number: 2024 and 5 give 202405.
    const auto made = LanguagePackMaker::MakeLangPackTemplate(
        japanese, now.Get(JCalendar::YEAR) * 100 + now.Get(JCalendar::MONTH), true);
    // Cuts off the extension, since write() adds its own ending. A name "pack_ja.csv" becomes
    // "pack_ko" for Korean; for languages outside the table "_ja" is replaced by itself and stays.
    const String name = StringUtil::Replace(made.File.substr(0, made.File.rfind(u'.')), u"_ja",
                                            japanese ? language->second : u"_ja");
    const std::filesystem::path folder = platform::DevicePath("Localize");
    auto write = [&](StringView ending, StringView text) {
        const std::string lines = ToUtf8(StringUtil::Replace(text, u"\n", u"\r\n"));
        platform::ReplaceFile(folder / ToUtf8(Text(name, ending)),
                              {reinterpret_cast<const uint8_t*>(lines.data()), lines.size()});
    };
    // A single file is a plain .csv. When there is a copy too, the two endings keep it from
    // overwriting the original.
    write(made.Copy.empty() ? u".csv" : u"(org).csv", made.Text);
    if (!made.Copy.empty()) {
        write(u"(cpy).csv", made.Copy);
    }
    platform::OpenFolder(folder);
}

// With 8 languages on a screen 240 wide and higher than that, a cell is min(150, (240 - 16 - 2) /
// 2) = 111 wide, the window 224 wide and 4 * 26 + 24 = 128 high. X is then 8, which leaves just
// enough room for the frame that DrawWindow puts around it.
LanguageSelectForm::Window LanguageSelectForm::Arrange(float screenWidth, float screenHeight) const {
    constexpr int32_t CellWidth = 150, Border = 8;
    Window window{.CellWidth = CellWidth, .RowHeight = columns_ == 1 ? 28 : 26, .Scale = 1};
    // Small landscape screens shrink the whole window instead of narrowing its cells, as the
    // height is short too.
    if (columns_ == 2 && screenWidth < 400 && screenWidth > screenHeight) {
        window.Scale = 0.75f;
    } else if (columns_ == 2) {
        window.CellWidth = std::min(CellWidth, (int32_t(screenWidth) - 2 * Border - 2) / 2);
    }
    window.Width = window.CellWidth * columns_ + 2;
    // Rounds up to whole rows: 7 languages in two columns need (7 + 1) / 2 = 4 rows.
    window.Height = (int32_t(langs_.size()) + columns_ - 1) / columns_ * window.RowHeight + TitleHeight;
    window.X = std::trunc((screenWidth - float(window.Width) * window.Scale) / 2);
    window.Y = std::trunc((screenHeight - float(window.Height) * window.Scale) / 2);
    return window;
}

void LanguageSelectForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
    const float width = float(surface.GetGameWidth()), height = float(surface.GetGameHeight());
    const Window window = Arrange(width, height);
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 128));
    // Kept because Scale() sets the scale rather than multiplying it; the same value is put back
    // at the end.
    const float scale = g.GetScale();
    g.Scale(scale * window.Scale);
    // The origin is given in scaled units, so it is divided first: 45 on the screen is 60 at a
    // scale of 0.75.
    g.SetOrigin(window.X / window.Scale, window.Y / window.Scale);
    DrawWindow(g, 0, 0, window.Width, window.Height, Text(u"Select Language(", langs_.size(), u")"));
    for (int32_t i = 0; i < int32_t(langs_.size()); i++) {
        DrawLanguage(g, window, i);
    }
    g.Scale(scale);
    g.PopOrigin();
}

void LanguageSelectForm::DrawLanguage(Graphics& g, const Window& window, int32_t number) {
    const float width = float(window.CellWidth), height = float(window.RowHeight);
    // Cells fill row by row. With a window 224 wide, number 5 is in column 1 of row 2: x = 112, y
    // = 24 + 2 * 26 = 76.
    const float x = float(number % columns_ * (window.Width / columns_)),
                y = float(TitleHeight + number / columns_ * window.RowHeight);
    const bool selected = number == select_, current = number == index_;
    if (current) { // a little larger, so that it shows around the selection
        Peltalib::Window()->DrawHorizontalLayer(g, x + 14, y + 4, window.CellWidth - 28, CurrentButton, 0);
    }
    // The current language, while not selected, has just the larger button from above.
    if (selected || !current) {
        Peltalib::Window()->DrawHorizontalLayer(g, x + 16, y + 6, window.CellWidth - 32,
                                                selected ? SelectedButton : Button, 0);
    }
    DrawLanguageTitle(g, At(langs_, number), x, y, width, height, selected ? SelectedColor : TextColor);
    // AddTouch wants screen coordinates and knows nothing of the scale, so both are applied here.
    // The number goes into the lower 16 bits, from which Set() takes it out again.
    AddTouch(ID_DLGCMD, window.X + x * window.Scale, window.Y + y * window.Scale, width * window.Scale,
             height * window.Scale, VALUE_SELECT | number);
}

// Some scripts are too fine for the font at this size: there are pictures of their names.
void LanguageSelectForm::DrawLanguageTitle(Graphics& g, StringView title, float x, float y, float width,
                                           float height, int32_t color) {
    constexpr int32_t Names = 16; // the picture
    constexpr int32_t NameX = 104, ThaiY = 210, HindiY = 252, NameWidth = 152, NameHeight = 42;
    if (title == u"ไทย" || title == u"हिंदी") {
        // The picture holds the names at three times their size, so 152 by 42 pixels are drawn
        // about 51 by 14. The colour applies to text only.
        g.DrawScaledImage(Peltalib::img(Names), x + (width - NameWidth / 3.0f) / 2, y + 7, NameWidth / 3.0f,
                          NameHeight / 3.0f, NameX, title == u"ไทย" ? ThaiY : HindiY, NameWidth, NameHeight);
    } else {
        TextLayout::Draw(g, title, x + 20, y + 4, width - 40, height - 8, color, 6,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
}

} // namespace pelta
