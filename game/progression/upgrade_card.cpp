/*
 * Writes a promotion card's face and carries out what the card does once it is taken. Setup enters
 * the card in UpgradeManager's list and fills picture, name and description, from the move or from
 * a fixed table. Take counts the click, then hands a move to Learn and anything else to
 * TakeSpecial. Both ask PauseMenuContoller whether all have clicked before they end a promotion,
 * so the count must come first. Removing or swapping a move goes on in a sub screen of
 * UpgradeManager.
 */
#include "game/progression/upgrade_card.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/online/ads_toast.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

using Types = UpgradeCard::UpgradeCardTypes;

struct SpecialText {
    const char *title, *description;
};
// A move brings its own texts, so it falls through to the empty pair, as would a new kind without
// a case.
static SpecialText TextOf(Types type) {
    switch (type) {
        case Types::FullHealth:
            return {"FULL HEALTH", "100% HEALTH"};
        case Types::Purge:
            return {"REMOVE MOVE", "CHOOSE A MOVE AND REMOVE IT"};
        case Types::Swap:
            return {"SWAP MOVE", "SWAP THE POSITION OF TWO OF YOUR MOVES"};
        case Types::ExtraXP:
            return {"FAST TRACK", "DOUBLE XP GAINED FOR 2 MINUTES"};
        case Types::ExtraRerolls:
            return {"EXTRA REROLLS", "GAIN 3 MORE REROLLS"};
        case Types::Move:
            break;
    }
    return {"", ""};
}

// Works on a copy, so the name stored in the move keeps its spelling.
static std::string InCapitals(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(), ::toupper);
    return text;
}

// moveSet must be set before this call. The card joins the list first, even without a move, so
// that RemoveUpgradeCards can find and destroy it.
void UpgradeCard::Setup() {
    UpgradeManager::Instance()->currentUpgradesList.emplace_back(*this);
    if (upgradeCardTypes == Types::Move) {
        if (!moveSet) return;
        if (iconPlaceHolder) iconPlaceHolder->SetPicture(moveSet->iconNew());
        if (cardName) cardName->SetText(InCapitals(moveSet->moveName));
        _description = moveSet->moveDescription;
        if (_line && !_description.empty()) _line->SetText(_description);
        return;
    }
    const SpecialText text = TextOf(upgradeCardTypes);
    if (iconPlaceHolder && passiveIcon) iconPlaceHolder->SetPicture(passiveIcon);
    if (cardName) cardName->SetText(text.title);
    _description = text.description;
}

// Purge answers Swap as well: SelectCardLogic compares with Swap alone to know that the pick goes
// on in the move bar. The real Purge state is set later, by TakeSpecial through OpenSubScreen.
UpgradeScreenStates UpgradeCard::LeadsTo() const {
    const bool opensMoveBar = upgradeCardTypes == Types::Purge || upgradeCardTypes == Types::Swap;
    return opensMoveBar ? UpgradeScreenStates::Swap : UpgradeScreenStates::Normal;
}

void UpgradeCard::OnSelect(int playerNumber) {
    UpgradeManager::Instance()->SetCardDesciption(Explanation(), playerNumber);
}

void UpgradeCard::Take(int playerNumber, bool isOnePlayer) {
    PauseMenuContoller::CountClick();
    if (upgradeCardTypes == Types::Move)
        Learn(playerNumber, isOnePlayer);
    else
        TakeSpecial(playerNumber, isOnePlayer);
}

void UpgradeCard::Learn(int playerNumber, bool isOnePlayer) {
    UpgradeManager& screen = *UpgradeManager::Instance();
    MoveManager& moves = *MoveManager::Instance();
    // Without placing, or with a dummy, everything is settled here; a dummy adds no move but still
    // counts as a pick. Otherwise a MoveUIPlacement is opened over the player's bar, and this
    // method leaves the promotion running until the place is found.
    if (!MoveSettings::_canPlaceMoves || !IsLearnable()) {
        if (IsLearnable() && isOnePlayer)
            moves.AddMoveToBothLists(*moveSet);
        else if (IsLearnable())
            moves.AddMoveToList(*moveSet, playerNumber);
        if (PauseMenuContoller::HaveAllClicked()) {
            Experience::EndPromotion();
            screen.upgradeScreenStates = UpgradeScreenStates::Normal;
        }
        if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ResetMoveListUI();
    } else if (MoveUIManager* const bars = MoveUIManager::Find(); bars && _moveUIPlacementScript) {
        SceneObject* const bar = bars->Bar(playerNumber);
        _moveUIPlacementScript->Copy(bar).GetComponent<MoveUIPlacement>()->SetUpUI(
            moves.GetMoveList(playerNumber)->MovesCount(), moveSet, playerNumber, isOnePlayer);
    }
    if (IsLearnable()) AdsToast::Show("You receive " + moveSet->moveName);
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
    if (PassiveManager* const passives = PassiveManager::Find()) passives->CalculateHeroMaxHealth();
    // Must happen before the focus moves on, or the front of the list could be this very card.
    // Emptied references go too, so the front can be dereferenced below.
    std::erase_if(screen.currentUpgradesList, [this](const Ref<UpgradeCard>& card) { return !card || card == this; });
    if (MoveUIManager* const bars = MoveUIManager::Find(); bars && !isOnePlayer) {
        const auto& left = screen.currentUpgradesList;
        bars->LeaveTo(left.empty() ? nullptr : &left.front()->Owner(), Owner(), playerNumber);
    }
    // One player is done after one card; with several, the others' cards stay until the last has
    // clicked. This card has left the list already, so it is destroyed separately below.
    if (isOnePlayer || PauseMenuContoller::HaveAllClicked()) screen.RemoveUpgradeCards();
    Destroy(&Owner());
}

// Of two devices, whoever lay below as the other one went up.
static bool OnlyWatches() {
    const P2PGame* const game = P2PGame::Find();
    return game && game->Revival().OnlyWatches();
}

void UpgradeCard::TakeSpecial(int playerNumber, bool isOnePlayer) {
    UpgradeManager& screen = *UpgradeManager::Instance();
    switch (upgradeCardTypes) {
        case Types::FullHealth:
            // Whoever only watches, or has no hero, is not healed, but his click still counts
            // towards the end of the promotion.
            if (const Unit* const hero = UnitManager::FindHero(playerNumber); hero && !OnlyWatches())
                hero->Health()->Reset();
            if (PauseMenuContoller::HaveAllClicked()) Experience::EndPromotion();
            break;
        case Types::Purge:
            // No end of the promotion here: EndSubScreen sees to that once the move is gone.
            screen.OpenSubScreen(UpgradeScreenStates::Purge, isOnePlayer, playerNumber);
            break;
        case Types::Swap:
            screen.OpenSubScreen(UpgradeScreenStates::Swap, isOnePlayer, playerNumber);
            break;
        case Types::ExtraXP:
            // A point in time, not a duration: the 120 seconds promised on the card and one more.
            if (Experience* const experience = Experience::Find()) experience->DoubleXPUntil(Time::Now() + 121);
            if (PauseMenuContoller::HaveAllClicked()) Experience::EndPromotion();
            break;
        case Types::ExtraRerolls:
            // Must agree with the 3 that TextOf promises. With 1 left, the player now has 4.
            screen.AddReRolls(3);
            Experience::EndPromotion();
            break;
        case Types::Move:
            break;
    }
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
}

}  // namespace game
