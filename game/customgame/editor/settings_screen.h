// What a player's game is like as a whole: how strong its people are, how its heroes are promoted, and what is said to
// who gets to the top.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "game/customgame/editor/custom_game_screen.h"

namespace game {

class EffectSoundBank;

// A salary, which stands for a difficulty.
class CustomGameSalaryCard : public Component {
    DESIGNED(CustomGameSalaryCard, _difficultyLevel, _chosenBorder, _yesClickSound)
    OPERATIONS(CustomGameSalaryCard, SelectCard)
public:
    int DifficultyLevel() const { return _difficultyLevel; }
    void ShowChosen(bool isChosen) { _chosenBorder->SetActive(isChosen); }
    void SelectCard();

private:
    int _difficultyLevel = 0;
    Ref<SceneObject> _chosenBorder;
    Ref<EffectSoundBank> _yesClickSound;
};

class SettingsScreen : public CustomGameScreen {
    DESIGNED(SettingsScreen, _salaryCards, _promotionTypeText, _promotionsPerFloorOption, _promotionsPerFloorText,
             _waterCoolersButtonText, _victoryMessageInputField, _deleteCompanyConfirmationMenu, _buttonSubmitSound)
    OPERATIONS(SettingsScreen, HandlePromotionTypeButtonClicked, HandlePromotionsPerFloorButtonClicked,
               HandleWaterCoolersButtonClicked, HandleVictoryMessageChanged, ToggleDeleteCompanyConfirmation,
               DeleteCompany)
public:
    void HandleDifficultyLevelSelected(int level);
    void HandlePromotionTypeButtonClicked();
    void HandlePromotionsPerFloorButtonClicked();  // 0, 1/4, 1/2, 1, 2, 3 and around
    void HandleWaterCoolersButtonClicked();
    void HandleVictoryMessageChanged(const std::string& message);
    void ToggleDeleteCompanyConfirmation(bool isOn);
    void DeleteCompany();
    bool IsVictoryMessageInputSelected() const;

    void Setup(std::shared_ptr<game::CustomGameData> customGameData) override;
    void OnEscapePressed() override;  // leaves the message first
    void OnFrame() override {}        // without keeping the selection: it would call a writer back to his text

private:
    void Show();

    std::vector<Ref<CustomGameSalaryCard>> _salaryCards;
    Ref<Label> _promotionTypeText, _promotionsPerFloorText, _waterCoolersButtonText;
    Ref<FadeGroup> _promotionsPerFloorOption;  // a button that is there only while floors promote
    Ref<InputField> _victoryMessageInputField;
    Ref<CustomGameScreen> _deleteCompanyConfirmationMenu;
    Ref<EffectSoundBank> _buttonSubmitSound;
};

}  // namespace game
