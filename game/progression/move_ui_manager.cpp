/*
 * Builds the move cards of each player's bar from the move lists, and sizes and moves the bars.
 * When a list changes, its cards are destroyed and copied anew from the prefab. A call of Arrange
 * that finds a bar stores itself in _arrangements, so a rebuilt bar or a turned screen gets the
 * same layout again without its caller. Raising and lowering both go through Arrange, which asks
 * FindRows how many rows there are and how far the cards shrink. With two or more players there
 * are also cursors, which the focus methods hand from control to control.
 */
#include "game/progression/move_ui_manager.h"

#include "engine/core/log.h"
#include "engine/core/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/rect_transform.h"
#include "engine/window/screen.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/cursors/player_cursor.h"

namespace game {

using CollectionExtensions::GetAtOrNull;

void MoveUIManager::OnStart() {
    _screen = Screen::Size();
    SetUpCursors();
    ChooseSkill();
}

// Whoever turns his phone has room for other rows. How much is known a frame later, when all rectangles have turned.
void MoveUIManager::OnFrame() {
    const bool turns = std::exchange(_screen, Screen::Size()) != Screen::Size();
    // Goes on only when the size changed in the frame before and not in this one. If it changes in
    // frames 5 and 6, the bars are arranged once, in frame 7.
    if (!std::exchange(_hasTurned, turns) || turns) return;
    // Walks a copy, because each function ends up in Arrange, which assigns to its own entry of
    // _arrangements and would destroy the function while it runs.
    for (const auto& [player, arrange] : std::map(_arrangements)) arrange();
}

SceneObject* MoveUIManager::Bar(int player) const {
    return GetAtOrNull(moveListParentTransform, player);
}

MoveUI* MoveUIManager::Card(int player, int index) const {
    const auto found = moveUIListDictionary.find(player);
    return found == moveUIListDictionary.end() ? nullptr : GetAtOrNull(found->second, index);
}

template <class Call>
void MoveUIManager::ForAllCards(Call call) const {
    for (const auto& [player, cards] : moveUIListDictionary)
        for (const Ref<MoveUI>& card : cards)
            if (card) call(*card);
}

// ---- the cards

// The lists themselves are the MoveManager's: it may make new ones when another hero comes.
std::vector<Ref<MoveListObject>> MoveUIManager::_moveLists() const {
    const MoveManager* const moves = MoveManager::Find();
    return moves ? moves->moveLists : std::vector<Ref<MoveListObject>>();
}

// The lists passed in are only counted for the log. The cards come from the MoveManager's own
// lists, so these must be up to date before the call.
void MoveUIManager::AddMovesLists(const std::vector<Ref<MoveListObject>>& moveLists, int playerInt) {
    Log::Info("Add move lists " + std::to_string(moveLists.size()));
    ResetSinglePlayersMoveListUI(playerInt);
    MoveDown(playerInt);
}

// Appends, so it has to be called with rising indices on an emptied entry: Card finds a move by
// its position in the vector, and that must equal moveIndex.
void MoveUIManager::AddMoveToMoveListUI(MoveListObject& moveList, int index, int playerIndex) {
    SceneObject* const bar = Bar(playerIndex);
    if (!bar || !_moveSetCardPrefab) return;
    SceneObject& shown = _moveSetCardPrefab->Copy(bar);
    shown.SetLocalScale({1, 1, 0});
    Tween::PunchScale(shown, {0.25f, 0.25f, 0}, 0.15f).Unscaled();  // more, and they would cover each other
    MoveUI& card = *shown.GetComponent<MoveUI>();
    card.AssignMoveList(moveList);
    card.playerNumber = playerIndex;
    card.moveIndex = index;
    card.UpdateValues();
    moveUIListDictionary[playerIndex].emplace_back(card);
}

void MoveUIManager::ResetSinglePlayersMoveListUI(int player) {
    for (const Ref<MoveUI>& card : moveUIListDictionary[player])
        if (card) Destroy(&card->Owner());
    // Cleared before the way out below, so that a player without a list keeps no references to
    // destroyed cards.
    moveUIListDictionary[player].clear();
    const auto lists = _moveLists();
    if (player < 0 || player >= static_cast<int>(lists.size())) return;
    MoveListObject& list = *lists[static_cast<size_t>(player)];
    for (int i = 0; i < list.MovesCount(); ++i) AddMoveToMoveListUI(list, i, player);
    // A copy for the same reason as in OnFrame: Arrange overwrites the entry that is running.
    const auto arrangements = _arrangements;  // each puts itself there anew
    if (const auto found = arrangements.find(player); found != arrangements.end()) found->second();
}

void MoveUIManager::ResetMoveListUINew() {
    for (int player = 0; player < numberOfPlayers; ++player) ResetSinglePlayersMoveListUI(player);
}

void MoveUIManager::ResetMoveListUI() {
    ResetMoveListUINew();
    const UpgradeManager* const upgrades = UpgradeManager::Find();
    const bool isAsked = upgrades && upgrades->upgradeScreenStates != UpgradeScreenStates::Normal;
    if (isAsked) return KeysBeginAtChooser();  // of two devices, where a move may come or go meanwhile
    for (int player = 0; player < numberOfPlayers; ++player) {
        // Down first: BeginFor raises the bar again for a player who still has a move to place,
        // and the other order would leave it below.
        MoveDown(player);
        MoveUIPlacement::BeginFor(player);
    }
}

// ---- cursors

void MoveUIManager::SetUpCursors() {
    // For one player the vector stays empty, so Focus, FocusAll and TakeFocus do nothing and
    // IsAnybodyChoosing is false.
    if (numberOfPlayers < 2) return;
    for (int player = 0; player < numberOfPlayers; ++player) {
        SceneObject& object = SceneObject::Create("_Player " + std::to_string(player) + " UI Controller");
        // The position in the vector is the player number, by which the other methods look a
        // cursor up.
        individualPlayerUIControllers.emplace_back(object.AddComponent<IndividualPlayerUIController>());
        individualPlayerUIControllers.back()->Setup(player);
    }
}

void MoveUIManager::Focus(int player, const Ref<Template>& cursor, const SceneObject* object, SceneObject* container) {
    Control* const control = object ? object->GetComponent<Control>() : nullptr;
    const bool isThere = player >= 0 && player < static_cast<int>(individualPlayerUIControllers.size());
    if (!control || !cursor || !isThere) return;
    IndividualPlayerUIController& hand = *individualPlayerUIControllers[static_cast<size_t>(player)];
    hand.SetFocus(cursor, *control, container);
}

void MoveUIManager::FocusAll(const SceneObject* control, bool isNewDeal) {
    const PlayerManager* const players = PlayerManager::Find();
    if (!players) return;
    for (const Ref<Unit>& unit : players->players) {  // the dead choose nothing
        const size_t player = unit && unit->PlayerInput() ? static_cast<size_t>(unit->PlayerInput()->_playerNumber) : 0;
        if (player >= individualPlayerUIControllers.size()) continue;
        if (isNewDeal || individualPlayerUIControllers[player]->CurrentSelection())
            Focus(static_cast<int>(player), upgradePlayerCursorPrefab, control);
    }
}

void MoveUIManager::LeaveTo(const SceneObject* control, const SceneObject& taken, int player) {
    if (IndividualPlayerUIController* const own = GetAtOrNull(individualPlayerUIControllers, player)) own->LoseFocus();
    // Who else was on the same object is known by the cursors beneath it, inactive ones included.
    for (const PlayerCursor* const cursor : taken.GetComponentsInChildren<PlayerCursor>(/*includeInactive*/ true))
        Focus(cursor->PlayerUIController()->PlayerNumber(), upgradePlayerCursorPrefab, control);
}

bool MoveUIManager::TakeFocus(int player) {
    IndividualPlayerUIController* const cursor = GetAtOrNull(individualPlayerUIControllers, player);
    if (!cursor || !cursor->IsAsked()) return false;
    cursor->LoseFocus();
    return true;
}

bool MoveUIManager::IsAnybodyChoosing() const {
    return std::any_of(individualPlayerUIControllers.begin(), individualPlayerUIControllers.end(),
                       [](const Ref<IndividualPlayerUIController>& cursor) { return cursor->IsAsked(); });
}

// ---- where the bars are

// One row for as long as its cards are large enough, and for a finger when one is to be chosen; then several even ones.
MoveUIManager::Rows MoveUIManager::FindRows(SceneObject& bar, const BarLayout& layout) const {
    const int count = static_cast<int>(bar.ChildCount());
    // Rounds up, so that no card is left over: five cards in two rows take (5 + 2 - 1) / 2 = 3
    // columns.
    const auto columnsOf = [count](int rows) { return (count + rows - 1) / rows; };
    const auto fitOf = [&](int rows, float room) {
        // n columns have n - 1 gaps. Four lowered cards are 95 * 4 - 25 = 355 long and fit into
        // 360 at 1.01; five are 450 long, fit only at 0.80 and so get a second row. An empty bar
        // counts as 1, as its length would be negative.
        const float length = (layout.cell + layout.spacing) * static_cast<float>(columnsOf(rows)) - layout.spacing;
        return count > 0 ? 0.999f * room / length : 1;
    };
    const bool isUpright = Screen::Size().y > Screen::Size().x;
    const int most = layout.isRaised && isUpright ? 4 : 2;
    const float smallest = layout.isRaised ? 0.62f : 1;
    // Between the keys of two players, who see them for a while. Rather than tiny, their cards are over these.
    constexpr float betweenKeys = 360, leastBetweenKeys = 0.64f;
    const bool isBetweenKeys = !layout.isRaised && numberOfPlayers > 1;
    float room = isBetweenKeys ? betweenKeys : RectTransform::Of(bar).Size().x;
    int rows = 1;
    while (rows < most && fitOf(rows, room) < smallest) ++rows;
    // Lowered cards never grow. Thirteen between the keys make two rows, the longer one of seven
    // cards and 640 long: 0.56 would fit, but 0.64 is used.
    if (!layout.isRaised)
        return {rows, columnsOf(rows), Clamp(fitOf(rows, room), isBetweenKeys ? leastBetweenKeys : 0, 1.0f)};
    // True only when even the most rows allowed are not enough. The number of rows stays; just the
    // room becomes that of the parent, less 60.
    if (fitOf(rows, room) < smallest && numberOfPlayers == 1) room = RectTransform::Of(Owner()).Parent()->Size().x - 60;
    return {rows, columnsOf(rows), std::min(fitOf(rows, room), rows > 1 ? 0.8f : 1)};
}

void MoveUIManager::Arrange(int player, const BarLayout& layout, float height, std::function<void()> arrived) {
    SceneObject* const bar = Bar(player);
    if (!bar) return;
    // The capture copies layout, height and arrived, so the callers' temporaries may go. As
    // arrived is kept too, it runs again after a later rearrangement and has to bear that.
    _arrangements[player] = [=, this] { Arrange(player, layout, height, arrived); };
    const auto [rows, columns, fit] = FindRows(*bar, layout);
    if (Layout* const grid = bar->GetComponent<Layout>()) {
        grid->columns = rows > 1 ? columns : 0;
        grid->cell = Vec2(layout.cell * fit);
        grid->spacing = Vec2(layout.spacing * fit);
    }
    for (const Ref<MoveUI>& card : moveUIListDictionary[player]) {
        if (!card) continue;
        card->SetPictureSize(Vec2(layout.picture), layout.pictureScale * fit);
        card->HideAmmoBar(layout.isRaised);
    }
    // Above them stands what a better move does: the first row makes room for the others. Upright there is more of it,
    // and below them are buttons.
    const bool isUpright = Screen::Size().y > Screen::Size().x;
    // Two rows on a wide screen put a bar meant for 500 at 500 - 95 = 405, four rows upright at
    // 500 - 75 = 425. With one row, or lowered, it goes to the height it was given.
    const float lower = layout.isRaised ? (isUpright ? 25.0f : 95.0f) * static_cast<float>(rows - 1) : 0;
    // On real time: the game slows down or speeds up meanwhile.
    Tween::Stop(*bar);
    Tween::Position(*bar, Axis::Y, height - lower, 0.25f).Unscaled().OnComplete(std::move(arrived));
}

// Also replaces the stored arrangement, so a later turn or rebuild keeps the bar down and no
// longer runs what a raised one had to do on arrival.
void MoveUIManager::MoveDown(int playerNumber) {
    Arrange(playerNumber, {70, 25, 50, 1, false}, 0);
}

void MoveUIManager::Raise(const BarLayout& layout, float height, const std::function<void()>& arrived) {
    EffectSoundBankExtenstions::Play(_moveUpSound, Owner().Position());
    ForAllCards([](MoveUI& card) { card.ClearPick(); });
    for (int player = 0; player < numberOfPlayers; ++player) Arrange(player, layout, height, arrived);
    KeysBeginAtChooser();
}

void MoveUIManager::KeysBeginAtChooser() {
    UpgradeManager* const upgrades = UpgradeManager::Find();
    if (!upgrades || upgrades->upgradeScreenStates == UpgradeScreenStates::Normal) return;
    // The other's cursor may still be on NO THANKS, where he was asked last: his next blow would answer.
    for (const Ref<IndividualPlayerUIController>& hand : individualPlayerUIControllers)
        if (hand->PlayerNumber() != upgrades->chooser) hand->LoseFocus();
    // When the chooser has no card, the keys are left where they were.
    if (MoveUI* const first = Card(upgrades->chooser, 0)) {
        upgrades->KeysBeginAt(first->Owner());
        Focus(upgrades->chooser, upgradePlayerCursorPrefab, &first->Owner());
    }
}

void MoveUIManager::MoveUp(int yPos, bool scale) {
    if (scale) SetWidth(1800);
    Raise({150, 35, 50, 2.2f, true}, static_cast<float>(yPos), {});
}

void MoveUIManager::MoveUpNew(int yPos, std::function<void()> a) {
    // Between the reels is room for four. Some workers begin with more.
    const float fit = 4 / std::max(4.0f, static_cast<float>(moveUIListDictionary[0].size()));
    // Five cards give a fit of 0.8 and a size of 120. Half of the missing 30 is added to the
    // height, so a bar asked for at 500 goes to 515. Four cards or fewer keep 150.
    const float size = 150 * fit, middle = static_cast<float>(yPos) + (150 - size) / 2;
    Raise({size, 100 * fit, 50, 2.2f * fit, true}, middle, a);
}

void MoveUIManager::MoveUpForPlacement(float yPos, int playerInt, MoveUIPlacement& moveUIPlacement) {
    EffectSoundBankExtenstions::Play(_moveUpSound, Owner().Position());
    for (const Ref<MoveUI>& card : moveUIListDictionary[playerInt])
        if (card) card->ClearPick();
    Arrange(playerInt, {100, 20, 100, 0.8f, true}, yPos);
    RectTransform::Of(moveUIPlacement.Owner()).SetSize({100, 100});
}

void MoveUIManager::SetWidth(float width) {
    if (numberOfPlayers > 1) return;  // two bars beside each other need all that there is
    RectTransform& rect = RectTransform::Of(Owner());
    rect.SetSize({width, rect.Size().y});
}

// Switches off only the object: the cards and the stored arrangement stay, so the bar can be shown
// again without a rebuild.
void MoveUIManager::HidePlayerMoveUI(int playerIndex) {
    if (SceneObject* const bar = Bar(playerIndex)) bar->SetActive(false);
}

void MoveUIManager::ShowPlayerMoveUI(int playerIndex) {
    if (SceneObject* const bar = Bar(playerIndex)) bar->SetActive(true);
}

void MoveUIManager::RemoveX() {
    ForAllCards([](MoveUI& card) { card.HideX(); });
}

void MoveUIManager::IsMoveSelectable() {
    ForAllCards([](MoveUI& card) { card.SetSelectableMove(); });
}

void MoveUIManager::SwitchOffMoves() {
    ForAllCards([](MoveUI& card) { card.SwitchOff(); });
}

}  // namespace game
