/*
 * Shows the number of a level as lit or unlit, at the start and again whenever the tree of
 * passives is redrawn.
 */
#include "game/meta/career/number_passive.h"

#include "game/foundation/event_dispatcher.h"
#include "game/save/data_manager.h"

namespace game {

void NumberPassive::OnStart() {
    EventDispatcherExtension::RegisterListener(this, EventID::unlockPassiveClick, [this](const std::any&) { SetUp(); });
    SetUp();
}

void NumberPassive::SetUp() {
    if (!DataManager::Find() || index == 0) return;  // no screen has given it a level
    textOn->SetText(std::to_string(index));
    textOff->SetText(std::to_string(index));
    // The index counts from 1 and the list from 0, so 3 reads entry 2. A status below 0 means that
    // no card was chosen.
    const bool isChosen = DataManager::Instance()->listPassive.at(static_cast<size_t>(index - 1)).Status() >= 0;
    numberOn->SetActive(isChosen);
    numberOff->SetActive(!isChosen);
}

}  // namespace game
