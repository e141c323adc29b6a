/*
 * Lets the player choose the difficulty of a career from a row of cards. The screen keeps one of
 * its cards selected, and selecting a card makes it grow and show its text. A click goes to Fail,
 * which either rejects the card or passes on to SelectCard; that sets
 * PlayerPromotion::difficultyLevel and tells the screen to exit.
 */
#include "game/meta/career/salary_screen.h"

#include "engine/core/log.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/player_promotion.h"
#include "game/ui/hud/ui_shake.h"

namespace game {

void SalaryScreen::SelectStartCard() const {
    if (!_startCard) return;
    EventSystem::SetFirst(&_startCard->Owner());
    EventSystem::Select(&_startCard->Owner());
}

void SalaryScreen::OnStart() {
    if (_startCard) _startCard->ScaleIncrease();
    SelectStartCard();
    SlidingScreen::OnStart();
}

void SalaryScreen::OnFrame() {
    const bool isOnCard = std::any_of(_salaryCards.begin(), _salaryCards.end(), [](const Ref<Button>& card) {
        return card && EventSystem::Selected() == &card->Owner();
    });
    // Once the screen is on its way out the selection is left alone, or it would be pulled back
    // from whatever comes next.
    if (!isOnCard && !_hasExited) {
        Log::Error("Lost selection ");
        SelectStartCard();
    }
    SlidingScreen::OnFrame();
}

// With the buttons off, no second card can be clicked after the choice.
void SalaryScreen::HasBeenChosen() {
    for (const Ref<Button>& card : _salaryCards)
        if (card) card->SetEnabled(false);
}

void SalaryCard::OnCreate() {
    GrowingCard::OnCreate();
    if (failSprite) failSprite->SetActive(false);
    if (!salaryScreen) salaryScreen = GetComponentInParents<SalaryScreen>();
}

void SalaryCard::Describe(const std::string& text) const {
    if (_descriptionText) _descriptionText->SetText(text);
}

void SalaryCard::ScaleIncrease() {
    Grow();
    // A rejected card stays rejected: selected again, it grows but gets neither its border nor its
    // description back.
    if (_hasFailed) return Describe("REJECTED");
    ShowBorder(true);
    Describe(_description);
}

void SalaryCard::Fail() {
    // The level itself is still allowed: a minimumWage of 2 accepts cards of difficulty 0 to 2 and
    // rejects 3.
    if (UnlockManager::Instance()->minimumWage >= _difficultyLevel) return SelectCard();
    _hasFailed = true;
    if (failSprite) failSprite->SetActive(true);
    ShowBorder(false);
    Describe("REJECTED");
    EffectSoundBankExtenstions::Play(_noClickSound);
    if (UIShake* const shake = UIShake::Find()) shake->ShakeRumble(0.4f, 1, 2, 1.0f);
}

void SalaryCard::SelectCard() {
    Log::Info("Select card with difficulty " + std::to_string(_difficultyLevel));
    EffectSoundBankExtenstions::Play(_yesClickSound);
    PlayerPromotion::difficultyLevel = _difficultyLevel;  // saved when the career begins: until then he may leave
    if (salaryScreen) salaryScreen->Exit();
}

}  // namespace game
