/*
 * Shows one floor of the builder as a grid of wave cards with a plus button behind them. A card
 * keeps no floor data itself: it asks the builder for its floor each time. Clicks on its own
 * buttons go to the builder, which changes the record and then has the cards added or removed. The
 * plus button has to stay the last child of the grid, since finding the last wave and the first
 * thing to select rest on that.
 */
#include "game/customgame/editor/custom_game_floor_card.h"

#include "engine/core/tween.h"
#include "engine/ui/scroll_view.h"
#include "game/customgame/editor/custom_game_enemy_card.h"
#include "game/customgame/editor/floor_builder_screen.h"
#include "game/ui/widgets/ui_extensions.h"

namespace game {

// The builder has to be set first, since FloorData goes through it.
void CustomGameFloorCard::Setup(FloorBuilderScreen& builder) {
    _builder = builder;
    _border->SetActive(false);
    for (size_t i = 0; i < FloorData().waves.size(); ++i) AddEnemyWaveCard();
}

// Don't hold this reference across a change in the number of floors: it points into their vector.
CustomFloorData& CustomGameFloorCard::FloorData() const {
    return _builder->FloorDataOf(*this);
}

void CustomGameFloorCard::SetFloorNumber(int number) {
    Owner().SetName("Floor " + std::to_string(number) + " Card");
    _floorNumberText->SetText(std::to_string(number));
}

// ---- its waves

CustomGameEnemyCard& CustomGameFloorCard::AddEnemyWaveCard() {
    SceneObject& grid = _innerButtonContainer->Owner();
    CustomGameEnemyCard& card = *_enemyWaveCardPrefab->Copy(&grid).GetComponent<CustomGameEnemyCard>();
    // Puts the plus button behind the new card again: with two waves it goes from place 2 to 3,
    // and the new card takes 2.
    _addNewWaveButton->Owner().SetSiblingIndex(grid.ChildCount() - 1);
    card.Setup(*this);
    return card;
}

void CustomGameFloorCard::RemoveEnemyWaveCard(CustomGameEnemyCard& card) {
    // Read before the card goes. Afterwards this place belongs to the card that followed it or to
    // the plus button, so there is something to select.
    const size_t place = card.Owner().SiblingIndex();
    Destroy(&card.Owner());
    EventSystem::Select(&_innerButtonContainer->Owner().Child(place));
}

CustomGameEnemyCard* CustomGameFloorCard::LastEnemyWaveCard() const {
    const SceneObject& grid = _innerButtonContainer->Owner();
    // A single child is the plus button alone; otherwise the last wave stands just before it.
    return grid.ChildCount() > 1 ? grid.Child(grid.ChildCount() - 2).GetComponent<CustomGameEnemyCard>() : nullptr;
}

SceneObject& CustomGameFloorCard::GetFirstObjectToSelect() const {
    return _innerButtonContainer->Owner().Child(0);  // without waves the button for one
}

void CustomGameFloorCard::HandleAddNewWaveButtonClicked() {
    _builder->HandleAddNewWaveButtonClicked(*this);
}

void CustomGameFloorCard::HandleDeleteFloorButtonClicked() {
    _builder->RemoveFloorCard(*this);
}

// ---- where the player is

void CustomGameFloorCard::SetIsHighlighted(bool isOn) {
    Tween::Stop(Owner());
    _border->SetActive(isOn);
    Tween::Scale(Owner(), isOn ? 1.01f : 1, 0.15f).Unscaled();  // it is as broad as the list
    ScrollView* const list = GetComponentInParents<ScrollView>();
    if (!isOn || !list) return;
    Owner().Parent()->GetComponent<Layout>()->Rebuild();  // a new card has no place yet
    list->Show(Owner());
}

CustomGameFloorCard::Buttons CustomGameFloorCard::GridButtons() const {
    Buttons buttons;
    for (SceneObject* const child : _innerButtonContainer->Owner().Children())
        buttons.push_back(child->GetComponent<Button>());
    return buttons;
}

// As many as there is room for on this screen.
size_t CustomGameFloorCard::Columns() const {
    const float width = _innerButtonContainer->GetComponent<RectTransform>()->Size().x;
    const float cell = _innerButtonContainer->cell.x, gap = _innerButtonContainer->spacing.x;
    // Each cell but the last has a gap behind it, so one gap is added to the width: 500 with cells
    // of 100 and gaps of 20 gives 520 / 120, thus 4. Never 0, as the navigation divides by it.
    return static_cast<size_t>(std::max(1, FloorToInt((width + gap) / (cell + gap))));
}

// The links name the buttons that exist now, so they have to be made again when a card or a wave
// comes or goes.
void CustomGameFloorCard::SetupButtonNavigation(const CustomGameFloorCard* above, const CustomGameFloorCard* below,
                                                Button& addFloorButton) {
    const Buttons buttons = GridButtons();
    const size_t columns = Columns(), count = buttons.size(), lastRow = (count - 1) / columns;
    // Where a row is too short, its last button stands in: among 6 buttons, index 7 gives 5.
    const auto at = [](const Buttons& row, size_t index) { return row[std::min(index, row.size() - 1)]; };
    const Buttons upper = above ? above->GridButtons() : Buttons(), lower = below ? below->GridButtons() : Buttons();
    for (size_t i = 0; i < count; ++i) {
        const size_t column = i % columns, row = i / columns;
        // From the top row the way up leads into the last row of the card above. With 6 buttons
        // there and 4 columns that row begins at 5 / 4 * 4 = 4, so column 1 leads to 5. The
        // neighbour is taken to have as many columns as this card.
        Button* up = &addFloorButton;
        if (row > 0)
            up = buttons[i - columns];
        else if (above)
            up = at(upper, (upper.size() - 1) / columns * columns + column);
        Button* const down = row < lastRow ? at(buttons, i + columns) : below ? at(lower, column) : nullptr;
        Button* const left = column > 0 ? buttons[i - 1] : _deleteFloorButton.Get();
        Button* const right = column + 1 < columns && i + 1 < count ? buttons[i + 1] : nullptr;
        buttons[i]->SetNavigation(Control::Navigation::Explicit);
        UIExtensions::SetExplicitNavigation(*buttons[i], up, down, left, right);
    }
}

}  // namespace game
