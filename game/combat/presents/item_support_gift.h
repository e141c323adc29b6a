// The gift that unlocks the Unstoppable item, once in a career.
#pragma once

#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class EffectSoundBank;
class ItemSupportUnstoppable;

class ItemSupportGift : public Component, public ICollectible {
    DESIGNED(ItemSupportGift, _collectRange, _sound, _delay)
public:
    Ref<ItemSupportUnstoppable> owner;  // that put it there

    void Collect(CharacterMovement& collector) override;
    bool ReadyForCollection() const override { return !_collected; }
    void AddToListOfCollectingCharacters(CharacterMovement&) override {}
    void RemoveFromListOfCollectingCharacters(CharacterMovement&) override {}
    float CollectRange() const override { return _delay > 0 || _collected ? -1 : _collectRange; }
    bool Bonus() const override { return true; }

    void OnFrame() override;

private:
    float _collectRange = 1;
    Ref<EffectSoundBank> _sound;
    float _delay = 0.5f;  // until it can be collected
    bool _collected = false;
};

}  // namespace game
