// How people come to a floor, behave there and take one another down: all of it in the real room.
#include <gtest/gtest.h>

#include "engine/window/screen.h"
#include "game/character/character_input.h"
#include "game/combat/damage.h"
#include "game/foundation/device_platform.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/props/loose_thing.h"
#include "game/tower/waves/entrance.h"
#include "tests/game/app/duel.h"

using namespace engine;

static game::Unit& Add(const char* kind, float x) {
    return *Assets::Get<Template>(kind).Copy(Placement{.position = {x, 0, 0}}).GetComponent<game::Unit>();
}

static void Knock(game::Unit& victim, game::Unit& by, float amount, Vec3 velocity) {
    game::Damage hit(by, amount, game::DamageType::Force);
    // The point of the hit lies a tenth of the velocity back from the victim, on the side that the
    // blow comes from: for {9, 2, 0} that is 0.9 to the left and 0.2 below.
    hit.damagePoint = victim.Position() - velocity * 0.1f;
    hit.damageVelocity = velocity;
    victim.Health()->TakeDamage(hit);
}

TEST(FightFloor, WhoComesWalksOutOfAnOpenDoorThatShutsBehindHim) {
    tests::Duel room;
    for (const char* const name : {"Elevator", "Stairs"}) {
        SCOPED_TRACE(name);
        game::Entrance* entrance = nullptr;
        for (game::Entrance* const one : Scenes::FindAll<game::Entrance>())
            if (one->Owner().GetName() == name) entrance = one;
        ASSERT_TRUE(entrance);
        const SceneObject& leaf = entrance->Owner().Child(0);
        // The shut door is remembered as it stands in the world. Any difference from this counts
        // as open, and at the end it has to be back in exactly the same place.
        const Mat4 shut = leaf.LocalToWorld();
        game::Unit* const first = entrance->SendOut(Assets::Get<Template>("Clerk"));
        game::Unit* const second = entrance->SendOut(Assets::Get<Template>("Manager"));
        ASSERT_TRUE(first && second);
        // They are paused so that they stay where their way out ends, and do not walk off to fight
        // before that is checked.
        for (game::Unit* const unit : {first, second}) unit->AI()->PauseInput(100);
        bool wasSeenInside = false;
        for (float t = 0; t < 3; t += tests::Played::FrameTime) {
            room.Frame();
            if (leaf.LocalToWorld() == shut) continue;
            // The first one has to be seen deep inside while the door is no longer shut; one who
            // simply appeared in the room would not pass.
            wasSeenInside = wasSeenInside || first->Position().z > 2.4f;
        }
        EXPECT_TRUE(wasSeenInside);
        for (const game::Unit* const unit : {first, second}) {
            EXPECT_NEAR(unit->Position().z, 0, 0.2f);
            EXPECT_GT(unit->Position().y, 0.7f);
        }
        EXPECT_EQ(leaf.LocalToWorld(), shut);
        // Both are removed so that the next entrance is tried in a room without them.
        Destroy(&first->Owner());
        Destroy(&second->Owner());
    }
    EXPECT_EQ(room.problems, std::vector<std::string>());
}

// Seven around a hero who only stands there: he is hit by one after another, never by several at once.
TEST(FightFloor, EnemiesTakeTurnsAndLeaveHimAloneWhileHeLies) {
    tests::Duel room;
    // The odd ones stand on the right at 2.6, 3.8 and 5, the even ones on the left at -4, -4.6,
    // -5.2 and -5.8, so he is attacked from both sides.
    for (int i = 0; i < 7; ++i)
        Add("Clerk", i % 2 ? 2 + 0.6f * static_cast<float>(i) : -4 - 0.3f * static_cast<float>(i));
    game::Health& health = *room.Hero().Health();
    int hits = 0, volleys = 0, whileDown = 0;
    // A time well before the start keeps the first hit from counting as part of a volley.
    double lastHit = -10;
    float before = health.CurrentHealth();
    for (float t = 0; t < 30; t += tests::Played::FrameTime) {
        // Whether he lies is read before the frame, because the hit itself may throw him down and
        // would then be taken for one on a man lying.
        const bool isDown = room.Hero().Movement()->Torso()->Owner().UpAxis().y < 0.3f;
        room.Frame();
        if (health.CurrentHealth() < before) {
            ++hits;
            volleys += Time::Now() - lastHit < 0.2;
            whileDown += isDown;
            lastHit = Time::Now();
        }
        // He is healed before his health is noted again, so the healing cannot hide the next hit,
        // and he lives through the 30.
        health.ReceiveHealing(100);
        before = health.CurrentHealth();
    }
    EXPECT_GT(hits, 8);
    // The division drops the remainder: 9 hits allow one volley, 12 allow two.
    EXPECT_LE(volleys, hits / 6);
    EXPECT_LE(whileDown, hits / 6);
}

