/*
 * Settles at the start whether this place holds a chest, and later opens it. A place that loses
 * the draw has its trigger object switched off, one that wins has its body's constraints set.
 * OpenChest turns the lid at once and sets the flag that lets OnFrame bring the light up from
 * nothing.
 */
#include "game/tower/props/bonus_chest.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/coop/p2p_mode.h"
#include "game/tower/floors/chance_of_place.h"

namespace game {

// The first one in a program may come at any time, from then on they come regularly.
bool BonusChest::IsTheOne() const {
    if (P2PMode::Active) return ChanceOfPlace(Owner()) + _chanceOfExisting >= 1;
    float count = _pseudoRandomCount;
    if (count < 0) count = Random::Unit();
    // With 0.1 a place and a first draw of 0.65, the fourth place reaches 1.05 and wins; the 0.05
    // left over carries on, so the next win comes ten places later.
    count += _chanceOfExisting;
    const bool isDue = count >= 1;
    _pseudoRandomCount = isDue ? count - 1 : count;
    return isDue;
}

void BonusChest::OnStart() {
    if (IsTheOne())
        BecomeChest();
    else
        BecomeNormalObject();
    if (!_light) return;
    // Kept because OpenChest sets the light to zero and OnFrame needs the full value to scale up
    // to.
    _lightIntensity = _light->intensity;
    _light->Owner().SetActive(false);
}

void BonusChest::BecomeChest() {
    if (_mainRigidbody) _mainRigidbody->SetConstraints(Freeze::PositionZ | Freeze::RotationX | Freeze::RotationZ);
}

void BonusChest::BecomeNormalObject() {
    if (_triggerObject) _triggerObject->SetActive(false);
}

void BonusChest::OpenChest() {
    _hasOpened = true;
    if (_light) {
        _light->Owner().SetActive(true);
        _light->intensity = 0;
    }
    if (_joint) _joint->SetTargetRotation(_targetRotation);
    if (_triggerObject) _triggerObject->SetActive(false);
}

void BonusChest::OnFrame() {
    if (std::exchange(_testTrigger, false)) OpenChest();
    if (!_hasOpened || _counter >= 1) return;
    _counter = std::min(1.0f, _counter + 4 * Time::Delta());
    if (_light) _light->intensity = _counter * _lightIntensity;
}

}  // namespace game
