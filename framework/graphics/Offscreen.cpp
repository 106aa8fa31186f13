/*
 * Draws what callbacks gather as triangles into a texture of its own, which can then be used like
 * another picture. Static content is gathered once and kept until it becomes invalid, while the
 * dynamic callback is asked at each composing and can answer that nothing changed, so that the old
 * pixels stay. A frame goes from the camera to Compose, which renews the static content if needed,
 * gathers the dynamic content, draws both sorted by queue and places the recorded tasks. Callbacks
 * may dispose the offscreen they draw for: a Running guard then puts off the release until the
 * outermost one has returned.
 */
#include "framework/graphics/Offscreen.h"

#include <bit>

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/Finally.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/graphics/Blur.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Profiler.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/graphics/StableSort.h"
#include "framework/graphics/Stage.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Texture.h"

namespace pelta {

using platform::Matrix4;

// Plain pointers that own nothing. Dispose takes an entry out, and the destructor calls Dispose,
// so no entry outlives its object.
std::vector<Offscreen*> Offscreen::offscreenList_;

// Makes the object on the UI thread. An exception from the layout callback reaches the caller
// here, whereas UpdateLayouts logs it and goes on.
std::shared_ptr<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender,
                                                      GetLayoutMethod layout, int32_t order,
                                                      int32_t density) {
    if (!layout) {
        throw ArgumentException(u"An offscreen needs a layout.");
    }
    return UiThread::Run([&] {
        // The last reference may be let go on another thread, so the deleter takes the destruction
        // to the UI thread.
        std::shared_ptr<Offscreen> offscreen(new Offscreen, [](Offscreen* gone) {
            JThread::Shelter untilItHasGone;
            UiThread::Run([&] { delete gone; });
        });
        offscreen->dynamicRender_ = std::move(dynamicRender);
        offscreen->staticRender_ = std::move(staticRender);
        offscreen->getLayout_ = std::move(layout);
        offscreen->requestDensity_ = std::max(1, density);
        offscreen->camera_.Order = order - 100;
        // Holds a plain pointer: a shared one would make the offscreen own itself through its
        // camera, and it would never be deleted.
        offscreen->camera_.Rendered = [self = offscreen.get()] {
            // The callbacks may belong to a form that is being made or ended elsewhere.
            Stage::IsFormChanging() ? self->UpdateBlur(false) : self->Compose();
        };
        // Needs the layout and the density set above, and an owning shared_ptr, because Running
        // locks a weak reference. It makes the target, the image and the dynamic Graphics.
        offscreen->UpdateLayout();
        offscreen->graStatics_ = std::make_unique<Graphics>(*offscreen, false);
        offscreenList_.push_back(offscreen.get());
        return offscreen;
    });
}

Offscreen::~Offscreen() {
    Dispose();
}

// Draws once into an existing image by way of a temporary offscreen of the same size.
void Offscreen::Render(const std::shared_ptr<Image>& image, const RenderMethod& render) {
    UiThread::Run([&] {
        Deref(image->GetTexture2D()); // there is nothing to draw on without one
        const auto size = [&] { return Layout{image->GetWidth(), image->GetHeight()}; };
        const auto offscreen = CreateOffscreen(render, nullptr, size, 0, 1);
        offscreen->camera_.Rendered = [&] { offscreen->Compose(); }; // the caller is here, whatever forms do
        offscreen->Render();
        // Cleared only after the offscreen is complete, so that the callback can still draw the
        // image's former pixels.
        image->Clear(0);
        Graphics g(image);
        g.DrawImage(offscreen->GetImage(), 0, 0);
        g.Finish();
        // Must be taken over before the offscreen is disposed, since that disposes its image, too.
        image->Tasks = offscreen->GetImage()->Tasks;
        offscreen->Dispose();
    });
}

// Can be called repeatedly, also from within a callback. In that case it only marks the offscreen,
// and the last Running guard releases it.
void Offscreen::Dispose() {
    UiThread::Run([this] {
        std::erase(offscreenList_, this);
        disposed_ = isEmpty_ = true;
        if (running_ == 0) {
            Release();
        }
    });
}

// Has to bear a second call, as the destructor comes here again after an explicit Dispose. The
// callbacks are dropped as well, and with them whatever they captured.
void Offscreen::Release() {
    camera_.Target.reset();
    graStatics_.reset();
    graDynamics_.reset();
    shown_.clear();
    dynamicRender_ = staticRender_ = nullptr;
    getLayout_ = nullptr;
    if (image_) {
        image_->Dispose();
    }
}

