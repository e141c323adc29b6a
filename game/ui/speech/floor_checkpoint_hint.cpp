/*
 * Watches the hero's floor and shows short hints in a chat bubble above him. OnFrame chooses: the
 * floors below when he reaches a new checkpoint floor, otherwise a lost partner, otherwise helpers
 * on his own floor. Hint then shows and types the text until its time is up or he gets busy. The
 * remembered floors and _knowsOfReturn keep a hint from repeating, and Hint resets them when it
 * was interrupted.
 */
#include "game/ui/speech/floor_checkpoint_hint.h"

#include <algorithm>
#include <array>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"

namespace game {

static const std::array<std::string, 2> EnemyBelowTexts = {"Enemy spotted below. Hit it!",
                                                           "The enemy is down there! Go down!"};
static const std::array<std::string, 2> StarBelowTexts = {"Oops! You missed the \"Star\" down there.",
                                                          "Collect the \"Star\" below to open the \"Elevator.\""};
static const std::array<std::string, 2> HelperTexts = {"Your helpers hold up the \"Elevator.\" Hit them!",
                                                       "The \"Elevator\" waits for your helpers. Hit them!"};
static const std::string ReturnText = "The \"Elevator\" brings your partner back!";
static const std::array<std::string, 1> GameplayScenes = {"BuildingScene"};

// Removing the listener before adding it keeps it registered once, however often this is called. A
// scene that is already active is handled directly, as its loading has passed.
void FloorCheckpointHint::Bootstrap() {
    const Event<Scene*>::Listener listener(nullptr, OnSceneLoaded, "FloorCheckpointHint");
    Scenes::Loaded().Remove(listener);
    Scenes::Loaded().Add(listener);
    if (Scene* const active = Scenes::Active()) OnSceneLoaded(active);
}

void FloorCheckpointHint::OnSceneLoaded(Scene* scene) {
    const bool isRun = std::find(GameplayScenes.begin(), GameplayScenes.end(), scene->Name()) != GameplayScenes.end();
    if (isRun && !Scenes::Find<FloorCheckpointHint>())
        SceneObject::Create("FloorCheckpointHint").AddComponent<FloorCheckpointHint>();
}

// Yields 2, 5, 8 and so on up to 104. Floor 5 counts, as 5 - 2 = 3 divides by 3; floor 6 leaves 1
// and doesn't.
bool FloorCheckpointHint::IsCheckpointFloor(int floor) {
    return floor >= FirstCheckpointFloor && floor <= LastCheckpointFloor &&
           (floor - FirstCheckpointFloor) % FloorsPerLevel == 0;
}

void FloorCheckpointHint::OnCreate() {
    _assets = Assets::Find<HowToPlayAssets>("HowToPlayAssets");
    if (_assets && _assets->chatBubbleBackground) {
        _bubble = ChatBubble::Create("FloorCheckpointHint Bubble", _assets);
        return;
    }
    Log::Warning("[FloorCheckpointHint] Thieu Resources/HowToPlayAssets.asset hoac sprite 'bg chat' - bo qua hint.");
    // Without the asset or its picture there is nothing to draw on, so the whole object goes.
    Destroy(&Owner());
}

void FloorCheckpointHint::OnDestroy() {
    if (_bubble) Destroy(&_bubble->Owner());
}

// He fights, or has cards before his eyes: then nobody reads.
static bool IsBusy() {
    const Unit* const hero = UnitManager::FindHero();
    return UpgradeManager::IsChoosing() ||
           (hero && UnitManager::Instance()->CountAliveOnFloor(hero->Floor(), FactionType::Enemy) > 0);
}

// Of two at this device.
static bool HasLostPartner() {
    const PlayerManager* const players = PlayerManager::Find();
    return players && std::ssize(players->players) < players->totalPlayers;
}

void FloorCheckpointHint::OnFrame() {
    const Ref<DataManager>& data = DataManager::Instance();
    if (!_bubble || !data || data->currentScence != CurrentScence::GamePlay) return;
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !hero->IsAlive()) return;  // of two devices, he may only look on
    const int floor = hero->Floor();
    const bool isCheckpoint = IsCheckpointFloor(floor), isAlone = HasLostPartner();
    // Forgets the hint as soon as the partner is back, so that a later loss is told again. It
    // stands before the busy check so that a return during a fight is noticed too.
    _knowsOfReturn &= isAlone;
    if (IsBusy()) return;  // first things first
    // The floor is remembered only when it is a checkpoint and he isn't busy, so a check put off
    // by a fight is made afterwards. Going from 5 to 6 and back to 5 doesn't check again. This
    // branch doesn't wait for a running hint but may replace it.
    if (isCheckpoint && std::exchange(_lastCheckedFloor, floor) != floor) {
        CheckFloorsBelow(floor);
    } else if (!_hintRoutine.IsRunning()) {
        if (isAlone && !std::exchange(_knowsOfReturn, true))
            ShowHint(ReturnText);
        else if (isCheckpoint && floor != _lastHelpersFloor)
            CheckHelpers(floor);
    }
}

