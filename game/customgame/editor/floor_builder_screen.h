// The floors of a player's game, the highest on top: who comes there, how many, which way, and when.
#pragma once

#include "engine/ui/button.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/tower/waves/enemy_type.h"

namespace game {

class CustomGameEnemyCard;
class CustomGameFloorCard;
class EffectSoundBank;

class FloorBuilderScreen : public CustomGameScreen {
    DESIGNED(FloorBuilderScreen, _floorCardPrefab, _floorCardContainer, _addFloorButton, _addFloorButtonClickSound,
             _deleteFloorButtonClickSound, _changeSpawnLocationTypeSound, _increaseWaveSizeSound,
             _decreaseWaveSizeSound, _enemyTypeCardPrefab, _enemySelectMenu, _enemyTypeCardContainer,
             _bossEnemyTypeCardContainer, _enemyTypes)
    OPERATIONS(FloorBuilderScreen, AddFloorCard, CloseEnemySelectMenu, RemoveWave, ChangeSpawnLocation,
               IncreaseWaveSize, DecreaseWaveSize)
public:
    // ---- floors
    void AddFloorCard();  // with a new floor
    void RemoveFloorCard(CustomGameFloorCard& card);
    CustomFloorData& FloorDataOf(const CustomGameFloorCard& card) const;

    // ---- what keys and controllers do to the wave that was selected last; there is a button for each too
    void RemoveWave();           // X
    void ChangeSpawnLocation();  // I: the next one that its people use
    void IncreaseWaveSize();     // P
    void DecreaseWaveSize();     // O

    bool IsSelected(const CustomGameEnemyCard& card) const;  // the wave that they would change

    // ---- who comes
    void ToggleEnemySelectMenu(bool isOn, bool isAddingNewWave);
    void CloseEnemySelectMenu() { ToggleEnemySelectMenu(false, false); }
    void HandleAddNewWaveButtonClicked(CustomGameFloorCard& card);
    void HandleEnemyTypeCardClicked(const CustomGameEnemyCard& typeCard);
    void HandleEnemyWaveCardSelected(CustomGameEnemyCard& card);
    void HandleEnemyWaveCardClicked(CustomGameEnemyCard& card);
    EnemyType* GetEnemyTypeByName(const std::string& name) const;

    void Setup(std::shared_ptr<game::CustomGameData> customGameData) override;
    SceneObject* FindFirstSelectedObject() override;
    void OnEscapePressed() override;
    void OnFrame() override;

private:
    void MakeEnemyTypeCards();
    CustomGameFloorCard& AddCard();  // for the lowest floor that has none
    void NumberAndConnect();
    void FollowSelection();
    void Highlight(CustomGameFloorCard* card);
    CustomWaveData* SelectedWave() const;
    void WaveHasChanged();

    Ref<Template> _floorCardPrefab, _enemyTypeCardPrefab;
    Ref<SceneObject> _floorCardContainer;  // the button that adds one, then the highest floor
    Ref<Button> _addFloorButton;
    Ref<EffectSoundBank> _addFloorButtonClickSound, _deleteFloorButtonClickSound, _changeSpawnLocationTypeSound,
        _increaseWaveSizeSound, _decreaseWaveSizeSound;
    Ref<CustomGameScreen> _enemySelectMenu;
    Ref<SceneObject> _enemyTypeCardContainer, _bossEnemyTypeCardContainer;
    std::vector<Ref<EnemyType>> _enemyTypes;

    std::vector<Ref<CustomGameEnemyCard>> _enemyTypeCards;
    Ref<CustomGameFloorCard> _selectedFloorCard;  // highlighted
    Ref<CustomGameEnemyCard> _selectedEnemyWaveCard;
};

}  // namespace game
