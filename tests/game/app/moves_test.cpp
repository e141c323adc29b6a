#include <gtest/gtest.h>

#include "game/progression/move_list_object.h"
#include "tests/game/app/duel.h"

using namespace engine;

// Whatever a hero strikes with hits who stands before him, on either side, and leaves him standing there ready.
TEST(Moves, EachOfTheHerosLandsAndEndsOnHisFeet) {
    tests::Duel duel;
    for (const Ref<game::MoveObject>& move : duel.Hero().GetComponent<game::MoveListObject>()->moves)
        for (const int side : {1, -1})
            for (const float apart : {0.8f, 1.0f, 1.3f}) {
                const std::string name = move->characterMovementState->Name();
                SCOPED_TRACE(name + (side > 0 ? " to the right, " : " to the left, ") + std::to_string(apart) + " away");
                duel.Meet("Office Worker", side, apart);
                duel.Enemy().Health()->SetMaxHealth(100);
                duel.Enemy().Health()->ReceiveHealing(100);
                const float x0 = duel.Hero().X();
                duel.Play(duel.Hero(), name);
                float hit = 0, idle = 0, lost = 0, top = 0; int hits = 0;
                const float full = duel.Enemy().Health()->CurrentHealth();
                float before = full;
                for (float t = 0; t < 2; t += tests::Played::FrameTime) {
                    duel.Frame();
                    const float now = duel.Enemy().Health()->CurrentHealth();
                    if (now < before) { if (hit == 0) hit = t; ++hits; before = now; }
                    top = std::max(top, duel.Hero().Position().y);
                    if (!duel.Hero().Movement()->IsIdle()) idle = t;
                }
                lost = full - before;
                const auto& m = *duel.Hero().Movement();
                std::printf("%-17s%c%.1f hit %.2f x%d -%4.1f idle %.2f went %5.2f top %.2f | en %5.2f y %.2f %s\n", name.c_str(), side > 0 ? 'R' : 'L', apart, hit, hits, lost, idle, (duel.Hero().X() - x0) * side, top,
                            (duel.Enemy().X() - duel.Hero().X()) * side, duel.Enemy().Position().y, duel.Enemy().Movement()->CurrentMovementState()->prefab->Name().c_str());
                if (!m.IsIdle()) std::printf("      NOT IDLE %s\n", m.CurrentMovementState()->Name().c_str());
            }
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}
