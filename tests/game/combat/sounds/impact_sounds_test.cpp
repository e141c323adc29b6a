// What is heard when bodies, feet and things strike something, and what a hard landing does.
#include "game/combat/sounds/impact_sounds.h"

#include <gtest/gtest.h>

#include "game/audio/impact_sound_bank.h"
#include "game/combat/sounds/body_part_sound.h"
#include "game/combat/sounds/footstep_sounds.h"
#include "game/combat/sounds/impact_floor_sounds.h"
#include "game/tower/floors/floor_holder.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {

// Names the impact bank that something plays; nothing when it is silent.
template <class Action>
std::string Heard(tests::Duel& duel, const Action& action) {
    duel.Run(0.2f);  // past every cooldown
    // Takes down when each loaded bank last played. Comparing two such lists shows what sounded
    // between them, without listening to any audio.
    const auto played = [] {
        std::map<std::string, double> times;
        for (const game::ImpactSoundBank* const bank : Assets::All<game::ImpactSoundBank>())
            times[bank->GetName()] = bank->LastPlayedTime();
        return times;
    };
    const auto before = played();
    action();
    std::string heard;
    // Names are joined in alphabetical order when several banks sound, so a test that expects one
    // name also fails when a second is heard with it.
    for (const auto& [name, time] : played())
        if (time != before.at(name)) heard += name;
    return heard;
}

// Builds a contact by hand and gives it straight to the component, so the speed is exact and no
// physics step has to bring about the collision.
void Strike(Component& part, const std::string& what, float speed, Vec3 normal = Up) {
    Contact contact;
    contact.otherObject = Scenes::Find<game::FloorHolder>()->Owner().FindChild(what);
    contact.relativeVelocity = {0, speed, 0};
    const ContactPoint point{.point = part.Owner().Position(), .normal = normal};
    // Points to a local variable, so the contact is good only for the call below.
    contact.points = {&point, 1};
    part.OnContactBegin(contact);
}

}  // namespace

TEST(ImpactSounds, OfThingsNeedASpeedThatIsHeard) {
    tests::Duel duel;
    SceneObject& box = Assets::Get<Template>("Breakable Box").Copy();
    game::ImpactSounds& sounds = *box.GetComponentInChildren<game::ImpactSounds>();
    // Silent at 1.4 and heard at 3: the threshold lies somewhere between.
    EXPECT_EQ(Heard(duel, [&] { Strike(sounds, "Ground", 1.4f); }), "");
    EXPECT_EQ(Heard(duel, [&] { Strike(sounds, "Ground", 3); }), "PropCardboard");
    // Exchanged on the living component; the very next strike must already use the new bank.
    sounds.ChangeImpactSounds(Assets::Get<game::ImpactSoundBank>("PropWood"));
    EXPECT_EQ(Heard(duel, [&] { Strike(sounds, "Ground", 3); }), "PropWood");
}

TEST(ImpactSounds, OfABlowAreHardFromTheThresholdOn) {
    tests::Duel duel;
    const game::BodyPartSound& head = *duel.Hero().Movement()->Head()->GetComponent<game::BodyPartSound>();
    // The two speeds enclose the threshold: 5.9 is still soft, and 6 itself is already hard.
    EXPECT_EQ(Heard(duel, [&] { head.PlaySound(5.9f); }), "HeadHitSoft");
    EXPECT_EQ(Heard(duel, [&] { head.PlaySound(6); }), "HeadHitHard");
}

TEST(ImpactSounds, OfAHitComeFromThePartThatWasHit) {
    struct Case {
        const char* rule;
        game::DamageType type;
        bool isHead;
        // Subtracted from the centre to get the point of the hit: {0, -0.6f, 0} puts it 0.6 above
        // the centre.
        Vec3 below;  // the torso's centre
        std::string heard;
    };
    using enum game::DamageType;
    for (const Case& c : {Case{"the head", Melee, true, {0, -0.6f, 0}, "HeadHitSoft"},
                          Case{"the head, by a slap", Slap, true, {0, -0.6f, 0}, "HeadHitSoft"},
                          Case{"the groin", Melee, false, {0.1f, 0, 0}, "GroinHitSoft"},
                          Case{"the chest: the blow itself is heard", Melee, false, {0, -0.4f, 0}, ""}}) {
        SCOPED_TRACE(c.rule);
        // A new duel for each case, so that no victim carries a wound or a stagger over from the
        // one before.
        tests::Duel duel;
        duel.Meet("Office Worker", 1, 1);
        game::CharacterMovement& victim = *duel.Enemy().Movement();
        game::Damage hit(duel.Hero(), 1, c.type);
        // Groin and chest are both hits on the same body, Spine2; only the point tells them apart.
        hit.damagedRigidbody = c.isHead ? victim.Head() : victim.Spine2();
        hit.damageVelocity = {3, 0, 0};
        EXPECT_EQ(Heard(duel,
                        [&] {
                            // Worked out inside the action, because Heard first lets 0.2 seconds
                            // pass and the torso may have moved by then.
                            hit.damagePoint = victim.Torso()->WorldCentreOfMass() - c.below;
                            victim.Hurt(hit, /*mustStun*/ false);
                        }),
                  c.heard);
    }
}

