// The heroes of the local players.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class Unit;

class PlayerManager : public SingletonBehaviour<PlayerManager> {
    DESIGNED(PlayerManager, totalPlayers)
public:
    std::vector<Ref<Unit>> players;  // those that are in the run
    int totalPlayers = 1;

    void RemovePlayer(const Unit& unit);
    void SetUpRevivedPlayerContinue(const Unit&) {}

    void OnStart() override;
};

}  // namespace game
