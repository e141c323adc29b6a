// The screen on which a move becomes its upgraded version.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class MoveObject;
class MoveUI;

class MutateManager : public SingletonBehaviour<MutateManager> {
    DESIGNED(MutateManager)
public:
    bool isMutation = false;  // the screen is in use
    int numOfPlayerThatCanMutate = 0;

    bool CanMutate(int /*playerNumber*/) { return false; }
    void SetMutateScreen(int /*playerNumber*/) {}
    void SetTextTitle(bool /*isADS*/) {}
    void ToggleUI(bool /*isOn*/, int /*playerNumber*/) {}
    void ShowUI(int /*moveIndex*/, int /*playerNumber*/) {}
    void MutateMove(int /*moveIndex*/, MoveUI&, int /*playerNumber*/) {}
    void MutateMoveNew(int /*moveIndex*/, MoveUI&, int /*playerNumber*/) {}  // the one for a video
    void ShowUpgradedPreview(int /*playerNumber*/, const MoveObject&) {}
    void ShowUpgradeNotification(const std::string& /*skillName*/) {}
    void EndMutationScreen(int /*playerNumber*/) {}
    void MutateMoveMax() {}  // ends it without an upgrade
    void ResetMutationIconBackgroundPos(int /*playerNumber*/) {}
    void CenterMutationIconBackgroundPos(int /*playerNumber*/) {}
    void ResetNumMutatingPlayers() { numOfPlayerThatCanMutate = 0; }
};

}  // namespace game
