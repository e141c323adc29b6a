// What a new career pays, which is how hard it will be. Nobody gets more than he has earned the right to ask for.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/ui/widgets/growing_card.h"
#include "game/ui/widgets/sliding_screen.h"

namespace game {

class SalaryCard;

class SalaryScreen : public SlidingScreen {
    DESIGNED(SalaryScreen, _architypeScreen, _welcomeScreenHolder, _startCard, _salaryCards)
public:
    void OnCreate() override { Begin(_welcomeScreenHolder, _architypeScreen); }
    void OnStart() override;
    void OnFrame() override;

private:
    void SelectStartCard() const;
    void HasBeenChosen() override;
    void HasLeft() override {
        _welcomeScreenHolder->Owner().SetActive(false);
    }  // an upright screen would still show it

    Ref<SceneObject> _architypeScreen;  // comes next
    Ref<RectTransform> _welcomeScreenHolder;
    Ref<SalaryCard> _startCard;
    std::vector<Ref<Button>> _salaryCards;
};

class SalaryCard : public GrowingCard, public ISelectHandler {
    DESIGNED(SalaryCard, salaryScreen, failSprite, _yesClickSound, _noClickSound, _descriptionText, _description,
             _difficultyLevel)
    OPERATIONS(SalaryCard, Fail, ScaleIncrease, DecreaseIncrease)
public:
    Ref<SalaryScreen> salaryScreen;  // when none is given: the one that it lies on
    Ref<SceneObject> failSprite;     // "rejected", across the card

    void ScaleIncrease();
    void DecreaseIncrease() { ShrinkBack(); }
    void Fail();  // its button; in spite of its name it is accepted when the player may ask for so much
    void SelectCard();

    void OnSelect() override { ScaleIncrease(); }
    void OnDeselect() override { DecreaseIncrease(); }
    void OnCreate() override;

private:
    void Describe(const std::string& text) const;

    Ref<EffectSoundBank> _yesClickSound, _noClickSound;
    Ref<Label> _descriptionText;
    std::string _description;
    bool _hasFailed = false;
    int _difficultyLevel = 0;
};

}  // namespace game
