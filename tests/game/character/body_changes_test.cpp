// What happens to a whole body: it sits, is held, sticks to a wall, grows, sleeps off screen, and stands at any size.
#include <gtest/gtest.h>

#include "engine/physics/contact.h"
#include "game/character/contact/consider_sticking_body_part.h"
#include "game/character/contact/hand_grabber.h"
#include "game/character/contact/stick_body_part_to_wall.h"
#include "game/character/off_screen/freeze_character_off_screen.h"
#include "game/character/place/hold_in_x_range.h"
#include "game/character/resize_physics_character.h"
#include "game/combat/time_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/reset_to_elevator.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Gives the first unit whose object has this name. It throws when there is none, so a renamed
// fighter ends the test with a clear message instead of a null reference.
game::Unit& Find(const std::string& name) {
    for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
        if (unit->Owner().GetName() == name) return *unit;
    throw std::runtime_error("Nobody is called " + name);
}

// Starts a test with the hero seated: he is set down at the chair's x, gets half a second to
// settle, and uses the chair with E. Fights take place at z = 0, so a z above 1 shows that he has
// really left that line.
struct HeroAtADesk : tests::Played {
    HeroAtADesk() : Played("Try Climbing") {
        const float desk = Scenes::Find<game::OfficeChair>()->Owner().Position().x;
        Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({desk, 0.85f, 0});
        Run(0.5f);
        Tap(Key::E);
        Run(2);
        EXPECT_GT(Hero().Position().z, 1);
    }
};

}  // namespace

TEST(Body, StandsOnItsFeetAtAnySize) {
    tests::Duel duel;
    for (const float size : {0.8f, 0.9f, 1.0f, 1.2f, 1.4f}) {
        SCOPED_TRACE(size);
        SceneObject& fighter = Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {4, 0, 0}});
        fighter.SetLocalScale(One * size);
        // Far longer than the test runs, so that he just stands there and no step lifts a foot.
        fighter.GetComponent<game::EnemyAI>()->PauseInput(1000);
        duel.Run(1.5f);
        // Height and tolerance both grow with the size: at 1.4 the end of the foot is expected at
        // 0.07, give or take 0.042.
        for (const char* const foot : {"Left Leg/Foot/Foot end", "Right Leg/Foot/Foot end"})
            EXPECT_NEAR(fighter.FindChild(foot)->Position().y, 0.05f * size, 0.03f * size) << foot;
        Destroy(&fighter);
        duel.Frame();
    }
}

TEST(Body, WorkerGetsUpFromHisDeskForAFight) {
    tests::Played game("Try Climbing");
    game::Unit& worker = Find("Worker");
    // The pause outlasts the 1.8 s below, so he is still at his desk when the chair is checked. It
    // ends 0.2 s after the hero arrives, which leaves him over two seconds to get up.
    worker.AI()->PauseInput(2);
    game.Run(1.8f);
    const Ref<game::OfficeChair> chair = worker.Movement()->SittingOnChair();
    ASSERT_TRUE(chair);
    EXPECT_TRUE(worker.IsBusyWorking());
    EXPECT_LT(Distance(worker.Movement()->Torso()->WorldCentreOfMass(), chair->ButtPosition()), 0.45f);
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({4.7f, 0.85f, 0});
    game.Run(2.5f);
    EXPECT_FALSE(worker.IsBusyWorking());
    // Back on the line of the fight, not merely out of the chair.
    EXPECT_NEAR(worker.Position().z, 0, 0.4f);
}

TEST(Body, WhoDiesAtADeskIsBackInTheFightWithHisNextLife) {
    HeroAtADesk game;
    game::Unit& hero = game.Hero();
    // Enough to kill him, and without an attacker.
    game::Damage last(nullptr, 1000, game::DamageType::Melee);
    hero.Health()->TakeDamage(last);
    game.Run(1);
    hero.Health()->RevivalHero();
    game.Run(1);
    // He died with z above 1, so the revival itself must bring him back to the line.
    EXPECT_NEAR(hero.Position().z, 0, 0.05f);
}

TEST(Body, NoChairComesAlongToTheElevator) {
    HeroAtADesk game;
    game::Unit& hero = game.Hero();
    // The component is called directly on a bare object, so no real elevator is needed.
    SceneObject::Create("Elevator").AddComponent<game::ResetToElevator>().ResetPlayer();
    game.Run(1);
    EXPECT_TRUE(hero.Movement()->IsIdle()) << "he would hang between the two";
}

