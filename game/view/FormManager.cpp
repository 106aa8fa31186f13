#include "game/view/FormManager.h"

namespace game {

FormManager& FormManager::GetInstance() {
    static FormManager instance;
    return instance;
}

} // namespace game
