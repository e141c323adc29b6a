// How people carry themselves, in numbers over many floors: finds the one who trembles, floats or looks away among
// hundreds who don't.
#pragma once

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>

#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/enemies/enemy_ai.h"

namespace tests {

// Samples the units on the hero's floor frame by frame and prints averages that make the odd ones
// stand out. Note passes each unit it samples to Look, which files measurements through Add under
// room, unit name and current move; Note itself counts who crowds or overlaps whom. Look compares
// a frame with the one before, so Note has to run in consecutive frames for anybody to count as
// standing. Tell reads the totals and changes nothing, so it may also be called in between.
class Bearing {
public:
    // Once a frame. The room names where it was.
    void Note(game::Unit& hero, const std::string& room) {
        int near = 0, within = 0, covering = 0;
        std::vector<const game::Unit*> others;
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits) {
            if (!unit || !unit->Movement()->IsEnabled() || unit->Floor() != hero.Floor()) continue;
            Look(*unit, room);
            // The dead are looked at first, since limbs can twitch or sink after death, but they
            // crowd nobody.
            if (!unit->IsAlive()) continue;
            const float way = unit->X() - hero.X();
            if (unit.Get() == &hero || std::fabs(way) > 2) continue;
            ++near;
            if (StandsIn(*unit, hero, 0.3f)) {
                ++covering;
                ++_together["the hero: " + Does(hero) + " and " + Does(*unit)];
            }
            // others holds the living already passed in this loop and near the hero, so each pair
            // is tested once and nobody against himself.
            for (const game::Unit* const other : others) {
                if (!StandsIn(*unit, *other, 0.25f)) continue;
                ++within;
                ++_together[std::min(Does(*other), Does(*unit)) + " and " + std::max(Does(*other), Does(*unit))];
            }
            others.push_back(unit.Get());
        }
        ++_frames;
        _near += near;
        // Counts frames, not pairs: three overlapping pairs in one frame add 1. A pair needs two
        // people near the hero, so such a frame is also a crowded one and the share in Tell can't
        // pass 100%.
        _framesWithin += within > 0;
        _framesCovered += covering > 0;
        _framesCrowded += near > 1;
    }

    void Tell() const {
        const double frames = std::max(_frames, 1);
        std::printf(
            "%d frames: near the hero %.2f people; two or more in %.0f%%, of these within one another %.0f%%; "
            "somebody on the hero in %.0f%%\n",
            _frames, _near / frames, 100 * _framesCrowded / frames, 100.0 * _framesWithin / std::max(_framesCrowded, 1),
            100 * _framesCovered / frames);
        // The count goes first because pairs sort by it; the reverse iterators put the longest
        // overlap on top.
        std::vector<std::pair<int, std::string>> together;
        for (const auto& [what, frames] : _together) together.emplace_back(frames, what);
        std::sort(together.rbegin(), together.rend());
        for (size_t i = 0; i < std::min<size_t>(together.size(), 25); ++i)
            std::printf("    in one place for %d frames: %s\n", together[i].first, together[i].second.c_str());
        Tell("trembles (change of a limb's speed a frame)", _shakes, 0.35f);
        Tell("twitches lying (the same)", _twitches, 0.35f);
        Tell("limbs off their joints", _torn, 0.05f);
        Tell("a limb's middle below the floor", _buried, 0);
        Tell("feet above the ground", _feet, 0.1f);
        Tell("feet in the ground", _sunk, 0.06f);
        Tell("slides standing", _slides, 0.3f);
        Tell("runs on the spot", _heldUp, 0.1f);
        Tell("turns a second", _turns, 2);
        Tell("looks away from whom he fights", _away, 0.15f);
    }

private:
    struct Sum {
        double sum = 0, most = -1;
        int count = 0;
        engine::Vec3 at = engine::Zero;  // where it was worst
        double Mean() const { return sum / std::max(count, 1); }
    };
    using Sums = std::map<std::string, Sum>;
    struct Limbs {
        std::vector<engine::Vec3> speeds;
        int stood = 0, lay = 0, heldUp = 0, facing = 0;
        unsigned long long frame = 0;
    };

