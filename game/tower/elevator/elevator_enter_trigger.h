// Inside an open elevator: gathers the players, offers them to go in once all are there, and starts the ride.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class Elevator;

class ElevatorEnterTrigger : public Component, public ICollectible {
    DESIGNED(ElevatorEnterTrigger, _elevator)
public:
    game::Elevator* Elevator() const { return _elevator.Get(); }
    bool IsEntering() const { return _entering; }

    void EnterElevatorNow();    // the player's press
    void BeginEnterElevator();  // an advert may come first
    void DoEnterElevator();
    void OnInterstitialFinished();
    void StepIn(CharacterMovement& rider) const;  // to wait in the car

    void Collect(CharacterMovement& character) override;
    bool ImmediatelyCollect() const override { return false; }
    bool ReadyForCollection() const override;
    void AddToListOfCollectingCharacters(CharacterMovement& character) override;
    void RemoveFromListOfCollectingCharacters(CharacterMovement& character) override;
    float CollectRange() const override { return 1.2f; }

    void OnAfterFrame() override;
    void OnDisable() override;

private:
    bool IsReady() const;
    bool IsAnswered() const;
    bool IsAdDue();
    void RestoreTime();
    Routine AdsWatchdog();
    void DropTheDead();
    static float OffMiddle(const CharacterMovement& rider);
    void Settle(CharacterMovement& rider) const;
    std::string WhomTheyWaitFor() const;  // nobody: empty

    Ref<game::Elevator> _elevator;
    std::vector<Ref<CharacterMovement>> _charactersTryingToCollect;
    int64_t _lastRequestedFrame = -10;
    bool _wasReady = false;  // in the frame before
    bool _entering = false, _enterStarted = false;
    bool _isFrozen = false;  // time, for an advert
};

}  // namespace game