TEST(Footsteps, AreSolesThatComeDownOnTheFloor) {
    // The defaults describe a step that is heard; each other case changes what silences it and
    // leaves the rest alone.
    struct Case {
        const char* rule;
        float speed = 2;
        Vec3 moves{0, -2, 0};
        // 180 is a leg that stands upright, 90 one that lies flat.
        float turned = 180;  // the leg, about the depth
        bool enabled = true;
        bool isHeard = true;
    };
    const Case cases[] = {
        {.rule = "a step"},
        {.rule = "too soft", .speed = 0.5f, .isHeard = false},
        {.rule = "sideways", .moves = {2, -0.2f, 0}, .isHeard = false},
        {.rule = "up", .moves = Up, .isHeard = false},
        {.rule = "of somebody who lies", .turned = 90, .isHeard = false},
        {.rule = "switched off", .enabled = false, .isHeard = false},
    };
    // Shared by all cases, so each of them sets rotation, velocity and the switch again, even
    // where it wants the default.
    tests::Duel duel;
    game::CharacterMovement& hero = *duel.Hero().Movement();
    game::FootstepSounds& foot = *hero.LeftLeg()->GetComponent<game::FootstepSounds>();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        EXPECT_EQ(Heard(duel,
                        [&] {
                            foot.Owner().SetRotation(Euler({0, 0, c.turned}));
                            hero.LeftLeg()->SetVelocity(c.moves);
                            // Called by hand after the velocity is set and before the strike, so
                            // the foot has taken in this motion when the contact arrives.
                            foot.OnPhysicsStep();
                            foot.SetEnabled(c.enabled);
                            Strike(foot, "Ground", c.speed);
                        }),
                  c.isHeard ? "FootstepCarpet" : "");
    }
}

TEST(Footsteps, OfARunnerComeInRhythm) {
    tests::Duel duel;
    const game::ImpactSoundBank& steps = Assets::Get<game::ImpactSoundBank>("FootstepCarpet");
    // Counts the frames in which the bank's time changed; two steps within one frame would count
    // as one.
    const auto count = [&](float seconds) {
        int heard = 0;
        for (float t = 0; t < seconds; t += duel.FrameTime) {
            const double before = steps.LastPlayedTime();
            duel.Frame();
            if (steps.LastPlayedTime() != before) ++heard;
        }
        return heard;
    };
    // Lets him come to rest first, or sounds from the start of the duel could spoil the count of
    // zero.
    duel.Run(1);
    EXPECT_EQ(count(1), 0) << "he stands";
    duel.Hold(Key::D, true);
    const int heard = count(0.9f);
    // A range and not a number, since the stride may begin anywhere in the 0.9 seconds. A sound at
    // every contact would go beyond 7.
    EXPECT_GE(heard, 3);
    EXPECT_LE(heard, 7);
}

TEST(HardLandings, ThrowTheHeadBackUpAndHurtItOnceWhileItIsFragile) {
    struct Case {
        const char* rule;
        float speed;
        bool isFragile = false, isDodging = false;
        std::string heard;
        float lost = 0;
        bool bounces = false;
    };
    // Speed alone does not decide: 12 is hard for one who falls but soft for one who rolls, and a
    // fragile head cracks at 0.5.
    const Case cases[] = {
        {.rule = "soft", .speed = 4, .heard = "BodyFallSoft"},
        {.rule = "hard", .speed = 12, .heard = "HeadFallHard", .bounces = true},
        {.rule = "fragile", .speed = 0.5f, .isFragile = true, .heard = "HeadCrack", .lost = 1, .bounces = true},
        {.rule = "he rolls", .speed = 12, .isDodging = true, .heard = "BodyFallSoft"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        tests::Duel duel;
        duel.Meet("Big Worker", 1, 4);
        game::CharacterMovement& victim = *duel.Enemy().Movement();
        game::ImpactFloorSounds& head = *victim.Head()->GetComponent<game::ImpactFloorSounds>();
        const float health = victim.Health()->CurrentHealth();
        EXPECT_EQ(Heard(duel,
                        [&] {
                            // Done inside the action, after the wait in Heard, so that the head is
                            // struck at once in the state the case asks for.
                            if (c.isFragile) victim.HeadBecomeFragile();
                            if (c.isDodging) duel.Play(duel.Enemy(), "Dodge Roll");
                            // Starts the head from rest, so that an upward speed above 8
                            // afterwards can only come from the landing.
                            victim.Head()->SetVelocity(Zero);
                            Strike(head, "Ground", c.speed);
                        }),
                  c.heard);
        EXPECT_EQ(victim.Head()->Velocity().y > 8, c.bounces);
        EXPECT_EQ(health - victim.Health()->CurrentHealth(), c.lost);
        if (!c.isFragile) continue;
        // The crack has used up the fragility: 4 now sounds as in the soft case, and the loss
        // stays at 1 in all.
        EXPECT_EQ(Heard(duel, [&] { Strike(head, "Ground", 4); }), "BodyFallSoft") << "the next is an ordinary one";
        EXPECT_EQ(health - victim.Health()->CurrentHealth(), c.lost);
    }
}
