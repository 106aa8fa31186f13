#pragma once

#include <memory>

#include "game/state/Values.h"

namespace pelta {
class Image;
} // namespace pelta

namespace game {

// The pictures that the game's screens share.
struct Pictures {
    using Picture = std::shared_ptr<pelta::Image>;

    static constexpr int32_t IMG_BIHIN_DISPLAY = 0, IMG_BIHIN_CHAIR = 1, IMG_BIHIN_DESK = 2;

    static inline constinit Picture imgMain{}, imgMain2{}, imgInterface{}, imgJobType{}, bugEff_{};
    static constexpr int32_t Trainings = 3; // lie side by side in imgMain2
    static inline constinit Picture imgFloorMain{}, imgFloorParts{}, imgFloorCover{};
    static inline constinit Picture imgStreet{}; // beside the title's picture, to the left and to the right
    static inline constinit Picture imgEvent{};  // emptied by every tick of the open office
    // Without braces, in which later compilers see a temporary that can't be constant.
    static inline constinit pelta::Table<Picture, 3> imgBihin_;
    // One for each picture "face_0", "body0" and "hard00" of the package; some faces are missing. The build
    // says when the catalogue names more.
    static inline constinit pelta::Table<Picture, 36> imgFace;
    static inline constinit pelta::Table<Picture, 25> imgBody;
    static inline constinit pelta::Table<Picture, 29> imgHard; // see Paint::Hardware

    // People carry the number of their face's picture, but for two faces, which they carry as 40 and 41.
    static constexpr int32_t OddFaces = 34, OddNumbers = 40;
    static constexpr bool IsFace(int32_t number) {
        return (number >= 0 && number < imgFace.Length) || number == OddNumbers || number == OddNumbers + 1;
    }

    // Finds all but the consoles and events, once the game's set is loaded. The title's picture and its parts
    // lie where the office's floor will. Each step adds to FlowState::DDCount.
    static void Load();
    static void ShowOffice(int32_t office);
    static void ShowEvent(int32_t picture);  // see EventScreen::Picture
    static Picture Hardware(int32_t number); // a console's
};

} // namespace game
