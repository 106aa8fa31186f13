#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/engine/Values.h"

namespace platform {

class RenderTexture;

// Renders into a texture once in each frame, after the updates and before the GUI events; cameras with a
// smaller order first. What appears is drawn by its Rendered callback.
class Camera {
public:
    enum class ClearFlags { Nothing, Depth, SolidColor };

    Camera();
    ~Camera();
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

    int Order = 0;
    bool Enabled = true;
    std::shared_ptr<RenderTexture> Target;
    ClearFlags Clear = ClearFlags::Depth;
    Color Background{0, 0, 0, 0};
    // Half the visible height; the width follows from the target.
    float OrthographicSize = 1;
    Vector3 Position;
    // Visible depth, counted from the camera's position.
    float Near = 0.3f, Far = 1000;
    // Runs with the target and the projection set.
    std::function<void()> Rendered;
    // Draws the finished picture (source) into the target (destination), changed.
    std::function<void(const RenderTexture& source, const std::shared_ptr<RenderTexture>& destination)>
        Effect;

    // Renders now. Without a target nothing happens.
    void Render();

    // The frame loop's own step.
    static void RenderAll();

private:
    static std::vector<Camera*> all_;
};

} // namespace platform
