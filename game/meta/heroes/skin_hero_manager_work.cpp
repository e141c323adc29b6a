#include "game/meta/gifts/bonus_reward_piles.h"
#include "game/meta/heroes/skin_hero_manager.h"
#include "game/moves/clips/play_animation.h"
#include "game/online/max_manager.h"
#include "game/save/data_manager.h"

namespace game {

static constexpr int MostHours = 8;  // that are paid

bool SkinHeroManager::IsWorkingActive() {
    const DataManager* const profile = DataManager::Find();
    return profile && profile->MissionValue(Mission::ThingsBuilt) > 1;  // a desk, and something to work with
}

void SkinHeroManager::SetUIWorking(int hours, int coins, int hammers, int minutes) {
    num = hours;
    numCoin = coins;
    numHammer = std::max(0, hammers);
    phut = minutes;
    const bool isOverworked = num >= MostHours;
    if (btRewardWorking) btRewardWorking->Owner().SetActive(num > 0);
    if (textClaim) textClaim->SetText(num > 0 ? "Tap to claim" : "wait to claim");
    if (textWork) textWork->Owner().SetActive(!isOverworked);
    if (textStopWork) textStopWork->Owner().SetActive(isOverworked);
    SwapWorkSigns(isOverworked);
    if (popupRewardWorking && popupRewardWorking->IsActiveInHierarchy()) WritePayslip();
}

// Who is tired says so first, and what he has earned comes below it.
void SkinHeroManager::SwapWorkSigns(bool isOverworked) {
    if (!textClaim || !textStopWork) return;
    RectTransform& claim = RectTransform::Of(textClaim->Owner());
    RectTransform& stop = RectTransform::Of(textStopWork->Owner());
    if (!std::exchange(_hasHeights, true)) {
        _claimHeight = claim.AnchoredPosition().y;
        _stopWorkHeight = stop.AnchoredPosition().y;
    }
    claim.SetAnchoredPosition({claim.AnchoredPosition().x, isOverworked ? _stopWorkHeight : _claimHeight});
    stop.SetAnchoredPosition({stop.AnchoredPosition().x, isOverworked ? _claimHeight : _stopWorkHeight});
}

void SkinHeroManager::RewardWorking() {
    // Since it was last worked out he may have hired another hero, or bought something for the office.
    if (DataManager::Find()) DataManager::Instance()->CaculatorRewardWorking();
    WritePayslip();
    if (popupRewardWorking) popupRewardWorking->SetActive(true);
}

void SkinHeroManager::WritePayslip() {
    if (textCoinWork) textCoinWork->SetText("x" + std::to_string(numCoin));
    if (textHammerWork) textHammerWork->SetText("x" + std::to_string(numHammer));
    if (btGet2H) btGet2H->SetInteractable(num < MostHours);
    if (textTitle)
        textTitle->SetText(num >= MostHours
                               ? "Overwork is not good. You will not to receive more rewards."
                               : "TIME WORK : <color=green>" + std::to_string(num) + "H " + std::to_string(phut) +
                                     "M</color>. THIS IS THE REWARD YOU CAN GET WHEN THE HERO YOU HIRE TRIES TO WORK.");
}

void SkinHeroManager::GetRewardWorking(int i) {
    if (i > 0)
        AskForMoreHours(i);
    else
        TakeRewardWorking();
}

void SkinHeroManager::TakeRewardWorking() {
    DataManager* const profile = DataManager::Find();
    if (!profile || GamePrefs::IsSandboxed()) return;  // a co-op run forgets that it was paid, but not the coins
    // The sums are kept here while the profile begins a new period; both are on the disk together, or neither is.
    profile->CaculatorRewardWorking();
    profile->ResetTimeWorking();
    NotRewardWorking();
    if (numHammer > 0) profile->SetNumHammer(DataManager::Sum(profile->NumHammer(), numHammer));
    if (numCoin > 0) profile->SetCoin(DataManager::Sum(profile->Coin(), numCoin));
    GamePrefs::Save();
    SetUIWorking(0, 0, 0, 0);
    BonusRewardPiles::Hide();
    if (PlayAnimation* const worker = heroMain ? heroMain->GetComponentInChildren<PlayAnimation>() : nullptr)
        worker->PlayMove();
}

void SkinHeroManager::AskForMoreHours(int hours) {
    if (!MaxManager::Find()) return;
    MaxManager::Instance()->ShowRewardedVideo(
        [self = Ref(this), hours] {
            if (DataManager::Find()) DataManager::Instance()->CaculatorRewardWorkingBonus(hours);
            GamePrefs::Save();
            if (self) self->RewardWorking();
        },
        {}, "Work");
}

void SkinHeroManager::NotRewardWorking() {
    if (popupRewardWorking) popupRewardWorking->SetActive(false);
}

}  // namespace game
