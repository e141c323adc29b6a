// How often a card comes. FillPool: each move that anybody's unlocked worker knows lies in the pool once, those of the
// hero's own `commonMoves` (assets/profile/archetypes.json) twice. DealMixed: when a special card takes a move's place.
// How soon the next promotion comes is up to DataManager::MaxXpPoint.

#include "engine/core/random.h"
#include "engine/core/tween.h"
#include "engine/ui/layout.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/customgame/custom_game_manager.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/moves/attacks/reload_movement_state.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"

namespace game {

using Move = Ref<CharacterMovementState>;

void UpgradeManager::FillPool() {
    Pool& pool = _upgradeCardOptions;
    const auto isIn = [&](const Move& move) { return std::find(pool.begin(), pool.end(), move) != pool.end(); };
    // Skips what is already in the pool, also a move that two workers share, so this step adds no
    // second copy.
    const auto addNew = [&](const Pool& moves) {
        for (const Move& move : moves)
            if (!isIn(move)) pool.push_back(move);
    };
    pool.clear();
    const GameState* const run = GameProgressManager::CurrentGameState();
    const Ref<OfficeArchitype> own = run ? run->playerList.at(0).architype : nullptr;
    bool isInPlay = false;
    if (UnlockManager* const unlocks = UnlockManager::Find()) {
        addNew(unlocks->_alwaysUnlockedMoves);
        const auto& workers = unlocks->archetypes();
        // The two lists are matched by index and may differ in length, hence both bounds.
        for (size_t i = 0; i < workers.size() && i < unlocks->unlocked.size(); ++i)
            if (unlocks->unlocked[i] > 0) addNew(workers[i]->startingMoves);
        isInPlay = std::find(workers.begin(), workers.end(), own) != workers.end();
    }
    if (!own) return;
    // A hero who is not among the workers has had nothing added for him yet, so his starting moves
    // go in whatever is unlocked.
    if (!isInPlay) addNew(own->startingMoves);
    // Pushes without addNew on purpose: this is the second copy. For a hero among the workers, a
    // common move that nobody unlocked has brought in is left out.
    for (const Move& move : own->commonMoves)
        if (!isInPlay || isIn(move)) pool.push_back(move);
}

void UpgradeManager::LeaveOutOfPool() {
    const MoveManager& moves = *MoveManager::Instance();
    // A first reload move needs the check to pass with 3; who has one already must pass with 6
    // too. The dummies at the end fill the pool up to three, so with one move left two are added.
    const bool needsReload =
        moves.HasMovesNeedingAmmo(3) && (!moves.AlreadyHasReload() || moves.HasMovesNeedingAmmo(6));
    if (!needsReload)
        std::erase_if(_upgradeCardOptions,
                      [](const Move& move) { return dynamic_cast<const ReloadMovementState*>(move.Get()) != nullptr; });
    if (const CustomGameManager* const games = CustomGameManager::Find()) {
        const auto& excluded = games->LoadedGame().excludedMoves;
        std::erase_if(_upgradeCardOptions, [&](const Move& move) {
            return std::find(excluded.begin(), excluded.end(), move->Name()) != excluded.end();
        });
    }
    while (_upgradeCardOptions.size() < 3 && _dummyUpgrade) _upgradeCardOptions.push_back(_dummyUpgrade);
}

// Takes out one copy, the last, and leaves any other. A reverse iterator's base() points one
// element further on, hence the next: in A B A the last A is index 2, while its base() would be 3,
// the end.
void UpgradeManager::RemoveUpgradeCardFromList(const Move& move, Pool& pool) const {
    const auto last = std::find(pool.rbegin(), pool.rend(), move);
    if (last != pool.rend()) pool.erase(std::next(last).base());
}

UpgradeCard& UpgradeManager::AddCard(const Template& face, const Move& move) {
    UpgradeCard& card = *face.Copy(upgradeCardsParent.Get()).GetComponent<UpgradeCard>();
    // Before Setup, which reads the move. Special cards pass null and keep what their template
    // has.
    if (move) card.moveSet = move;
    card.Setup();
    return card;
}

void UpgradeManager::AddMoveCard(bool isUpgraded) {
    if (_upgradeCardOptions.empty()) return;
    const int drawn = Random::Range(0, static_cast<int>(_upgradeCardOptions.size()));
    const Move move = _upgradeCardOptions[static_cast<size_t>(drawn)];
    AddCard(*upgradeCardPrefab, isUpgraded && move->combinedMove ? move->combinedMove : move);
    // The pool holds the plain move, so that one is removed even when its combined version was
    // dealt.
    RemoveUpgradeCardFromList(move, _upgradeCardOptions);
}

void UpgradeManager::AddSpecialCard(size_t index) {
    // DealMixed asks for indices 0 to 4, so five templates are needed; at() throws when one is
    // missing.
    AddCard(*_passiveCards.at(index), nullptr);
}

// For one player: every other promotion has a special card, and now and then there is nothing else.
void UpgradeManager::DealMixed() {
    bool isUpgraded = _wasLevel2 || _level > 17;
    bool hasSpecial = false;
    for (size_t slot = 0; slot < 3; ++slot) {
        // A reference to the field, so the turn lasts from deal to deal. At turn 1 an odd level
        // gives card 2 and moves on to turn 2; the next two slots then meet the test below and get
        // cards 3 and 4.
        int& turn = passiveUpgradeCardChoiceRandomIndex;
        if (turn % 6 == 2) {
            AddSpecialCard(slot + 2);
            // Only after the last slot, or the test would fail for the slots still to come.
            if (slot == 2) ++turn;
        } else if (_level % 2 == 1 && !hasSpecial) {
            hasSpecial = true;
            const Unit* const hero = UnitManager::FindHero();
            // Every second special card at most is the healing one: a hero who stays hurt gets it
            // at count 0, a card by turn at 1, healing again at 2. Healing leaves the turn where
            // it is.
            if (hero && hero->Health()->NormalizedHealth() < 0.51f && passiveUpgradeCardCount % 2 == 0) {
                AddSpecialCard(0);
            } else {
                const int kind = turn++ % 3;
                AddSpecialCard(static_cast<size_t>(kind) + 1);
                // Upgrades the moves in the slots after this one, and through _wasLevel2 those of
                // later rerolls in the same promotion.
                if (kind == 0) isUpgraded = true;
            }
            ++passiveUpgradeCardCount;
        } else {
            AddMoveCard(isUpgraded);
        }
    }
    _wasLevel2 = isUpgraded;
}

// One after the other, from the right.
void UpgradeManager::SlideIn() const {
    const auto arrange = [row = upgradeCardsParent->GetComponent<Layout>()] {
        if (row) row->Rebuild();
    };
    // The layout must have set the cards in their places before these are read as the targets of
    // the slide.
    arrange();
    float delay = 0;
    for (SceneObject* const card : CardsInRow()) {
        const Vec3 place = card->LocalPosition();
        card->SetLocalPosition(place + Vec3(1400, 0, 0));
        card->SetLocalRotation(Euler(0, 0, -4));
        // Who turns his phone meanwhile has them in a column in place of a row.
        Tween::Position(*card, place, 0.25f).Delay(delay).Ease(EasingType::BackOut).Unscaled().OnComplete(arrange);
        // Unscaled, so that the cards move even while game time stands still. Three cards start at
        // 0, 0.08 and 0.16 seconds, and the last arrives at 0.41.
        Tween::Rotation(*card, Euler(0, 0, 0), 0.25f).Delay(delay).Unscaled();
        delay += 0.08f;
    }
}

void UpgradeManager::Choose3UpgradeCards(bool reRolled) {
    // Level and upgrade are settled once per promotion; a reroll keeps both.
    if (!reRolled) {
        _wasLevel2 = false;
        const PlayerPromotion* const promotion = PlayerPromotion::Find();
        _level = promotion ? promotion->promotionLevel : 0;
    }
    RemoveUpgradeCards();
    if (PassiveManager* const passives = PassiveManager::Find()) passives->RemovePassiveCards();
    // A reroll draws on from what is left, so copies already dealt stay away until fewer than
    // three remain. With 10 in the pool and three moves a deal, 7, 4 and 1 are left, and the next
    // reroll fills it anew.
    if (!reRolled || _upgradeCardOptions.size() < 3) FillPool();
    LeaveOutOfPool();
    if (_level < 0 || PauseMenuContoller::SeveralPlay())
        for (int i = 0; i < 3; ++i) AddMoveCard(false);
    else
        DealMixed();
    SlideIn();
    if (reRolled)
        BeginAtCards();
    else if (!currentUpgradesList.empty())
        KeysBeginAt(currentUpgradesList.front()->Owner());
    MoveUIManager* const bars = MoveUIManager::Find();
    if (PauseMenuContoller::SeveralPlay() && bars && !currentUpgradesList.empty())
        bars->FocusAll(&currentUpgradesList.front()->Owner(), !reRolled);
    SetPosBt1(146);
    // After RemoveUpgradeCards, which hides both buttons.
    ShowReRollButton(true);
    ShowHabitButton(true);
    ShowPromotionNoButton();
}

// Who has only had a look finds the same cards again, however often he looks.
void UpgradeManager::SwitchHabits() {
    PassiveManager* const passives = PassiveManager::Find();
    if (!passives || isOK > 0 || upgradeScreenStates != UpgradeScreenStates::Normal) return;
    DeSelectCard();
    cardSelected = {};
    HideSelectButton();
    // Noted before the other kind comes back, or both kinds would be put away together.
    const std::vector<SceneObject*> before = CardsInRow();
    for (SceneObject* const card : before) card->SetActive(false);
    for (const Ref<SceneObject>& card : _putAway)
        if (card) card->SetActive(true);
    // Habits are dealt at the first look only; after that the two rows just change places, until
    // RemoveUpgradeCards clears _putAway.
    if (_putAway.empty()) passives->Choose3PassCardUpgrades();
    _putAway.assign(before.begin(), before.end());
    // Before ShowHabitButton, which reads it to choose between the button to the habits and the
    // one back.
    _areHabitsShown = !_areHabitsShown;
    SlideIn();
    BeginAtCards();
    MoveUIManager* const bars = MoveUIManager::Find();
    if (PauseMenuContoller::SeveralPlay() && bars && !CardsInRow().empty())
        bars->FocusAll(CardsInRow().front(), /*isNewDeal*/ false);
    ShowHabitButton(true);
}

void UpgradeManager::ReRoll() {
    // Before the deal, so that whatever it shows at its end meets the new number.
    --numberOfReRolls;
    RemoveUpgradeCards();
    Choose3UpgradeCards(true);
}

void UpgradeManager::RemoveUpgradeCards() {
    // Cards put away behind the habits are still in this list, so they are destroyed as well.
    for (const Ref<UpgradeCard>& card : currentUpgradesList)
        if (card) Destroy(&card->Owner());
    currentUpgradesList.clear();
    _putAway.clear();
    _areHabitsShown = false;
    ShowReRollButton(false);
    ShowHabitButton(false);
    for (int player = 0; player < PauseMenuContoller::NumberOfPlayers(); ++player) SetCardDesciption("", player);
}

}  // namespace game
