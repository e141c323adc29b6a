/*
 * Holds the state of the run from scene to scene and prepares it when one begins. OnCreate first
 * makes one player per archetype, then replaces them by what a loaded custom game or the profile's
 * saved moves say, and in game play ResumeCareer may put the chosen workers over that. The order
 * matters, since the later steps take the number of players from the state that the earlier ones
 * left. While it plays, SaveProgress gathers moves, passives, health and experience from their
 * managers back into the state.
 */
#include "game/progression/game_progress_manager.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/tower/player_manager.h"
#include "game/ui/hud/health_bar.h"

namespace game {

// Moves and passives are added to those already there, so it belongs on a fresh player; on a used
// one they would pile up. Health starts full.
void GameStatePlayerData::Become(OfficeArchitype& worker) {
    architype = worker;
    for (const Ref<CharacterMovementState>& move : worker.startingMoves) AddMove(*move);
    passivesList.insert(passivesList.end(), worker.startingPassives.begin(), worker.startingPassives.end());
    heroHealth = heroMaxHealth = static_cast<float>(worker.StartingHealth());
}

// ---- a scene begins

// As after every reset: since then nothing was learnt or rolled.
static bool HasFirstMoves(const DataManager& profile) {
    // The order counts too: the same four moves in other places are no longer the first ones.
    return profile.customGameData.playerMoves ==
           std::vector{profile.testMove1, profile.testMove2, profile.testMove3, profile.testMove4};
}

void GameProgressManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    // A second instance stops here, so that it does not set up anew the run that the first one
    // holds.
    if (Instance() != this) return;
    DataManager* const profile = DataManager::Find();
    if (profile) {
        profile->currentScence = currentScence;
        // From level to level a hero keeps his wounds. Who begins again at the bottom has none left from last time.
        if (currentScence == CurrentScence::GamePlay && profile->CurrentLevel() == 0) profile->SetCurrentHP(0);
    }

    std::vector<Ref<OfficeArchitype>> architypes;
    // After ClearArchetypes the players are still there but have no archetype. Then the starting
    // ones are used again, for as many players as before, up to two.
    if (!_gameState || !_gameState->playerList.at(0).architype) {
        _startingScene = Scenes::Active() ? Scenes::Active()->Name() : "";
        if (!startingArchitype) Log::Error("No starting architype set");
        architypes.push_back(startingArchitype);
        if (_gameState && _gameState->NumPlayers() == 2) architypes.push_back(secondPlayerStartingArchitype);
    } else {
        for (const GameStatePlayerData& player : _gameState->playerList) architypes.push_back(player.architype);
    }
    InitProgress(architypes);
    // A loaded custom game ends the set-up here: neither the profile's moves nor a career are laid
    // over it.
    if (const CustomGameManager* const games = CustomGameManager::Find()) return InitProgress(games->LoadedGame());
    if (!profile) return;
    profile->SetCustomGameData();
    InitProgress(profile->customGameData);  // the saved moves decide; of the archetypes only their number stays
    // Level 0 alone does not make a new run. Who stands there with other than the first moves has
    // learnt or rolled some, and keeps them.
    if (currentScence == CurrentScence::GamePlay)
        ResumeCareer(/*isNewRun*/ profile->CurrentLevel() == 0 && HasFirstMoves(*profile));
}

void GameProgressManager::OnFrame() {
    // Compared in each frame, so that prefs are written only when the level has changed, whoever
    // changed it.
    const int level = DataManager::Find() ? DataManager::Instance()->CurrentLevel() : 0;
    if (level == _savedLevel) return;
    _savedLevel = level;
    GamePrefs::SavePassThrough();  // in a run of two devices at least the coins
}

void GameProgressManager::InitProgress(const std::vector<Ref<OfficeArchitype>>& architypes) {
    auto state = std::make_unique<GameState>();
    state->playerList.clear();
    for (const Ref<OfficeArchitype>& architype : architypes) {
        GameStatePlayerData& player = state->playerList.emplace_back();
        // Without an archetype the entry stays, though empty, because a player's place in the list
        // is his number.
        if (architype) player.Become(*architype);
    }
    _gameState = std::move(state);
}

