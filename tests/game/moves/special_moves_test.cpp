// What the special kinds of moves do to the one who plays them and to everybody near.
#include <gtest/gtest.h>

#include "game/combat/combo_manager.h"
#include "game/moves/attacks/force_choke_movement_state.h"
#include "game/moves/clips/play_animation.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/moves/enemy_movement_trigger.h"
#include "game/progression/experience.h"
#include "game/progression/move_list_object.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::CharacterMovement;
using game::CharacterMovementState;

namespace {

// The damage and the choked state of Choke Three are only named here and come from the game's own
// assets. Jump To Him shares time and distance with Plain Jump and differs in where it leads.
const char* const states = R"({ "family": "CharacterMovementState", "entries": {
    "Stock Up": { "type": "ReloadMovementState", "reloadForMovesCount": 2, "takeFullControl": true },
    "Sip": { "type": "DamageIncreaseMovementState", "numberOfMoves": 2, "healing": 3, "takeFullControl": true },
    "Invite": { "type": "ExperienceIncreaseMovementState", "numberOfDeaths": 3, "takeFullControl": true },
    "Away": { "type": "InvulnerableMovementState", "takeFullControl": true },
    "First Clip": { "type": "AlternatingAnimationMovementState", "fullBodyAnimationState": "Idle",
                    "_alternateAnimationName": "Run", "takeFullControl": true, "canInterrupt": true },
    "Plain Jump": { "type": "TeleportMovementState", "teleportTime": 0.25, "teleportDistance": 3, "maintainHeights": false,
                    "takeFullControl": true, "canInterrupt": false },
    "Jump To Him": { "base": "Plain Jump", "teleportToEnemy": true },
    "Choke Three": { "type": "ForceChokeMovementState", "duration": 2, "chokeCount": 3, "heightOffGround": 1.4,
                     "damageData": "Force Choke Damage", "chokingMovementState": "Choked In The Air", "takeFullControl": true, "canInterrupt": false }
} })";

// Calling it directly lets a test choose the moment and look at the result without running a
// frame.
void Act(game::Unit& fighter) {  // what the clip's event does
    fighter.Movement()->PerformAction(nullptr);
}

// More people beside the one that the duel has.
std::vector<Ref<game::Unit>> Invite(const std::vector<float>& places) {
    std::vector<Ref<game::Unit>> guests;
    for (const float x : places) {
        guests.emplace_back(
            Assets::Get<Template>("Office Worker").Copy({.position = {x, 0, 0}}).GetComponent<game::Unit>());
        // Longer than a test runs, so the guests stand where they are put and do not strike.
        guests.back()->AI()->PauseInput(1000);
    }
    return guests;
}
// For guests only. The duel's own enemy must not be in the list, so callers that have mixed him in
// take him out first.
void SendHome(const std::vector<Ref<game::Unit>>& guests) {
    // A guest who is gone already leaves a Ref that counts as false and is passed over.
    for (const Ref<game::Unit>& guest : guests)
        if (guest) Destroy(&guest->Owner());
}

}  // namespace

TEST(SpecialMoves, RefillWhatIsShortButNotThemselves) {
    struct Case {
        const char* rule;
        std::vector<int> ammo;  // the last place is the refill's own
        std::vector<int> then;
    };
    // Two rounds are dealt one at a time, starting over when the end is reached. With {4, 1, 4, 0}
    // both go to the second place, 1 to 2 to 3. With {4, 3, 4, 0} the first fills it and the
    // second finds nobody. The refill's own 0 is never counted as short.
    const Case cases[] = {
        {"one round each", {1, 1, 4, 0}, {2, 2, 4, 0}},
        {"the only one that is short gets both", {4, 1, 4, 0}, {4, 3, 4, 0}},
        {"nobody gets more than fits", {4, 3, 4, 0}, {4, 4, 4, 0}},
    };
    tests::Duel duel;
    const AddedAssets assets(states);
    auto& list = *duel.Hero().Movement()->MoveList();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        list.moves.clear();
        for (const int ammo : c.ammo) {
            // The same move stands in all four places, so only its place, not its kind, can keep
            // the refill from filling itself.
            list.AddMove(Assets::Get<CharacterMovementState>("Stock Up"));
            list.moves.back()->currentAmmo = ammo;
            list.moves.back()->maxAmmo = 4;
        }
        duel.Hero().Movement()->PlayMovementState(Assets::Get<CharacterMovementState>("Stock Up"), true, 3);
        // The refill at place 3 counts as played, so the list stands one behind it, as it does
        // after a move that a key has begun.
        duel.Hero().Movement()->SetMoveListIndexTo(4);
        Act(duel.Hero());
        for (size_t i = 0; i < c.then.size(); ++i) EXPECT_EQ(list.moves[i]->currentAmmo, c.then[i]) << i;
        // Ends the move, so that the next case begins with a new copy.
        duel.Hero().Movement()->ExitState();
    }
}

