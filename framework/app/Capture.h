#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

class Image;
class SurfaceBase;

// Takes pictures of the screen for the player's albums, one after the other, while the forms stand still.
// Each entry is "width:height,suffix"; without a size, the picture is the view in its own pixels.
// Files are named by the time, the product and the suffix.
class Capture {
public:
    using Completed = std::function<void(const std::vector<String>& files)>;

    // Without a view: the game's. Without entries: the sizes that stores ask for.
    Capture(std::shared_ptr<SurfaceBase> view, std::vector<String> entries, Completed completed,
            bool temporary, bool fullscreen);

    // Once in each frame. False: all pictures are taken, or it failed.
    bool Update();
    // Brings the screen back to what it was, and tells which files there are now.
    void End();

private:
    struct Entry {
        int32_t width = 0, height = 0;
        String suffix;
    };
    static Entry Parse(StringView entry);
    void Save(const Entry& entry);
    void CutView(Image& image) const;

    std::shared_ptr<SurfaceBase> view_;
    std::vector<String> entries_;
    Completed completed_;
    bool temporary_;
    bool wasFullscreen_;
    std::vector<String> files_;
    size_t next_ = 0;
    int32_t frames_ = 0; // since the screen took the entry's shape
};

} // namespace pelta