// Names are saved in lower case.
template <class T>
static T* Named(const std::string& name, const std::vector<Ref<T>>& listed) {
    const auto same = [&](const std::string& other) {
        return std::equal(name.begin(), name.end(), other.begin(), other.end(),
                          [](char a, char b) { return ::tolower(a) == ::tolower(b); });
    };
    for (const Ref<T>& one : listed)
        if (one && same(one->Name())) return one.Get();
    // All assets are searched only when there is no list. A name that a filled list lacks gives
    // null, even if such an asset exists.
    if (listed.empty())
        for (T* const one : Assets::All<T>())
            if (same(one->Name())) return one;
    return nullptr;
}

CharacterMovementState* GameProgressManager::FindMove(const std::string& name) {
    // Works without an instance too: the empty list sends Named to the assets.
    return Named(name, HasInstance() ? Instance()->_allMoves : std::vector<Ref<CharacterMovementState>>());
}

void GameProgressManager::InitProgress(const CustomGameData& customGameData) {
    GameStatePlayerData player;
    player.architype = startingArchitype;
    // An unknown name is logged and left out, so a player may begin with fewer moves than were
    // saved, and those behind it move up.
    for (const std::string& name : customGameData.playerMoves) {
        if (CharacterMovementState* const move = Named(name, _allMoves))
            player.AddMove(*move);
        else
            Log::Error("No move with name " + name + " found");
    }
    for (const std::string& name : customGameData.playerPassives) {
        if (PassiveCards* const passive = Named(name, _allPassives))
            player.passivesList.emplace_back(passive);
        else
            Log::Error("No passive with name " + name + " found");
    }
    if (startingArchitype)
        player.heroHealth = player.heroMaxHealth = static_cast<float>(startingArchitype->StartingHealth());

    auto state = std::make_unique<GameState>();
    state->isCustomGame = true;
    // All players get the same moves, passives and health. Their number is read from the state
    // that is replaced just below, so the version for archetypes has to run before this one;
    // without it there is one player.
    state->playerList.assign(_gameState ? _gameState->playerList.size() : 1, player);
    _gameState = std::move(state);
}

void GameProgressManager::InitProgress(const Ref<OfficeArchitype>& architype) {
    // Leaves a single player, however many there were. The health bar is then filled here, since
    // no hit or healing would update it.
    InitProgress(std::vector<Ref<OfficeArchitype>>{architype});
    HealthBar* const bar = HealthBar::Find();
    if (!bar || !architype) return;
    const float health = static_cast<float>(architype->StartingHealth());
    bar->UpdateHealthBar(health, health, 0);
}

// ---- careers

static Ref<OfficeArchitype> WorkerOf(int player) {
    return Assets::Find<OfficeArchitype>(GamePrefs::GetString(SavedKeys::careerWorker + std::to_string(player)));
}

// Whom a player has begun his career as he stays, from run to run. At first he has that one's moves, too; later those
// that were saved. Companies and runs of two devices know nobody's career.
void GameProgressManager::ResumeCareer(bool isNewRun) {
    // The first player's worker decides whether there is a career at all, and stands in for a
    // player who has none of his own.
    const Ref<OfficeArchitype> first = WorkerOf(0);
    if (!first || GamePrefs::IsSandboxed()) return;
    for (int i = 0; i < _gameState->NumPlayers(); ++i) {
        const Ref<OfficeArchitype> own = WorkerOf(i);  // none for a guest
        GameStatePlayerData player, &saved = *_gameState->Player(i);
        player.Become(own ? *own : *first);
        // Built beside the old entry, so that the saved moves can still be taken from it before it
        // is overwritten. Only moves and their ammo come over; archetype, passives and health are
        // those that Become gave.
        if (!isNewRun) {
            player.movesList = std::move(saved.movesList);
            player.movesAmmoList = std::move(saved.movesAmmoList);
        }
        saved = std::move(player);
    }
}

