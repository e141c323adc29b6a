// A hero who is made to do everything that heroes can do, in any order, while everything happens to him. For longer
// runs:
//     TORTURE_SEED=7 TORTURE_MINUTES=20 build/play/test_game_app --gtest_filter=Torture.*
#include <gtest/gtest.h>

#include <random>

#include "engine/physics/joint.h"
#include "game/combat/combo_manager.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/time_manager.h"
#include "game/ui/hud/damage_number.h"
#include "tests/asked.h"
#include "tests/game/app/brawl.h"

using namespace engine;
using game::CharacterMovementState;

namespace {

// How many there are of each name, without what is kept for reuse.
using Things = std::map<std::string, int>;
// An inactive object or a damage number is skipped together with everything below it, as the
// return comes before the children are visited.
void Count(const SceneObject& object, Things& things) {
    if (!object.IsActive() || object.GetComponent<game::DamageNumber>()) return;
    ++things[object.GetName()];
    for (const SceneObject* const child : object.Children()) Count(*child, things);
}
Things AllThings() {
    Things things;
    // Roots that are already dying are left out, so what has just been destroyed does not pass for
    // something left behind.
    for (const SceneObject* const root : Scenes::Active()->Roots())
        if (!root->IsDying()) Count(*root, things);
    return things;
}

class Torture {
public:
    // Every follow-up in a chain of combined moves gets its own entry, so it can be forced without
    // the move that normally leads to it. The chains have to end in null, or this loop would not
    // stop. The practice room must be in the scene by now.
    Torture(tests::Brawl& game, int seed) : _game(game), _dice(static_cast<uint32_t>(seed)) {
        for (const Ref<CharacterMovementState>& move : Scenes::Find<game::PracticeRoom>()->Moves())
            for (Ref<CharacterMovementState> each = move; each; each = each->combinedMove) _moves.push_back(each);
    }

    // To be called once a frame: it keeps the hero alive each time but does something new only
    // when the wait has run out. The next wait is 1 to 40 steps of 0.05, so 0.05 to 2 seconds.
    void Act() {
        _game.KeepHeroAlive();
        if ((_wait -= tests::Played::FrameTime) > 0) return;
        _wait = 0.05f * static_cast<float>(Number(1, 40));
        game::CharacterMovement& hero = *_game.Hero().Movement();
        // Six of the twelve numbers have a case of their own; the other six, half of all acts,
        // force a random move.
        switch (Number(1, 12)) {
            case 1:
                return Strike(_game.Hero());
            case 2:
                return game::EffectsController::Instance()->SpawnExplosion(
                    &Assets::Get<Template>("Explosion"), _game.Hero().Position() + Right * Way(3), hero);
            case 3:
                if (game::Unit* const enemy = Enemy()) Strike(*enemy);
                return;
            case 4:
                // Pressing and letting go are separate draws, so a key can stay down through many
                // later acts and mix with them.
                return _game.Hold(Number(0, 1) ? Key::A : Key::D, Number(0, 1));
            case 5:
                return _game.Hold(Number(0, 1) ? Key::W : Key::Space, Number(0, 1));
            case 6:
                return game::TimeManager::Instance()->Stutter();
            default:
                // Noted before the move is played, so that a failure it causes is reported with
                // its name. The other acts leave the name as it was.
                last = Pick(_moves)->GetName();
                hero.PlayMovementState(Assets::Get<CharacterMovementState>(last), /*forceInterrupt*/ true);
        }
    }