// Besides counting, it holds a strong reference, so the object survives a callback that lets go
// the last outer one. The lock fails once destruction has begun; self is then null and callers
// must check it where they can be reached that late.
Offscreen::Running::Running(Offscreen& offscreen) : self(offscreen.weak_from_this().lock()) {
    if (self) {
        self->running_++;
    }
}

// Guards nest: Compose counts 1, RenderStatics within it 2, and only the return to 0 releases. The
// reference itself goes after this body, so the object is still there during Release.
Offscreen::Running::~Running() {
    if (self && --self->running_ == 0 && self->disposed_) {
        self->Release();
    }
}

void Offscreen::DisposeAll() {
    // Ends because each Dispose takes its own entry out of the list.
    while (!offscreenList_.empty()) {
        offscreenList_.back()->Dispose();
    }
}

// The texture

void Offscreen::UpdateLayouts() {
    // A layout's callback can make and let go other offscreens.
    for (Offscreen* offscreen : std::vector(offscreenList_)) {
        // The copied pointer may belong to an object that is gone, so it is only compared here and
        // not followed before it is found in the list.
        if (std::find(offscreenList_.begin(), offscreenList_.end(), offscreen) == offscreenList_.end()) {
            continue;
        }
        try {
            offscreen->UpdateLayout();
        } catch (const std::exception& error) {
            Log::Info(u"Offscreen::UpdateLayout", error); // the picture keeps its size
        }
    }
}

void Offscreen::UpdateLayout() {
    if (!getLayout_) {
        return;
    }
    Running running(*this);
    if (!running.self) {
        return;
    }
    Layout layout = getLayout_();
    // The callback may have disposed the offscreen; going on would make a new target for it.
    if (disposed_) {
        return;
    }
    // Lowers the density until the longer side fits. With a greatest size of 4096, a layout of
    // 1500 x 800 and a requested density of 4, 4096 / 1500 gives 2, so 3000 x 1600 is asked for. A
    // layout beyond the limit gives 0, which becomes 1, and Resize cuts the side.
    int32_t fits = platform::Texture::MaxSize() / std::max({1, layout.Width, layout.Height});
    int32_t density = std::clamp(fits, 1, requestDensity_);
    // Compared with the density used so far, so that repeated calls don't fill the log.
    if (density < requestDensity_ && Config::DEBUG && density != density_) {
        Log::Info(Text(u"オフスクリーンの解像度が最大サイズを超えたため、density が ", requestDensity_,
                       u" から ", density, u" へ低下しました。"));
    }
    if (std::exchange(density_, density) != density) {
        staticRendered_ = false; // it was gathered with the other density
        isEmpty_ = true;
    }
    Resize({layout.Width * density, layout.Height * density, layout.Format, layout.Filter});
}

// Makes a new target only if the rounded size or the format differs; otherwise the pixels stay.
// Whoever holds the image must fetch it again after such a change, because the former one is
// disposed.
void Offscreen::Resize(const Layout& layout) {
    using platform::TextureFormat;
    // Rounds up to a power of two within the limits: 10 becomes 32, 600 and 1000 both become 1024.
    auto side = [](int32_t size) {
        return int32_t(std::bit_ceil(uint32_t(std::clamp(size, 32, platform::Texture::MaxSize()))));
    };
    int32_t width = side(layout.Width), height = side(layout.Height);
    bool opaque = layout.Format == Image::Format::RGB24 || layout.Format == Image::Format::RGB565;
    // Just the two formats named here are passed on, by a cast that needs equal numbers in both
    // enums. RGB24 gets ARGB32 and is opaque by its alpha type alone.
    TextureFormat format = layout.Format == Image::Format::ARGB4444 || layout.Format == Image::Format::RGB565
                               ? TextureFormat(layout.Format)
                               : TextureFormat::ARGB32;
    if (!camera_.Target || camera_.Target->Width() != width || camera_.Target->Height() != height ||
        camera_.Target->Format() != format) {
        camera_.Target = platform::RenderTexture::Create(width, height, 24, format);
        std::shared_ptr<Image> before = std::move(image_);
        // Half the height, seen from the middle, makes one unit one pixel: a target of 1024 x 512
        // has the size 256 and the position 512, 256.
        camera_.OrthographicSize = float(height) / 2;
        camera_.Position = {float(width) / 2, float(height) / 2, 0};
        image_ = Image::Make(camera_.Target);
        image_->SetName(u"Offscreen");
        image_->SetAlphaType(opaque ? Image::ALPHATYPE_OPAQUE : Image::ALPHATYPE_OPATRANS);
        graDynamics_ = std::make_unique<Graphics>(*this, true);
        isEmpty_ = true;
        begun_ = false;
        if (before) {
            before->Dispose();
        }
    }
    // Outside the block above, because the density can change while the rounded size doesn't: 600
    // at density 1 and 300 at density 2 both need 1024. The second then has a standard width of
    // 512.
    if (density_ > 1) {
        image_->SetStandardResolution(float(width) / float(density_), float(height) / float(density_));
    } else {
        image_->SetStandardResolution(0, 0);
    }
    Image::Filter filter = layout.Filter == Image::Filter::Default ? Image::Filter::Point : layout.Filter;
    if (int32_t(camera_.Target->Filter()) != int32_t(filter)) {
        image_->SetFilterMode(filter);
    }
}

