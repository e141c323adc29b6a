/*
 * Runs the choice from ChooseSkill to Fight. The game is slowed, the bar raised and the buttons
 * shown once it has arrived; a roll starts the reels of player 0's cards, and the buttons are
 * locked until ReelHasStopped finds none turning. The reels alone change no move list: Fight
 * writes what they show into it, has it kept and marks the choice as used.
 */
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/combat/time_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/online/max_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/save/data_manager.h"
#include "game/ui/run_end/return_record_popup.h"

namespace game {

static void Show(const Ref<Button>& button, bool on) {
    if (button) button->Owner().SetActive(on);
}

// A player-made game has its own moves; where two devices play, time cannot wait; and of two players at one device only
// the first would get to roll. None of them uses the choice up.
bool MoveUIManager::IsChoiceDue() const {
    const DataManager* const profile = DataManager::Find();
    return profile && profile->currentScence == CurrentScence::GamePlay && profile->Roll() != 1 &&
           !CustomGameManager::HasInstance() && !P2PMode::Active && numberOfPlayers < 2;
}

void MoveUIManager::ChooseSkill() {
    if (!IsChoiceDue()) return;
    DataManager& profile = *DataManager::Instance();
    // Skips one choice: the flag is cleared, and Roll becomes 1 so that IsChoiceDue is false from
    // here on.
    if (profile.SkipFightOrRollFirstRun() == 1) {
        profile.SetSkipFightOrRollFirstRun(0);
        profile.SetRoll(1);
        return;
    }
    if (!ReturnRecordPopup::TryShow([this] { ShowFightOrRoll(); })) ShowFightOrRoll();
}

void MoveUIManager::ShowFightOrRoll() {
    if (btSetting) btSetting->SetActive(false);
    Show(btRollADS, false);
    Show(btRoll, true);
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(0.02f);
    MoveUpNew(500, [this] {
        if (chooseUI) chooseUI->SetActive(true);
    });
}

void MoveUIManager::RandomSkill() {
    DissableBt(true);
    Show(btRoll, false);
    Show(btRollADS, true);
    const std::vector<Ref<MoveUI>> cards = moveUIListDictionary[0];
    for (const Ref<MoveUI>& card : cards)
        if (card) card->SetBeginAnimationCard();
    // With no reel turning, ReelHasStopped would not come and the buttons would stay locked.
    if (!IsRolling()) return DissableBt(false);
    _spinning = EffectSoundBankExtenstions::Play(_reelSpinSound);
    _spinning->SetLooping(true);
}

bool MoveUIManager::IsRolling() {
    const std::vector<Ref<MoveUI>>& cards = moveUIListDictionary[0];
    return std::any_of(cards.begin(), cards.end(), [](const Ref<MoveUI>& card) { return card && card->isAnimation; });
}

void MoveUIManager::RandomSkillADS() {
    if (!MaxManager::Find()) return;
    MaxManager::Instance()->ShowRewardedVideo(
        [bar = Ref<MoveUIManager>(this)] {
            // The reward comes later than the call: by then the bar may be gone, or Fight may have
            // closed the choice.
            if (bar && bar->chooseUI && bar->chooseUI->IsActive()) bar->RandomSkill();
        },
        {}, "random skill");
}

void MoveUIManager::ReelHasStopped() {
    EffectSoundBankExtenstions::Play(_reelStopSound);
    // A card has to clear isAnimation before it calls this; else the last reel would still count
    // as turning and the sound would go on.
    if (IsRolling()) return;
    _spinning = _spinning->StopAndDestroy();
    DissableBt(false);
}

void MoveUIManager::Fight() {
    EffectSoundBankExtenstions::Play(_fightSound);
    // Has to run before ResetMoveListUINew, which destroys these cards and their reels with them.
    // A place without a reel keeps its move.
    for (const Ref<MoveUI>& card : moveUIListDictionary[0]) {
        CharacterMovementState* const rolled = card ? card->move() : nullptr;
        if (!rolled || !card->MoveList() || card->moveIndex >= card->MoveList()->MovesCount()) continue;
        MoveObject& move = *card->MoveList()->moves[static_cast<size_t>(card->moveIndex)];
        move.Swap(rolled);
        move.Reload();
        card->UpdateCanBePerformed();
    }
    ResetMoveListUINew();
    if (const MoveManager* const moves = MoveManager::Find()) moves->KeepMoves();  // he is not asked again
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(1);
    // After the reset, which has arranged the bar as raised once more: MoveDown replaces that
    // arrangement, which would show chooseUI again.
    MoveDown(0);
    if (chooseUI) chooseUI->SetActive(false);
    if (DataManager::Find()) DataManager::Instance()->SetRoll(1);
    DissableBt(false);
    if (btSetting) btSetting->SetActive(true);
}

void MoveUIManager::DissableBt(bool b) {
    for (const Ref<Button>& button : {btFight, btRoll, btRollADS})
        if (button) button->SetInteractable(!b);
}

}  // namespace game
