/*
 * Turns a limb's contact with fairly level ground into a slam that shakes the camera, stutters the
 * clock, knocks the enemies on the storey and throws loose things. The time of the last slam is
 * shared by all instances, which keeps two slams more than 0.6 s apart. When its life runs out,
 * the component removes itself and leaves the limb in place.
 */
#include "game/combat/special/earthquake_collision_triggerer.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/special/ground_slam.h"
#include "game/combat/time_manager.h"

namespace game {

void EarthquakeCollisionTriggerer::OnStart() {
    _unit = GetComponentInParents<Unit>();
}

void EarthquakeCollisionTriggerer::OnFrame() {
    _life -= Time::Delta();
    if (_life <= 0) Destroy(this);
}

void EarthquakeCollisionTriggerer::OnContactBegin(const Contact& contact) {
    // The normal's height has to exceed 0.5, so ground tilted by 60 degrees or more does not
    // count.
    if (Time::Now() - _lastEarthquakeTime <= 0.6 || contact.otherBody || !contact.other || contact.points.empty() ||
        contact.other->Owner().Layer() != Layers::Ground || contact.points[0].normal.y <= 0.5f)
        return;
    if (!_unit) _unit = GetComponentInParents<Unit>();  // the first contact may come before the first frame
    if (!_unit) return;
    // Set only once a unit is known: a contact that comes to nothing must not hold back the other
    // limbs.
    _lastEarthquakeTime = Time::Now();
    if (CameraShake* const shake = CameraShake::Find()) shake->ShakeY(0.8f, 1.5f, 1, /*reversed*/ false);
    if (TimeManager* const clock = TimeManager::Find()) clock->Stutter();
    // The dead are asked for too, so bodies lying on the storey are knocked about as well.
    if (const UnitManager* const units = UnitManager::Find())
        for (Unit* const victim : units->GetAllEnemiesOnFloor(_unit.Get(), /*includeDead*/ true))
            GroundSlam::Knock(*victim, *_unit, contact.points[0].point, 2.6f, /*amount*/ 0, 3);
    GroundSlam::ThrowLooseThings(*_unit, 0, 10, 4);
    if (EffectsController* const effects = EffectsController::Find()) effects->EarthQuakeEffects(*_unit);
}

}  // namespace game
