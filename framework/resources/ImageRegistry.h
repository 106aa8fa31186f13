#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "framework/resources/Image.h"

namespace pelta {

// Images in the order in which they came. Each takes itself out before it goes, so that the list keeps none
// alive.
class ImageList {
public:
    void Add(Image& image) {
        std::lock_guard guard(lock_);
        if (std::find(images_.begin(), images_.end(), &image) == images_.end()) {
            images_.push_back(&image);
        }
    }
    void Remove(Image& image) {
        std::lock_guard guard(lock_);
        std::erase(images_, &image);
    }
    // The images for which `test` answers true.
    template <class F> std::vector<std::shared_ptr<Image>> Collect(F test) {
        std::lock_guard guard(lock_);
        std::vector<std::shared_ptr<Image>> found;
        for (Image* image : images_) {
            // No image while another thread is ending it, which now waits for the lock.
            if (std::shared_ptr<Image> held = test(*image) ? image->weak_from_this().lock() : nullptr) {
                found.push_back(std::move(held));
            }
        }
        return found;
    }

private:
    std::mutex lock_;
    std::vector<Image*> images_;
};

// Every image holds the registry, too: some outlive the program's statics.
struct ImageRegistry {
    ImageList All;
    ImageList Loaded; // those with a texture that can expire

    static const std::shared_ptr<ImageRegistry>& Get() {
        static const auto registry = std::make_shared<ImageRegistry>();
        return registry;
    }
};

} // namespace pelta
