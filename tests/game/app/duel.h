// The hero and one enemy in an otherwise empty room. Both stand there until a test has one of them do something.
#pragma once

#include "engine/assets/assets.h"
#include "game/character/character_physics.h"
#include "game/moves/practice_room.h"
#include "game/tower/enemies/enemy_ai.h"
#include "tests/game/app/played.h"

namespace tests {

class Duel : public Played {
public:
    explicit Duel(engine::Options options = {.headless = true}) : Played("Practice", std::move(options)) {
        Frame();
        Destroy(&engine::Scenes::Find<game::PracticeRoom>()->Owner());
        for (const engine::Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
            if (unit != &Hero()) Destroy(&unit->Owner());
        Frame();
    }

    // Side +1: the hero looks right at him. The enemy before him goes.
    void Meet(const std::string& enemy, int side, float apart, float size = 1) {
        if (_enemy) Destroy(&_enemy->Owner());
        Frame();
        const float half = 0.5f * apart * static_cast<float>(side);
        game::CharacterMovement& hero = *Hero().Movement();
        Hero().Health()->ReceiveHealing(1000);
        hero.CharacterPhysics()->TeleportToWorldPosition({-half, 0.85f, 0});
        hero.ForceFacingDirection(side);
        hero.CancelStun();
        hero.DisableDamagers();
        hero.StopMovement();
        hero.PlayMovementStateIdle();
        hero.CharacterPhysics()->SetLegCorrection(true, -half);  // or his feet would want to go back
        _enemy = engine::Assets::Get<engine::Template>(enemy)
                     .Copy(engine::Placement{.position = {half, 0, 0}})
                     .GetComponent<game::Unit>();
        _enemy->Owner().SetLocalScale(engine::One * size);
        _enemy->AI()->PauseInput(1000);
        _enemy->Movement()->ForceFacingDirection(-side);
        Run(0.8f);
        _enemy->AI()->ClearEnemyTarget();
        _enemy->AI()->PauseInput(1000);
    }
    // He stood with his back to the enemy, and turns only now.
    void TurnRound() {
        game::CharacterMovement& hero = *Hero().Movement();
        const int side = hero.FacingDirection();
        hero.ForceFacingDirection(-side);
        Run(0.4f);
        hero.ForceFacingDirection(side);
    }
    game::Unit& Enemy() { return *_enemy; }

    static void Play(game::Unit& fighter, const std::string& move) {
        fighter.Movement()->PlayMovementState(engine::Assets::Get<game::CharacterMovementState>(move),
                                              /*forceInterrupt*/ true);
    }

private:
    engine::Ref<game::Unit> _enemy;
};

}  // namespace tests
