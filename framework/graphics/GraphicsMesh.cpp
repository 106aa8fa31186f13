// From triangles to the card: at once, or gathered.
#include "framework/core/Color.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Offscreen.h"
#include "framework/graphics/Profiler.h"
#include "framework/graphics/ShaderBuilder.h"
#include "framework/graphics/StateStack.h"
#include "framework/resources/Image.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Texture.h"

namespace pelta {

using platform::Gl;

// Shapes take the modes here, pictures leave the pull towards a colour to their shader.
platform::Color Graphics::PassColor(platform::Color color, const RenderPass& pass, bool shape) const {
    if (blendMode_.Mode == BLEND_COLOR && shape && pass.How != RenderPass::Blending::Darken) {
        platform::Color to = ArgbToColor(blendMode_.Color);
        // Linear mix by the target colour's alpha: from 0.2 towards 1 at alpha 0.5 gives 0.5 + 0.1
        // = 0.6. The colour's own alpha stays as it is.
        auto pull = [&](float from, float end) { return end * to.a + from * (1 - to.a); };
        color = {pull(color.r, to.r), pull(color.g, to.g), pull(color.b, to.b), color.a};
    } else if (blendMode_.Mode == BLEND_LIGHT) {
        platform::Color light = ArgbToColor(blendMode_.Color);
        // Light multiplies pictures and shapes alike, and its alpha dims it further: 0.8 under
        // light 0.5 with alpha 0.5 becomes 0.2.
        color = {color.r * light.r * light.a, color.g * light.g * light.a, color.b * light.b * light.a,
                 color.a};
    }
    // The pass ratios run to 255, which leaves a channel unchanged.
    float ratio = float(pass.ColorRatio) / 255;
    return {color.r * ratio, color.g * ratio, color.b * ratio, color.a * float(pass.AlphaRatio) / 255};
}

uint32_t Graphics::ShaderBits(const Picture& picture, const RenderPass& pass, float alpha) const {
    using How = RenderPass::Blending;
    using enum ShaderBuilder::NameBits;
    uint32_t bits =
        (IsRenderGUIMode() ? NAMEBIT_GUI : NAMEBIT_NONE) | (picture.Texture ? NAMEBIT_TEXTURE : NAMEBIT_NONE);
    // While a figure is being set as the clip, the blend mode and alpha type play no part, so the
    // bits for them are left out.
    if (setFigureClip_) {
        return bits | (isFigureClipMask_ ? NAMEBIT_SETCLIP | NAMEBIT_MASKMODE : NAMEBIT_SETCLIP);
    }
    bits |= useFigureClip_ && clipEnable_ ? NAMEBIT_USECLIP : NAMEBIT_NONE;
    if (picture.Texture && blendMode_.Mode == BLEND_COLOR && pass.How != How::Darken) {
        bits |= NAMEBIT_BLEND;
    } else if (picture.Texture && blendMode_.Mode == BLEND_GRAYSCALE) {
        bits |= NAMEBIT_GRAYSCALE;
    }

    int32_t alphaType = picture.AlphaType;
    // Only a Replace pass that is nearly opaque or nearly invisible can keep a type other than
    // transparent. At alpha 0.5 even an opaque picture turns transparent; at 0.995 it keeps its
    // own type.
    if (pass.How != How::Replace || (alpha >= 0.01f && alpha <= 0.99f)) {
        alphaType = Image::ALPHATYPE_TRANSPARENT;
    } else if (alpha < 0.01f && alphaType != Image::ALPHATYPE_TRANSPARENT) {
        alphaType = Image::ALPHATYPE_ALPHATEST; // what can't be seen hides nothing
    }

    // Indexed by pass.How, so the entries must stay in the order of that enum's values, and a new
    // value needs an entry here.
    constexpr uint32_t Operators[] = {0,
                                      NAMEBIT_ADD | NAMEBIT_INDEX0,
                                      NAMEBIT_ADD | NAMEBIT_INDEX1,
                                      NAMEBIT_SUB | NAMEBIT_INDEX0,
                                      NAMEBIT_SUB | NAMEBIT_INDEX1,
                                      NAMEBIT_ADD | NAMEBIT_INDEX2};
    bits |=
        Operators[size_t(pass.How)] | (alphaType == Image::ALPHATYPE_OPAQUE ? NAMEBIT_OPAQUE : NAMEBIT_NONE);
    // Drawing at once stops here, without the bits for transparency and alpha test; NAMEBIT_OPAQUE
    // has already been set.
    if (IsRenderGUIMode()) {
        return bits;
    }
    return bits | (alphaType == Image::ALPHATYPE_TRANSPARENT || alphaType == Image::ALPHATYPE_OPATRANS
                       ? NAMEBIT_TRANSPARENT
                   : alphaType == Image::ALPHATYPE_ALPHATEST ? NAMEBIT_ALPHATEST
                                                             : NAMEBIT_NONE);
}

void Graphics::Submit(const Picture& picture, const RenderPass& pass, float alpha,
                      std::span<const platform::Vertex> corners, std::span<const uint32_t> indices) {
    const uint32_t bits = ShaderBits(picture, pass, alpha);
    // A forced shader wins over whatever the bits ask for.
    const std::shared_ptr<const platform::Shader>& shader =
        forcedShader_ ? forcedShader_ : ShaderBuilder::GetShader(bits);
    // What is translucent as a whole has no full pixels.
    const bool split = picture.AlphaType == Image::ALPHATYPE_OPATRANS && alpha > 0.99f &&
                       pass.How == RenderPass::Blending::Replace && !setFigureClip_ && !forcedShader_;
    // The blend colour goes along only with a picture. A shape already carries it in its corner
    // colours, through PassColor.
    Material material{shader,
                      picture.Texture,
                      picture.Texture && blendMode_.Mode == BLEND_COLOR ? blendMode_.Color : 0,
                      renderQueue_ + picture.RenderQueue,
                      split ? bits : 0,
                      picture.Texture ? picture.Name : StringView()};
    // Outside the GUI mode the triangles are only gathered, and RenderMeshes draws them later. In
    // it they are drawn right away, below.
    if (!IsRenderGUIMode()) {
        GetMeshManager().Add(material, corners, indices);
        for (size_t i = 0; Log::IsLoggingMesh && i < corners.size(); i++) {
            // Turns y back to running downward, as Corner had negated it.
            Log::AddLogMesh(picture.Texture ? picture.Name : u"null", corners[i].x, -corners[i].y,
                            GetMeshManager().CurrentDepth());
        }
        return;
    }
    if (Log::IsLoggingDrawCall) {
        Log::AddLogDrawCall(picture.Name, 1);
    }
    material.Make().SetPass();
    // The range from -height_ to 0 fits the negated y of Corner.
    Gl::LoadOrtho(0, float(-height_), float(width_), float(height_), -1, 1);
    SetTargetClip(ActiveClip());
    Gl::Triangles(corners, indices);
    // The clip is state of the card and would otherwise cut later drawing as well.
    Gl::ClearClip();
}

// For developers' statistics.
void Graphics::Count(const Picture& picture, std::span<const platform::Vertex> corners,
                     std::span<const uint32_t> indices) {
    if (!picture.Texture) {
        Config::drawShapeCount++;
        return;
    }
    Config::drawImageCount++;
    float area = 0; // of the texture, as a part of it
    // Indices left over after the last full triple are not counted.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const platform::Vertex &a = corners[indices[i]], &b = corners[indices[i + 1]],
                               &c = corners[indices[i + 2]];
        // Half the cross product of two edges in texture coordinates. Each half of a quad showing
        // the whole texture gives 0.5, so the quad adds up to 1, or 4096 pixels for a texture of
        // 64 by 64.
        area += std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) / 2;
    }
    Config::drawImageArea += ToInt(area * float(picture.Texture->Width()) * float(picture.Texture->Height()));
}