// Not before: whoever leaves the choice goes on as he was, also at the salary that he had.
void GameProgressManager::BeginCareer() {
    if (!_gameState) return;
    // Both places are written, also when only one plays: the empty name wipes out the worker of an
    // earlier second player, whom ResumeCareer would otherwise bring back.
    for (int i = 0; i < 2; ++i) {
        const GameStatePlayerData* const player = _gameState->Player(i);
        GamePrefs::SetString(SavedKeys::careerWorker + std::to_string(i),
                             player && player->architype ? player->architype->Name() : "");
    }
    DataManager* const profile = DataManager::Find();
    // Decided by the level as it stands, so it has to come before either of the two calls that
    // clear the profile's data.
    if (profile && profile->CurrentLevel() >= profile->CountFloor) {  // from the last elevator: that tower is done
        profile->ClearDataEndGame();
    } else if (profile) {  // the run that he leaves for it is over, like a lost one
        if (profile->RecordLevel() > 0) profile->SetReturnRecordOffer(1);
        profile->ClearDataNew();
    }
    // The last, since it saves: nobody finds himself in his old run at the new salary.
    if (PlayerPromotion* const promotion = PlayerPromotion::Find()) promotion->SavePlayerPromotion();
    GamePrefs::Save();
}

// ---- while it plays

static void Save(int number, GameStatePlayerData& player) {
    Log::Info("player Data is not null");
    // Built anew each time, so that a move that was given up does not come back. Both lists are
    // filled in step: entry 2 of the ammo belongs to move 2.
    player.movesList.clear();
    player.movesAmmoList.clear();
    const MoveManager* const moves = MoveManager::Find();
    if (moves && number < static_cast<int>(moves->moveLists.size()))
        for (const Ref<MoveObject>& move : moves->GetMoveList(number)->moves) {
            player.movesList.push_back(move->characterMovementState);
            player.movesAmmoList.push_back(move->currentAmmo);
        }
    player.passivesList.clear();
    if (PassiveManager* const passives = PassiveManager::Find())
        player.passivesList = passives->activePassiveDictionary[number];

    const Unit* const hero = UnitManager::FindHero(number);
    // Moves and passives are saved by now. Without a hero only health and combo stay as they were
    // last saved.
    if (!hero) return;
    Log::Info("hero is not null");
    player.heroHealth = hero->Health()->CurrentHealth();
    player.heroMaxHealth = hero->Health()->maxHealth;
    player.comboCount = hero->Movement()->MoveIndex();
}

void GameProgressManager::SaveProgress() {
    if (!_gameState) return;
    if (const PlayerManager* const players = PlayerManager::Find())
        for (const Ref<Unit>& unit : players->players) {
            if (!unit || !unit->PlayerInput()) continue;
            // The number from the input picks the entry, not the unit's place in the list, which
            // may differ. Units without an input are passed over.
            const int number = unit->PlayerInput()->_playerNumber;
            Log::Info("Has called save progress");
            Log::Info("Has gotten player number: " + std::to_string(number));
            if (GameStatePlayerData* const player = _gameState->Player(number)) Save(number, *player);
        }
    if (const PlayerPromotion* const promotion = PlayerPromotion::Find()) {
        _gameState->promotionLevel = promotion->promotionLevel;
        _gameState->promotionDoorLevel = promotion->promotionDoorLevel;
    }
    if (const Experience* const experience = Experience::Find()) {
        // Experience::OnStart takes the points from here in the next scene, so the bar goes on
        // where it was.
        _gameState->xpPoints = experience->XPPoints();
        _gameState->maxXPPoints = experience->MaxXPPoints();
    }
    Log::Info("Has saved progress");
}

void GameProgressManager::AddSecondPlayer(const Ref<OfficeArchitype>& architype) {
    if (!_gameState || _gameState->NumPlayers() > 1) {
        Log::Warning("There are already 2 players, no need to set up another");
        return;
    }
    // Added at the end, so the first player keeps number 0 and the new one gets 1. His moves,
    // passives and health come from the archetype alone.
    GameStatePlayerData& player = _gameState->playerList.emplace_back();
    if (architype) player.Become(*architype);
}

// Needs a state, and an index outside the list throws. Moves and health stay those of the former
// archetype until the state is set up again.
void GameProgressManager::SaveArchitype(int playerIndex, const Ref<OfficeArchitype>& architype) {
    _gameState->playerList.at(static_cast<size_t>(playerIndex)).architype = architype;
}

void GameProgressManager::ClearArchetypes() {
    if (!_gameState) return;
    // The entries themselves stay, since OnCreate reads from them how many players there are.
    for (GameStatePlayerData& player : _gameState->playerList) player.architype = nullptr;
}

void GameProgressManager::ClearProgress() {
    // A default state, not null, so the tests for a missing state pass afterwards. Unlike
    // ClearArchetypes it also forgets the players that had joined.
    _gameState = std::make_unique<GameState>();
}

}  // namespace game
