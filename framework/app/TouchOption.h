#pragma once

#include <array>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

namespace pelta {

struct TouchEvent;

// What a touch region does beyond taking touches: TouchOption::Create(FLAG_THROUGH).Margin(2, 2, 2, 2). A
// default option is none. Screens register their regions anew in every frame: so options are taken from a
// pool, and a copy gets one of its own only when it is changed.
class TouchOption {
public:
    static constexpr int32_t FLAG_THROUGH = 1;      // the regions below get the touch as well
    static constexpr int32_t FLAG_MIN_PRIORITY = 2; // goes after the others, ...
    static constexpr int32_t FLAG_MAX_PRIORITY = 4; // ... before them, ...
    static constexpr int32_t FLAG_TOP_PRIORITY = 8; // ... and before those
    static constexpr int32_t FLAG_MARKER = 16;      // the first tap marks it, the second one acts
    static constexpr int32_t FLAG_CANCEL_SCREEN_LIMIT = 32;
    static constexpr int32_t FLAG_CANCEL_COMPONENT = 64; // drawn, but not touched
    static constexpr int32_t FLAG_TOUCH_RECT = 128;      // drawn with a pulsing frame, ...
    static constexpr int32_t FLAG_TOUCH_F_RECT = 256;    // ... or filled
    static constexpr int32_t FLAG_SCROLL_BAR_ADD_MARGIN = 512;
    static constexpr int32_t FLAG_SAME_ID = 1024; // takes only strokes that began on a region of its kind
    static constexpr int32_t FLAG_TOUCH_LIGHT = 2048;
    static constexpr int32_t FLAG_RIGHT_CLICK = 4096; // the mouse's right button touches it as well

    static constexpr float Unset = std::numeric_limits<float>::quiet_NaN();

    struct Data {
        int32_t flag = 0;
        int32_t denyFlag = 0;               // flags that don't count
        float dragGridW = 0, dragGridH = 0; // the steps of a drag; 0: none that way
        float dragTop = Unset, dragBottom = Unset, dragLeft = Unset, dragRight = Unset; // how far it goes
        std::vector<int32_t> dragCell; // x, y, width, height, columns, rows; and a run of cells that are one
        std::vector<int32_t> args; // by kind: of a scroll bar the rows, those that show, and its value's type
        std::optional<std::array<int32_t, 4>> margin;        // left, right, top and bottom
        int32_t collisionBits = 0;                           // the kinds that it mustn't overlap
        std::vector<int32_t> extendValues;                   // written along with the region's own
        std::vector<int32_t> keys;                           // pressed in place of its own
        std::function<void(const TouchEvent&)> onTouchEvent; // gets its events in place of the surface
    };

    TouchOption() = default;
    static TouchOption Create(int32_t flag = 0);
    static TouchOption Create(std::vector<int32_t> args, int32_t flag = 0);
    static TouchOption Create(std::initializer_list<int32_t> args, int32_t flag = 0) {
        return Create(std::vector(args), flag); // {5} is an argument, too
    }
    // A drag that counts steps of a grid, or the cells of a table.
    static TouchOption Drag(float gridX, float gridY, int32_t flag = 0);
    static TouchOption Drag(int32_t x, int32_t y, int32_t width, int32_t height, int32_t columns,
                            int32_t rows, int32_t flag = 0);

    TouchOption& Arg(std::vector<int32_t> args);
    TouchOption& Flag(int32_t flag);
    TouchOption& DenyFlag(int32_t flag);
    TouchOption& Margin(int32_t left, int32_t right, int32_t top, int32_t bottom);
    TouchOption& Collision(int32_t bits); // adds to those before
    TouchOption& ExtendValues(std::vector<int32_t> values);
    TouchOption& Keys(std::vector<int32_t> keys);
    TouchOption& Keys(int32_t key) { return Keys(std::vector<int32_t>{key}); }
    TouchOption& OnTouchEvent(std::function<void(const TouchEvent&)> handler);

    explicit operator bool() const { return data_ != nullptr; }
    const Data* operator->() const { return data_.get(); }
    Data& Edit(); // to change it beyond the operations above
    bool Check(int32_t flag) const { return data_ && (data_->flag & ~data_->denyFlag & flag) != 0; }

private:
    static std::shared_ptr<Data> Take();

    std::shared_ptr<Data> data_; // also held by the pool
};

} // namespace pelta