// Expects either one colour for all corners or one for each, and at least one, since colors[0] is
// read unconditionally. The corners are the caller's own and are recoloured for every pass, so
// they end up with the last pass's colours.
void Graphics::DrawTriangles(const Picture& picture, std::span<platform::Vertex> corners,
                             std::span<const uint32_t> indices, std::span<const platform::Color> colors) {
    UpdateGLClip();
    if (Config::COUNT_ENABLE) {
        Count(picture, corners, indices);
    }
    // Setting a figure clip or forcing a shader ignores the current render mode and uses the
    // passes of a default one.
    bool plain = setFigureClip_ || forcedShader_;
    float alpha = 0;
    for (const platform::Color& color : colors) {
        // The mean over the colours: corners with alpha 1, 1, 0 and 0 count as 0.5. Submit and
        // ShaderBits choose by this one value for the whole batch.
        alpha += color.a / float(colors.size());
    }
    for (const RenderPass& pass : RenderPasses::Of(plain ? RenderMode() : renderMode_)) {
        platform::Color32 first = platform::ToColor32(PassColor(colors[0], pass, !picture.Texture));
        for (size_t i = 0; i < corners.size(); i++) {
            corners[i].color = i == 0 || colors.size() == 1
                                   ? first
                                   : platform::ToColor32(PassColor(colors[i], pass, !picture.Texture));
        }
        Submit(picture, pass, alpha * float(pass.AlphaRatio) / 255, corners, indices);
    }
}

