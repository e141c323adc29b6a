// How many play at this device: a screen with a card for one and a card for two.
#pragma once

#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/ui/widgets/growing_card.h"
#include "game/ui/widgets/sliding_screen.h"

namespace game {

class NoPlayersScreen : public SlidingScreen {
    DESIGNED(NoPlayersScreen, _modeSelectScreen, _screenHolder)
public:
    Ref<SceneObject> _modeSelectScreen;  // comes next
    Ref<RectTransform> _screenHolder;    // slides

    void OnCreate() override { Begin(_screenHolder, _modeSelectScreen); }
    void OnFrame() override;

private:
    void HasLeft() override { Owner().SetActive(false); }

    bool _canBeTwo = true;
};

class PlayerCard : public GrowingCard, public ISelectHandler {
    DESIGNED(PlayerCard, noPlayerScreen, _yesClickSound, _descriptionText, _nameText, _description, _name, _noOfPlayers)
    OPERATIONS(PlayerCard, SelectCard)
public:
    Ref<NoPlayersScreen> noPlayerScreen;
    int _noOfPlayers = 1;

    void SelectCard();  // its button
    void OnSelect() override;
    void OnDeselect() override { ShrinkBack(); }

private:
    Ref<EffectSoundBank> _yesClickSound;
    Ref<Label> _descriptionText, _nameText;
    std::string _description, _name;
};

}  // namespace game
