// The special ability: whatever comes in its way, time runs as it should afterwards.
#include "game/combat/special/special_abilities.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "game/combat/time_manager.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::SpecialAbilities;
using game::TimeManager;

namespace {

// Looked up on each call, because a test that loads another scene must not hold on to the instance
// of the old one.
SpecialAbilities& Special() {
    return *SpecialAbilities::Instance();
}

// The short run after the blow lets its consequences arrive before the test looks at the bar or
// the time scale.
void Hit(tests::Duel& duel, game::Unit& victim, game::Unit& by, float amount) {
    game::Damage damage(by, amount, game::DamageType::Melee);
    victim.Health()->TakeDamage(damage);
    duel.Run(0.02f);
}

// A failed ASSERT leaves only this helper, not the test that called it. It can be used here
// because the function returns void.
void FillAndUse(tests::Duel& duel) {
    Special().UpdateAbilityBar(1);
    duel.Run(0.1f);
    duel.Tap(Key::X);
    ASSERT_TRUE(Special().IsInSlowMo());
}

float Parameter(const char* name) {
    return Assets::Get<AudioMixer>("Game Mixer").GetParameter(name);
}

}  // namespace

TEST(SpecialAbility, FillsWithHitsOnOthers) {
    tests::Duel duel;
    duel.Meet("HugeBoss", 1, 6);
    // Neither a blow that the hero takes nor one of his that does no damage may fill the bar.
    Hit(duel, duel.Hero(), duel.Enemy(), 1);
    Hit(duel, duel.Enemy(), duel.Hero(), 0);
    EXPECT_EQ(Special().specialAbilityAmount, 0);
    // Each hit is worth a tenth, whatever its damage: nine of 0.5 make 0.9, and the bar is not
    // usable until the tenth.
    for (int i = 0; i < 9; ++i) Hit(duel, duel.Enemy(), duel.Hero(), 0.5f);
    EXPECT_NEAR(Special().specialAbilityAmount, 0.9f, 0.001f);
    EXPECT_FALSE(Special().canUse);
    duel.Tap(Key::X);
    EXPECT_FALSE(Special().IsInSlowMo());
    Hit(duel, duel.Enemy(), duel.Hero(), 0.5f);
    EXPECT_TRUE(Special().canUse);
}

TEST(SpecialAbility, ComesWithATapOnTheFullBar) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 8);
    // A click on the empty bar. It must be forgotten, and not set off the ability once the bar is
    // full.
    EventSystem::Click(Special().Owner());
    duel.Run(0.1f);
    Special().UpdateAbilityBar(1);
    duel.Run(0.1f);
    EXPECT_FALSE(Special().IsInSlowMo()) << "that tap came too early";
    // 40 below the middle of the bar and 20 to the side, where a thumb lands that misses the strip
    // itself.
    const Vec2 justBelow = Vec2(Special().Owner().Position()) + Vec2(20, -40);
    // Press and release come in two separate frames, so that the input sees a whole tap.
    for (const bool isDown : {true, false}) {
        Input::FeedTouch(0, justBelow, isDown);
        duel.Frame();
    }
    duel.Run(0.1f);
    EXPECT_TRUE(Special().IsInSlowMo()) << "a thumb in a fight hits no thin strip";
}

TEST(SpecialAbility, IsNotReadyWhileTimeIsSlow) {
    tests::Duel duel;
    // Slow motion that does not come from the bar, long enough to last while the bar is filled.
    Special().CocaineTimeSlow(3);
    duel.Run(0.1f);
    Special().UpdateAbilityBar(1);  // who has had a coffee strikes on
    EXPECT_TRUE(Special().Owner().FindChild("Slow")->IsActive());
    EXPECT_FALSE(Special().Owner().FindChild("Ready")->IsActive()) << "both stand in the middle of the bar";
}

TEST(SpecialAbility, SlowsTheWorldAndGivesTheTimeBack) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 8);
    FillAndUse(duel);
    // By now the easing is over, and the sound has followed: muffled and lower in pitch.
    duel.Run(0.6f);
    EXPECT_FLOAT_EQ(Time::Scale(), 0.4f);
    EXPECT_FLOAT_EQ(Parameter("LowPassFrequency"), 400);
    EXPECT_FLOAT_EQ(Parameter("SFXPitchShift"), 0.75f);
    // That makes 5.2 seconds since the start, still slow; one second more, and it must be over.
    duel.Run(4.6f);
    EXPECT_TRUE(Special().IsInSlowMo());
    duel.Run(1);
    EXPECT_FALSE(Special().IsInSlowMo());
    EXPECT_EQ(Time::Scale(), 1);
    // The physics step was changed along with the scale and has to come back as well, or the
    // physics would run at the wrong rate afterwards.
    EXPECT_FLOAT_EQ(Time::Step(), 0.01f);
    EXPECT_EQ(Parameter("LowPassFrequency"), 50000);
    EXPECT_EQ(Parameter("SFXPitchShift"), 1);
    EXPECT_EQ(Special().specialAbilityAmount, 0);
}

