/*
 * Flies its owner to one of the profile's reward counters, gives that counter a short punch on
 * arrival and then destroys the owner.
 */
#include "game/save/effect_reward.h"

#include "engine/core/tween.h"
#include "game/save/data_manager.h"

namespace game {

void EffectReward::EffectMove(float seconds) {
    const DataManager* const profile = DataManager::Find();
    // A negative num turns into a huge index here and fails the bounds check below.
    const size_t place = static_cast<size_t>(num);
    if (!profile || place >= profile->rewardCounters.size() || !profile->rewardCounters[place]) {
        Destroy(&Owner());  // the menu is gone
        return;
    }
    const Ref<SceneObject> counter = profile->rewardCounters[place];
    const Vec3 goal = counter->Position();
    Tween::WorldPosition(Owner(), Axis::X, goal.x, seconds).Ease(EasingType::CubicInOut);
    // Both tweens last equally long, so one OnComplete is enough; their different easings bend the
    // path.
    Tween::WorldPosition(Owner(), Axis::Y, goal.y, seconds).Ease(EasingType::Linear).OnComplete([this, counter] {
        if (counter) {
            Tween::Stop(*counter);  // an earlier one may still shake it
            counter->SetLocalScale(One);
            Tween::PunchScale(*counter, {0.5f, 0.2f, 0}, 0.2f);
        }
        Destroy(&Owner());
    });
}

}  // namespace game
