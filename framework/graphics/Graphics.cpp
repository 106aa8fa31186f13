// The target, the state and its stacks.
#include "framework/graphics/Graphics.h"

#include "framework/core/Color.h"
#include "framework/core/DisplayMetrics.h"
#include "framework/core/Log.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Offscreen.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/graphics/StateStack.h"
#include "framework/resources/Image.h"
#include "framework/text/TextLayout.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// Drawing leaves colours that are multiplied by their alpha; pictures have them as they are.
platform::Color32 WithoutAlpha(platform::Color32 c) {
    // Alpha 0 would divide by zero, and at 255 the division changes nothing.
    if (c.a == 0 || c.a == 255) {
        return c;
    }
    // Half the alpha is added to round to the nearest: a channel of 64 at alpha 128 gives (16320 +
    // 64) / 128 = 128. A channel above its alpha is held at 255.
    auto divide = [&](int channel) { return uint8_t(std::min(255, (channel * 255 + c.a / 2) / c.a)); };
    return {divide(c.r), divide(c.g), divide(c.b), c.a};
}

} // namespace

// Doesn't call Init, because the size depends on the target, which the public constructors set
// first.
Graphics::Graphics(bool screen) : isGUI_(screen) {}

Graphics::Graphics() : Graphics(true) {
    Init();
}

Graphics::Graphics(std::shared_ptr<Image> image) : Graphics(false) {
    render_ = std::move(image);
    Init();
}

Graphics::Graphics(Offscreen& offscreen, bool dynamic) : Graphics(false) {
    // A dynamic context draws into the offscreen's image, but its offscreen_ keeps Finish from
    // writing pixels. A static one has no render_ at all: its content stays in the mesh managers.
    if (dynamic) {
        offscreen_ = &offscreen;
        render_ = offscreen.GetImage();
    } else {
        keptBy_ = &offscreen;
    }
    Init();
}

Graphics::~Graphics() {
    if (current_ == this) {
        current_ = nullptr;
    }
    // An exception that left a destructor would end the program, so a failed Finish is only
    // logged.
    try {
        Finish();
    } catch (const std::exception& error) {
        Log::Info(u"Graphics::Finish", error);
    }
}

void Graphics::Init() {
    const Image* target = keptBy_ ? keptBy_->GetImage().get() : render_.get();
    width_ = target ? target->GetWidth() : DisplayMetrics::WidthPixels().load();
    height_ = target ? target->GetHeight() : DisplayMetrics::HeightPixels().load();
    ResetRender();
}

// BeginState and EndState match stacks to depths by this order alone, so a further stack needs a
// line here and a larger Depths table. Local coordinates are ended before matrices are popped,
// because they refer to levels of the matrix stack.
template <class F> void Graphics::ForStacks(F action) {
    action(localCoordinates_, &Graphics::EndLocalCoordination);
    action(depthOffsetStack_, &Graphics::PopDepthOffset);
    action(clipStack_, &Graphics::PopClip);
    action(fontStack_, &Graphics::PopFont);
    action(renderModeStack_, &Graphics::PopRenderMode);
    action(localMatrixStack_, &Graphics::PopMatrix);
    action(blendModeStack_, &Graphics::PopBlendMode);
    action(clipEnableStack_, &Graphics::PopClipEnable);
    action(originStack_, &Graphics::PopOrigin);
    action(renderQueueStack_, &Graphics::PopRenderQueue);
    action(imageClipStack_, &Graphics::PopImageClip);
    action(cullingStack_, &Graphics::PopCulling);
    action(imageExpandStack_, &Graphics::PopImageExpand);
}

void Graphics::ResetRender() {
    // The localize and layout settings belong to the thread, not to this context. Constructing a
    // context therefore also drops what its thread had pushed.
    Font::ClearLocalizeSettings();
    ClearAutoTextLayout();
    TextLayout::SetPictographVisible(true);
    // The stacks are emptied without popping, since the values they would bring back are all set
    // anew below.
    ForStacks([](auto& stack, auto) { stack.clear(); });
    useFontTextureStack_.clear();
    stackState_.clear();

    color_ = BLACK;
    font_ = Font();
    font_.SetFontTexture(defaultUseFontTexture_);
    flipmode_ = FLIP_NONE;
    renderMode_ = RenderMode();
    blendMode_ = BlendMode();
    renderQueue_ = 0;
    depthOffset_ = 0;
    cameraDepth_ = 0;
    // This value is shared by all contexts, so a reset of one changes it for the others too.
    imageExpand_ = DefaultImageExpand;
    fontScaleOffsetEnable_ = true;
    scale_ = 100;
    SetCurrentMeshManager(0);
    clipEnable_ = isGUI_;
    setFigureClip_ = useFigureClip_ = false;
    ClearImageClip();
    ClearCulling();
    ClearRenderRect();
}

RenderTasks& Graphics::Recorded() {
    // A static offscreen keeps a separate list for each mesh manager, other targets one for the
    // whole image. The screen has no image and must not come here.
    std::shared_ptr<RenderTasks>& tasks = keptBy_ ? GetMeshManager().Tasks : Deref(render_).Tasks;
    if (!tasks) {
        tasks = std::make_shared<RenderTasks>();
    }
    return *tasks;
}

void Graphics::BeginPaint(int32_t meshId) {
    // Where things are drawn at once, nothing is gathered that would have to be emptied.
    if (!IsRenderGUIMode()) {
        for (const auto& [id, meshes] : MeshManagers()) {
            if (meshId == -1 || meshId == id) {
                meshes->BeginMesh();
            }
        }
    }
    if (meshId == -1) {
        ClearRecorded();
    }
    ResetRender();
    SetFont(pelta::Font());
    if (meshId != -1 && !IsRenderGUIMode()) {
        // Must follow ResetRender, which makes manager 0 the current one.
        SetCurrentMeshManager(meshId);
    }
    Graphics::SetCurrent(this);
}

