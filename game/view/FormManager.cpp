/*
 * Holds the one form manager and words the question asked before quitting, with a warning in two
 * lines when Saves::TrySuspend returns false.
 */
#include "game/view/FormManager.h"

#include "framework/text/Language.h"
#include "game/saves/Saves.h"

namespace game {

FormManager& FormManager::GetInstance() {
    static FormManager instance;
    return instance;
}

pelta::String FormManager::EndQuestion() {
    using pelta::Language;
    return Saves::TrySuspend()
               ? FormManagerBase::EndQuestion()
               : pelta::Text(Language::LT(EndUnsaved[0]), u"<br>", Language::LT(EndUnsaved[1]));
}

} // namespace game
