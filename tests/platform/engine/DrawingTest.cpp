/*
 * Draws into the 64 x 64 target of DrawingTest and reads pixels back to check blending, stencil,
 * depth, cameras and clipping groups. Other tests look at values instead: what texture formats
 * keep, which picture files are refused, and how texts are measured, ordered and split into
 * glyphs. A pixel test clears, sets a pass, draws and then reads, in that order, since the pass
 * set last decides how the next shape comes out. Many glyph tests compare two results with each
 * other, such as a letter in pieces with the same letter whole.
 */
#include "platform/engine/Camera.h"
#include "platform/engine/Error.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Gui.h"
#include "tests/platform/engine/Canvas.h"
#include "tests/shared/Allocated.h"

namespace platform {
namespace {

TEST_F(DrawingTest, PassesBlendAsTheyAreSet) {
    PassSettings mix{.depthTest = Compare::Always,
                     .blend = true,
                     .source = Blend::SrcAlpha,
                     .destination = Blend::OneMinusSrcAlpha,
                     .sourceAlpha = Blend::One,
                     .destinationAlpha = Blend::OneMinusSrcAlpha,
                     .stages = TextureStages::None};
    PassSettings add = mix, subtract = mix, hidden = mix, faint = mix;
    add.destination = add.destinationAlpha = Blend::One;
    add.sourceAlpha = Blend::SrcAlpha;
    // Copied only now that add is complete, so the two differ in nothing but the equation.
    subtract = add;
    subtract.equation = BlendEquation::ReverseSubtract;
    hidden.colorWrite = false;
    faint.alphaTest = Compare::Greater;
    faint.alphaReference = 0.99f;
    struct Case {
        const char* name;
        PassSettings pass;
        Color32 expected;
    };
    // Half of (200, 100, 0) over (100, 100, 100).
    const Case cases[] = {
        {"mix", mix, {150, 100, 50, 255}},           {"add", add, {200, 150, 100, 255}},
        {"subtract", subtract, {0, 50, 100, 255}},   {"no colour", hidden, {100, 100, 100, 255}},
        {"alpha test", faint, {100, 100, 100, 255}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Gl::Clear(true, true, ToColor({100, 100, 100, 255}), true);
        Material(Shader::Create("test", c.pass)).SetPass();
        Quad(0, 0, Size, Size, {200 / 255.f, 100 / 255.f, 0, 0.5f});
        EXPECT_TRUE(Near(At(10, 10), c.expected));
    }
}

TEST_F(DrawingTest, TheStencilHidesWhatLiesOutside) {
    PassSettings write{.depthWrite = false,
                       .depthTest = Compare::Always,
                       .stencilReference = 1,
                       .stencilWrite = true,
                       .colorWrite = false};
    PassSettings clipped{.depthTest = Compare::Always, .stencilTest = Compare::NotEqual};
    Gl::Clear(true, true, {0, 0, 0, 1}, true);
    Material(Shader::Create("write", write)).SetPass();
    // Leaves no colour, only a mark in the stencil on the pixels 8 to 23 both ways. The large quad
    // then passes only where that mark is, which makes 7 and 24 the first pixels outside.
    Quad(8, 8, 16, 16, {});
    Material(Shader::Create("clipped", clipped)).SetPass();
    Quad(0, 0, Size, Size, {1, 0, 0, 1});
    EXPECT_EQ(At(8, 8), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(At(7, 8), (Color32{0, 0, 0, 255}));
    EXPECT_EQ(At(24, 23), (Color32{0, 0, 0, 255}));
}

// What is drawn later lies nearer, by 0.1575 of a range of 1,500,000. Floats are 0.125 apart there.
TEST_F(DrawingTest, DepthKeepsFourThousandPicturesOfTwoMaterialsInOrder) {
    Gl::LoadOrtho(0, 0, Size, Size, 0, 1500000);
    Gl::Clear(true, true, {0, 0, 0, 1}, true);
    std::array<std::vector<Vertex>, 2> vertices;
    std::array<std::vector<uint32_t>, 2> indices;
    constexpr int Count = 4000;
    float depth = 1498976;
    for (int i = 0; i < Count; i++) {
        // With floats 0.125 apart, taking away 0.1575 rounds to a single step of 0.125. A depth
        // buffer of 24 bits has steps of about 0.089 over this range, so neighbours still differ.
        depth -= 0.1575f;
        size_t material = size_t(i % 2);
        // Each leaves a column of the one before it visible, so every neighbour is compared.
        float left = float(i % (Size - 1));
        uint32_t first = uint32_t(vertices[material].size());
        // Red and green hold the number of the picture, so a pixel tells which one is on top: 300
        // is stored as 44 and 1, and 44 | 1 << 8 is 300 again.
        Color32 color{uint8_t(i), uint8_t(i >> 8), uint8_t(material), 255};
        for (auto [x, y] : {std::pair(0, 0), {2, 0}, {2, Size}, {0, Size}}) {
            vertices[material].push_back({left + float(x), float(y), depth, 0, 0, color});
        }
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) {
            indices[material].push_back(first + corner);
        }
    }
    Material even(Shader::Create("even", {.queue = 2000})), odd(Shader::Create("odd", {.queue = 2450}));
    std::array<Mesh, 2> meshes;
    // All odd pictures are drawn before all even ones, so the order of drawing can't give the
    // right result. Only the depth can sort the two meshes into each other.
    for (size_t i : {1, 0}) {
        (i == 0 ? even : odd).SetPass();
        meshes[i].Set(vertices[i], indices[i]);
        meshes[i].DrawNow(Matrix4());
    }
    for (int x = 0; x < Size; x++) {
        int last = 0;
        for (int i = 0; i < Count; i++) {
            // Each picture is two columns wide, so column x is covered by those that start at x or
            // x - 1, and the last of them has to show. In column 0 that is 3969, the largest
            // multiple of 63 below 4000.
            last = i % (Size - 1) == x || i % (Size - 1) == x - 1 ? i : last;
        }
        Color32 pixel = At(x, 5);
        EXPECT_EQ(pixel.r | pixel.g << 8, last) << "column " << x;
    }
}

TEST_F(DrawingTest, TexturesKeepWhatTheirFormatHolds) {
    // Four bits hold multiples of 17: 100 becomes 6 * 17 = 102 and 90 becomes 5 * 17 = 85. Formats
    // without alpha read as 255.
    const std::pair<TextureFormat, Color32> cases[] = {
        {TextureFormat::ARGB32, {100, 150, 200, 90}},
        {TextureFormat::RGB24, {100, 150, 200, 255}},
        {TextureFormat::RGB565, {98, 149, 197, 255}},
        {TextureFormat::ARGB4444, {102, 153, 204, 85}},
    };
    for (const auto& [format, expected] : cases) {
        auto texture = Texture2D::Create(2, 2, format);
        texture->SetPixel(1, 0, {100, 150, 200, 90});
        texture->Apply();
        EXPECT_TRUE(Near(texture->GetPixel(1, 0), expected)) << int(format);
        auto again = Texture2D::Decode(texture->EncodePng(), TextureFormat::ARGB32);
        EXPECT_EQ(again->GetPixel(1, 0), texture->GetPixel(1, 0));
        // This pixel was never set: a new texture is opaque white, which is what Color32() stands
        // for.
        EXPECT_EQ(again->GetPixel(0, 1), Color32());
    }
    auto texture = Texture2D::Create(4, 4, TextureFormat::ARGB32);
    std::array<Color32, 4> room;
    // There is room for the four pixels, so the error is about the rectangle, which reaches to 5
    // in a texture of 4.
    EXPECT_THROW(texture->GetPixels(3, 3, 2, 2, room), Error);
    EXPECT_THROW(texture->SetPixel(0, 4, {}), Error);
}

// A black JPEG, 64 x 64, with so many scans of nothing.
std::vector<uint8_t> ScannedJpeg(int scans) {
    std::vector<uint8_t> out = {0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0};
    auto put = [&](std::initializer_list<uint8_t> bytes, size_t filled = 0, uint8_t with = 0) {
        out.insert(out.end(), bytes);
        out.insert(out.end(), filled, with);
    };
    put({}, 64, 1);
    put({0xFF, 0xC2, 0, 11, 8, 0, 64, 0, 64, 1, 1, 0x11, 0});
    // A Huffman table with a single code, one bit long, for the symbol 0. The length 20 is made of
    // 2 bytes for itself, 1 for the table's number, 16 counts and 1 symbol.
    put({0xFF, 0xC4, 0, 20, 0, 1}, 16);
    for (int i = 0; i < scans; i++) {
        // A scan is ten bytes of header with no data behind it, yet a progressive decoder may go
        // over the whole picture for each. A small file can thus ask for a lot of work, so nine
        // scans are accepted below and 1000 are refused.
        put({0xFF, 0xDA, 0, 8, 1, 1, 0, 0, 0, 0});
    }
    put({0xFF, 0xD9});
    return out;
}

TEST_F(DrawingTest, BrokenPicturesAreErrors) {
    EXPECT_EQ(Texture2D::Decode(ScannedJpeg(9), TextureFormat::ARGB32)->Width(), 64);
    std::vector<uint8_t> png = Texture2D::Create(40, 30, TextureFormat::ARGB32)->EncodePng();
    EXPECT_EQ(MeasurePicture(png).width, 40);
    auto huge = png;
    // Bytes 16 to 23 of a PNG are its width and height, behind the signature of 8 bytes and the
    // length and name of the first chunk.
    std::fill(huge.begin() + 16, huge.begin() + 24, 0x7F);
    auto cut = png;
    cut.resize(50);
    auto endless = png; // the part after its header says that it goes on far beyond the file
    endless[33] = 0x7F;
    auto empty = png; // far more pixels than it can hold
    std::fill(empty.begin() + 16, empty.begin() + 24, 0);
    // Both sides become 0x0F00, or 3840: over 14 million pixels from the data of 40 x 30.
    empty[18] = empty[22] = 0x0F;
    // The whole is 1 x 1, but its first frame 65535 x 65535.
    const std::vector<uint8_t> gif = {'G',  'I', 'F', '8', '9', 'a', 1,   0,   1,   0, 0, 0, 0,
                                      0x2C, 0,   0,   0,   0,   255, 255, 255, 255, 0, 2, 0, 0x3B};
    // The whole is 1 x 1 again, and its frame does have three pixels. A few bytes can hold thousands of them.
    const std::vector<uint8_t> tall = {'G', 'I', 'F', '8', '9', 'a', 1, 0, 1, 0, 0,    0,    0, 0x2C, 0,
                                       0,   0,   0,   1,   0,   3,   0, 0, 2, 2, 0x84, 0x0B, 0, 0x3B};
    // A drawing behind the header of a JPEG of 257 x 257.
    std::string drawing = "\xFF\xD8\xFF\xC0\1\1\x08\1\1\1\1\1\1\x11\1 <svg width='257' height='257'><rect "
                          "width='9' height='9'/></svg>";
    const std::vector<uint8_t> svg(drawing.begin(), drawing.end());
    for (const auto& bytes : {huge, cut, endless, empty, gif, tall, svg, ScannedJpeg(1000),
                              std::vector<uint8_t>(), std::vector<uint8_t>(100, 0xFF)}) {
        EXPECT_THROW(Texture2D::Decode(bytes, TextureFormat::ARGB32), Error);
    }
    // A GIF whose first frame fills a part of the lower row: three pixels of one colour and a transparent
    // one.
    const uint8_t small[] = {'G',  'I', 'F', '8', '9', 'a', 5,    0,    2,  0,   0x81, 0,  0,
                             0,    0,   0,   10,  20,  30,  40,   50,   60, 70,  80,   90, 0x21,
                             0xF9, 4,   1,   0,   0,   2,   0,    0x2C, 1,  0,   1,    0,  4,
                             0,    1,   0,   0,   2,   2,   0x8C, 0x55, 0,  0x3B};
    auto picture = Texture2D::Decode(small, TextureFormat::ARGB32);
    EXPECT_EQ(picture->Width(), 5);
    // The frame is 4 x 1 and starts at column 1 of the second row from the top, which is y 0 here
    // as pixels count upward. Column 0 lies outside the frame and column 4 holds its transparent
    // pixel, so both have no alpha.
    for (auto [x, color] : {std::pair(0, Color32{0, 0, 0, 0}),
                            {1, {10, 20, 30, 255}},
                            {3, {10, 20, 30, 255}},
                            {4, {0, 0, 0, 0}}}) {
        EXPECT_EQ(picture->GetPixel(x, 0), color) << x;
        EXPECT_EQ(picture->GetPixel(x, 1).a, 0) << x;
    }
    // A progressive JPEG: its frame comes under the marker C2.
    const uint8_t jpeg[] = {0xFF, 0xD8, 0xFF, 0xE0, 0, 4,  0, 0, 0xFF, 0xC2, 0,
                            11,   8,    0,    30,   0, 40, 1, 1, 0x11, 0};
    EXPECT_EQ(MeasurePicture(jpeg).height, 30);
    // Fourteen bytes end in the middle of the height. A header that is cut off gives a width of 0
    // and not an error.
    EXPECT_EQ(MeasurePicture({jpeg, 14}).width, 0);
}

TEST_F(DrawingTest, ACameraRendersIntoItsTargetAndAnEffectChangesIt) {
    Camera camera;
    camera.Target = target;
    camera.Clear = Camera::ClearFlags::SolidColor;
    // This is half the height of the view. With the camera in the middle of the target, one unit
    // is one pixel.
    camera.OrthographicSize = Size / 2;
    camera.Position = {Size / 2, Size / 2, 0};
    Material paint(Shader::Create("paint", {.stages = TextureStages::None}));
    camera.Rendered = [&] {
        paint.SetPass();
        Quad(16, 16, 32, 32, {1, 1, 1, 1}, 10);
    };
    Camera::RenderAll();
    // The white quad covers 16 to 47, so this is its last row, and 15 is the first column outside.
    EXPECT_EQ(At(16, 47), Color32());
    EXPECT_EQ(At(15, 16), (Color32{0, 0, 0, 0}));
    Material blur(Shader::Find("Hidden/BlurEffectConeTap"));
    const Vector3 taps[] = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
    camera.Effect = [&](const RenderTexture& source, const std::shared_ptr<RenderTexture>& destination) {
        Gl::Blit(source, destination, blur, taps);
    };
    Camera::RenderAll();
    // At the left edge of the quad, two of the four taps fall on column 15, which is empty, and
    // two on column 17, which is white. Their mean is half of 255, in alpha too. In the middle of
    // the quad all four are white.
    EXPECT_TRUE(Near(At(16, 32), {128, 128, 128, 128}));
    EXPECT_EQ(At(32, 32), Color32());
}

TEST_F(DrawingTest, GroupsMoveAndCutLabelsAndPictures) {
    Gl::Clear(true, true, {0, 0, 0, 1}, true);
    Gui::BeginGroup({10, 10, 20, 20});
    // This group begins at (20, 20) on the target and asks for 100 x 100, but the outer one ends
    // at 30. The fill begins above and to the left of both, so only 20 to 29 can turn red.
    Gui::BeginGroup({10, 10, 100, 100});
    Gui::Fill({-5, -5, 100, 100}, {1, 0, 0, 1});
    Gui::EndGroup();
    Gui::EndGroup();
    EXPECT_THROW(Gui::EndGroup(), Error);
    // Positions run downward, pixels upward.
    auto from = [&](int x, int y) { return At(x, Size - 1 - y); };
    EXPECT_EQ(from(20, 20).r, 255);
    EXPECT_EQ(from(29, 29).r, 255);
    EXPECT_EQ(from(19, 20).r, 0);
    EXPECT_EQ(from(30, 29).r, 0);
}

TEST_F(DrawingTest, TextsAreMeasuredAndShapedOnce) {
    GuiStyle style{Font::Load("Fonts/default-ja"), 16, FontStyle::Normal, {1, 1, 1, 1}};
    EXPECT_EQ(Gui::CalcSize(u"会社", style).width, 32);
    EXPECT_EQ(Gui::CalcSize(u"会社\nあ", style).height, 2 * Gui::CalcSize(u"あ", style).height);
    EXPECT_EQ(Gui::CalcSize(u"office", style).width, Gui::CalcSize(u"onions", style).width); // no ligatures
    // Numbers stand under each other where letters have widths of their own, too.
    EXPECT_EQ(Gui::CalcSize(u"$1,111", {Font::Default(), 17}).width,
              Gui::CalcSize(u"$8,000", {Font::Default(), 17}).width);
    EXPECT_LT(Gui::CalcSize(u"ill", {Font::Default(), 17}).width,
              Gui::CalcSize(u"mow", {Font::Default(), 17}).width);
    EXPECT_EQ(Font::Load("Fonts/none"), nullptr);
    // Joined letters take less room than the same letters alone.
    EXPECT_LT(Gui::CalcSize(u"سلام", style).width, Gui::CalcSize(u"س ل ا م", style).width);
    Gl::Clear(true, true, {0, 0, 0, 1}, true);
    Gui::Label({0, 0, Size, Size}, u"■", style);
    uint64_t made = Gui::GlyphsMade();
    Gui::Label({0, 0, Size, Size}, u"■", style);
    // The glyph was made for the first label, and drawing the same text again mustn't make
    // another.
    EXPECT_EQ(Gui::GlyphsMade(), made);
    EXPECT_EQ(At(8, Size - 9), Color32());
}

TEST_F(DrawingTest, LinesReadInTheDirectionOfTheirLanguage) {
    // Whichever letters come first, the next word stands behind them: at the right, and at the left in
    // Arabic.
    auto places = [](const char* font, std::u16string_view text) {
        return Glyphs::Carets(text, {Font::Load(font), 20});
    };
    for (std::u16string_view text : {u"ab: גד", u"שב: cd", u"\u2068שב\u2069: 12"}) {
        const std::vector<float> english = places("Fonts/default", text),
                                 arabic = places("Fonts/default-ar", text);
        // The carets are the horizontal places between characters. The one at 1 lies in the first
        // word and the one before the last character in the second, so comparing them tells which
        // word stands further right.
        EXPECT_GT(english[text.size() - 1], english[1]);
        EXPECT_LT(arabic[text.size() - 1], arabic[1]);
    }
    const std::vector<float> carets = places("Fonts/default", u"\u2068שלום");
    // Hebrew runs to the left, so the caret behind the first letter is further left than the one
    // before it, even though the isolate is never closed.
    EXPECT_GT(carets[1], carets[2]);
    EXPECT_EQ(carets.back(), 0) << "the next letter comes at the left";
}

TEST_F(DrawingTest, MarksOfDirectionTakeNoRoom) {
    const GuiStyle style{Font::Default(), 20};
    EXPECT_EQ(Gui::CalcSize(u"\u2068Pico\u2069 \u200F10", style).width,
              Gui::CalcSize(u"Pico 10", style).width);
    EXPECT_EQ(Gui::CalcSize(u"1\uFE0F0", style).width, Gui::CalcSize(u"10", style).width);
}

// In place of a letter that no font has, all texts show the same sign.
TEST_F(DrawingTest, LettersOfAllScriptsHaveAFont) {
    const GuiStyle style{Font::Default(), 40};
    const auto size = [](const char* font, std::u16string_view letter) {
        const PlacedGlyph glyph = Glyphs::Get(letter, {Font::Load(font), 40}).glyphs.at(0);
        return std::pair(glyph.width, glyph.height);
    };
    constexpr std::u16string_view Missing = u"\U0001FFFD", OldForm = u"\U0002F81A";
    EXPECT_EQ(size("Fonts/default", Missing), size("Fonts/default-ja", Missing)) << "an \"x\" in English";
    EXPECT_NE(size("Fonts/default", OldForm), size("Fonts/default", Missing)) << "the common form will do";
    for (std::u16string_view pair : {u"কঞ", u"கஔ", u"აფ", u"ԱՖ", u"🎮🔥", u"👍🌟"}) {
        const std::vector<PlacedGlyph> glyphs = Glyphs::Get(pair, style).glyphs;
        ASSERT_EQ(glyphs.size(), 2u);
        // Puts both sizes into one number. Two letters without a font would both turn into the
        // sign for missing ones and come out equal.
        EXPECT_NE(glyphs[0].width * 100 + glyphs[0].height, glyphs[1].width * 100 + glyphs[1].height);
    }
    // With the marks on them: Dosis has none.
    const std::vector<PlacedGlyph> marked = Glyphs::Get(u"b\u0301l", style).glyphs;
    ASSERT_EQ(marked.size(), 3u);
    // The mark ends before its b does, so it stands over the letter and doesn't take a place of
    // its own.
    EXPECT_LT(marked[1].x + marked[1].width, marked[0].x + marked[0].width);
    EXPECT_EQ(Glyphs::Get(u"👍🏽", style).glyphs.size(), 1u) << "a colour isn't a letter of its own";
    // Not as wide as kanji.
    EXPECT_EQ(Gui::CalcSize(u"Игры", style).width,
              Gui::CalcSize(u"Игры", {Font::Load("Fonts/default-ru"), 40}).width);
}

// One font of the system has two Tamil letters, but not the vowel signs that belong on them.
TEST_F(DrawingTest, SignsComeFromTheFontOfTheirLetter) {
    const GuiStyle style{Font::Default(), 40};
    EXPECT_EQ(Glyphs::Get(u"பா", style).glyphs.size(), 2u);
    EXPECT_EQ(Glyphs::Get(u"வ\u200Cா", style).glyphs.size(), 2u) << "behind a joiner";
    // Names that are copied from files come in pieces.
    struct Case {
        std::u16string_view pieces, letter;
    };
    for (const auto& [pieces, letter] :
         {Case{u"e\u0301", u"é"}, Case{u"か\u3099", u"が"}, Case{u"\u1112\u1161\u11AB", u"한"}}) {
        const std::vector<PlacedGlyph> made = Glyphs::Get(pieces, style).glyphs;
        ASSERT_EQ(made.size(), 1u);
        // The same corner in the glyph texture means the same glyph, so the pieces were joined
        // before a glyph was chosen.
        EXPECT_EQ(made[0].u0, Glyphs::Get(letter, style).glyphs[0].u0);
        EXPECT_EQ(made[0].v0, Glyphs::Get(letter, style).glyphs[0].v0);
    }
}

// A save can be forged: a font was looked for with each beginning of such a letter, for most of a minute.
TEST_F(DrawingTest, AHeapOfMarksIsSoonDrawn) {
    const std::u16string name = u"a" + std::u16string(1900, u'\u20D0');
    const GuiStyle style{Font::Default(), 40};
    // Done outside the measurement, so that the memory for opening fonts isn't counted. The limit
    // leaves about 2 KB for each of the 1900 marks.
    Glyphs::Get(u"a\u0301", style); // opens the fonts
    EXPECT_LT(pelta::AllocatedBy([&] { Glyphs::Get(name, style); }), 4'000'000u);
}

// Fonts claim letters that they have no outline for: the Japanese one "²", the Chinese one "℃".
TEST_F(DrawingTest, OnlyBlanksLeaveNoTrace) {
    for (const char* font : {"Fonts/default", "Fonts/default-ja", "Fonts/default-zh"}) {
        const GuiStyle style{Font::Load(font), 20};
        EXPECT_EQ(Glyphs::Get(u"²³µς℃Ⅴǎ", style).glyphs.size(), 7u) << font;
        EXPECT_EQ(Glyphs::Get(u"\u00A0\u2003\u2009\u3000\u200B\u200D\uFE0F\u00AD\u2800\u3164\u115F", style)
                      .glyphs.size(),
                  0u)
            << font;
    }
}

TEST_F(DrawingTest, KeysAreDrawnAroundTheirDigits) {
    const std::vector<PlacedGlyph> glyphs =
        Glyphs::Get(u"1\uFE0F\u20E30\uFE0F\u20E3", {Font::Default(), 40}).glyphs;
    ASSERT_EQ(glyphs.size(), 4u);
    // The selectors between them give no glyphs, so digits are at 0 and 2, each followed by its
    // key.
    for (size_t digit : {0, 2}) {
        const PlacedGlyph &inside = glyphs[digit], &key = glyphs[digit + 1];
        EXPECT_GT(inside.x, key.x);
        EXPECT_LT(inside.x + inside.width, key.x + key.width);
    }
    // The keys stand side by side, with one pixel allowed for their edges.
    EXPECT_LE(glyphs[1].x + glyphs[1].width, glyphs[3].x + 1);
}

// A text is placed by its line, and read by its capitals or full-width characters.
TEST_F(DrawingTest, LettersStandInTheMiddleOfTheirLine) {
    struct Case {
        const char* Font;
        std::u16string_view Text;
    };
    for (const auto& [font, text] : {Case{"Fonts/default", u"H"},
                                     {"Fonts/default-ja", u"田"},
                                     {"Fonts/default-ja", u"H"},
                                     {"Fonts/default-ru", u"Н"},
                                     {"Fonts/default-zh", u"田"}}) {
        for (int size = 9; size < 50; size += 4) {
            Gl::Clear(true, true, {0, 0, 0, 1}, true);
            // Puts a line as high as the font size in the middle of the target, so the strokes
            // should centre on 32.
            const float top = float(Size - size) / 2;
            Gui::Label({10, top, Size, Size}, text,
                       {Font::Load(font), size, FontStyle::Normal, {1, 1, 1, 1}});
            int sum = 0, rows = 0; // that have a stroke
            for (int y = 0; y < Size; y++) {
                int brightest = 0;
                for (int x = 0; x < Size; x++) {
                    brightest = std::max(brightest, int(At(x, y).r));
                }
                if (brightest > 100) {
                    // Twice the middle of row y, which keeps the sum whole. Strokes in the rows 28
                    // to 35 add up to 512, and 512 / (2 * 8) is 32, the middle of the target.
                    sum += 2 * y + 1;
                    rows++;
                }
            }
            ASSERT_GT(rows, 0);
            EXPECT_NEAR(float(sum) / float(2 * rows), float(Size) / 2, 1.01f) << font << " " << size;
        }
    }
}

} // namespace
} // namespace platform
