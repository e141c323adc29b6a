/*
 * Keeps a list of who stands in a zone and shows the result in headings, lights and a text.
 * Contacts fill the list, IsTriggered clears out the dead and refreshes the look, and OnFrame
 * makes the zone the manager's currentMode once everybody is inside. ModeTrigger looks for its
 * zone among its parents and switches or turns objects by the same answer. IsTriggered is called
 * from several places, so it may run more than once a frame.
 */
#include "game/ui/story/mode_select.h"

#include <algorithm>

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/story/game_mode_scene_manager.h"

namespace game {

int ModeSelect::PlayerCount() {
    const PlayerManager* const players = PlayerManager::Find();
    return players ? static_cast<int>(players->players.size()) : 0;
}

void ModeSelect::OnStart() {
    for (SpriteRenderer* const light : GetComponentsInChildren<SpriteRenderer>(/*includeInactive*/ true))
        _lightRenders.emplace_back(light);
    _gameModeManager = Scenes::Find<GameModeSceneManager>();
    if (_gameModeManager) _gameModeManager->modeSelects.emplace_back(this);
    // For this kind of zone the unlock state replaces the lock set in the data.
    if (_isStartUpMode) _isLocked = !UnlockManager::IsCustomGameOpen();
    // Called for what it shows: heading and lights are right before the first frame.
    IsTriggered();
}

// Who goes home leaves his body for a while. It takes part in nothing.
static bool Lives(const CharacterMovement& who) {
    return who.Unit() && who.Unit()->IsAlive();
}

bool ModeSelect::IsTriggered() {
    // Somebody who dies or vanishes inside is dropped here, without relying on a contact that
    // ends.
    std::erase_if(_charactersTryingToCollect, [](const Ref<CharacterMovement>& one) { return !one || !Lives(*one); });
    const int count = static_cast<int>(_charactersTryingToCollect.size());
    // 0 is open, 1 open and occupied, 2 locked, 3 locked and occupied: one player in a locked zone
    // gives 2 + 1 = 3. Every other heading is switched off.
    const size_t heading = (_isLocked ? 2 : 0) + (count > 0 ? 1 : 0);
    for (size_t i = 0; i < _headingObjects.size(); ++i)
        if (_headingObjects[i]) _headingObjects[i]->SetActive(i == heading);
    // A locked zone leaves text and lights untouched.
    if (_isLocked) return count > 0;
    // With two players, one alone lights the zone, but the text waits for both.
    if (_useText) _useText->SetActive(count > 0 && count == PlayerCount());
    if (const Ref<Material>& light = _lightMaterials[count > 0 ? 1 : 0])
        for (const Ref<SpriteRenderer>& one : _lightRenders)
            if (one) one->colour = light->colour;
    return count > 0;
}

const SceneReference& ModeSelect::NextScene() const {
    static const SceneReference nowhere;
    if (_nextScene.empty()) return nowhere;
    // The second scene needs a list of exactly two and at least two players; in all other cases
    // the first is taken.
    return _nextScene[_nextScene.size() == 2 && PlayerCount() >= 2 ? 1 : 0];
}

void ModeSelect::AddCurrentMode() {
    if (_gameModeManager) _gameModeManager->currentMode = this;
}

void ModeSelect::OnFrame() {
    const bool isOccupied = IsTriggered();
    if (isOccupied && !_isLocked && static_cast<int>(_charactersTryingToCollect.size()) == PlayerCount())
        AddCurrentMode();
}

static CharacterMovement* WhoIs(const Contact& contact) {
    return contact.otherObject ? contact.otherObject->GetComponentInParents<CharacterMovement>() : nullptr;
}

void ModeSelect::OnTriggerStay(const Contact& contact) {
    std::vector<Ref<CharacterMovement>>& all = _charactersTryingToCollect;
    CharacterMovement* const who = WhoIs(contact);
    // Contacts are reported again while somebody stays; without the search he would be counted
    // twice and the count would no longer match PlayerCount.
    if (who && Lives(*who) && std::find(all.begin(), all.end(), who) == all.end()) all.emplace_back(who);
}

void ModeSelect::OnTriggerExit(const Contact& contact) {
    std::erase(_charactersTryingToCollect, WhoIs(contact));
}

// ---- what is in a zone

void ModeTrigger::OnStart() {
    modeSelect = GetComponentInParents<ModeSelect>();
    Switch(false);
}

void ModeTrigger::OnFrame() {
    const bool isOn = modeSelect && modeSelect->IsTriggered() && !modeSelect->IsLocked();
    Switch(isOn);
    if (isOn && canRotate && _rotationObject)
        _rotationObject->SetLocalRotation(_rotationObject->LocalRotation() *
                                          Euler(0, Time::Delta() * 60 * rotationSpeed, 0));
}

void ModeTrigger::Switch(bool isOn) {
    if (!canSwitchOn) return;
    // Off shows every object except the one at index 1, on shows that one alone.
    for (size_t i = 0; i < _onOffObjects.size(); ++i)
        if (_onOffObjects[i]) _onOffObjects[i]->SetActive((i == 1) == isOn);
}

}  // namespace game