TEST(FightFloor, WhoGivesWayWithAWallBehindHimStandsThere) {
    tests::Duel room;
    game::Unit& enemy = Add("Clerk", 7.2f);
    room.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({5.8f, 0.85f, 0});
    room.Run(1);
    int runs = 0;
    for (int frame = 0; frame < 120; ++frame) {
        if (frame % 15 == 0) enemy.AI()->Hurt();  // so he wants to get away
        room.Frame();
        // The hero stands to his left, so right is the way to flee, into the wall. The first 30
        // frames are left out, as he may still use up what room there is.
        runs += frame >= 30 && enemy.Movement()->Input()->right;
    }
    EXPECT_EQ(runs, 0) << "on the spot, against the wall";
}

TEST(FightFloor, AThrownOneTakesColleaguesWithHim) {
    tests::Duel room;
    room.Meet("Clerk", 1, 1);
    game::Unit& behind = Add("Clerk", 1.8f);
    // The one behind is paused, so he neither steps aside nor comes forward before the other flies
    // into him.
    behind.AI()->PauseInput(100);
    room.Run(0.5f);
    Knock(room.Enemy(), room.Hero(), 1, {9, 2, 0});
    room.Run(0.7f);
    // The knock is dealt to the front one alone, so any loss here comes from the collision.
    EXPECT_LT(behind.Health()->CurrentHealth(), behind.Health()->maxHealth);
    EXPECT_LT(behind.Movement()->Torso()->Owner().UpAxis().y, 0.8f);
}

TEST(FightFloor, WhatLiesAboutFliesAtHisEnemies) {
    tests::Duel room;
    // Everything else that lies about is cleared away, so that a hit can be put down to this box.
    for (game::LooseThing* const thing : Scenes::FindAll<game::LooseThing>()) Destroy(&thing->Owner());
    room.Meet("Clerk", 1, 3);
    SceneObject& box = Assets::Get<Template>("Loose box").Copy(Placement{.position = {-0.6f, 0, 0}});
    room.Run(0.3f);
    game::Damage blow(room.Hero(), 1, game::DamageType::Melee);
    blow.damageVelocity = {5, 0, 0};
    // The blow goes straight to the box, without a move of the hero, so the test does not hang on
    // his aim. It drives the box to the right, where the enemy is.
    box.GetComponent<game::LooseThing>()->TakeDamage(blow);
    room.Run(0.6f);
    EXPECT_LT(room.Enemy().Health()->CurrentHealth(), room.Enemy().Health()->maxHealth);
    // The hero dealt the blow, so the flying thing has to spare him.
    EXPECT_EQ(room.Hero().Health()->CurrentHealth(), room.Hero().Health()->maxHealth);
}

TEST(FightFloor, StickAndFistOnTheScreenLeaveTheFeetFree) {
    tests::Duel room;
    // The mode is shared by the whole process and has to be put back at the end, or later tests
    // would run with the controls for touch.
    game::DevicePlatform::SetIsDesktopMode(false);
    for (const Vec2Int& size : {Vec2Int{800, 360}, {960, 720}, {720, 1280}}) {
        SCOPED_TRACE(std::to_string(size.x) + " x " + std::to_string(size.y));
        Screen::SetSize(size);
        room.Run(2);
        const float foot = game::CameraManager::Instance()->MainCamera()->WorldToScreen({0, 0, 0}).y;
        // The scale of the controls: a wide screen takes the smaller ratio to 1920 x 1080, an
        // upright one its width over 1080. For 800 x 360 that is a third, so the foot must be
        // above about 127 pixels; for 720 x 1280 it is two thirds, about 255.
        const float unit = size.x > size.y
                               ? std::min(static_cast<float>(size.x) / 1920, static_cast<float>(size.y) / 1080)
                               : static_cast<float>(size.x) / 1080;
        EXPECT_GT(foot, 382 * unit);
    }
    game::DevicePlatform::SetIsDesktopMode(true);
}

TEST(FightFloor, EveryShapeOfScreenShowsHimWhereverHeStands) {
    tests::Duel room;
    for (const Vec2Int& size : {Vec2Int{1280, 720}, {960, 720}, {1680, 720}, {720, 1280}}) {
        Screen::SetSize(size);
        for (const float x : {-7.0f, 0.0f, 7.0f}) {
            SCOPED_TRACE(std::to_string(size.x) + " x " + std::to_string(size.y) + ", at " + std::to_string(x));
            room.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 0.85f, 0});
            // The camera needs time to follow the jump; measured at once, the checks would speak
            // of its old place.
            room.Run(2);
            const Ref<Camera>& eye = game::CameraManager::Instance()->MainCamera();
            const Vec3 head = eye->WorldToScreen({x, 1.9f, 0}), foot = eye->WorldToScreen({x, 0, 0});
            EXPECT_GT(std::min(head.x, foot.x), 20);
            EXPECT_LT(head.x, static_cast<float>(size.x) - 20);
            // Screen heights grow upwards. On 1280 x 720 the foot has to be above 144 and the head
            // below 504.
            EXPECT_GT(foot.y, 0.2f * static_cast<float>(size.y));
            EXPECT_LT(head.y, 0.7f * static_cast<float>(size.y));
            const float before = eye->Owner().Position().x;
            room.Run(0.5f);
            EXPECT_NEAR(eye->Owner().Position().x, before, 0.01f);  // and rests there
        }
    }
}