void Graphics::SetTargetClip(const std::optional<Rectangle>& clip) const {
    if (clip) {
        // The card measures the clip from the lower edge: with height_ 600, a bottom of 200
        // becomes 400. Without a clip nothing is set, and the present state stays.
        Gl::SetClip(clip->left, height_ - clip->bottom, clip->Width(), clip->Height());
    }
}

void Graphics::ClipMeshes() const {
    SetTargetClip(clipRegionGL_);
}

// Draws what is gathered. What follows lies on top of it.
void Graphics::RenderMeshes() {
    auto waiting = std::count_if(meshManList_.begin(), meshManList_.end(),
                                 [](const auto& entry) { return !entry.second->IsEmpty(); });
    // While keptBy_ is set, the meshes stay gathered for a later call.
    if (waiting == 0 || keptBy_) {
        return;
    }
    if (offscreen_) {
        Profiler::Sample sample(u"Offscreen.Flush");
        offscreen_->DrawMeshes();
        return;
    }
    Profiler::Sample sample(isGUI_ ? u"RenderMeshGL" : u"RenderMesh");
    const float depth = std::trunc(cameraDepth_ * -100 / float(MeshManager::DEPTH_MAX));
    const platform::Matrix4 matrix = glMatrix_ * platform::Matrix4::Translate(0, 0, depth);
    Gl::PushMatrix();
    Gl::LoadOrtho(0, float(-height_), float(width_), float(height_), 0, float(MeshManager::DEPTH_MAX));
    ClipMeshes();
    // Every manager is told whether just one of them has something to draw. NextMesh follows for
    // the empty ones too.
    for (const auto& [id, meshes] : meshManList_) {
        meshes->RenderMesh(matrix, waiting == 1);
        meshes->NextMesh();
    }
    Gl::ClearClip();
    Gl::PopMatrix();
    // Clears the depth alone, so that the depths just written can't hide what is drawn next.
    GLClear(true, false, false);
}

void Graphics::BeginGLRender(bool clipEnable) {
    if (!isGUI_) {
        return;
    }
    if (glRender_) {
        // A nested bracket first draws what the outer one has gathered, labels included, because
        // the matrix and clip region are replaced below.
        FlushGLRender(false);
    }
    // The meshes can still hold what a bracket that failed has left.
    for (const auto& [id, meshes] : meshManList_) {
        meshes->BeginMesh();
    }
    glTextCount_ = 0;
    glMatrix_ = {};
    glRender_ = true;
    glRenderCount_++;
    // Taken before PushClipEnable changes the clip state; ClipMeshes applies it when the meshes
    // are drawn.
    clipRegionGL_ = ActiveClip();
    PushClipEnable(clipEnable);
}

