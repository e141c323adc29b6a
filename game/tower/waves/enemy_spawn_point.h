// Where people step out of an elevator.
#pragma once

#include "game/names.h"

namespace game {

class Elevator;

class EnemySpawnPoint : public Component {
    DESIGNED(EnemySpawnPoint, _elevator)
public:
    game::Elevator* Elevator() const { return _elevator.Get(); }

    void OnStart() override;

private:
    Ref<game::Elevator> _elevator;
};

}  // namespace game
