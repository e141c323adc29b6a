// A kind of game to begin. Games of one's own are locked until they have been earned.
#pragma once

#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/foundation/scene_reference.h"
#include "game/ui/widgets/growing_card.h"

namespace game {

class GameModeScreenTransition;

class JobCard : public GrowingCard, public ISelectHandler {
    DESIGNED(JobCard, _descriptionText, _description, _isCustomModeCard, _lockedOverlay, _nextScene, _gameModeTrans,
             _clickSound, _noSound, _nameText, _name)
    OPERATIONS(JobCard, SelectCard)
public:
    bool _isCustomModeCard = false;
    Ref<SceneObject> _lockedOverlay;  // there while it is locked

    void SelectCard();  // its button
    void OnSelect() override;
    void OnDeselect() override { ShrinkBack(); }

    void OnStart() override;

private:
    Ref<Label> _descriptionText, _nameText;
    std::string _description, _name;
    std::vector<SceneReference> _nextScene;  // for one player, and for two
    Ref<GameModeScreenTransition> _gameModeTrans;
    Ref<EffectSoundBank> _clickSound, _noSound;
    bool _isLocked = false;
};

}  // namespace game
