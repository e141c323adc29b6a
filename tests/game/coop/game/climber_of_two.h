// One of two players who go up the tower together.
#pragma once

#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/coop/game/two_games.h"

namespace tests {

// Nobody can hurt him, and whoever is on his floor has a heart attack. He falls only when he is told to, and stands up
// again unless he is to stay down.
class Climber {
public:
    // Keeps a reference, so the two games have to outlive the climber.
    explicit Climber(PlayedTogether& game) : _game(game) {}

    // Whether he asks to be revived after a fall. Left false, he stays down.
    bool standsUp = false;

    static int Level() { return game::DataManager::Instance()->CurrentLevel(); }
    static game::LevelGenerator& Tower() { return *game::LevelGenerator::Instance(); }
    // Three floors make a level, counted from 0: the top of level 0 is floor 2, and that of level
    // 1 is floor 5.
    static game::FloorHolder& TopOfLevel(int level) { return *Tower().GetFloor(3 * level + 2); }

    // A storey is 4 units high, and he is set down 1 above its floor: storey 5 gives a height of
    // 21. The rest afterwards lets the game notice where he is.
    void GoTo(int storey, float x) {
        _game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
            {x, 4 * static_cast<float>(storey) + 1, 0});
        Rest(0.5f);
    }
    // Time passes for the climber through here, and each frame heals him fully while he lives;
    // that is why nobody can hurt him. Screens are answered first, at most 20 of them, so that a
    // choice which keeps coming back cannot hang the test.
    void Rest(float seconds) {
        for (int i = 0; i < 20 && game::UpgradeManager::IsChoosing(); ++i) _game.AnswerScreen();  // he is promoted
        for (float t = 0; t < seconds; t += Played::FrameTime) {
            if (_game.Hero().IsAlive())
                _game.Hero().Health()->ReceiveHealing(_game.Hero().Health()->maxHealth);
            else
                LieDown();
            if (game::Experience::HasInstance()) game::Experience::Instance()->CloseActivePromotionDoors();
            _game.Frame();
        }
    }
    // Damage from nobody, as large as his whole health. It also restarts the count of how long he
    // has been down.
    void Fall() {
        game::Damage end(nullptr, _game.Hero().Health()->maxHealth, game::DamageType::None);
        _game.Hero().Health()->TakeDamage(end);
        _down = 0;
    }
    void StrikeDown() {
        for (game::Unit* const enemy : game::UnitManager::Instance()->GetAllEnemiesOnFloor(&_game.Hero(), false)) {
            game::Damage blow(_game.Hero(), 5000, game::DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
    }
    // Gives null while the entry is missing or inactive, which the callers take as a way that is
    // still shut.
    game::ElevatorEnterTrigger* OpenWayUp(int level) {
        game::FloorHolder& top = TopOfLevel(level);
        const engine::Ref<engine::SceneObject>& entry = top.Elevator()->EnterElevatorTrigger();
        return entry && entry->IsActiveInHierarchy() ? entry->GetComponentInChildren<game::ElevatorEnterTrigger>()
                                                     : nullptr;
    }

    // Goes round the floors of the level until the way up opens, and in.
    bool ClimbLevel(float restAfter = 4) {
        const int level = Level();
        // Each turn rests half a second, so this gives up after about 300 seconds.
        for (float t = 0; t < 300 && Level() == level; t += 0.5f) {
            if (!_game.Hero().IsAlive()) {
                Rest(0.5f);
                continue;
            }
            if (game::P2PGame::LocalInsideElevator()) {
                Rest(0.5f);
            } else if (game::ElevatorEnterTrigger* const way = OpenWayUp(level)) {
                GoTo(3 * level + 2, way->Owner().Position().x);
                // The rest inside GoTo may already have taken him in, or even up a level. Asking
                // again keeps him from entering twice, or through a trigger of a level that is
                // left behind.
                if (!game::P2PGame::LocalInsideElevator() && Level() == level) way->EnterElevatorNow();
            } else {
                // Four seconds on each of the three floors in turn. On level 1 at t = 9 this is 3
                // + 2, storey 5; at t = 12 he starts again at 3.
                GoTo(3 * level + static_cast<int>(t / 4) % 3, 0);
            }
            StrikeDown();
        }
        // EXPECT does not leave the function, so failure is returned separately. The report is put
        // together only when the level is wrong.
        EXPECT_EQ(Level(), level + 1) << Report(level);
        if (Level() != level + 1) return false;
        Rest(restAfter);
        return true;
    }

    // Tells for a failed climb which side it was, how the elevator and its entry stood, what he
    // was doing, and who was still alive and where.
    std::string Report(int level) {
        std::string text = game::P2PMode::IsHost ? "host " : "guest ";
        text += game::P2PGame::ElevatorDebug() + (OpenWayUp(level) ? " open" : " shut");
        if (game::ElevatorEnterTrigger* const way = OpenWayUp(level))
            text += way->ReadyForCollection() ? " ready" : " not ready";
        if (const auto state = _game.Hero().Movement()->CurrentMovementState()) text += " " + state->Name();
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit && unit->IsAlive())
                text += "; " + unit->Owner().GetName() + " at " + std::to_string(unit->X()) + " " +
                        std::to_string(unit->Position().y) + " " + std::to_string(unit->Position().z);
        return text;
    }

private:
    // Called in each frame that he is dead. After 3 seconds it asks for the revival in every frame
    // until he is alive, and fills up the coins before each request so that they cannot run out.
    void LieDown() {
        _down += Played::FrameTime;
        if (!standsUp || _down < 3) return;
        game::DataManager::Instance()->SetCoin(10000);
        game::P2PGame::RequestSelfRevive();  // in vain when he only watches
    }

    PlayedTogether& _game;
    // Seconds he has been down; Fall sets it back to zero.
    float _down = 0;
};

}  // namespace tests
