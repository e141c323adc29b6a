/*
 * Tells climbers which rung comes next, gives the path grid the ladder's line, and builds it
 * higher by copying its section. The rung search relies on the rungs being listed from the bottom
 * up. Apart from that, OnFrame shows a bobbing arrow while IsNextGoal holds.
 */
#include "game/tower/props/ladder.h"

#include "engine/core/tween.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

int Ladder::GetRungIndex(Vec3 position, int yDirection) const {
    // Both searches are strict, so who is level with a rung goes on to the next: with rungs at 0,
    // 1 and 2, from 1 it is index 2 upwards and 0 downwards. Past either end the last rung is
    // given.
    if (yDirection > 0) {
        for (int i = 0; i <= MaxRungs(); ++i)
            if (GetRung(i)->Position().y > position.y) return i;
        return std::max(MaxRungs(), 0);
    }
    for (int i = MaxRungs(); i > 0; --i)
        if (GetRung(i)->Position().y < position.y) return i;
    return 0;
}

SceneObject* Ladder::GetRung(int index) const {
    return rungs.empty() ? nullptr : rungs[static_cast<size_t>(Clamp(index, 0, MaxRungs()))].Get();
}

PathLadder Ladder::GetPathLadder() const {
    const Vec3 foot = Owner().Position();
    return {.x = foot.x, .bottom = foot.y, .top = platform ? platform->Position().y : foot.y + height};
}

void Ladder::DuplicateUpwards(int numTimes) {
    for (std::vector<Ref<SceneObject>>* const parts : {&sides, &rungs}) {
        // The list grows while it is copied, so the loop runs over its state before. With a height
        // of 3 and two more sections the copies stand 3 and 6 higher, and the platform moves up by
        // 6.
        const std::vector<Ref<SceneObject>> section = *parts;
        for (int i = 1; i <= numTimes; ++i)
            for (const Ref<SceneObject>& part : section) {
                SceneObject& copy = part->Copy(&Owner());
                copy.SetPlace(part->Position() + Up * (height * static_cast<float>(i)), part->Rotation());
                parts->emplace_back(copy);
            }
    }
    if (platform) platform->SetPosition(platform->Position() + Up * (height * static_cast<float>(numTimes)));
}

bool Ladder::IsNextGoal() const {
    const Unit* const hero = UnitManager::FindHero();
    const int storey = RoundToInt(Owner().Position().y / FloorHolder::StoreyHeight);
    if (!hero || !hero->IsAlive() || hero->Floor() != storey) return false;
    const Experience* const experience = Experience::Find();
    return !(experience && experience->AnyPromotionDoorsActive()) &&
           UnitManager::Instance()->NumberOfOthersOnFloor(storey, 1, FactionType::Hero) == 0;
}

void Ladder::OnFrame() {
    if (!_wayUp || _wayUp->IsActive() == IsNextGoal()) return;
    const bool isShown = !_wayUp->IsActive();
    _wayUp->SetActive(isShown);
    // The old swing is stopped and its offset cleared, or the next one would start from wherever
    // the arrow was left.
    Tween::Stop(*_wayUp);
    _wayUp->SetLocalPosition(Zero);
    if (isShown) Tween::Position(*_wayUp, Axis::Y, 0.35f, 0.45f).Ease(EasingType::SineInOut).Yoyo();
}

}  // namespace game