void Graphics::EndGLRender(bool force) {
    if (!glRender_) {
        return;
    }
    PopClipEnable();
    glRenderCount_--;
    // Only the outermost end draws: after two begins the first end leaves the count at 1, the
    // second brings it to 0. With force it draws at any depth.
    if (glRenderCount_ < 1 || force) {
        // The flags fall after the flush, since FlushGLRender does nothing once glRender_ is
        // false.
        Finally end([this] {
            glRenderCount_ = 0;
            glRender_ = false;
        });
        FlushGLRender(false);
    }
}

void Graphics::FlushGLRender(bool meshOnly) {
    if (!glRender_) {
        return;
    }
    Profiler::Sample sample(u"FlushGLRender");
    // Meshes come first, so that the labels lie on top of them. With meshOnly the labels keep
    // waiting.
    RenderMeshes();
    if (!meshOnly) {
        // Runs to glTextCount_, not to the list's size: resetting the count leaves the old entries
        // in the list.
        for (size_t i = 0; i < glTextCount_; i++) {
            const GLText& label = glTextList_[i];
            DrawLabel(label.Text, label.X, label.Y, label.Size, label.Style, label.Color, label.Clip);
        }
        glTextCount_ = 0;
    }
}

void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, int32_t color) {
    if (isGUI_ || offscreen_) {
        // A color of -1 is taken as BLACK.
        Gl::Clear(clearDepth, clearColor, ArgbToColor(color == -1 ? BLACK : color), clearStencil);
    }
    if (isGUI_ && Log::IsLoggingDrawCall) {
        Log::AddLogDrawCall(u"* GLClear", 1);
    }
}

// Depth

void Graphics::UpdateDepth(float depth) {
    setDepthValue_ = depth;
    if (!IsRenderGUIMode()) { // else everything covers what came before
        // The offset is added before scaling: offset 2, depth 3 and scale 10 give 50.
        GetMeshManager().SetDepth(ToInt((depthOffset_ + depth) * depthScale_), false);
    }
}

void Graphics::SetDepth(float depth) {
    UpdateDepth(depth);
}

void Graphics::SetDepthOffset(float offset) {
    depthOffset_ = offset;
    // A new offset puts the depth back to 0, so SetDepth has to come after it.
    UpdateDepth(0);
}

void Graphics::PushDepthOffset(float offset) {
    PushDepthOffset();
    SetDepthOffset(depthOffset_ + offset);
}

void Graphics::PopDepthOffset() {
    Restore(depthOffset_, depthOffsetStack_);
}

// Mesh managers

MeshManager* Graphics::GetMeshManager(int32_t id) {
    auto found = meshManList_.find(id);
    // An unknown id gives null here; only SetCurrentMeshManager creates managers.
    return found == meshManList_.end() ? nullptr : found->second.get();
}

void Graphics::SetCurrentMeshManager(int32_t id) {
    if (id < 0) {
        ThrowIndexOutOfRange(id, int64_t(meshManList_.size()));
    }
    // The lookup adds an empty slot for a new id, which is filled below.
    std::unique_ptr<MeshManager>& meshes = meshManList_[id];
    if (!meshes) {
        meshes = std::make_unique<MeshManager>();
        meshes->BeginMesh();
    }
    // Doesn't own the manager; meshManList_ does, so removing the entry would leave this pointer
    // dangling.
    meshes_ = meshes.get();
}

void Graphics::BeginMeshRecord() {
    GetMeshManager().BeginMeshRecord();
}
MeshRecord Graphics::EndMeshRecord() {
    return GetMeshManager().EndMeshRecord();
}

} // namespace pelta