TEST(OfficeChair, RollsToItsTableAndBack) {
    tests::Played game("Try Climbing");
    game::OfficeChair& chair = *Scenes::Find<game::OfficeChair>();
    ASSERT_TRUE(chair.CanSitBeSatOn());
    // Asks the table anew at each call, and so measures against the place where the chair belongs
    // now.
    const auto away = [&] { return Distance(chair.Owner().Position(), chair.Table()->ChairPosition()); };
    const Vec3 place = chair.Table()->ChairPosition();
    // One metre off is near enough to be drawn in; the 1.8 m further down are not.
    chair.Owner().SetPosition(place - Forward * 1.0f);
    chair.TryEnterTable(/*forced*/ false);
    game.Run(2);
    EXPECT_LT(away(), 0.15f);
    chair.TryExitTable(/*forced*/ false);
    game.Run(1);
    EXPECT_GT(away(), 0.3f);
    chair.Owner().SetPosition(place - Forward * 1.8f);
    chair.TryEnterTable(/*forced*/ false);  // too far
    game.Run(0.5f);
    // Little less than the 1.8 m it was put at, so the chair was not drawn in.
    EXPECT_GT(away(), 1.6f);
}

TEST(HandGrabber, HoldsUntilItLetsGo) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 1);
    game::CharacterMovement& enemy = *duel.Enemy().Movement();
    game::HandGrabber& hand = *enemy.LeftHand()->GetComponent<game::HandGrabber>();
    // TeleportPosition takes an offset, not a place. The way from the hand to the hero's chest
    // moves the whole body, so that just the hand ends up there, and the 0.1 s let the contact
    // happen.
    const auto touch = [&] {  // his fist at the hero's chest
        enemy.CharacterPhysics()->TeleportPosition(duel.Hero().Movement()->Spine2()->WorldCentreOfMass() -
                                                   hand.Owner().Position());
        duel.Run(0.1f);
    };
    hand.TryGrab(0.3f);
    touch();
    ASSERT_TRUE(hand.HasGrabbed());
    // Together with the 0.1 s in touch this makes 0.4 s, past the 0.3 s that the grab was given.
    duel.Run(0.3f);
    EXPECT_FALSE(hand.HasGrabbed());  // its time is over
    // Ten seconds, so that this time only the blow can open the hand.
    hand.TryGrab(10);
    touch();
    ASSERT_TRUE(hand.HasGrabbed());
    // No damage and no forced stun: being struck is enough to make him let go.
    game::Damage blow(duel.Hero(), 0, game::DamageType::Melee);
    enemy.Hurt(blow, /*mustStun*/ false);
    EXPECT_FALSE(hand.HasGrabbed());  // who strikes him is free
}

TEST(HandGrabber, SmellOfTheHeroIsTooMuchForWhoGrabsHim) {
    tests::Duel duel;
    // Has to be set before the grabs, as it is what turns them against the grabber.
    game::DataManager::Instance()->bodyOdour = true;
    for (const auto& [who, move] : {std::pair("SecurityGuardBoss", "Guard Cuff"), std::pair("FatEnemy", "Bear Hug")}) {
        SCOPED_TRACE(move);
        duel.Meet(who, 1, 1.2f);
        tests::Duel::Play(duel.Enemy(), move);
        duel.Run(1.1f);
        EXPECT_TRUE(duel.Enemy().Movement()->IsStunned());
        EXPECT_FALSE(duel.Enemy().Movement()->LeftHand()->GetComponent<game::HandGrabber>()->HasGrabbed());
    }
}

TEST(Body, TwoPartsStickToAWallUntilHeDies) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 3);
    game::CharacterMovement& enemy = *duel.Enemy().Movement();
    // The contact is made up at the place where the hand is already, so the test needs no wall.
    // The contact only points to it, so the point must outlive it.
    const ContactPoint point{.point = enemy.LeftHand()->Owner().Position()};
    const Contact contact{.points = {&point, 1}};
    EXPECT_TRUE(game::StickBodyPartToWall::Setup(enemy, *enemy.LeftHand(), contact));
    // The same part can't stick twice; this refusal comes while there is still room for a second
    // part. The head is refused below for the other reason, that two already stick.
    EXPECT_FALSE(game::StickBodyPartToWall::Setup(enemy, *enemy.LeftHand(), contact));
    EXPECT_TRUE(game::StickBodyPartToWall::Setup(enemy, *enemy.RightHand(), contact));
    EXPECT_FALSE(game::StickBodyPartToWall::Setup(enemy, *enemy.Head(), contact));
    EXPECT_EQ(enemy.StickingBodyPartCount(), 2);
    duel.Run(0.5f);
    EXPECT_LT(Distance(enemy.LeftHand()->Owner().Position(), point.point), 0.1f);
    game::Damage end(nullptr, 1000, game::DamageType::Melee);
    duel.Enemy().Health()->TakeDamage(end);
    // Checked without a frame in between: death itself lets go of both parts.
    EXPECT_EQ(enemy.StickingBodyPartCount(), 0);
}