void Offscreen::Clear(int32_t color) {
    UiThread::Run([&] {
        if (disposed_) {
            return;
        }
        // With begun_ set, a clear from within a callback isn't wiped by BeginPicture. Compose
        // resets it at its start, so a clear before that doesn't last into the next drawn frame.
        isEmpty_ = begun_ = true;
        platform::Color clear = Graphics::ArgbToColor(color);
        if (image_->GetAlphaType() == Image::ALPHATYPE_OPAQUE) {
            clear.a = 1;
        }
        platform::Gl::TargetScope drawing(camera_.Target);
        platform::Gl::Clear(false, true, clear);
    });
}

// The contents

Matrix4 Offscreen::Transform(float x, float y, float depth, float scaleX, float scaleY) const {
    // Callers count y downward and meshes upward, hence the minus; depth is negated because a
    // smaller one is nearer. At density 2, the offset 10, 5 becomes 20, -10. The scale is left
    // alone, since Paint has already applied the density to the content.
    return Matrix4::Translate(x * float(density_), -y * float(density_), -depth) *
           Matrix4::Scale(scaleX, scaleY, 1);
}

void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    UiThread::Run([&] { SetStaticsTransform(Transform(x, y, depth, scaleX, scaleY)); });
}

void Offscreen::SetStaticsTransform(const Matrix4& transform) {
    UiThread::Run([&] {
        staticTransformGen_ = transform;
        // The general transform replaces those set for single ids, so it has to be set before
        // them.
        staticTransform_.clear();
    });
}

void Offscreen::SetMultiStaticsTransform(int32_t id, float x, float y, float depth, float scaleX,
                                         float scaleY) {
    UiThread::Run([&] { SetMultiStaticsTransform(id, Transform(x, y, depth, scaleX, scaleY)); });
}

void Offscreen::SetMultiStaticsTransform(int32_t id, const Matrix4& transform) {
    if (id < 0) {
        ThrowIndexOutOfRange(id, int64_t(staticTransform_.size()));
    }
    UiThread::Run([&] {
        // Ids skipped so far get a copy of the general transform: with an empty list, id 3 makes
        // four entries, of which 0 to 2 are such copies.
        if (size_t(id) >= staticTransform_.size()) {
            staticTransform_.resize(size_t(id) + 1, staticTransformGen_);
        }
        staticTransform_[size_t(id)] = transform;
    });
}

void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    UiThread::Run([&] { SetDynamicsTransform(Transform(x, y, depth, scaleX, scaleY)); });
}

void Offscreen::SetDynamicsTransform(const Matrix4& transform) {
    UiThread::Run([&] { dynamicTransform_ = transform; });
}

const Matrix4& Offscreen::StaticTransform(int32_t id) const {
    // The id -1, with which RenderStatics paints, becomes the largest size_t and so gets the
    // general transform. The reference holds only until the list is changed.
    return size_t(id) < staticTransform_.size() ? staticTransform_[size_t(id)] : staticTransformGen_;
}

void Offscreen::Paint(Graphics& g, int32_t meshId, const std::function<void()>& draw) {
    Graphics* before = Graphics::GetCurrent(); // static content can be drawn in the middle of the dynamic one
    g.Init();
    g.BeginPaint(meshId);
    // Ends the painting and restores the former Graphics even if the callback throws.
    Finally end([&] {
        g.EndGLRender(true);
        Graphics::SetCurrent(before);
    });
    g.Scale(float(density_) * 100);
    draw();
}