TEST(SpecialMoves, StrengthenTheHero) {
    tests::Duel duel;
    const AddedAssets assets(states);
    game::Unit& hero = duel.Hero();
    game::ComboCounter& combo = *game::ComboManager::Instance()->Counter(0);
    hero.Health()->SetCurrentHealth(5);
    duel.Play(hero, "Sip");
    // Playing it is not enough: the multiplier must still be 1 until the move acts.
    EXPECT_EQ(combo.GetDamageMultiplier(), 1);
    Act(hero);
    EXPECT_EQ(combo.GetDamageMultiplier(), 2);
    // 5 and the healing of 3.
    EXPECT_EQ(hero.Health()->CurrentHealth(), 8);

    duel.Play(hero, "Invite");
    Act(hero);
    EXPECT_EQ(game::Experience::Instance()->numberOfDoubleXPDeaths, 3);

    duel.Play(hero, "Away");
    duel.Run(1);
    // The second blow is copied before the first is dealt, so it is unchanged whatever TakeDamage
    // does to the first.
    game::Damage blow(nullptr, 3, game::DamageType::Melee), late = blow;
    hero.Health()->TakeDamage(blow);
    EXPECT_EQ(hero.Health()->CurrentHealth(), 8);
    // The protection belongs to the state. The same blow that did nothing a moment ago hurts as
    // soon as he has left it.
    hero.Movement()->ExitState();
    hero.Health()->TakeDamage(late);
    EXPECT_LT(hero.Health()->CurrentHealth(), 8);
}

TEST(SpecialMoves, TeleportToWhereItIsFree) {
    tests::Duel duel;
    const AddedAssets assets(states);
    for (const int side : {1, -1}) {
        SCOPED_TRACE(side);
        duel.Meet("Office Worker", side, 5);
        game::Unit& hero = duel.Hero();
        const float start = hero.X();
        duel.Play(hero, "Plain Jump");
        // He counts as dodging from the start, before teleportTime has passed, and no longer once
        // he has arrived.
        EXPECT_TRUE(hero.Movement()->IsDodging());
        duel.Run(0.6f);
        EXPECT_NEAR((hero.Position().x - start) * static_cast<float>(side), 3, 0.5f);
        EXPECT_FALSE(hero.Movement()->IsDodging());

        duel.Meet("Office Worker", side, 5);
        duel.Play(hero, "Jump To Him");
        duel.Run(0.25f);
        // Signed, so it would be negative if he had landed behind the enemy. Between 0.8 and 2.2
        // he is within reach but not inside him.
        const float apart = (duel.Enemy().Position().x - hero.Position().x) * static_cast<float>(side);
        EXPECT_GT(apart, 0.8f);
        EXPECT_LT(apart, 2.2f) << "the enemy was shoved off just before";
        duel.Run(1.5f);
        EXPECT_NEAR(hero.Position().y, 0.85f, 0.2f) << "he stands again";

        duel.Meet("Office Worker", -side, 12);  // the wall is less than a jump away
        // The enemy is on the other side this time, so he has to be turned towards the wall by
        // force.
        hero.Movement()->ForceFacingDirection(side);
        duel.Play(hero, "Plain Jump");
        duel.Run(1);
        // The distance is taken without its sign, since either wall may be the one that he must
        // not pass.
        EXPECT_LT(std::fabs(hero.Position().x), 7.6f) << "out of the house";
    }
}