TEST(Body, GrowsAndComesBack) {
    tests::Duel duel;
    game::CharacterMovement& hero = *duel.Hero().Movement();
    game::ResizePhysicsCharacter& size = *hero.GetComponent<game::ResizePhysicsCharacter>();
    const SceneObject& torso = hero.Torso()->Owner();
    // Taken before he grows, as the later checks are multiples of these.
    const float mass = hero.Torso()->Mass(), height = torso.Position().y;
    size.ResizeHero(0.2f, 1);
    // The second call doesn't add to the size: the scale below is 1.2, not 1.4.
    size.ResizeHero(0.2f, 1);
    EXPECT_EQ(hero.GetExtraDamage(), 8);
    duel.Run(1.4f);
    EXPECT_TRUE(size.IsOversized());
    EXPECT_FLOAT_EQ(torso.LocalScale().x, 1.2f);
    // Mass grows in step with the scale, by 1.2 and not by its cube.
    EXPECT_FLOAT_EQ(hero.Torso()->Mass(), 1.2f * mass);
    EXPECT_NEAR(torso.Position().y, 1.2f * height, 0.12f);
    // Both anchors of a joint should be at one place. If limbs were scaled without their anchors,
    // a gap would open here.
    for (const game::CharacterJoint& joint : hero.CharacterPhysics()->Joints())
        EXPECT_LT(Distance(joint.joint->WorldAnchor(), joint.joint->WorldConnectedAnchor()), 0.06f)
            << joint.joint->Name();
    duel.Run(1.2f);
    EXPECT_FALSE(size.IsOversized());
    EXPECT_FLOAT_EQ(torso.LocalScale().x, 1);
    EXPECT_EQ(hero.GetExtraDamage(), 0);
    // Taken literally this would be a scale of 1 - 5 = -4. The size stops at a small positive
    // value instead, and the extra damage turns negative.
    size.Resize(-5, 0.6f);  // nobody becomes nothing
    duel.Run(0.3f);
    EXPECT_GT(torso.LocalScale().x, 0.19f);
    EXPECT_EQ(hero.GetExtraDamage(), -1);
}

TEST(Body, SwollenHeadStaysWhenTheRestGoesDown) {
    tests::Duel duel;
    game::CharacterMovement& hero = *duel.Hero().Movement();
    hero.GetComponent<game::ResizePhysicsCharacter>()->ResizeHero(0.2f, 1);
    duel.Run(0.5f);
    // Called while the whole body is still big, so that the way back to normal size meets a head
    // with a size of its own. It must end at 1.3, neither at 1 nor multiplied by the body's 1.2.
    hero.MakeHeadBig();
    duel.Run(1.5f);
    EXPECT_FLOAT_EQ(hero.Torso()->Owner().LocalScale().x, 1);
    EXPECT_FLOAT_EQ(hero.Head()->Owner().LocalScale().x, 1.3f);
}

TEST(Body, HeroIsQuickerThanTheSlowedWorld) {
    tests::Duel duel;
    const auto run = [&] {  // how far in half a second of the game's time
        duel.Meet("BasicEnemy", 1, 12);
        duel.Hold(Key::D, true);
        duel.Run(0.2f);
        const float from = duel.Hero().X();
        // The end is set in game time. At half speed the loop takes a full second of real time, so
        // a hero slowed like the world would cover the same distance in both runs. More than 1.3
        // times as much shows that he is sped up against it.
        const double end = Time::Now() + 0.5;
        while (Time::Now() < end) duel.Frame();
        duel.Hold(Key::D, false);
        return duel.Hero().X() - from;
    };
    const float usual = run();
    game::TimeManager::Instance()->SnapTimeScaleTo(0.5f);
    EXPECT_GT(run(), 1.3f * usual);
    duel.Run(0.5f);
    EXPECT_GT(duel.Hero().Movement()->CharacterPhysics()->animator->speed, 1.1f) << "also after a run";
    // Faster movement must not pull the limbs off their joints.
    for (const game::CharacterJoint& joint : duel.Hero().Movement()->CharacterPhysics()->Joints())
        EXPECT_LT(Distance(joint.joint->WorldAnchor(), joint.joint->WorldConnectedAnchor()), 0.1f)
            << joint.joint->Name();
}

