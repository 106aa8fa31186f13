#pragma once

#include "framework/app/LibraryFormBase.h"

namespace pelta {

// Explains to a player whose controller has become a cursor how that works.
class ControllerForm : public LibraryFormBase {
public:
    // Shows the explanation on top of the screens, once in each run.
    static void Start();

    ControllerForm() : LibraryFormBase(FORMID_CONTROLLER) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    static inline bool disp = false;

    int32_t frame_ = 0;
};

} // namespace pelta