TEST(SpecialMoves, AChokeTakesOneAfterTheOtherAndLetsAllGo) {
    tests::Duel duel;
    const AddedAssets assets(states);
    duel.Meet("Office Worker", 1, 2);
    std::vector<Ref<game::Unit>> held = Invite({2, 3, 4});
    // The order matters below: the choke takes them one after the other, and the index is compared
    // with its chokeCount of 3. The duel's own enemy comes first.
    held.insert(held.begin(), duel.Enemy());
    duel.Run(0.5f);
    // The assignment gives 50 to both the maximum and the present health, so that all live through
    // the choke and any loss can be read against 50.
    for (const Ref<game::Unit>& unit : held) unit->Health()->SetCurrentHealth(unit->Health()->maxHealth = 50);
    duel.Play(duel.Hero(), "Choke Three");
    Act(duel.Hero());
    duel.Run(1);
    const CharacterMovementState& choked = Assets::Get<CharacterMovementState>("Choked In The Air");
    for (size_t i = 0; i < 4; ++i) {
        // Comparing two truths checks both directions: the first three must hang, and the fourth
        // must not.
        EXPECT_EQ(held[i]->Position().y > 1.2f, i < 3) << i << " hangs at " << held[i]->Position().y;
        EXPECT_EQ(held[i]->Movement()->CurrentMovementState()->prefab == &choked, i < 3) << i;
    }
    // With the second before, this is well past the duration of 2, so those who were held have
    // been let go and have dropped.
    duel.Run(2.5f);
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_LT(held[i]->Position().y, 1.1f) << i;
        EXPECT_EQ(held[i]->Health()->CurrentHealth() < 50, i < 3) << i;
    }
    // Starts at the second, since the first is the duel's enemy.
    SendHome({held.begin() + 1, held.end()});
}

// What goes on without its move ends without its hero as well.
TEST(SpecialMoves, WhatOutlivesTheAttackerHarmsNobody) {
    tests::Duel duel;
    const AddedAssets assets(states);
    duel.Meet("Office Worker", 1, 2);
    duel.Play(duel.Hero(), "Choke Three");
    Act(duel.Hero());
    duel.Run(0.5f);
    duel.Hero().Movement()->ExitState();  // he goes on hanging
    duel.Run(0.1f);
    // The choke does not end with the state that began it. This must be seen first, or the fall
    // below would prove nothing about the hero's end.
    EXPECT_GT(duel.Enemy().Position().y, 1.2f);
    Destroy(&duel.Hero().Owner());
    duel.Run(2);
    EXPECT_LT(duel.Enemy().Position().y, 1.1f);
    // An effect that still reached for its lost attacker would have to show up here, even if the
    // victim fell as he should.
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(SpecialMoves, ABadPlaceGetsEachOneOnceUntilItForgets) {
    struct Case {
        const char* zone;
        int hits;  // in two seconds
    };
    tests::Duel duel;
    // Short Zone lies 20 above and is small, so it meets nobody: it shows that a zone ends by its
    // life, whether it has hit or not.
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Plain Zone": { "components": { "EnemyMovementTrigger": { "range": 1.5, "requireHead": false, "_damageData": "Clothesline Damage",
                        "_life": 2, "_effectTimeM": 0 } } },
        "Short Zone": { "components": { "EnemyMovementTrigger": { "range": 0.1, "offset": [0, 20, 0], "_damageData": "Clothesline Damage", "_life": 0.3 } } } } })");
    duel.Meet("Office Worker", 1, 2);
    game::Health& health = *duel.Enemy().Health();
    health.SetCurrentHealth(health.maxHealth = 50);
    SceneObject& zone = Assets::Get<Template>("Plain Zone").Copy({.position = {1, 1, 2}});
    zone.GetComponent<game::EnemyMovementTrigger>()->Setup(duel.Hero());
    duel.Run(0.1f);
    const float once = health.CurrentHealth();
    EXPECT_LT(once, 50);
    // References to the zones would be left hanging once they are destroyed; a Ref can still be
    // asked afterwards.
    const Ref<SceneObject> lasting = zone, missed = Assets::Get<Template>("Short Zone").Copy({.position = {1, 0, 0}});
    duel.Run(1);
    // He has stood in the zone for a second more and lost nothing further.
    EXPECT_EQ(health.CurrentHealth(), once);
    EXPECT_TRUE(lasting);
    EXPECT_FALSE(missed) << "its life is over";
    // Brings the zone to 2.1 seconds, just past its life of 2.
    duel.Run(1);
    EXPECT_FALSE(lasting);
}

