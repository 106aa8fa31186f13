#include "framework/graphics/RenderTasks.h"

#include "framework/graphics/Graphics.h"

namespace pelta {

void RenderTasks::Append(const RenderTasks& content, const platform::Matrix4& transform) {
    for (auto list : {&RenderTasks::Texts, &RenderTasks::Balloons, &RenderTasks::Touches}) {
        for (Overlay overlay : content.*list) {
            // y runs downward on the picture and upward in the transform.
            platform::Vector3 place = transform.Apply({overlay.X, -overlay.Y, 0});
            overlay.X = place.x;
            overlay.Y = -place.y;
            overlay.Zoom *= transform.m[0];
            (this->*list).push_back(std::move(overlay));
        }
    }
}

} // namespace pelta