TEST(SpecialAbility, ComesToAGoodEndWhateverHappens) {
    enum What { Pause, Death, SceneChange, Cancel, HiddenBar, OtherScale };
    struct Case {
        const char* rule;
        What what;
        float at;             // seconds after its beginning
        float during, after;  // the time scale 7 seconds later, and when it is over
    };
    // The moments pick the three phases: 0.2 is in the slowing down, 2 in the middle and 5.6 in
    // the speeding up.
    const Case cases[] = {
        {"a pause while it slows down", Pause, 0.2f, 0, 1},
        {"a pause in the middle", Pause, 2, 0, 1},
        {"a pause while it speeds up", Pause, 5.6f, 0, 1},
        {"the hero's death", Death, 2, 0.02f, 0.02f},
        {"another scene", SceneChange, 2, 1, 1},
        {"cancelled while it slows down", Cancel, 0.2f, 1, 1},
        {"cancelled in the middle", Cancel, 2, 1, 1},
        {"a heads-up display that goes", HiddenBar, 2, 1, 1},
        {"a promotion, which nearly stops time", OtherScale, 2, 0.02f, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        tests::Duel duel;
        duel.Meet("Office Worker", 1, 8);
        FillAndUse(duel);
        duel.Run(c.at);
        // Only the pause and the promotion use this reference later. Loading a scene may replace
        // the manager, which is why the check at the end asks for the instance again.
        TimeManager& time = *TimeManager::Instance();
        if (c.what == Pause) time.FreezeTime();
        if (c.what == Death) Hit(duel, duel.Hero(), duel.Enemy(), 1000);
        if (c.what == SceneChange) Scenes::Load("Practice");
        if (c.what == Cancel) Special().CancelAbilities();
        if (c.what == HiddenBar) Special().Owner().SetActive(false);
        if (c.what == OtherScale) {
            // Cancelled first, so that the scale asked for next is not fought over by the ability.
            Special().CancelAbilities();
            time.LerpTimeScaleTo(0.02f);
        }
        // Longer than a whole slow motion. Whatever would still run on behind a pause or a death
        // has had its time by then.
        duel.Run(7);
        EXPECT_FLOAT_EQ(Time::Scale(), c.during);
        if (c.what == Pause) time.UnfreezeTime();
        if (c.what == OtherScale) time.LerpTimeScaleTo(1);
        duel.Run(3);
        EXPECT_FLOAT_EQ(Time::Scale(), c.after);
        EXPECT_TRUE(TimeManager::Instance()->IsEnabled());
        EXPECT_EQ(Parameter("LowPassFrequency"), 50000);
        EXPECT_EQ(Parameter("SFXPitchShift"), 1);
        // The hidden bar is left out, so nothing is claimed here about its state while it is
        // inactive.
        EXPECT_FALSE(c.what != HiddenBar && Special().IsInSlowMo());
    }
}

TEST(SpecialAbility, IsKeptForHisNextLifeByWhoPressesAsHeFalls) {
    for (const bool byFinger : {false, true}) {
        tests::Duel duel;
        duel.Meet("Office Worker", 1, 8);
        Special().UpdateAbilityBar(1);
        Hit(duel, duel.Hero(), duel.Enemy(), 1000);
        duel.Run(0.5f);
        // Click and key both come while he is falling. The bar must still be full afterwards.
        if (byFinger) EventSystem::Click(Special().Owner());
        duel.Tap(Key::X);
        duel.Run(2);
        EXPECT_EQ(Special().specialAbilityAmount, 1);
        EXPECT_LT(Time::Scale(), 0.1f) << "behind the question whether he goes on";
        duel.Hero().Health()->RevivalHero();
        // The revival is called directly here, so the test gives the time back itself; the same
        // key then works.
        TimeManager::Instance()->SnapTimeScaleTo(1);
        duel.Run(0.1f);
        duel.Tap(Key::X);
        EXPECT_TRUE(Special().IsInSlowMo());
    }
}

TEST(SpecialAbility, OfAMoveWaitsUntilHeHasChosenACard) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 8);
    tests::Duel::Play(duel.Hero(), "Creamer");
    duel.Run(0.7f);
    // The cards come up while the move is still under way, before its slow motion has begun.
    TimeManager::Instance()->LerpTimeScaleTo(0.02f);
    // At a scale of 0.02 these 25 seconds are only about half a second of game time.
    duel.Run(25);
    EXPECT_LT(Time::Scale(), 0.1f) << "the fight goes on behind the cards";
    TimeManager::Instance()->LerpTimeScaleTo(1);
    duel.Run(0.1f);
    EXPECT_TRUE(Special().IsInSlowMo());
}

TEST(SpecialAbility, ItsEndIsHeard) {
    tests::Duel duel;
    duel.Meet("Office Worker", 1, 8);
    FillAndUse(duel);
    EXPECT_FALSE(duel.Hears("slow_motion_out"));
    bool isHeard = false;
    // The limit keeps a slow motion without end from hanging the test. The sound is looked for in
    // every frame, since it might be over before the last one.
    for (int i = 0; i < 1200 && Special().IsInSlowMo(); ++i) {
        duel.Frame();
        isHeard |= duel.Hears("slow_motion_out");
    }
    // Shows that the loop ended with the slow motion and not at its limit.
    EXPECT_FALSE(Special().IsInSlowMo());
    EXPECT_TRUE(isHeard);
}
