/*
 * Builds the weighted pool of passive cards, deals up to three of them on the upgrade screen and
 * books the one a player takes. Candidates() starts from passiveList and strikes out what does not
 * fit the heroes' moves, and Choose3PassCardUpgrades() draws from the result. PassiveUI::Take()
 * comes back through TakeCard(), which changes the player's dictionary and passiveList, and with
 * them what the next deal may offer. The dealt objects enter themselves in activePassiveList when
 * they start, and RemovePassiveCards() destroys them from there.
 */
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/health.h"
#include "game/customgame/custom_game_manager.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/passive_ui.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/player_manager.h"

namespace game {

using CollectionExtensions::GetAtOrNull;
using Cards = PassiveManager::Cards;

// std::invoke lets the condition be a member pointer such as &C::luckyBullet as well as a lambda.
// Each entry is dereferenced, so the list must hold no null. All copies of an unwanted card go,
// and the rest keep their order.
template <class Unwanted>
static void Remove(Cards& cards, Unwanted unwanted) {
    std::erase_if(cards,
                  [&](const Ref<PassiveCards>& card) { return static_cast<bool>(std::invoke(unwanted, *card)); });
}

// Every card as often as it weighs. What would be of no use to these heroes is left out.
Cards PassiveManager::Candidates() const {
    using C = PassiveCards;
    const MoveManager& moves = *MoveManager::Instance();
    const PlayerPromotion* const promotion = PlayerPromotion::Find();
    const int level = promotion ? promotion->promotionLevel : 0;
    Cards cards;
    // The range is half open: a card with minimum 2 and maximum 5 is offered at levels 2, 3 and 4.
    // Without a PlayerPromotion the level counts as 0.
    for (const Ref<C>& card : passiveList)
        if (IsFree(*card) && level >= card->minPromotionLevel && level < card->maxPromotionLevel) cards.push_back(card);
    // Adds two entries for each free basic card in passiveList. A card listed once ends up with
    // three entries if its level range fits too, and with two if it does not.
    if (HasBasicTraining())  // whatever the level
        for (const Ref<C>& card : passiveList)
            if (IsFree(*card) && card->isPassiveBasic && card->increaseMaxHealth == 0 &&
                !card->increaseMaxHealthPerMove && !card->canMissAttackWithoutBreakingCombo)
                cards.insert(cards.end(), 2, card);
    // A card with a prerequisite stays only once that other card has been taken.
    Remove(cards,
           [&](const C& card) { return card.onlyAvailableAfter && !AlreadyHasPassive(*card.onlyAvailableAfter); });

    if (!moves.HasGuns(2)) Remove(cards, &C::luckyBullet);
    if (!moves.HasMovesNeedingAmmo(3)) Remove(cards, [](const C& card) { return card.increaseAmmoSupply > 0; });
    if (!moves.HasGroinKick(1))
        Remove(cards, [](const C& card) { return card.groinPainTime > 0 || card.stealHealthGroin > 0; });

    const int players = PauseMenuContoller::NumberOfPlayers();
    const bool makesThemStumble = moves.HasDodge() || moves.HasAnyGrossMove() || HasDrunkenMaster(0);
    if (!makesThemStumble) {
        Remove(cards, &C::clumsyEnemies);
    } else if (!_hasShownClumsyEnemies) {
        // With two players a single entry becomes two and then four, so the card is drawn more
        // often until it has been dealt once.
        for (int player = 0; player < players; ++player) {  // each doubles what is there
            // The copies are gathered apart because inserting into cards while looping over it
            // would invalidate the loop's iterators.
            Cards more;
            for (const Ref<C>& card : cards)
                if (card->clumsyEnemies) more.push_back(card);
            cards.insert(cards.end(), more.begin(), more.end());
        }
    }

    const UpgradeManager* const upgrades = UpgradeManager::Find();
    // At least two rerolls must be left for this card to stay; a missing UpgradeManager counts as
    // none.
    if (!upgrades || upgrades->numberOfReRolls <= 1) Remove(cards, &C::reRollsHeal);
    if (!moves.HasAnyGrossMove()) Remove(cards, &C::bodyOdour);
    if (!moves.HasAnyToolMove()) Remove(cards, &C::enemiesStickToWalls);
    if (!moves.HasFart()) Remove(cards, &C::corpsesCanFart);
    if (!moves.HasFart() && !DoesHeroSmellBad(0)) Remove(cards, &C::toxicOdours);
    if (!moves.HasCaffeine()) Remove(cards, &C::caffeineHigh);
    if (!moves.AlreadyHasReload() && ExtraAmmo(0) == 0) Remove(cards, &C::scrounger);
    if (!moves.HasVocalAttack()) Remove(cards, &C::loudMouth);
    // The pool is shared by all players, so one who can already miss a move takes the card out for
    // everybody.
    for (int player = 0; player < players; ++player)
        if (CanMissOneMove(player)) Remove(cards, &C::drunkenMaster);
    if (HasDrunkenMaster(0)) Remove(cards, &C::canMissAttackWithoutBreakingCombo);
    if (!moves.HasFlexMove() && !IgnoreDamageWhenIdle(0)) Remove(cards, &C::rockHard);
    const bool kicks = moves.HasKicks(2), punches = moves.HasPunches(2);
    if (!kicks) Remove(cards, [](const C& card) { return card.increaseKickDamage > 0; });
    if (!punches) Remove(cards, [](const C& card) { return card.increasePunchDamage > 0; });
    if (!moves.HasHeadButts(1)) Remove(cards, [](const C& card) { return card.increaseHeadDamage > 0; });
    if (!moves.HasDelegatorMove()) Remove(cards, &C::creditTaker);
    Log::Info("passives left: " + std::to_string(cards.size()) + " kicks " + (kicks ? "True" : "False") + " punches " +
              (punches ? "True" : "False"));
    // Counts entries, not different cards, and does so before the custom game's exclusions. With
    // three entries or fewer the card stays, so that a small pool does not shrink further.
    if (!moves.HasEgoMove() && cards.size() >= 4) Remove(cards, &C::moreEnemies);
    if (const CustomGameManager* const games = CustomGameManager::Find()) {
        const std::vector<std::string>& excluded = games->LoadedGame().excludedPassives;
        // Exclusions are matched against Name(), not against the forcedDisplayName that a card may
        // show instead.
        Remove(cards, [&](const C& card) {
            return std::find(excluded.begin(), excluded.end(), card.Name()) != excluded.end();
        });
    }
    // The fallback goes in as a single entry, so an empty pool leads to a deal of one card.
    if (cards.empty() && dummyPassive) cards.push_back(dummyPassive);
    return cards;
}

// Draws by entry but removes by card: with A listed three times and B once, A comes first in three
// of four deals, then all its entries go and only B is left. That deal shows two cards, never the
// same one twice.
void PassiveManager::Choose3PassCardUpgrades() {
    RemovePassiveCards();
    Cards cards = Candidates();
    for (int place = 0; place < 3 && !cards.empty(); ++place) {
        // Held by its own Ref, not by a reference into the vector, because the erase below moves
        // the elements while it still compares with this value.
        const Ref<PassiveCards> card = cards[static_cast<size_t>(Random::Range(0, static_cast<int>(cards.size())))];
        const UpgradeManager* const upgrades = UpgradeManager::Find();
        SceneObject* const row = upgrades ? upgrades->upgradeCardsParent.Get() : nullptr;
        SceneObject& shown = emptyPassiveCard->Copy(row);
        shown.SetLocalScale({1, 1, 0});
        // Must be set before the copy starts: PassiveUI::OnStart() takes a card without stats for
        // a mere design and does not enter it in activePassiveList.
        shown.GetComponent<PassiveUI>()->passiveCardstats = card;
        std::erase(cards, card);
        // Only the first card dealt gets the cursors, and only when several play.
        if (MoveUIManager* const bars = MoveUIManager::Find(); bars && place == 0 && PauseMenuContoller::SeveralPlay())
            bars->FocusAll(&shown, /*isNewDeal*/ false);
        if (card->clumsyEnemies) _hasShownClumsyEnemies = true;
    }
    EffectSoundBankExtenstions::Play(_moveUpSound, Owner().Position());
}

// Enters the card for the player first, then adds its effects to his unit, and recalculates the
// totals last. If no unit in the player list has this number, the card is still entered but no
// extra health is added.
void PassiveManager::TakeCard(PassiveCards& card, int playerNumber) {
    activePassiveDictionary[playerNumber].emplace_back(card);
    if (const PlayerManager* const players = PlayerManager::Find())
        for (const Ref<Unit>& unit : players->players) {
            if (!unit || !unit->PlayerInput() || unit->PlayerInput()->_playerNumber != playerNumber) continue;
            unit->Health()->extraHealth += card.increaseMaxHealth;
            if (card.bigHead) unit->Movement()->MakeHeadBig();
        }
    CalculateHeroMaxHealth();
    SetComboMultiplier(playerNumber);
    // Compares addresses, so every entry of this very card leaves the list and its weight drops to
    // nothing for later deals.
    if (!card.canRepeat) std::erase_if(passiveList, [&](const Ref<PassiveCards>& other) { return other == &card; });
    CalculateMaxAmmo(playerNumber);
}

// Runs before a deal, after the last pick and when the menu closes, so it has to cope with an
// empty list and with entries that are already null.
void PassiveManager::RemovePassiveCards() {
    for (const Ref<SceneObject>& card : activePassiveList)
        if (card) Destroy(card);
    activePassiveList.clear();
    // The index into cardDescription is the player number, so the text of every player is blanked
    // and hidden.
    for (size_t i = 0; i < cardDescription.size(); ++i) {
        WriteCardDescription("", static_cast<int>(i));
        SetCardDesciption(false, static_cast<int>(i));
    }
}

// Switches the label's parent, which takes the whole panel along and not just the text. Without a
// label for this player nothing happens.
void PassiveManager::SetCardDesciption(bool isOn, int playerInt) {
    if (const Label* const label = GetAtOrNull(cardDescription, playerInt))
        if (SceneObject* const panel = label->Owner().Parent()) panel->SetActive(isOn);
}

void PassiveManager::WriteCardDescription(const std::string& text, int playerInt) {
    if (Label* const label = GetAtOrNull(cardDescription, playerInt)) label->SetText(text);
}

}  // namespace game
