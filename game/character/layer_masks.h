// The physics layers by name, as numbers and as masks.
#pragma once

#include "engine/core/maths.h"

namespace game {

class Unit;

namespace Layers {
// Unscoped but in a namespace of its own, so a layer converts to int and its name can be used
// again for the mask in LayerMasks: Layers::Enemy is the number 10, LayerMasks::Enemy the set that
// holds that layer. The numbers are written out, with 2, 3 and 27 to 30 unnamed, so a new name
// doesn't shift the others.
enum Layer : int {
    Default = 0,
    TransparentFX = 1,
    Water = 4,
    UI = 5,
    Corpse = 6,
    Neutral = 7,
    Ground = 8,
    Player = 9,
    Enemy = 10,
    PlayerProjectile = 11,
    EnemyProjectile = 12,
    Effects = 13,
    Ladder = 14,
    OneWayPlatform = 15,
    CollideWithOneWayPlatform = 16,  // feet
    Rooms = 17,
    Door = 18,
    Collectible = 19,
    Lit = 20,
    Dodging = 21,
    NoSelfCollision = 22,
    EffectsNoBlur = 23,
    UnderLight = 24,
    ParticleForces = 25,
    ThreeDUI = 26,
    PostProcessing = 31,
};
}

namespace LayerMasks {
using engine::LayerMask;
inline constexpr LayerMask ALL_LAYERS = LayerMask::All(), NO_LAYERS{};
// One layer each; join them with | as FoesOf does. Corpse has a number above but no mask here.
inline constexpr LayerMask Default = LayerMask::Of(Layers::Default),
                           TransparentFX = LayerMask::Of(Layers::TransparentFX), Water = LayerMask::Of(Layers::Water),
                           UI = LayerMask::Of(Layers::UI), Neutral = LayerMask::Of(Layers::Neutral),
                           Ground = LayerMask::Of(Layers::Ground), Player = LayerMask::Of(Layers::Player),
                           Enemy = LayerMask::Of(Layers::Enemy),
                           PlayerProjectile = LayerMask::Of(Layers::PlayerProjectile),
                           EnemyProjectile = LayerMask::Of(Layers::EnemyProjectile),
                           Effects = LayerMask::Of(Layers::Effects), Ladder = LayerMask::Of(Layers::Ladder),
                           OneWayPlatform = LayerMask::Of(Layers::OneWayPlatform),
                           CollideWithOneWayPlatform = LayerMask::Of(Layers::CollideWithOneWayPlatform),
                           Rooms = LayerMask::Of(Layers::Rooms), Door = LayerMask::Of(Layers::Door),
                           Collectible = LayerMask::Of(Layers::Collectible), Lit = LayerMask::Of(Layers::Lit),
                           Dodging = LayerMask::Of(Layers::Dodging),
                           NoSelfCollision = LayerMask::Of(Layers::NoSelfCollision),
                           EffectsNoBlur = LayerMask::Of(Layers::EffectsNoBlur),
                           UnderLight = LayerMask::Of(Layers::UnderLight),
                           ParticleForces = LayerMask::Of(Layers::ParticleForces),
                           ThreeDUI = LayerMask::Of(Layers::ThreeDUI),
                           PostProcessing = LayerMask::Of(Layers::PostProcessing);

// A hero strikes Enemy, and also Neutral once no enemy is alive on his floor; a neutral strikes
// Enemy; any other faction strikes Player and Neutral. The answer for a hero can change during a
// fight, so a stored mask may go stale.
LayerMask FoesOf(const Unit& striker);  // those whom he can strike
}  // namespace LayerMasks

}  // namespace game