    std::string last = "nothing";

private:
    // Both ends are included.
    int Number(int least, int most) { return std::uniform_int_distribution<int>(least, most)(_dice); }
    // Between -most and most, in hundredths of it: for 3, a draw of -50 gives -1.5.
    float Way(float most) { return most * static_cast<float>(Number(-100, 100)) / 100; }
    // The list must not be empty: the range would then be 0 to -1, which the distribution does not
    // allow.
    template <class T>
    const T& Pick(const std::vector<T>& from) {
        return from[static_cast<size_t>(Number(0, static_cast<int>(from.size()) - 1))];
    }
    game::Unit* Enemy() const { return game::UnitManager::Instance()->FindNearestEnemyUnit(_game.Hero(), 30); }
    // The blow goes straight to the victim's health, with no attack behind it. Body and point are
    // drawn independently, so the point need not lie on the body that is hit.
    void Strike(game::Unit& victim) {
        game::Damage blow(nullptr, 1, static_cast<game::DamageType>(Number(1, 9)));
        blow.damagedRigidbody = Pick(victim.Movement()->AllBodies());
        blow.damagePoint = victim.Position() + Vec3(Way(0.5f), Way(0.8f), 0);
        blow.damageVelocity = {Way(12), Way(8), 0};
        blow.explosionForce = Way(5);
        victim.Health()->TakeDamage(blow);
    }

    tests::Brawl& _game;
    std::minstd_rand _dice;
    std::vector<Ref<CharacterMovementState>> _moves;
    // Zero, so the first call acts at once.
    float _wait = 0;
};

// Of a fighter, one that has come apart; none when all hold.
const Joint* OpenJoint(const game::Unit& unit) {
    // Kinematic bodies are passed over: the solver does not move them, so a gap there does not
    // mean that the joint gave way.
    for (const Joint* const joint : unit.GetComponentsInChildren<Joint>())
        if (joint->Body() && !joint->Body()->IsKinematic() &&
            Distance(joint->WorldAnchor(), joint->WorldConnectedAnchor()) > 0.1f)
            return joint;
    return nullptr;
}

}  // namespace

TEST(Torture, LeavesNothingBehind) {
    const int seed = tests::Asked("TORTURE_SEED", 1);
    tests::Brawl game(seed);
    Torture torture(game, seed);
    game.Refill(0);
    game.Run(1);
    // Counted after a second of play, so that what the start itself brings is part of the
    // comparison.
    Things before = AllThings();
    std::map<int64_t, float> open;  // seconds, by fighter
    // A failed expectation ends the loop as well; otherwise the same fault would be reported again
    // in every frame that follows.
    for (float time = 0; time < 60.0f * static_cast<float>(tests::Asked("TORTURE_MINUTES", 2)) && !HasFailure();
         time += tests::Played::FrameTime) {
        game.Refill(3);
        torture.Act();
        game.Frame();
        SCOPED_TRACE("second " + std::to_string(time) + " of seed " + std::to_string(seed) + ", last " + torture.last);
        for (const game::Unit* const unit : Scenes::FindAll<game::Unit>()) {
            float& seconds = open[unit->Id()];
            const Joint* const joint = OpenJoint(*unit);
            // One frame with all joints closed starts the count anew, so only an unbroken half
            // second fails. It need not be the same joint all the time.
            seconds = joint ? seconds + Time::Delta() : 0;
            EXPECT_LT(seconds, 0.5f) << joint->Owner().GetName() << " of " << unit->Owner().GetName();
        }
        ASSERT_EQ(game.problems, std::vector<std::string>());
        ASSERT_LT(std::fabs(game.Hero().X()), 8.5f) << "he has left the house";
    }
    // The acts may have left keys down, and with one held he would not come to rest.
    for (const Key key : {Key::A, Key::D, Key::W, Key::Space}) game.Hold(key, false);
    for (const game::Unit* const unit : Scenes::FindAll<game::Unit>())
        if (unit != &game.Hero()) Destroy(&unit->Owner());
    game.Run(40);
    EXPECT_TRUE(game.Hero().Movement()->IsIdle()) << "after " << torture.last;
    EXPECT_EQ(Time::Scale(), 1);
    // A name that was not there before counts as 0 here, so up to three of a new thing are
    // tolerated too.
    for (const auto& [name, count] : AllThings()) EXPECT_LE(count, before[name] + 3) << name << " is still there";
}
