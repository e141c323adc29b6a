/*
 * Has the character on the same object play one state, taken from the catalogue or handed over
 * beforehand. OnStart finds the character and may decide on sitting; OnFrame then tries until a
 * play has been asked for or, when sitting, until it has been accepted. SitOn handles chairs,
 * ChooseState the other idle types, and PlayMove plays the stored state at once without either.
 */
#include "game/moves/clips/play_animation.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/moves/movement_state_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/wait_until_player_arrives.h"
#include "game/tower/props/office_chair.h"

namespace game {

// None without a manager, so callers check the result before they play it.
static Ref<CharacterMovementState> FromCatalogue(size_t index) {
    return MovementStateManager::FindInstance() ? MovementStateManager::Instance()->At(index) : nullptr;
}

// ChooseState and SitOn may replace this state when idleType is not None.
void PlayAnimation::Setup(Ref<CharacterMovementState> movementState) {
    Log::Debug("Setup play state  " + (movementState ? movementState->Name() : ""));
    _movementState = std::move(movementState);
}

// Has no effect before OnStart has found the character. The play is forced, so a running state
// with canInterrupt off does not hold it back.
void PlayAnimation::PlayMove() {
    if (!_character || !_movementState) return;
    _character->ExitState();
    _character->PlayMovementState(_movementState, /*forceInterrupt*/ true);
}

void PlayAnimation::OnStart() {
    _character = GetComponent<CharacterMovement>();
    if (!_character) return;
    SitDownInFinishedOffice();
    // Random and Dance never get a _wait and so begin at once; Sit does not look at it.
    const bool mayWait = idleType == IdleType::None || idleType == IdleType::Sleep || idleType == IdleType::Stand;
    if (mayWait && _observeWaitingUntilPlayerHasArrived) _wait = GetComponent<WaitUntilPlayerArrives>();
    if (idleType == IdleType::Sit && officeChair) SitOn(*officeChair);
}

// The hero at home has a desk as soon as his first room is there.
void PlayAnimation::SitDownInFinishedOffice() {
    const Ref<DataManager>& profile = DataManager::Instance();
    const bool isHero = _character->Unit() && _character->Unit()->Faction() == FactionType::Hero;
    if (!isHero || !profile || profile->currentScence != CurrentScence::Menu || profile->VisualChap()) return;
    const std::vector<BuildingData>& rooms = profile->listBuildingData;
    // In chapter 3 he sits whatever the rooms are like. Otherwise the first room decides: a value
    // of 4 with a max of 5 leaves idleType alone, 5 of 5 makes him sit.
    const bool canBuild = profile->CurrentChap() != 3;
    if (!canBuild || (!rooms.empty() && rooms[0].Value() >= rooms[0].max)) idleType = IdleType::Sit;
}

void PlayAnimation::OnFrame() {
    if (!_character) return;
    if (idleType == IdleType::Sit) {
        if (_hasSeated) return;
        if (const Ref<OfficeChair> chair = FindChair()) SitOn(*chair);
        return;
    }
    if (_hasPlayed || (_wait && !_wait->WaitIsOver())) return;
    ChooseState();
    // With IdleType::None the state may still be missing; _hasPlayed stays false, so a later Setup
    // is picked up on the next frame.
    if (!_movementState) return;
    _character->PlayMovementState(_movementState, /*forceInterrupt*/ false);
    if (forceFacingDirection != 0) _character->ForceFacingDirection(forceFacingDirection);
    _hasPlayed = true;
}

void PlayAnimation::ChooseState() {
    switch (idleType) {
        case IdleType::Random:
            // The draw starts at 1 because entry 0 is the seated state that SitOn uses.
            if (const MovementStateManager* const states = MovementStateManager::Find())
                _movementState =
                    FromCatalogue(static_cast<size_t>(Random::Range(1, static_cast<int>(states->listMovement.size()))));
            break;
        case IdleType::Sleep:
            _movementState = FromCatalogue(1);
            break;
        case IdleType::Stand:
            _movementState = FromCatalogue(2);
            break;
        case IdleType::Dance:
            _movementState = FromCatalogue(3);
            break;
        case IdleType::None:
        case IdleType::Sit:
            break;
    }
}

// ---- chairs

Ref<OfficeChair> PlayAnimation::FindChair() const {
    // For a figure at (2, 0, 0) the search is centred on (2, 1, 1.4). The first collider with a
    // chair among its parents wins, and the designed chair is the fallback.
    const Vec3 seat = _character->Owner().Position() + Vec3(0, 1, 1.4f);
    for (Collider* const collider : Physics::OverlapSphere(seat, 0.5f, LayerMasks::Ground, Triggers::Include))
        if (OfficeChair* const chair = collider->GetComponentInParents<OfficeChair>()) return *chair;
    return officeChair;
}

void PlayAnimation::SitOn(OfficeChair& chair) {
    _movementState = FromCatalogue(0);
    if (!_movementState) return;
    if (SceneObject* const place = chair.Owner().Parent()) place->SetActive(true);
    _character->SetSittingOnChair(chair);
    // When the play is refused _hasSeated stays false and OnFrame tries again.
    if (!_character->PlayMovementState(_movementState, /*forceInterrupt*/ true)) return;
    // The chair goes to the running copy; _movementState is the shared asset and must not keep it.
    _character->CurrentMovementState()->SetChair(*_character, chair);
    _hasSeated = true;
}

}  // namespace game
