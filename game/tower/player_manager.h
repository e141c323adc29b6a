// The heroes of one or two players at this device: their set-up when a scene begins, and who is brought back at the
// next elevator. Each hero registers himself.
#pragma once

#include <array>

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "engine/render/material.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class FloorHolder;
class Unit;

class PlayerManager : public SingletonBehaviour<PlayerManager> {
    DESIGNED(PlayerManager, heroPrefab, _player2Materials, _playersDamageColors, isGameModeScreen, playerUI)
public:
    static constexpr int CallOrder = -40;  // the tower is built for as many players as there are

    std::vector<Ref<Unit>> players;  // that live, the first player's first
    int totalPlayers = 1;            // of the run: more than live when one of two has died
    int deadPlayerNumber = 0;        // who died last

    const Ref<Template>& HeroPrefab() const { return heroPrefab; }
    bool IsGameModeScreen() const { return isGameModeScreen; }
    void RegisterPlayerUnit(Unit& unit);
    void RemovePlayer(const Unit& deadPlayerUnit);
    void SetUpPlayers();     // for a run
    void SetUpPlayersNew();  // for the menu
    void SetUpUI();
    void AddSecondPlayer();
    void SecondPlayerGameModeSelect();
    void LoadPlayerNumber();

    // Brings the one who died back, at the floor's elevator.
    Routine SpawnPlayer(Ref<FloorHolder> floor);
    void SetUpRevivedPlayer(Unit& playerUnit);
    void SetUpRevivedPlayerContinue(const Unit&) {}

    void OnStart() override;
    void OnFrame() override;

private:
    Unit& CopyHero(Vec3 position) const;
    void DressAsSecondPlayer(const Unit& unit) const;
    void ColourNumbers(const Unit& unit, int playerNumber) const;

    Ref<Template> heroPrefab;
    std::array<Ref<Material>, 3> _player2Materials;  // body, tie, weapon
    std::vector<Colour> _playersDamageColors;        // of the numbers of their hits, by player
    bool isGameModeScreen = false;
    std::array<Ref<Template>, 2> playerUI;  // for one player, and for two
};

}  // namespace game
