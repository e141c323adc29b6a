// The screen on which a move becomes its upgraded version.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class MoveObject;
class MoveUI;

class MutateManager : public SingletonBehaviour<MutateManager> {
    DESIGNED(MutateManager, _mutationScreen, _mutationIcon, _mutationName, _moveIcon, _moveName, _noMove,
             _mutateDescription, _mutateDescriptionText, _playerScreens, _moveIconBackground, _mutationArrow,
             _upgradedLabel, _mutationIconBackgroundRect, textTitle)
public:
    bool isMutation = false;  // the screen is in use
    int numOfPlayerThatCanMutate = 0;

    bool CanMutate(int playerNumber);
    void SetMutateScreen(int playerNumber);
    void SetTextTitle(bool isADS);
    void ToggleUI(bool isOn, int playerNumber);
    void ShowUI(int moveIndex, int playerNumber);
    void MutateMove(int moveIndex, MoveUI& moveUI, int playerNumber);
    void MutateMoveNew(int moveIndex, MoveUI& moveUI, int playerNumber);  // the one for a video
    void ShowUpgradedPreview(int playerNumber, const MoveObject& upgradedMove);
    void ShowUpgradeNotification(const std::string& skillName);
    void EndMutationScreen(int playerNumber);
    void MutateMoveMax();  // ends it without an upgrade
    void ResetMutationIconBackgroundPos(int playerNumber);
    void CenterMutationIconBackgroundPos(int playerNumber);
    void ResetNumMutatingPlayers() { numOfPlayerThatCanMutate = 0; }

    void OnStart() override;

private:
    // What each player's panel shows, by player number; what a design leaves out is left alone.
    template <class T>
    using ForPlayers = std::vector<Ref<T>>;

    void ShowChoice(int playerNumber, bool isUpgraded);
    void Leave();

    Ref<SceneObject> _mutationScreen;
    ForPlayers<ui::Image> _mutationIcon, _moveIcon;
    ForPlayers<Label> _mutationName, _moveName, _mutateDescriptionText;
    Ref<Picture> _noMove;
    ForPlayers<SceneObject> _mutateDescription, _playerScreens, _moveIconBackground, _mutationArrow, _upgradedLabel;
    ForPlayers<RectTransform> _mutationIconBackgroundRect;
    std::vector<Vec2> _mutationIconBackgroundOriginalPos;
    std::vector<Ref<Label>> textTitle;
};

}  // namespace game
