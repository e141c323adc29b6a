/*
 * Chains an enemy by the leg, checks that the shackle stays with him while he is held back, then
 * lets him act and waits for the yank to make him slip.
 */
#include "game/combat/special/chain_yank.h"

#include <gtest/gtest.h>

#include "tests/game/app/duel.h"

using namespace engine;

TEST(ChainYank, HoldsWhoIsOnItAndPullsHimOffHisFeet) {
    tests::Duel duel;
    duel.Meet("BasicEnemy", 1, 3);  // in full view: it must not need to come into sight
    game::CharacterMovement& chained = *duel.Enemy().Movement();
    const float ring = duel.Enemy().X();
    SceneObject& chain =
        Assets::Get<Template>("Chain").Copy(Placement{.position = {ring, 0.06f, 1.2f}, .rotation = Euler(90, 0, 0)});
    SceneObject& shackle = *chain.FindChild("Shackle");
    shackle.GetComponent<game::ChainYank>()->chainedCharacter = chained;
    // The joint ties the leg to the shackle, while the field above tells the yank whom to trip.
    shackle.GetComponents<Joint>()[1]->SetConnectedBody(chained.LeftLeg().Get());
    duel.Run(4.5f);
    EXPECT_LT(Distance(shackle.Position(), chained.LeftLeg()->Owner().Position()), 0.7f);
    duel.Enemy().AI()->ClearEnemyTarget();
    duel.Enemy().AI()->PauseInput(0);
    bool hasSlipped = false;
    for (int i = 0; i < 300; ++i) {
        duel.Frame();
        // Remembered over all 300 frames, since the slip may be over before the last.
        hasSlipped |= chained.CurrentMovementState()->prefab->GetName() == "Slip Forwards";
    }
    EXPECT_TRUE(hasSlipped);
}
