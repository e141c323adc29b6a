/*
 * Edits the settings of one custom game directly in the data that CustomGameData() returns. Setup
 * takes that data in and fills the screen; from then on a handler changes one field, calls Save
 * and, except for the victory message, calls Show, which redraws the choices from the data. A
 * salary card knows only its own level and reports it to the screen above it. The confirmation
 * menu for deleting takes over the interaction while it is open.
 */
#include "game/customgame/editor/settings_screen.h"

#include <cstdio>

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/foundation/extensions/enum_utils.h"

namespace game {

void CustomGameSalaryCard::SelectCard() {
    GetComponentInParents<SettingsScreen>()->HandleDifficultyLevelSelected(_difficultyLevel);
    EffectSoundBankExtenstions::Play(_yesClickSound, Owner().Position());
}

// ---- what is shown

static std::string Plain(float number) {
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", static_cast<double>(number));
    std::string written = text;
    // With two decimals there is a point in the text, so stripping zeros cannot eat into a whole
    // number: 0.50 becomes 0.5, and 1.00 becomes 1 once the bare point goes too.
    written.erase(written.find_last_not_of('0') + 1);
    if (written.back() == '.') written.pop_back();
    return written;
}

void SettingsScreen::Setup(std::shared_ptr<game::CustomGameData> customGameData) {
    CustomGameScreen::Setup(std::move(customGameData));
    _victoryMessageInputField->SetLongest(CustomGameManager::LongestMessage);
    _victoryMessageInputField->SetText(CustomGameData()->victoryMessage);
    Show();
}

void SettingsScreen::Show() {
    const game::CustomGameData& game = *CustomGameData();
    for (const Ref<CustomGameSalaryCard>& card : _salaryCards)
        card->ShowChosen(card->DifficultyLevel() == game.difficultyLevel);
    const bool isByFloor = game.promotionType == CustomGamePromotionType::Floor;
    _promotionTypeText->SetText(isByFloor ? "Floor" : "Experience");
    _promotionsPerFloorText->SetText(Plain(game.promotionsPerFloor));
    _promotionsPerFloorOption->SetAlpha(isByFloor ? 1.0f : 0.0f);
    // Alpha only makes the option invisible; it could still catch clicks, so input and touches are
    // switched along with it.
    _promotionsPerFloorOption->acceptsInput = _promotionsPerFloorOption->blocksTouches = isByFloor;
    _waterCoolersButtonText->SetText(game.addWaterCoolers ? "Yes" : "No");
}

// ---- what is changed

void SettingsScreen::HandleDifficultyLevelSelected(int level) {
    CustomGameData()->difficultyLevel = level;
    Save();
    Show();
}

void SettingsScreen::HandlePromotionTypeButtonClicked() {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    CustomGameData()->promotionType = EnumUtils::GetNextValueWrapped(CustomGameData()->promotionType);
    Save();
    Show();
}

// 0, 0.25 and 0.5 have successors of their own; from 1 on it adds one, until 3 would give 4, which
// is over the limit and wraps to 0.
static float NextPromotionsPerFloor(float now) {
    if (now == 0) return 0.25f;
    if (Approximately(now, 0.25f)) return 0.5f;
    if (Approximately(now, 0.5f)) return 1;
    return RoundToInt(now + 1) > 3 ? 0 : now + 1;
}

void SettingsScreen::HandlePromotionsPerFloorButtonClicked() {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    CustomGameData()->promotionsPerFloor = NextPromotionsPerFloor(CustomGameData()->promotionsPerFloor);
    Save();
    Show();
}

void SettingsScreen::HandleWaterCoolersButtonClicked() {
    EffectSoundBankExtenstions::Play(_buttonSubmitSound);
    CustomGameData()->addWaterCoolers = !CustomGameData()->addWaterCoolers;
    Save();
    Show();
}

// Needs no Show, which does not write the message field.
void SettingsScreen::HandleVictoryMessageChanged(const std::string& message) {
    CustomGameData()->victoryMessage = message;
    Save();
}

// ---- the end of it

void SettingsScreen::ToggleDeleteCompanyConfirmation(bool isOn) {
    // Asking for the state it already has does nothing. Otherwise this screen stops taking input
    // before the menu opens, and resumes only after the menu has closed.
    if (_deleteCompanyConfirmationMenu->Owner().IsActive() == isOn) return;
    if (isOn) {
        DisableInteraction();
        _deleteCompanyConfirmationMenu->Owner().SetActive(true);
        _deleteCompanyConfirmationMenu->EnableInteraction();
    } else {
        _deleteCompanyConfirmationMenu->DisableInteraction();
        _deleteCompanyConfirmationMenu->Owner().SetActive(false);
        EnableInteraction();
    }
}

void SettingsScreen::DeleteCompany() {
    CustomGameManager::DeleteCustomGame(CustomGameData()->saveName);
    CustomGameSetupUI::saveToLoad = "";
    CustomGameSetupUI::Reload();
}

// ---- keys

bool SettingsScreen::IsVictoryMessageInputSelected() const {
    return EventSystem::Selected() == &_victoryMessageInputField->Owner();
}

void SettingsScreen::OnEscapePressed() {
    // While the message is being written, the first press only moves the selection to a button, so
    // that the next press reaches the base class.
    if (!IsVictoryMessageInputSelected()) return CustomGameScreen::OnEscapePressed();
    Button& next = *_promotionsPerFloorText->GetComponentInParents<Button>();
    (next.IsInteractable() ? next : *_promotionTypeText->GetComponentInParents<Button>()).Select();
}

}  // namespace game
