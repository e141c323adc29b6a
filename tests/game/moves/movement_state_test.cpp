// Played copies of movement states: what may be played, what a copy keeps, and what entering one does.
#include <gtest/gtest.h>

#include "game/character/player_input.h"
#include "game/moves/attacks/dodging_movement_state.h"
#include "tests/game/app/duel.h"

using namespace engine;
using game::CharacterMovementState;

TEST(MovementStates, PlayOnlyWhenTheirConditionsHold) {
    struct Case {
        const char* rule;
        const char* conditions;
        const char* plays;  // none: refused
    };
    // Within one condition any wish that holds is enough; across the list each condition must
    // hold. An empty one has no wish that could hold, so it fails. The hero stands on the ground:
    // in the sixth case the first condition fails and Other plays, though the empty one after it
    // would have refused.
    const Case cases[] = {
        {"no condition", "", "Tried"},
        {"one that asks for nothing fails", "{}", nullptr},
        {"or plays another", R"({ "alternateState": "Other" })", "Other"},
        {"one of its wishes is enough", R"({ "_isInAir": true, "_isOnGround": true })", "Tried"},
        {"all conditions must hold", R"({ "_isOnGround": true }, { "_isInAir": true })", nullptr},
        {"the first that fails decides", R"({ "_isInAir": true, "alternateState": "Other" }, {})", "Other"},
        {"the other one is not asked for its own", R"({ "alternateState": "Never By Itself" })", "Never By Itself"},
    };
    tests::Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // The assets live as long as one round, so each case has a Tried of its own. "Never By
        // Itself" carries an empty condition that would refuse it if it were asked.
        const AddedAssets assets(std::string(R"({ "family": "CharacterMovementState", "entries": {
            "Other": { "type": "SlowMovementMovementState" },
            "Never By Itself": { "type": "DodgingMovementState", "_conditions": [{}] },
            "Tried": { "type": "SlowMovementMovementState", "_conditions": [)") +
                                 c.conditions + "] } } }");
        const auto& tried = Assets::Get<CharacterMovementState>("Tried");
        const Ref<CharacterMovementState> copy = tried.CreateInstanceFromPrefab(*duel.Hero().Movement());
        // A refusal gives null. This must be an ASSERT, since the lines below use the copy.
        ASSERT_EQ(copy != nullptr, c.plays != nullptr);
        if (!copy) continue;
        EXPECT_EQ(copy->prefab->GetName(), c.plays);
        EXPECT_EQ(copy->GetName(), std::string(c.plays) + " Instance");
        // The copy takes its type from the state that plays, not from the one that was asked:
        // "Never By Itself" is of another type than Tried.
        EXPECT_EQ(&copy->GetType(), &copy->prefab->GetType());
        Destroy(copy);
    }
}

TEST(MovementStates, CopyHowTheyPlayButNotTheirCard) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "CharacterMovementState", "entries": { "Card": {
        "type": "DodgingMovementState", "rollSpeed": 9, "isAttack": true, "damageData": "Kick Damage", "canInterrupt": false,
        "canInterruptWithSameState": true, "moveName": "Roll", "maxAmmo": 3, "isGun": true, "_conditions": [{ "_isOnGround": true }]
    } } })");
    const Ref<CharacterMovementState> made =
        Assets::Get<CharacterMovementState>("Card").CreateInstanceFromPrefab(*duel.Hero().Movement());
    // A cast to a reference throws if the copy is of a plainer type, so the fields of the dodge
    // can be read below.
    const auto& copy = dynamic_cast<const game::DodgingMovementState&>(*made);
    EXPECT_EQ(copy.rollSpeed, 9);
    EXPECT_TRUE(copy.isAttack);
    EXPECT_TRUE(copy.damageData);
    EXPECT_FALSE(copy.canInterrupt);
    EXPECT_FALSE(copy.canInterruptWithSameState) << "a copy must earn it";
    EXPECT_EQ(copy.moveName, "");
    EXPECT_EQ(copy.maxAmmo, 0);
    EXPECT_FALSE(copy.isGun);
    EXPECT_EQ(copy.FirstFailingCondition(*duel.Hero().Movement()), nullptr);
    // It was made without being played, so nobody has given it a place in a combo.
    EXPECT_EQ(copy.ComboIndex(), -1);
    Destroy(made);
}

TEST(MovementStates, TakeTheHerosButtonsForAnAttack) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "CharacterMovementState", "entries": {
        "Long Attack": { "type": "SlowMovementMovementState", "isAttack": true, "takeFullControl": true } } })");
    duel.Play(duel.Hero(), "Long Attack");
    EXPECT_FALSE(duel.Hero().PlayerInput()->isControl);
    // Leaving the state is what gives the buttons back; no frame has to run for it.
    duel.Hero().Movement()->ExitState();
    EXPECT_TRUE(duel.Hero().PlayerInput()->isControl);
}

TEST(MovementStates, GoLimpWithTheWounded) {
    tests::Duel duel;
    const AddedAssets assets(R"({ "family": "CharacterMovementState", "entries": { "Floppy": {
        "type": "SlowMovementMovementState", "allowWoundedFloppiness": true, "takeFullControl": true,
        "fullBodyJointFollowForceM": 2, "legJointFollowForceM": 0.5 } } })");
    game::Health& health = *duel.Hero().Health();
    const game::CharacterPhysics& body = *duel.Hero().Movement()->CharacterPhysics();
    for (const bool wounded : {false, true}) {
        // Half of the health already counts as wounded, and a little more does not.
        health.SetCurrentHealth(health.maxHealth * (wounded ? 0.5f : 0.51f));
        // Leaves Floppy first, so that the second round enters it anew, now with the lower health.
        duel.Hero().Movement()->PlayMovementStateIdle();
        duel.Play(duel.Hero(), "Floppy");
        // The full strength is 2. Wounded arms keep three quarters of it, the spine half and the
        // head a quarter.
        EXPECT_FLOAT_EQ(body.armsStrengthM, wounded ? 1.5f : 2);
        // Legs get 2 times 0.5, which is 1, wounded or not: he may hang his head but must still
        // stand.
        EXPECT_FLOAT_EQ(body.legsStrengthM, 1);
        EXPECT_FLOAT_EQ(body.spineStrengthM, wounded ? 1 : 2);
        EXPECT_FLOAT_EQ(body.headStrengthM, wounded ? 0.5f : 2);
    }
}
