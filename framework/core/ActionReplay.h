#pragma once

#include <cstdint>

namespace pelta {

// Records a developer's input and plays it back. Meanwhile nothing is stored, so that a replay starts as it
// was recorded.
class ActionReplay {
public:
    enum class Modes : int32_t { None, Record, Play };

    static Modes Mode() { return mode_; }

private:
    static inline Modes mode_ = Modes::None;
};

} // namespace pelta
