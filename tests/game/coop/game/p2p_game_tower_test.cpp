// Two players on their way up: floors that are alike, the meeting in the elevator, the next chapter, and the end.
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/progression/experience.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/coop/game/two_games.h"

using namespace game;

namespace {

// Nobody can hurt him, and on the host whoever is on his floor has a heart attack.
class Climber {
public:
    explicit Climber(tests::PlayedTogether& game) : _game(game) {}

    static int Level() { return DataManager::Instance()->CurrentLevel(); }
    static LevelGenerator& Tower() { return *LevelGenerator::Instance(); }
    static FloorHolder& TopOfLevel(int level) { return *Tower().GetFloorByIndex(3 * level + 2); }

    void GoTo(int storey, float x) {
        _game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
            {x, 4 * static_cast<float>(storey) + 1, 0});
        Rest(0.5f);
    }
    void Rest(float seconds) {
        for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
            if (_game.Hero().IsAlive()) _game.Hero().Health()->ReceiveHealing(_game.Hero().Health()->maxHealth);
            if (Experience::HasInstance()) Experience::Instance()->CloseActivePromotionDoors();
            _game.Frame();
        }
    }
    void StrikeDown() {
        for (Unit* const enemy : UnitManager::Instance()->GetAllEnemiesOnFloor(&_game.Hero(), false)) {
            Damage blow(_game.Hero(), 10000, DamageType::Force);
            blow.damagePoint = enemy->Position();
            enemy->Health()->TakeDamage(blow);
        }
        Rest(0.5f);
    }
    ElevatorEnterTrigger* OpenWayUp(int level) {
        FloorHolder& top = TopOfLevel(level);
        const Ref<SceneObject>& entry = top.Elevator()->EnterElevatorTrigger();
        return entry && entry->IsActiveInHierarchy() ? entry->GetComponentInChildren<ElevatorEnterTrigger>() : nullptr;
    }

    // The host clears the floors of the level; the guest waits at the top. Then both go in.
    bool ClimbLevel() {
        const int level = Level();
        for (float t = 0; t < 240 && !OpenWayUp(level); t += 0.5f) {
            if (P2PMode::IsHost && _game.Hero().IsAlive()) {
                GoTo(3 * level + static_cast<int>(t / 4) % 3, 0);
                StrikeDown();
            } else {
                Rest(0.5f);
            }
        }
        for (float t = 0; t < 30 && Level() == level; t += 0.1f) {
            ElevatorEnterTrigger* const way = OpenWayUp(level);
            if (way && !P2PGame::LocalInsideElevator() && _game.Hero().IsAlive()) {
                GoTo(3 * level + 2, way->Owner().Position().x);
                if (Level() == level && !P2PGame::LocalInsideElevator()) way->EnterElevatorNow();
            }
            Rest(0.1f);
        }
        EXPECT_EQ(Level(), level + 1) << (P2PMode::IsHost ? "host " : "guest ") << P2PGame::ElevatorDebug();
        if (Level() != level + 1) return false;
        Rest(4);
        return true;
    }

private:
    tests::PlayedTogether& _game;
};

TEST(P2PGameTower, BothRideTogether) {
    const auto climb = [](tests::PlayedTogether& game) {
        Climber climber(game);
        for (int level = 0; level < tests::Asked("LEVELS", 2); ++level) {
            if (!climber.ClimbLevel()) return;
            EXPECT_EQ(game.Hero().Floor(), 3 * level + 3);
            EXPECT_EQ(game.Game().PeerHero()->Unit()->Floor(), 3 * level + 3);
            std::printf("%s at level %d %zu\n", P2PMode::IsHost ? "host" : "guest", level + 1,
                        Climber::Tower().Floors().size());
        }
        EXPECT_EQ(game.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(climb, climb);
}

}  // namespace