TEST(SpecialMoves, SpeakersShareTheirLines) {
    game::AnimationMessageSpeachData& words = Assets::New<game::AnimationMessageSpeachData>("words");
    words.phrases = {"one", "two", "three"};
    std::string said;
    for (int i = 0; i < 5; ++i) said += words.GetNextPhrase() + " ";
    // The phrases go in order, and the last one is repeated when they run out. The count goes on
    // all the same.
    EXPECT_EQ(said, "one two three three three ");
    EXPECT_EQ(words.TalkCount(), 5);
    words.phrases.clear();
    EXPECT_EQ(words.GetNextPhrase(), "");
    Destroy(&words);
}

TEST(SpecialMoves, ReachWhoStandsBeforeHim) {
    struct Case {
        const char* move;
        float damage;  // at least
        float lift;    // so high he goes, at least
        float way;     // that the hero covers, at least; guns kick
    };
    // A lift of 0 asks for nothing, since the highest lift starts there. A way of -0.5 lets the
    // kick of a gun push the hero back by up to half a unit.
    const Case cases[] = {
        {"Cannonball", 6, 0, 3},  // he rolls along in it
        {"Ground Slam Plus", 6, 0, 0}, {"Force Throw", 0, 1, 0}, {"Pistol", 3, 0, -0.5f}, {"Stapler", 3, 0, -0.5f},
    };
    tests::Duel duel;
    for (const Case& c : cases)
        for (const int side : {1, -1}) {
            SCOPED_TRACE(c.move + std::string(side > 0 ? " to the right" : " to the left"));
            duel.Meet("Office Worker", side, 1);
            const game::Health& victim = *duel.Enemy().Health();
            // The maximum is raised before the health, so that 50 fits.
            duel.Enemy().Health()->maxHealth = 50;
            duel.Enemy().Health()->SetCurrentHealth(50);
            const Vec3 from = duel.Enemy().Position(), start = duel.Hero().Position();
            float lift = 0, nearest = Infinity;
            duel.Play(duel.Hero(), c.move);
            for (float time = 0; time < 1.2f; time += tests::Played::FrameTime) {
                duel.Frame();
                // Height and nearness are followed in each frame: by the end he may have come down
                // again or slid back.
                lift = std::max(lift, duel.Enemy().Position().y - from.y);
                // Below zero means that he has moved towards the hero, whichever side he stands
                // on.
                nearest = std::min(nearest, (duel.Enemy().X() - from.x) * static_cast<float>(side));
            }
            EXPECT_GE(50 - victim.CurrentHealth(), c.damage);
            EXPECT_GE(lift, c.lift);
            EXPECT_GE((duel.Hero().X() - start.x) * static_cast<float>(side), c.way);
            EXPECT_GT(nearest, -0.25f) << "nobody is pushed at the one who hits him";
        }
}

TEST(SpecialMoves, ARejectionIsForEverybodyNear) {
    tests::Duel duel;
    for (const int side : {1, -1}) {
        duel.Meet("Office Worker", side, 1);
        const auto way = static_cast<float>(side);
        // One on either side of the middle, so the kick has to reach behind the hero as well as
        // before him.
        std::vector<Ref<game::Unit>> near = Invite({-2 * way, 2 * way});
        duel.Run(0.5f);
        near.push_back(duel.Enemy());
        for (const Ref<game::Unit>& unit : near) unit->Health()->SetCurrentHealth(unit->Health()->maxHealth = 50);
        duel.Play(duel.Hero(), "Stamp Kick Plus");
        duel.Run(1);
        for (const Ref<game::Unit>& unit : near) EXPECT_LT(unit->Health()->CurrentHealth(), 50);
        // He was added last, and he belongs to the duel, so he is taken out before the guests are
        // destroyed.
        near.pop_back();
        SendHome(near);
    }
}

