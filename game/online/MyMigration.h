#pragma once

#include "game/online/Migration.h"

namespace game {

// The transfer of this game.
class MyMigration : public Migration {
public:
    static MyMigration& GetInstance();

private:
    MyMigration() : Migration(u"中止") {}
};

} // namespace game