    void Add(Sums& sums, const std::string& who, double value) const {
        Sum& sum = sums[who];
        sum.sum += value;
        ++sum.count;
        // exchange hands back the old maximum while storing the new one, so the place moves just
        // when the record is beaten: after 0.2, 0.5, 0.5 it is that of the first 0.5.
        if (value > std::exchange(sum.most, std::max(value, sum.most))) sum.at = _at;
    }

    static bool IsUpright(const game::Unit& unit) { return unit.Movement()->Torso()->Owner().UpAxis().y > 0.5f; }

    // One who comes out of the elevator behind him, jumps over him or lies there does not.
    static bool StandsIn(const game::Unit& unit, const game::Unit& other, float room) {
        const engine::Vec3 way = unit.Position() - other.Position();
        return std::fabs(way.x) < room && std::fabs(way.y) < 0.7f && std::fabs(way.z) < 0.5f && IsUpright(unit) &&
               IsUpright(other);
    }

    static std::string Does(const game::Unit& unit) {
        const engine::Ref<game::CharacterMovementState>& state = unit.Movement()->CurrentMovementState();
        return !unit.IsAlive() ? "dead" : state ? state->prefab->GetName() : "nothing";
    }

    void Look(game::Unit& unit, const std::string& room) {
        game::CharacterMovement& body = *unit.Movement();
        const std::string who = room + ", " + unit.Owner().GetName() + ", " + Does(unit);
        _at = unit.Position();
        Limbs& limbs = _limbs[&unit];
        // The last condition reads the frame number of the previous look, so it must come before
        // limbs.frame is renewed below. A missed frame breaks the run, as the speed change would
        // then span more than one frame.
        const bool isStanding = !body.IsStunned() && std::fabs(body.Torso()->Velocity().x) < 0.4f &&
                                std::fabs(body.Torso()->Velocity().y) < 0.4f && body.IsIdle() &&
                                limbs.frame + 1 == engine::Time::Frame();
        limbs.stood = isStanding ? limbs.stood + 1 : 0;
        limbs.frame = engine::Time::Frame();
        double change = 0;
        limbs.speeds.resize(body.AllBodies().size());
        for (size_t i = 0; i < body.AllBodies().size(); ++i) {
            const engine::Vec3 speed = body.AllBodies()[i]->Velocity();
            change += engine::Length(speed - limbs.speeds[i]);
            limbs.speeds[i] = speed;
        }
        // Mean over the bodies: with ten of them, one limb changing by 2 gives 0.2.
        change /= static_cast<double>(limbs.speeds.size());
        float torn = 0;
        for (const game::CharacterJoint& joint : body.CharacterPhysics()->Joints())
            if (joint.joint)
                torn =
                    std::max(torn, engine::Distance(joint.joint->WorldAnchor(), joint.joint->WorldConnectedAnchor()));
        Add(_torn, who, torn);
        const bool lies = body.Torso()->Owner().UpAxis().y < 0.5f && engine::Length(body.Torso()->Velocity()) < 0.5f;
        limbs.lay = lies ? limbs.lay + 1 : 0;
        if (limbs.lay > 20) Add(_twitches, who, change);
        if (limbs.lay > 20) {
            // Storeys are 4 high, so floor 2 has its ground at 8 and a limb centred at 7.9 gives
            // 0.1. Limbs more than 1 above the ground all read as -1.
            float deepest = -1;
            for (const engine::Ref<engine::RigidBody>& limb : body.AllBodies())
                deepest = std::max(deepest, 4 * static_cast<float>(unit.Floor()) - limb->WorldCentreOfMass().y);
            Add(_buried, who, deepest);
        }
        if (!unit.IsAlive()) return;
        const game::EnemyAI* const brain = unit.AI();
        if (brain && brain->TargetUnit() && (body.IsIdle() || body.IsRunning())) {
            const engine::Vec3 way = brain->TargetUnit()->Position() - unit.Position();
            // Closer than 0.4 sideways either facing will do, and a distant target isn't held
            // against him. A target 2 to the right while he faces -1 gives -2, which counts as 1;
            // the mean is thus the share of frames spent looking away.
            if (std::fabs(way.x) > 0.4f && std::fabs(way.x) < 3 && std::fabs(way.y) < 1)
                Add(_away, who, way.x * static_cast<float>(body.FacingDirection()) < 0);
        }
        const bool isHeldUp = body.IsRunning() && std::fabs(body.Torso()->Velocity().x) < 0.7f;
        limbs.heldUp = isHeldUp ? limbs.heldUp + 1 : 0;
        // Becomes 1 from the 21st slow frame in a row, so the start of a run or a brief bump
        // doesn't count.
        Add(_heldUp, who, limbs.heldUp > 20);
        if (body.IsIdle() && !body.IsStunned()) Add(_slides, who, std::fabs(body.Torso()->Velocity().x) > 1);
        // A turn adds 60 and other frames 0, so the mean is turns a second at 60 frames a second:
        // one in 30 frames gives 2.
        Add(_turns, who, 60 * (limbs.facing != body.FacingDirection()));
        limbs.facing = body.FacingDirection();
        // Trembling and feet are judged from the 20th quiet frame in a row, to leave landing and
        // stopping out of it.
        if (limbs.stood < 20) return;
        Add(_shakes, who, change);
        float lowest = 100;
        for (const engine::Ref<engine::RigidBody>& leg : {body.LeftLeg(), body.RightLeg()})
            for (const engine::Collider* const foot : leg->Owner().GetComponentsInChildren<engine::Collider>()) {
                if (!foot->IsEnabled() || foot->IsTrigger()) continue;
                const engine::Bounds bounds = foot->GetBounds();
                // Starts half a unit above the foot's centre, so that ground is still found when
                // the foot has sunk into it. A sole at 0.02 over ground at 0 gives 0.02; a
                // negative result means sunk, hence the flipped sign for _sunk.
                const engine::RayHit hit =
                    engine::Physics::Raycast(bounds.centre + engine::Up * 0.5f, -engine::Up, 5,
                                             game::LayerMasks::Ground | game::LayerMasks::Default |
                                                 engine::LayerMask::Of(game::Layers::OneWayPlatform));
                if (hit) lowest = std::min(lowest, bounds.centre.y - bounds.extents.y - hit.point.y);
            }
        Add(_feet, who, lowest);
        Add(_sunk, who, -lowest);
    }

