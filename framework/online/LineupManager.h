#pragma once

#include <memory>
#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace pelta {

class Image;

// A banner for another of the maker's games.
class LineupData {
public:
    const std::shared_ptr<Image>& GetImage() const { return image_; }
    const String& GetExplain() const { return explain_; }
    String GetURL() const; // its page in the store

private:
    std::shared_ptr<Image> image_;
    String explain_;
};

// Chooses which of the maker's other games are shown at a start.
class LineupManager {
public:
    LineupManager() = default;
    virtual ~LineupManager() = default;
    LineupManager(const LineupManager&) = delete;

    void Init() {}
    void Start(int32_t num); // makes so many ready, at most
    bool CheckShowableLineup() const { return !showable_.empty(); }
    const std::vector<std::shared_ptr<LineupData>>& GetShowableLineups() const { return showable_; }
    void UnloadImage();

    // How often each was shown.
    Bytes Write() const;
    void Load(const std::optional<Bytes>& data);

private:
    std::vector<std::shared_ptr<LineupData>> showable_;
};

} // namespace pelta
