/*
 * Turns labels, pictures and plain areas into textured quads over the whole target. Each draw
 * opens a GuiPass, which swaps in its own draw state and restores the caller's when it goes out of
 * scope. Callers count y downward, while the quads are built with y upward, so positions are
 * flipped against the target's height on the way. The stack of open groups is shared by all draws:
 * its top entry gives the offset and the clip. Label and CalcSize both take their text from the
 * Glyphs cache.
 */
#include "platform/engine/Gui.h"

#include "platform/engine/Error.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

// Alpha has factors of its own so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 =
// 0.75, where SrcAlpha would leave 0.5.
constexpr PassSettings Flat{.depthWrite = false,
                            .depthTest = Compare::Always,
                            .blend = true,
                            .source = Blend::SrcAlpha,
                            .destination = Blend::OneMinusSrcAlpha,
                            .sourceAlpha = Blend::One,
                            .destinationAlpha = Blend::OneMinusSrcAlpha};

// How far the open groups move what is drawn, and what they leave visible; positions run downward.
struct Group {
    float x = 0, y = 0;
    Area visible;
};
// Entries are already summed with their outer groups and cut to them, so only the last one
// matters. Empty means no offset and no clip.
std::vector<Group> groups;

// Sets the state for a GUI draw and puts the caller's back.
class GuiPass {
public:
    GuiPass(uint32_t texture, bool blend) : before_(Renderer::State()) {
        // Both shaders are made at the first pass, whichever it asks for, and are kept from then
        // on.
        static const auto blended = Shader::Create("Hidden/Gui", Flat);
        static const auto opaque = [] {
            PassSettings pass = Flat;
            pass.blend = false;
            return Shader::Create("Hidden/GuiOpaque", pass);
        }();
        DrawState& state = Renderer::State();
        state.shader = blend ? blended.get() : opaque.get();
        state.texture = texture;
        state.premultiplied = false;
        state.blendColor = {};
        state.blendAlpha = 1;
        state.viewport = {0, 0, Gl::TargetWidth(), Gl::TargetHeight()};
        Gl::LoadPixelMatrix();
        Gl::ClearClip();
        if (!groups.empty()) {
            const Area& visible = groups.back().visible;
            // The clip counts from the bottom: in a target 600 high, an area at y 100 with height
            // 200 starts at 600 - 300 = 300. BeginGroup leaves whole numbers, so the casts cut
            // nothing off.
            Gl::SetClip(int(visible.x), Gl::TargetHeight() - int(visible.y + visible.height),
                        int(visible.width), int(visible.height));
        }
    }
    ~GuiPass() { Renderer::State() = before_; }

private:
    DrawState before_;
};

// Here top is the upper edge with y upward, and uv.y belongs to the bottom edge.
void AddQuad(float left, float top, float width, float height, const Area& uv, Color32 color) {
    float bottom = top - height, right = left + width;
    Vertex* v = Renderer::AddShape(4);
    v[0] = {left, bottom, 0, uv.x, uv.y, color};
    v[1] = {right, bottom, 0, uv.x + uv.width, uv.y, color};
    v[2] = {right, top, 0, uv.x + uv.width, uv.y + uv.height, color};
    v[3] = {left, top, 0, uv.x, uv.y + uv.height, color};
}

void Quad(const Area& area, const Area& uv, Color32 color) {
    Group group = groups.empty() ? Group() : groups.back();
    AddQuad(area.x + group.x, float(Gl::TargetHeight()) - area.y - group.y, area.width, area.height, uv,
            color);
}

} // namespace

// A known name gives the same object each time, held by the map. An unknown one isn't remembered
// and is asked for again.
std::shared_ptr<const Font> Font::Load(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const Font>, std::less<>> fonts;
    int chain = Fonts::ChainOf(name);
    if (chain < 0) {
        return nullptr;
    }
    auto found = fonts.find(name);
    return found != fonts.end()
               ? found->second
               : fonts.emplace(name, std::make_shared<Font>(std::string(name), chain)).first->second;
}

std::shared_ptr<const Font> Font::Default() {
    return Load("Fonts/default");
}

void Gui::Label(const Area& area, std::u16string_view text, const GuiStyle& style) {
    // Fetched ahead of the pass, because shaping a new text can bind textures or flush and empty
    // the atlas.
    const TextPicture& picture = Glyphs::Get(text, style);
    if (picture.glyphs.empty()) {
        return;
    }
    GuiPass pass(picture.glyphs.front().texture, true);
    Group group = groups.empty() ? Group() : groups.back();
    // Glyphs are drawn for whole pixels.
    float left = std::floor(area.x + group.x + 0.5f),
          baseline = float(Gl::TargetHeight()) - std::floor(area.y + group.y + picture.ascent + 0.5f);
    Color32 color = ToColor32(style.textColor);
    for (const PlacedGlyph& glyph : picture.glyphs) {
        // One text may spread over several atlas pages, so the texture is set before each quad.
        // The negative v height below puts v1 at the bottom edge and v0 at the top.
        Renderer::State().texture = glyph.texture;
        // The atlas holds its rows from the top.
        AddQuad(left + glyph.x, baseline - glyph.y, glyph.width, glyph.height,
                {glyph.u0, glyph.v1, glyph.u1 - glyph.u0, glyph.v0 - glyph.v1}, color);
    }
}

void Gui::DrawTexture(const Area& area, const Texture& texture, const Area& uv, bool alphaBlend,
                      const Color& tint) {
    GuiPass pass(texture.Handle(), alphaBlend);
    // Must follow the pass, whose constructor resets this flag.
    Renderer::State().premultiplied = texture.IsPremultiplied();
    Quad(area, uv, ToColor32(tint));
}

void Gui::Fill(const Area& area, const Color& color) {
    GuiPass pass(Renderer::WhiteTexture(), true);
    Quad(area, {0, 0, 1, 1}, ToColor32(color));
}

void Gui::BeginGroup(const Area& area) {
    Group outer = groups.empty() ? Group{0, 0, {0, 0, float(Gl::TargetWidth()), float(Gl::TargetHeight())}}
                                 : groups.back();
    Group group{outer.x + area.x, outer.y + area.y, {}};
    // Edges are rounded, not the width, so that neighbours meet: 10.4 with width 10.3 covers 10 to
    // 21, and the next group, from 20.7, begins at 21.
    float left = std::max(std::floor(group.x + 0.5f), outer.visible.x),
          top = std::max(std::floor(group.y + 0.5f), outer.visible.y);
    float right = std::min(std::floor(group.x + area.width + 0.5f), outer.visible.x + outer.visible.width);
    float bottom = std::min(std::floor(group.y + area.height + 0.5f), outer.visible.y + outer.visible.height);
    // A group wholly outside its outer one gets size 0 rather than a negative one.
    group.visible = {left, top, std::max(0.0f, right - left), std::max(0.0f, bottom - top)};
    groups.push_back(group);
}

void Gui::EndGroup() {
    if (groups.empty()) {
        throw Error("No GUI group is open.");
    }
    groups.pop_back();
}

// Shapes the text and makes its glyphs like Label, which then finds them ready. Every line counts,
// even an empty one: "a\nb" at size 12 is 24 high, and an empty text 12.
Gui::TextSize Gui::CalcSize(std::u16string_view text, const GuiStyle& style) {
    const TextPicture& picture = Glyphs::Get(text, style);
    return {picture.width, picture.height};
}

uint64_t Gui::GlyphsMade() {
    return Glyphs::Made();
}

} // namespace platform
