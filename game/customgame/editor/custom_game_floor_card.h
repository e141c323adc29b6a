// One floor of a player's game, as he builds it: its waves in a grid, and behind them a button for one more.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "game/names.h"
#include "game/save/custom_game_data.h"

namespace game {

class CustomGameEnemyCard;
class FloorBuilderScreen;

class CustomGameFloorCard : public Component {
    DESIGNED(CustomGameFloorCard, _enemyWaveCardPrefab, _innerButtonContainer, _addNewWaveButton, _deleteFloorButton,
             _floorNumberText, _border)
    OPERATIONS(CustomGameFloorCard, HandleAddNewWaveButtonClicked, HandleDeleteFloorButtonClicked)
public:
    using Buttons = std::vector<Button*>;

    FloorBuilderScreen& Builder() const { return *_builder; }
    CustomFloorData& FloorData() const;  // the floor at the card's place
    Button& AddNewWaveButton() const { return *_addNewWaveButton; }
    Button& DeleteFloorButton() const { return *_deleteFloorButton; }
    CustomGameEnemyCard* LastEnemyWaveCard() const;  // none on a floor without waves
    SceneObject& GetFirstObjectToSelect() const;

    void Setup(FloorBuilderScreen& builder);  // once it stands in its place
    void SetFloorNumber(int number);
    CustomGameEnemyCard& AddEnemyWaveCard();  // for the last wave
    void RemoveEnemyWaveCard(CustomGameEnemyCard& card);
    void SetIsHighlighted(bool isOn);
    void SetupButtonNavigation(const CustomGameFloorCard* above, const CustomGameFloorCard* below,
                               Button& addFloorButton);

    void HandleAddNewWaveButtonClicked();
    void HandleDeleteFloorButtonClicked();

private:
    Buttons GridButtons() const;
    size_t Columns() const;

    Ref<Template> _enemyWaveCardPrefab;
    Ref<Layout> _innerButtonContainer;
    Ref<Button> _addNewWaveButton, _deleteFloorButton;
    Ref<Label> _floorNumberText;
    Ref<SceneObject> _border;  // while it is highlighted
    Ref<FloorBuilderScreen> _builder;
};

}  // namespace game