static const std::string& OneOf(const std::array<std::string, 2>& texts) {
    return texts[Random::Range(0, 2) == 0 ? 0 : 1];
}

// They may come at any time. Who only helped for a while is soon an enemy again.
void FloorCheckpointHint::CheckHelpers(int floor) {
    const LevelGenerator* const tower = LevelGenerator::Find();
    const FloorHolder* const here = tower ? tower->GetFloor(floor) : nullptr;
    const bool isShut = here && here->Elevator() && here->Elevator()->IsClosed();
    const bool areThere = isShut && here->HaveAllDelayedEnemiesSpawned() &&
                          UnitManager::Instance()->NumberOfOthersOnFloor(floor, 1, FactionType::Hero) > 0;
    // The helpers must be found there for a whole second; a check that fails starts the count
    // again from 0.
    _helpersStay = areThere ? _helpersStay + Time::Delta() : 0;
    if (_helpersStay < 1) return;
    _lastHelpersFloor = floor;
    ShowHint(OneOf(HelperTexts));
}

// From floor 5, lowest is 2: enemies are looked for on 2 to 4, others on 3 and 4. The star is
// mentioned only if nobody was found.
void FloorCheckpointHint::CheckFloorsBelow(int floor) {
    const int lowest = floor - FloorsPerLevel;
    const UnitManager& units = *UnitManager::Instance();
    // On the two floors below him also those who came to help him keep the elevator shut.
    if (units.NumberOfEnemiesOnFloor(lowest, FloorsPerLevel, FactionType::Hero) > 0 ||
        units.NumberOfOthersOnFloor(lowest + 1, FloorsPerLevel - 1, FactionType::Hero) > 0)
        ShowHint(OneOf(EnemyBelowTexts));
    else if (const Experience* const experience = Experience::Find();
             experience && experience->IsPromotionDoorActiveOnFloors(lowest, floor - 1))
        ShowHint(OneOf(StarBelowTexts));
}

void FloorCheckpointHint::ShowHint(const std::string& text) {
    if (!_bubble) return;
    // Stopped before its last lines, the old hint can't hide the bubble that the new one is about
    // to use.
    _hintRoutine.Stop();
    _typing.Stop();  // two would type into one card
    _hintRoutine = StartRoutine(Hint(text));
}

// The text is taken by value, since the routine goes on after the call that started it has
// returned.
Routine FloorCheckpointHint::Hint(std::string text) {
    _bubble->ShowAbovePlayer([]() -> CharacterMovement* {
        const Unit* const hero = UnitManager::FindHero();
        return hero ? hero->Movement() : nullptr;
    });
    _typing = StartRoutine(_bubble->TypeText(std::move(text)));
    // The time counts from the start of the typing, not from its end, and in unscaled time.
    const double end = Time::UnscaledNow() + HintDisplaySeconds;
    while (Time::UnscaledNow() < end && !IsBusy()) co_await NextFrame();
    if (Time::UnscaledNow() < end) {  // he is told afterwards
        // INT_MIN equals no floor, so both checks run anew once he is free.
        _lastCheckedFloor = _lastHelpersFloor = INT_MIN;
        _knowsOfReturn = false;
    }
    _typing.Stop();
    if (_bubble) _bubble->Hide();
}

}  // namespace game