void Offscreen::RenderStatics() {
    UiThread::Run([&] {
        // Set before the callback runs, so that one that throws isn't called again at every frame.
        staticRendered_ = isEmpty_ = true;
        if (staticRender_ && !disposed_) {
            Running running(*this);
            Paint(*graStatics_, -1, [&] { staticRender_(*graStatics_, *this); });
        }
    });
}

// The method is called at once and not kept. When static content becomes invalid, Compose repeats
// only staticRender_, so the caller has to draw these meshes again.
void Offscreen::RenderMultiStatics(int32_t id, const MultiRenderMethod& method) {
    UiThread::Run([&] {
        if (!disposed_) {
            Running running(*this);
            isEmpty_ = true;
            Paint(*graStatics_, id, [&] { method(*graStatics_, *this, id); });
        }
    });
}

void Offscreen::RenderAlterStatics(const RenderMethod& method) {
    UiThread::Run([&] {
        if (disposed_) {
            return;
        }
        Running running(*this); // the static content that is there stays
        isEmpty_ = true;
        Graphics* before = Graphics::GetCurrent();
        // Stands before the change of the current Graphics, so that the former one returns even if
        // the method throws.
        Finally end([&] { Graphics::SetCurrent(before); });
        graStatics_->Init();
        graStatics_->Scale(float(density_) * 100);
        Graphics::SetCurrent(graStatics_.get());
        if (method) {
            method(*graStatics_, *this);
        }
    });
}

void Offscreen::Render() {
    UiThread::Run([this] { camera_.Render(); });
}

void Offscreen::Compose() {
    Profiler::Sample sample(u"Offscreen");
    Running running(*this);
    if (!running.self) {
        return;
    }
    rendering_ = true;
    Finally done([] { rendering_ = false; });
    // From here the first drawing empties the target, and the static meshes are due once.
    begun_ = staticsDrawn_ = false;
    // A disposed picture among those shown makes the whole result out of date, which the dynamic
    // callback can learn from the offscreen it is given.
    isEmpty_ = isEmpty_ || std::any_of(shown_.begin(), shown_.end(),
                                       [](const auto& picture) { return picture->IsDisposed(); });
    const auto& statics = graStatics_->MeshManagers();
    if (!staticRendered_ || std::any_of(statics.begin(), statics.end(),
                                        [](const auto& entry) { return entry.second->CheckBrokenMesh(); })) {
        RenderStatics();
    }
    bool drew = RenderDynamics();
    // Disposed by a callback: the guard still keeps the resources, but there is nothing left to
    // draw for.
    if (disposed_) {
        return;
    }
    isEmpty_ = false;
    if (drew) {
        DrawMeshes(true);
        ShowTasks();
    }
    MarkPictures(drew);
    UpdateBlur(drew);
}

// What is shown is in use, though it isn't drawn any more.
void Offscreen::MarkPictures(bool drew) {
    // Without new drawing the list of the last drawn frame stays in force. Its references also
    // keep those pictures alive.
    if (drew) {
        shown_.clear();
        for (const Graphics* g : {graDynamics_.get(), graStatics_.get()}) {
            for (const auto& [id, meshes] : g->MeshManagers()) {
                shown_.insert(shown_.end(), meshes->Pictures().begin(), meshes->Pictures().end());
            }
        }
    }
    for (const std::shared_ptr<Image>& picture : shown_) {
        picture->MarkUsed();
    }
}

// Returns what the callback answers. Without a callback it is true, so static content alone is
// drawn at each composing.
bool Offscreen::RenderDynamics() {
    // What was recorded on the picture belongs to what it shows, and stays with it.
    std::shared_ptr<RenderTasks> before = std::exchange(image_->Tasks, nullptr);
    bool drew = true;
    Finally keep([&] {
        if (!drew) {
            image_->Tasks = before;
        }
    });
    if (dynamicRender_) {
        Paint(*graDynamics_, -1, [&] { drew = dynamicRender_(*graDynamics_, *this); });
    }
    return drew;
}

void Offscreen::BeginPicture() {
    // Empties the target at most once per composing, however many times DrawMeshes is called.
    if (!std::exchange(begun_, true)) {
        platform::Gl::Clear(true, true, {0, 0, 0, 0}, true);
    }
}