// His brain is awake and wants to strike.
TEST(SpecialMoves, WhomTheyHurtHasOtherWorries) {
    tests::Duel duel;
    for (const auto& [move, worry] : {std::pair("Quarterly Figures", "Headache"), {"Youre Fired", "Last Day"}}) {
        SCOPED_TRACE(move);
        duel.Meet("BasicEnemy", 1, 1.2f);
        duel.Enemy().Health()->SetCurrentHealth(duel.Enemy().Health()->maxHealth = 50);
        // Only long enough for the move to begin. For most of the 2 seconds his brain may choose a
        // state, and it must not replace the one he has been given.
        duel.Enemy().AI()->PauseInput(0.3f);
        duel.Play(duel.Hero(), move);
        duel.Run(2);
        EXPECT_EQ(duel.Enemy().Movement()->CurrentMovementState()->prefab->GetName(), worry);
    }
}

TEST(SpecialMoves, ThrowWhomTheyHoldWhereHePoints) {
    tests::Duel duel;
    for (const int side : {1, -1}) {
        // He always stands to the right, so the throw to the left has to carry him against the way
        // the hero first faced.
        duel.Meet("Office Worker", 1, 1.5f);
        duel.Play(duel.Hero(), "Force Throw");
        duel.Run(1);
        const Vec3 held = duel.Enemy().Position();
        EXPECT_GT(held.y, 1.5f);
        const Key way = side > 0 ? Key::D : Key::A;
        duel.Hold(way, true);
        // The direction has to be down before Space is pressed, since that press is the throw.
        duel.Run(0.1f);
        duel.Tap(Key::Space);
        duel.Run(0.5f);
        duel.Hold(way, false);
        // Measured from where he hung and not from where he stood, so the lifting does not count
        // as part of the throw.
        EXPECT_GT((duel.Enemy().Position().x - held.x) * static_cast<float>(side), 1.5f);
        duel.Run(2);
        EXPECT_TRUE(duel.Hero().Movement()->IsIdle());
    }
}

TEST(SpecialMoves, AWashingLineHangsAsLongAsHeRuns) {
    tests::Duel duel;
    for (const int side : {1, -1}) {
        duel.Meet("Office Worker", side, 7);
        const float health = duel.Enemy().Health()->CurrentHealth();
        duel.Play(duel.Hero(), "Washing Line");
        // He is 7 away, out of reach at the start, so the line has to be carried to him.
        duel.Run(1.6f);
        EXPECT_LT(duel.Enemy().Health()->CurrentHealth(), health);
    }
}

// The key that starts a move may mean something while it plays; the same press never starts the next one as well.
TEST(SpecialMoves, OnePressBeginsOneMove) {
    tests::Duel duel;
    auto& list = *duel.Hero().Movement()->MoveList();
    for (CharacterMovementState* const move : Assets::All<CharacterMovementState>()) {
        // Without a name it is no card for the list but a state that others lead to.
        if (move->moveName.empty()) continue;
        SCOPED_TRACE(move->Name());
        duel.Meet("Office Worker", 1, 2);
        list.moves.clear();
        // Reloaded, so that a lack of ammo cannot keep it from starting. Kick stands behind it,
        // ready to be begun if the one press counted twice.
        list.AddMove(*move).Reload();
        list.AddMove(Assets::Get<CharacterMovementState>("Kick"));
        duel.Hero().Movement()->SetMoveListIndexTo(0);
        duel.Tap(Key::Space);
        duel.Run(0.3f);
        // One place further means that exactly the first move has been taken from the list.
        EXPECT_EQ(duel.Hero().Movement()->MoveIndex(), 1);
        const auto* const choke =
            dynamic_cast<game::ForceChokeMovementState*>(duel.Hero().Movement()->CurrentMovementState().Get());
        // Only a choke that throws its victims has a use for a second press; for the rest one
        // press was the whole test.
        if (!choke || !choke->humanProjectiles) continue;
        duel.Run(0.5f);
        duel.Tap(Key::Space);  // throws them
        duel.Run(0.3f);
        // The throw has used up the second press: Kick is still waiting, and the hero is idle and
        // not kicking.
        EXPECT_EQ(duel.Hero().Movement()->MoveIndex(), 1);
        EXPECT_TRUE(duel.Hero().Movement()->IsIdle());
    }
}

