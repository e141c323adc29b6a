// A wrapped present that anybody gets who walks up to it. Its last seconds are counted on it.
#pragma once

#include "engine/physics/rigid_body.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class EffectSoundBank;
class FloorHolder;

class BonusPresent : public Component, public ICollectible {
    DESIGNED(BonusPresent, _receivePromotion, _receiveMovePurge, _receiveMoveSwap, _receiveHealth, _healing,
             _receiveAmmo, _receiveOneAmmo, _receiveEnemies, _numEnemies, _receiveBonusXP, _bonusXP, _reviveCoin,
             numCoin, _timeRemaining, _starPresentSprite, _blankPresentSprite, _collectRange, _sound, delay)
public:
    int numCoin = 0;     // that a coin present gives
    float delay = 0.3f;  // until it can be collected: nobody misses that it was there

    void SetFloor(FloorHolder* floor);
    void Use(CharacterMovement& character);

    void Collect(CharacterMovement& collector) override;
    float CollectRange() const override { return delay > 0 || check ? -1 : _collectRange; }
    bool Bonus() const override { return true; }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    bool Waits() const;
    bool Give(CharacterMovement& character);
    void CountDown();
    void FlyToHero();

    // ---- what is in it: the first that is set
    bool _receivePromotion = true;
    bool _receiveMovePurge = false, _receiveMoveSwap = false;
    bool _receiveHealth = false;
    float _healing = 0;                                  // in points; 0: all
    bool _receiveAmmo = false, _receiveOneAmmo = false;  // all moves are full again; or one more for each
    bool _receiveEnemies = false;
    int _numEnemies = 0;
    bool _receiveBonusXP = false;
    int _bonusXP = 0;
    bool _reviveCoin = false;

    float _timeRemaining = 25;
    Ref<Picture> _starPresentSprite, _blankPresentSprite;  // the second one while it counts
    float _collectRange = 1;                               // along the floor
    Ref<EffectSoundBank> _sound;

    Ref<TextInWorld> _text;
    Ref<SpriteRenderer> _renderer;
    Ref<RigidBody> _rigidbody;
    Ref<FloorHolder> _floorHolder;  // it calls its enemies there
    bool _isAttractedToPlayer = false;
    bool check = false;  // it has been used
};

}  // namespace game