TEST(Body, SleepsWhereNobodyLooks) {
    tests::Played game("Try Climbing");
    game::Unit& worker = Find("Worker");
    worker.Owner().AddComponent<game::FreezeCharacterOffScreen>();
    game.Run(0.5f);
    const game::CharacterPhysics& body = *worker.Movement()->CharacterPhysics();
    EXPECT_FALSE(body.IsFrozen());
    // An offset again: twenty metres up from where he stands, which takes the view away from the
    // worker.
    game.Hero().Movement()->CharacterPhysics()->TeleportPosition({0, 20, 0});
    // Waits for the sleep instead of a fixed time, but at most 200 frames, so a worker who stays
    // awake fails the check below and doesn't hang the test.
    for (int i = 0; i < 200 && !body.IsFrozen(); ++i) {
        game.Hero().Movement()->StopMovement();  // he hangs there
        game.Frame();
    }
    EXPECT_TRUE(body.IsFrozen());
    // Sleep switches his movement off too, so waking has to switch it on again, as checked at the
    // end.
    EXPECT_FALSE(worker.Movement()->IsEnabled());
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({-4, 0.85f, 0});
    game.Run(4);
    EXPECT_FALSE(body.IsFrozen());
    EXPECT_TRUE(worker.Movement()->IsEnabled());
}

// He hung still on the ladder two storeys below, and the way up waited for him.
TEST(Body, StaysAwakeWhileHeFollowsSomebodyUp) {
    tests::Played game("Try Climbing");
    const SceneObject& copy = Assets::Get<Template>("BasicEnemy").Copy(Placement{.position = {0, 0, 0}});
    game::Unit& enemy = *copy.GetComponent<game::Unit>();
    game.Run(0.5f);
    game.Hero().Movement()->CharacterPhysics()->TeleportPosition({0, 20, 0});
    enemy.AI()->AssignNewEnemyTarget(game.Hero(), 100);
    // As many frames as the worker above is given to fall asleep. This one has a target and must
    // stay awake through all of them.
    for (int i = 0; i < 200; ++i) {
        game.Hero().Movement()->StopMovement();
        game.Frame();
    }
    EXPECT_FALSE(enemy.Movement()->CharacterPhysics()->IsFrozen());
    // The counter-check: without a target the same wait does put him to sleep, so it was the
    // target that kept him awake.
    enemy.AI()->ForgetEnemy();
    enemy.AI()->PauseInput(100);  // nor does he look for another
    for (int i = 0; i < 200; ++i) {
        game.Hero().Movement()->StopMovement();
        game.Frame();
    }
    EXPECT_TRUE(enemy.Movement()->CharacterPhysics()->IsFrozen());
}

TEST(Body, IsHeldInARange) {
    struct Case {
        const char* rule;
        float x, speed, expected;  // speed after a frame
        bool goesOn;
    };
    // One frame's push at a distance of 8 is 1.17 towards the middle: 1 + 1.17 = 2.17 from the
    // left, 0 - 1.17 from the right. At a speed of 3 inwards nothing is added. At -11 the
    // component switches itself off and leaves the speed as it was.
    const Case cases[] = {
        {"inside nothing happens", 0, 0, 0, true},
        {"pushed back in", -8, 1, 2.17f, true},
        {"who comes fast enough is left alone", -8, 3, 3, true},
        {"from the right, too", 8, 0, -1.17f, true},
        {"thrown far out: it gives up", -11, 0, 0, false},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        SceneObject& thing = SceneObject::Create("thing");
        // High above the ground and without gravity, so that only the range can change its speed.
        thing.SetPosition({c.x, 30, 0});
        RigidBody& body = thing.AddComponent<RigidBody>();
        body.SetUseGravity(false);
        body.SetVelocity({c.speed, 0, 0});
        const game::HoldInXRange& range = thing.AddComponent<game::HoldInXRange>();
        duel.Frame();
        EXPECT_NEAR(body.Velocity().x, c.expected, 0.01f);
        EXPECT_EQ(range.IsEnabled(), c.goesOn);
    }
}