    static void Tell(const char* what, const Sums& sums, float least) {
        std::vector<std::pair<double, std::string>> worst;
        Sum all;
        for (const auto& [who, sum] : sums) {
            all.sum += sum.sum;
            all.count += sum.count;
            // Under 20 samples a mean says little, so such entries stay out of the list, though
            // they still count in the overall mean and in the number of entries.
            if (sum.count >= 20 && sum.Mean() > least)
                worst.emplace_back(sum.Mean(), who + " (" + std::to_string(sum.count) + " frames, at " +
                                                   std::to_string(sum.at.x) + " " + std::to_string(sum.at.y) + ")");
        }
        std::sort(worst.rbegin(), worst.rend());
        std::printf("%s: %.3f in the middle of %d, %zu of %zu above %.2f\n", what, all.Mean(), all.count, worst.size(),
                    sums.size(), least);
        for (size_t i = 0; i < std::min<size_t>(worst.size(), 25); ++i)
            std::printf("    %.3f %s\n", worst[i].first, worst[i].second.c_str());
    }

    std::map<const game::Unit*, Limbs> _limbs;
    Sums _slides, _torn, _twitches, _buried, _heldUp, _turns, _shakes, _feet, _sunk, _away;
    std::map<std::string, int> _together;  // what they do who stand within one another
    // Set by Look before its first Add, which takes the place of a new maximum from here.
    engine::Vec3 _at = engine::Zero;
    int _frames = 0, _near = 0, _framesWithin = 0, _framesCrowded = 0, _framesCovered = 0;
};

}  // namespace tests