void Graphics::ClearRecorded() {
    if (render_) {
        render_->Tasks.reset();
    }
}

// The picture's own pixels lie under what was drawn.
void Graphics::Finish() {
    // The screen and both kinds of offscreen context have no texture to write here, so for them
    // Finish does nothing.
    platform::Texture2D* texture = render_ && !offscreen_ ? render_->GetTexture2D() : nullptr;
    if (!texture || std::all_of(meshManList_.begin(), meshManList_.end(),
                                [](const auto& entry) { return entry.second->IsEmpty(); })) {
        return;
    }
    width_ = texture->Width(); // it may have been resized
    height_ = texture->Height();
    std::vector<platform::Color32> pixels(size_t(width_) * size_t(height_));
    {
        auto canvas = platform::RenderTexture::Create(width_, height_, 24, platform::TextureFormat::ARGB32);
        // The pixels have to be read while the canvas is still the target, hence the inner block,
        // which ends before the texture is written.
        platform::Gl::TargetScope drawing(canvas);
        platform::Gl::Clear(true, true, {0, 0, 0, 0}, true);
        platform::Gui::DrawTexture({0, 0, float(width_), float(height_)}, *texture, {0, 0, 1, 1}, true);
        RenderMeshes();
        canvas->GetPixels(0, 0, width_, height_, pixels);
    }
    for (platform::Color32& pixel : pixels) {
        pixel = WithoutAlpha(pixel);
    }
    texture->SetPixels(0, 0, width_, height_, pixels);
    texture->Apply();
    render_->SetAlphaType(-1); // by its new pixels
    // The drawn content is now part of the pixels. Emptying the managers keeps a second Finish,
    // such as the destructor's, from drawing it twice.
    for (const auto& [id, meshes] : meshManList_) {
        meshes->BeginMesh();
    }
}

void Graphics::BeginState() {
    StackState& state = stackState_.emplace_back();
    // Only the depths are noted, not the contents, so values popped from below this level can't be
    // brought back.
    ForStacks([&, i = 0](const auto& stack, auto) mutable { state.Depths[i++] = stack.size(); });
    state.GLRender = glRenderCount_;
    state.Before = {clipRect_, origin_, renderMode_, blendMode_, imageClip_, culling_};
}

void Graphics::EndState(bool fault) {
    // ResetRender may have dropped the state in the meantime; then there is nothing to undo.
    if (stackState_.empty()) {
        return;
    }
    // Copied, because a reference would be invalid after pop_back.
    StackState state = stackState_.back();
    stackState_.pop_back();
    while (glRenderCount_ > state.GLRender) {
        EndGLRender(false);
    }
    ForStacks([&, i = 0](const auto& stack, auto pop) mutable {
        // A clip stack that was 2 deep at the start and is 5 deep now gets three pops. One that is
        // shallower than before is left as it is.
        for (const size_t depth = state.Depths[i++]; stack.size() > depth;) {
            (this->*pop)();
        }
    });
    // Pops bring back only what was pushed. After a normal end, values set directly stay in force;
    // after a fault these six are put back, and only now, because the pops above overwrite the
    // same fields. The colour isn't among them.
    if (fault) {
        const Settings& before = state.Before;
        StoreClip(before.Clip.X, before.Clip.Y, before.Clip.Width, before.Clip.Height);
        SetOrigin(before.Origin.x, before.Origin.y);
        renderMode_ = before.Render;
        blendMode_ = before.Blend;
        imageClip_ = before.ImageClip;
        culling_ = before.Culling;
    }
}

// Colours

int32_t Graphics::GetColorOfRGB(int32_t r, int32_t g, int32_t b, int32_t a) {
    return pelta::Color(r, g, b, a);
}
platform::Color Graphics::ArgbToColor(int32_t argb) {
    return pelta::Color(argb).GetColor();
}
int32_t Graphics::ColorToArgb(const platform::Color& color) {
    return pelta::Color(color);
}

// Modes

void Graphics::SetRenderMode(int32_t op, int32_t srcRatio, int32_t dstRatio) {
    // Old screens ask for halves that make 256.
    renderMode_ = {op, srcRatio, op == OP_ADD && srcRatio + dstRatio == 256 ? dstRatio - 1 : dstRatio};
}

void Graphics::PushRenderMode(int32_t op, int32_t srcRatio, int32_t dstRatio) {
    // Saved first, since the next call overwrites it. For OP_ADD, ratios of 128 and 128 are then
    // kept as 128 and 127.
    PushRenderMode();
    SetRenderMode(op, srcRatio, dstRatio);
}

void Graphics::PopRenderMode() {
    Restore(renderMode_, renderModeStack_);
}

void Graphics::SetBlendMode(int32_t mode, int32_t color) {
    // Checked before the assignment, so a refused mode leaves the current one in place.
    if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE) {
        throw ArgumentException(Text(u"no blend mode ", mode));
    }
    blendMode_ = {mode, color};
}

void Graphics::PushBlendMode(int32_t mode, int32_t color) {
    PushBlendMode();
    SetBlendMode(mode, color);
}

void Graphics::PopBlendMode() {
    Restore(blendMode_, blendModeStack_);
}

void Graphics::PushRenderQueue(int32_t queue) {
    // The old queue must be on the stack before the new one replaces it, or PopRenderQueue would
    // bring back the wrong one.
    PushRenderQueue();
    renderQueue_ = queue;
}

void Graphics::PopRenderQueue() {
    Restore(renderQueue_, renderQueueStack_);
}

} // namespace pelta