// Can run several times within one composing. Each run draws the dynamic content gathered since
// the one before, and the first also draws the static content.
void Offscreen::DrawMeshes(bool last) {
    Profiler::Sample sample(u"DrawMesh");
    BeginPicture();
    auto forContents = [&](auto action) {
        for (const auto& [id, meshes] : graDynamics_->MeshManagers()) {
            if (!meshes->IsEmpty()) {
                action(*meshes, dynamicTransform_);
            }
        }
        if (staticsDrawn_) {
            return;
        }
        for (const auto& [id, meshes] : graStatics_->MeshManagers()) {
            if (!meshes->IsEmpty()) {
                action(*meshes, StaticTransform(id));
            }
        }
    };
    int contents = 0;
    // Counted in a pass of its own, because EndMesh must know beforehand whether a content has the
    // depths to itself. With two contents, or with more drawing to follow, it is told no.
    forContents([&](MeshManager&, const Matrix4&) { contents++; });
    pieces_.clear();
    forContents([&](MeshManager& meshes, const Matrix4& transform) {
        for (const MeshCall& call : meshes.EndMesh(last && contents == 1)) {
            // Keeps the address of the transform, not a copy: it also tells below which content
            // the piece came from.
            pieces_.push_back({call, &transform});
        }
    });
    staticsDrawn_ = true;
    // The pieces go in the order of their queues; with equal ones the dynamic content comes first, then the
    // meshes by number.
    StableSort(pieces_, [](const Piece& a, const Piece& b) { return a.call.Queue < b.call.Queue; });
    platform::Gl::LoadOrtho(0, 0, float(GetWidth()), float(GetHeight()), 0, float(MeshManager::DEPTH_MAX));
    Matrix4 fromTop = Matrix4::Translate(0, float(GetHeight()), 0);
    const MeshCall* before = nullptr;
    for (const Piece& piece : pieces_) {
        // Compares addresses, so a static transform with equal values isn't mistaken for the
        // dynamic one. Only dynamic content is clipped, and the clip is lifted after each piece
        // because static ones can follow in between.
        if (piece.transform == &dynamicTransform_) {
            graDynamics_->ClipMeshes();
        }
        // Hands over the previous call, or null for the first, from which Draw sees where a layer
        // begins. The pointers lead into pieces_, which must not change during this loop.
        piece.call.Draw(*piece.transform * fromTop, std::exchange(before, &piece.call));
        platform::Gl::ClearClip();
    }
    // What follows is still hidden by what lies before it.
    for (const auto& [id, meshes] : graDynamics_->MeshManagers()) {
        // Only the dynamic meshes are forgotten; the static ones stay gathered for the next
        // composing.
        meshes->NextMesh();
    }
}

// What was recorded goes where the content is shown that it was drawn with.
void Offscreen::ShowTasks() {
    // Made with the first tasks found, so an image without recorded things ends up with none at
    // all.
    std::shared_ptr<RenderTasks> shown;
    auto add = [&](const std::shared_ptr<RenderTasks>& tasks, const Matrix4& transform) {
        if (tasks) {
            shown = shown ? shown : std::make_shared<RenderTasks>();
            shown->Append(*tasks, transform);
        }
    };
    for (const auto& [id, meshes] : graStatics_->MeshManagers()) {
        add(meshes->Tasks, StaticTransform(id));
    }
    // At this point the image holds just what the dynamic callback recorded; below, the combined
    // tasks replace it.
    add(image_->Tasks, dynamicTransform_);
    if (shown && blur_) {
        shown->Texts.clear(); // they would stay sharp
        shown->Balloons.clear();
    }
    image_->Tasks = std::move(shown);
}

// The blur

void Offscreen::SetBlur(bool blur) {
    UiThread::Run([&] {
        if (std::exchange(blur_, blur) != blur) {
            blurFrame_ = 0;
            isEmpty_ = true; // what it shows has to be drawn again
            camera_.Effect = blur ? DrawBlurred : nullptr;
            if (blur) {
                // Dropped right away, since the picture may be shown before it is drawn again.
                image_->Tasks.reset();
            }
        }
    });
}

// The picture keeps its blur, so that a few frames after the last change nothing needs to be done any more.
void Offscreen::UpdateBlur(bool drew) {
    if (!blur_) {
        return;
    }
    // Drawing switches the effect on and starts the count at 0. The next two frames without
    // drawing count 1 and 2 and keep it; the third switches it off.
    if (drew && !camera_.Effect) {
        camera_.Effect = DrawBlurred;
        blurFrame_ = 0;
    } else if (!drew && camera_.Effect && ++blurFrame_ >= 3) {
        camera_.Effect = nullptr;
    }
}

} // namespace pelta