TEST(SpecialMoves, ACorneredChiefCallsHisStaff) {
    tests::Duel duel;
    duel.Meet("HugeBoss", 1, 5);
    duel.Run(4);  // he has made his entrance
    // Counts those with a brain who are no bosses, which leaves out the hero and the chief. It
    // asks anew at each call, so it also sees who came in the meantime.
    const auto staff = [] {
        std::vector<game::Unit*> units = game::UnitManager::Instance()->GetAllOtherUnitsOnFloor(0, nullptr, false);
        std::erase_if(units, [](const game::Unit* unit) { return !unit->AI() || unit->IsBoss(); });
        return units;
    };
    ASSERT_TRUE(staff().empty());
    duel.Enemy().Health()->SetCurrentHealth(0.35f * duel.Enemy().Health()->maxHealth);
    duel.Run(4);  // half his health is gone, too, and he has said so
    // Dealt in full, this takes him from 0.35 to 0.3 of his health.
    game::Damage blow(duel.Hero(), 0.05f * duel.Enemy().Health()->maxHealth, game::DamageType::Melee);
    blow.damagePoint = duel.Enemy().Position() - Right * 0.3f;  // below the belt: he is still dazed when he begins
    duel.Enemy().Health()->TakeDamage(blow);
    float rise = 0, behind = 0;
    for (float time = 0; time < 9; time += tests::Played::FrameTime) {
        duel.Frame();
        duel.KeepHeroAlive();
        rise = std::max(rise, duel.Enemy().Position().y);
        // The furthest depth is kept over the whole time, because by the end they have left it and
        // stand in the plane of the fight.
        for (const game::Unit* const unit : staff()) behind = std::max(behind, unit->Position().z);
    }
    EXPECT_GT(rise, 1.9f);
    EXPECT_GT(behind, 5) << "they come up behind the fight";
    // The number is checked as well, since the loop below would be content with nobody.
    EXPECT_GE(staff().size(), 3u);
    for (const game::Unit* const unit : staff()) EXPECT_LT(std::fabs(unit->Position().z), 0.7f) << "and join it";
}

// They rose through his ceiling, and stood on the roof until the next level was built around them.
TEST(SpecialMoves, CalledStaffStaysBelowTheCeiling) {
    tests::Played game("BuildingScene");
    game.Run(2);
    // Goes through a copy of the list, as destroying units may change the list itself.
    for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
        if (unit != &game.Hero()) Destroy(&unit->Owner());
    // The hero goes up as well, so that the staff is called to the floor where he is.
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 5, 0});
    game.Run(0.2f);
    std::vector<Ref<game::Unit>> staff;
    for (const float x : {-7.0f, 0.0f, 7.0f}) {
        SceneObject& worker = Assets::Get<Template>("Small Worker").Copy({.position = {x, 2.4f, 7}});
        // The component is told which state to play, so the worker comes up without a chief to
        // call him.
        worker.AddComponent<game::PlayAnimation>().Setup(&Assets::Get<CharacterMovementState>("Called Up"));
        staff.emplace_back(worker.GetComponent<game::Unit>());
    }
    for (float time = 0; time < 6; time += tests::Played::FrameTime) {
        game.Frame();
        game.KeepHeroAlive();
    }
    for (const Ref<game::Unit>& worker : staff) {
        EXPECT_EQ(worker->Floor(), 1);
        // Coming from 7, they have to end in the plane of the fight, not just on the right floor.
        EXPECT_NEAR(worker->Position().z, 0, 0.7f);
    }
}

TEST(SpecialMoves, CalledStaffFallsWhenItIsHitOnItsWay) {
    // A light blow and one a hundred times as strong: he must fall whether or not he can take it.
    for (const float blow : {1.0f, 100.0f}) {
        // A new duel for each blow, so nothing is left of the worker before.
        tests::Duel duel;
        SceneObject& copy = Assets::Get<Template>("Small Worker").Copy({.position = {3, -2, 7}});
        copy.AddComponent<game::PlayAnimation>().Setup(&Assets::Get<CharacterMovementState>("Called Up"));
        game::Unit& worker = *copy.GetComponent<game::Unit>();
        duel.Run(3.6f);
        // He has to be in the air when he is hit. If he were not, the low height at the end would
        // say nothing, so the test stops here.
        ASSERT_GT(worker.Position().y, 2);
        game::Damage damage(duel.Hero(), blow, game::DamageType::Melee);
        damage.damagePoint = worker.Position();
        worker.Health()->TakeDamage(damage);
        duel.Run(1.5f);
        // From above 2 to below 1: the rise must not go on carrying him once he is hit.
        EXPECT_LT(worker.Position().y, 1);
    }
}
