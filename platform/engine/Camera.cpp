#include "platform/engine/Camera.h"

#include "platform/engine/Gl.h"
#include "platform/engine/Texture.h"

namespace platform {

std::vector<Camera*> Camera::all_;

Camera::Camera() {
    all_.push_back(this);
}

Camera::~Camera() {
    std::erase(all_, this);
}

void Camera::Render() {
    if (!Target) {
        return;
    }
    // The callback may give the camera another target.
    std::shared_ptr<RenderTexture> target = Target;
    struct MatrixScope {
        MatrixScope() { Gl::PushMatrix(); }
        ~MatrixScope() { Gl::PopMatrix(); }
    } matrix;
    Gl::TargetScope drawing(target);
    float height = 2 * OrthographicSize, width = height * float(target->Width()) / float(target->Height());
    Gl::LoadOrtho(Position.x - width / 2, Position.y - height / 2, width, height, Position.z + Near,
                  Position.z + Far);
    if (Clear != ClearFlags::Nothing) {
        Gl::Clear(true, Clear == ClearFlags::SolidColor, Background, true);
    }
    // The callback may drop the camera.
    if (std::function<void()> rendered = Rendered) {
        rendered();
        if (std::find(all_.begin(), all_.end(), this) == all_.end()) {
            return;
        }
    }
    if (Effect) {
        auto source = RenderTexture::Temporary(target->Width(), target->Height());
        Gl::Blit(*target, source);
        Effect(*source, target);
    }
}

void Camera::RenderAll() {
    // A callback can make and drop cameras, so each is looked up again before its turn.
    std::vector<Camera*> turn = all_;
    std::stable_sort(turn.begin(), turn.end(),
                     [](const Camera* a, const Camera* b) { return a->Order < b->Order; });
    std::exception_ptr failure; // the first camera's; it keeps no other from its turn
    for (Camera* camera : turn) {
        if (std::find(all_.begin(), all_.end(), camera) == all_.end() || !camera->Enabled) {
            continue;
        }
        try {
            camera->Render();
        } catch (const std::exception&) {
            failure = failure ? failure : std::current_exception();
        }
    }
    if (failure) {
        std::rethrow_exception(failure);
    }
}

} // namespace platform
