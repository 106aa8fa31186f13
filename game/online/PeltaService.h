#pragma once

#include "framework/online/PeltaBase.h"

namespace game {

// The game's side of the server's client: it knows what there is to save.
class PeltaService : public pelta::PeltaBase {
public:
    static PeltaService& GetInstance();

    void Save() override;
    void SaveAll() override { Save(); }

private:
    PeltaService() { instance_ = this; }
};

} // namespace game
