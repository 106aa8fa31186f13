#pragma once

#include "framework/app/LibraryFormBase.h"

namespace pelta {

// The last screen of a game that can't go on until it is started again.
class GameoverForm : public LibraryFormBase {
public:
    GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}
    void Draw(Graphics& g) override;
};

} // namespace pelta
