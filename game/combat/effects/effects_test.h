// For trying explosions out. A click lets one go off where the pointer is, the other button drops a sheet of paper.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class EffectsTest : public Component {
    DESIGNED(EffectsTest, explosion, paper, character, _screenshake)
public:
    void OnFrame() override;

private:
    Ref<Template> explosion, paper;
    Ref<CharacterMovement> character;
    float _screenshake = 0.7f;
};

// The key P shows an explosion that harms nobody.
class ExplosionTest : public Component {
    DESIGNED(ExplosionTest, explosionPrefab)
public:
    void OnFrame() override;

private:
    Ref<Template> explosionPrefab;
};

}  // namespace game
