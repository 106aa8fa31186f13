#pragma once

#include <map>
#include <memory>
#include <vector>

namespace pelta {

class Image;

// The pictures that an animation draws, by texture id. Refers to the lists it is made of.
class SebImages {
public:
    using List = std::vector<std::shared_ptr<Image>>;
    using CustomList = std::map<int32_t, std::shared_ptr<Image>>;

    SebImages(const List& images) : images_(images) {}
    // Custom pictures stand in for others while they aren't disposed.
    SebImages(const List& images, const CustomList& custom) : images_(images), custom_(&custom) {}

    const std::shared_ptr<Image>& Get(int32_t texId) const; // or none
    size_t Count() const { return images_.size(); }

private:
    const List& images_;
    const CustomList* custom_ = nullptr;
};

} // namespace pelta
