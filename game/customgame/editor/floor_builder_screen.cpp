/*
 * Builds the tower of floor cards and changes the record of floors and waves as the player works
 * on it. Each change goes to the record first, is saved, and then reaches the cards;
 * NumberAndConnect follows when a card or wave has come or gone. Cards find their data by place,
 * so the order in the container must mirror the order of the record, from the top down. Two
 * references tell where the player is: the highlighted floor and the wave last selected, and an
 * empty wave reference makes the enemy menu add a new one.
 */
#include "game/customgame/editor/floor_builder_screen.h"

#include "engine/core/log.h"
#include "engine/input/input.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/customgame/editor/custom_game_enemy_card.h"
#include "game/customgame/editor/custom_game_floor_card.h"
#include "game/foundation/extensions/enum_utils.h"
#include "game/ui/widgets/ui_extensions.h"

namespace game {

void FloorBuilderScreen::Setup(std::shared_ptr<game::CustomGameData> customGameData) {
    // The base class stores the record, which the steps below read through CustomGameData.
    CustomGameScreen::Setup(std::move(customGameData));
    MakeEnemyTypeCards();
    // All are there before the first asks for its floor, which goes by how many there are.
    std::vector<CustomGameFloorCard*> cards;
    for (size_t i = 0; i < CustomGameData()->floors.size(); ++i) cards.push_back(&AddCard());
    for (CustomGameFloorCard* const card : cards) card->Setup(*this);
    // Comes after the cards' Setup, since the navigation links the buttons of waves made there.
    NumberAndConnect();
}

void FloorBuilderScreen::MakeEnemyTypeCards() {
    for (const Ref<EnemyType>& type : _enemyTypes) {
        // Bosses are shown in a group of their own, but _enemyTypeCards holds both kinds in the
        // order of _enemyTypes.
        const Ref<SceneObject>& group = type->isBoss ? _bossEnemyTypeCardContainer : _enemyTypeCardContainer;
        SceneObject& copy = _enemyTypeCardPrefab->Copy(group.Get());
        _enemyTypeCards.emplace_back(copy.GetComponent<CustomGameEnemyCard>());
        _enemyTypeCards.back()->Setup(*type, *this);
    }
}

// Waves keep their enemy as a name, and this leads back to the type. A name that isn't in the list
// gives null.
EnemyType* FloorBuilderScreen::GetEnemyTypeByName(const std::string& name) const {
    const auto found = std::find_if(_enemyTypes.begin(), _enemyTypes.end(),
                                    [&](const Ref<EnemyType>& type) { return type->Name() == name; });
    return found == _enemyTypes.end() ? nullptr : found->Get();
}

SceneObject* FloorBuilderScreen::FindFirstSelectedObject() {
    // The lowest card is the first floor, where building starts. Without floors the last child is
    // no floor card, and the button for adding one is taken.
    const SceneObject& lowest = _floorCardContainer->Child(_floorCardContainer->ChildCount() - 1);
    if (CustomGameFloorCard* const card = lowest.GetComponent<CustomGameFloorCard>())
        return &card->GetFirstObjectToSelect();
    return &_addFloorButton->Owner();
}

// ---- floors

CustomFloorData& FloorBuilderScreen::FloorDataOf(const CustomGameFloorCard& card) const {
    // The record runs from the bottom up, the cards from the top down, with one more child above
    // them. Three floors make 4 children: the card at place 1 gets floor 4 - 1 - 1 = 2, the one at
    // place 3 gets floor 0. The at() throws when cards and record are out of step.
    return CustomGameData()->floors.at(_floorCardContainer->ChildCount() - 1 - card.Owner().SiblingIndex());
}

CustomGameFloorCard& FloorBuilderScreen::AddCard() {
    SceneObject& card = _floorCardPrefab->Copy(_floorCardContainer.Get());
    // Each new card goes on top of the others, below the child at place 0. Cards added for floors
    // 0, 1 and 2 therefore end at places 3, 2 and 1.
    card.SetSiblingIndex(1);
    return *card.GetComponent<CustomGameFloorCard>();
}

void FloorBuilderScreen::AddFloorCard() {
    // The record grows before the card is made: the card's Setup asks for its floor, and the top
    // place answers to the last entry.
    CustomGameData()->floors.emplace_back();
    Save();
    CustomGameFloorCard& card = AddCard();
    card.Setup(*this);
    NumberAndConnect();
    EventSystem::Select(&card.GetFirstObjectToSelect());
    EffectSoundBankExtenstions::Play(_addFloorButtonClickSound);
}

void FloorBuilderScreen::RemoveFloorCard(CustomGameFloorCard& card) {
    std::vector<CustomFloorData>& floors = CustomGameData()->floors;
    // The place in the record is the distance from its first element. It is worked out while the
    // card still stands in the container; between here and Destroy the two differ by one, so
    // FloorDataOf can't be used there.
    floors.erase(floors.begin() + (&FloorDataOf(card) - floors.data()));
    Save();
    // Looked up before the card goes. A card stands at place 1 or lower down, so there is a child
    // above it, either a floor or the one at place 0.
    const SceneObject& above = _floorCardContainer->Child(card.Owner().SiblingIndex() - 1);
    Destroy(&card.Owner());
    NumberAndConnect();
    const CustomGameFloorCard* const higher = above.GetComponent<CustomGameFloorCard>();
    EventSystem::Select(higher ? &higher->GetFirstObjectToSelect() : &_addFloorButton->Owner());
    EffectSoundBankExtenstions::Play(_deleteFloorButtonClickSound);
}

// To be called after each change in the number of floors or waves: numbers shift, and the old
// links may lead to buttons that are gone.
void FloorBuilderScreen::NumberAndConnect() {
    std::vector<CustomGameFloorCard*> cards;  // from the top
    for (SceneObject* const child : _floorCardContainer->Children())
        if (CustomGameFloorCard* const card = child->GetComponent<CustomGameFloorCard>()) cards.push_back(card);
    for (size_t i = 0; i < cards.size(); ++i) {
        // Of three cards the top one gets 3 and the lowest 1.
        cards[i]->SetFloorNumber(static_cast<int>(cards.size() - i));
        cards[i]->SetupButtonNavigation(i > 0 ? cards[i - 1] : nullptr, i + 1 < cards.size() ? cards[i + 1] : nullptr,
                                        *_addFloorButton);
    }
    Button* const first = cards.empty() ? nullptr : cards.front()->GetFirstObjectToSelect().GetComponent<Button>();
    // The way down from the button leads to the top floor. With no floor there is nothing to name,
    // so the engine finds the way itself.
    _addFloorButton->SetNavigation(first ? Control::Navigation::Explicit : Control::Navigation::Automatic);
    if (first) UIExtensions::SetExplicitNavigation(*_addFloorButton, nullptr, first, nullptr, nullptr);
}

// ---- the floor and the wave that the player is at

void FloorBuilderScreen::Highlight(CustomGameFloorCard* card) {
    // Without this, the per-frame call from FollowSelection would start the tween and the
    // scrolling anew each time.
    if (_selectedFloorCard.Get() == card) return;
    if (_selectedFloorCard) _selectedFloorCard->SetIsHighlighted(false);
    _selectedFloorCard = card;
    if (card) card->SetIsHighlighted(true);
}

void FloorBuilderScreen::FollowSelection() {
    const SceneObject* const selected = EventSystem::Selected();
    if (!selected) return;
    if (selected == &_addFloorButton->Owner()) return Highlight(nullptr);
    // A selection outside the floors leaves the highlight where it was.
    if (CustomGameFloorCard* const card = selected->GetComponentInParents<CustomGameFloorCard>()) Highlight(card);
}

void FloorBuilderScreen::OnFrame() {
    // Runs first, since it may put back a lost selection that FollowSelection then reads.
    CustomGameScreen::OnFrame();
    if (!IsInteractable()) return;
    FollowSelection();
    // The wave selected last is still remembered when the player moves on to the plus button, and
    // pressing remove there mustn't delete it.
    const bool isAtPlus =
        _selectedFloorCard && EventSystem::Selected() == &_selectedFloorCard->AddNewWaveButton().Owner();
    if (IsRemovePressed() && !isAtPlus) RemoveWave();
    if (Input::WasPressed(Key::I) || Input::WasPressed(ControllerButton::Action4)) ChangeSpawnLocation();
    if (Input::WasPressed(Key::P) || Input::WasPressed(ControllerButton::RightTrigger)) IncreaseWaveSize();
    if (Input::WasPressed(Key::O) || Input::WasPressed(ControllerButton::LeftTrigger)) DecreaseWaveSize();
}

// Not one that he left behind on another floor.
bool FloorBuilderScreen::IsSelected(const CustomGameEnemyCard& card) const {
    return _selectedEnemyWaveCard == &card && _selectedFloorCard && card.Owner().IsBelow(_selectedFloorCard->Owner());
}

// Null when no wave is selected on the highlighted floor; the methods for the keys then do
// nothing. The pointer goes into the floor's vector and is good until waves are added or removed.
CustomWaveData* FloorBuilderScreen::SelectedWave() const {
    return _selectedEnemyWaveCard && IsSelected(*_selectedEnemyWaveCard) ? &_selectedEnemyWaveCard->WaveData()
                                                                         : nullptr;
}

// Needs a selected wave card; callers have made sure of one before they change anything.
void FloorBuilderScreen::WaveHasChanged() {
    Save();
    _selectedEnemyWaveCard->Refresh();
}

void FloorBuilderScreen::RemoveWave() {
    const CustomWaveData* const wave = SelectedWave();
    if (!wave) return;
    CustomGameFloorCard& card = *_selectedEnemyWaveCard->GetComponentInParents<CustomGameFloorCard>();
    std::vector<CustomWaveData>& waves = card.FloorData().waves;
    // The distance from the first wave is its index. After the erase the pointer no longer stands
    // for this wave.
    waves.erase(waves.begin() + (wave - waves.data()));
    Save();
    CustomGameEnemyCard& gone = *_selectedEnemyWaveCard;
    // Cleared before the card is removed, because the removal selects a neighbour. If that one
    // reports itself as selected, clearing afterwards would wipe it out.
    _selectedEnemyWaveCard = nullptr;
    card.RemoveEnemyWaveCard(gone);
    NumberAndConnect();
}

void FloorBuilderScreen::ChangeSpawnLocation() {
    CustomWaveData* const wave = SelectedWave();
    if (!wave) return;
    EffectSoundBankExtenstions::Play(_changeSpawnLocationTypeSound);
    const EnemyType* const type = _selectedEnemyWaveCard->EnemyType();
    // An unknown type has no list of places to go by, and a wait brings nobody who would need one.
    if (!type || type == &EnemyType::Wait()) return;
    const std::vector<SpawnLocationType>& allowed = type->allowedSpawnLocationTypes;
    // With an empty list the loop below would never find an allowed value and never end.
    if (allowed.empty()) return Log::Error("No spawn location types set for enemy type");
    // Steps on at least once and skips what isn't allowed: if only the second and the fourth value
    // are, the second leads to the fourth and that one back to the second. A single allowed value
    // comes round to itself.
    do wave->spawnLocationType = EnumUtils::GetNextValueWrapped(wave->spawnLocationType);
    while (std::find(allowed.begin(), allowed.end(), wave->spawnLocationType) == allowed.end());
    WaveHasChanged();
}

void FloorBuilderScreen::IncreaseWaveSize() {
    CustomWaveData* const wave = SelectedWave();
    if (!wave) return;
    EffectSoundBankExtenstions::Play(_increaseWaveSizeSound);
    ++wave->enemyCount;
    WaveHasChanged();
}

void FloorBuilderScreen::DecreaseWaveSize() {
    CustomWaveData* const wave = SelectedWave();
    if (!wave) return;
    EffectSoundBankExtenstions::Play(_decreaseWaveSizeSound);
    // A wave keeps at least one enemy. The sound has been played by then, but nothing is saved.
    if (wave->enemyCount <= 1) return;
    --wave->enemyCount;
    WaveHasChanged();
}

// ---- who comes

void FloorBuilderScreen::HandleAddNewWaveButtonClicked(CustomGameFloorCard& card) {
    Highlight(&card);  // a touch has selected nothing
    ToggleEnemySelectMenu(true, /*isAddingNewWave*/ true);
}

// Remembered even after the selection has moved on, which is why IsSelected also compares the
// floor.
void FloorBuilderScreen::HandleEnemyWaveCardSelected(CustomGameEnemyCard& card) {
    _selectedEnemyWaveCard = card;
}

void FloorBuilderScreen::HandleEnemyWaveCardClicked(CustomGameEnemyCard& card) {
    // Set here as well, so that the menu opens for this wave even when the click didn't select it
    // first.
    _selectedEnemyWaveCard = card;
    ToggleEnemySelectMenu(true, /*isAddingNewWave*/ false);
}

// Opens the list of enemies for a new wave or for the selected one, or closes it. On opening, the
// builder gives up the input before the menu takes it; on closing it is the other way round.
void FloorBuilderScreen::ToggleEnemySelectMenu(bool isOn, bool isAddingNewWave) {
    SceneObject& menu = _enemySelectMenu->Owner();
    if (menu.IsActive() == isOn) return;
    if (!isOn) {
        _enemySelectMenu->DisableInteraction();
        menu.SetActive(false);
        // Selects what was last recorded here; the lines below then choose better: the wave that
        // was changed, else the last wave of the floor, else its plus button. After a wave was
        // added, the last one is the new card.
        EnableInteraction();
        const CustomGameEnemyCard* const last = _selectedFloorCard ? _selectedFloorCard->LastEnemyWaveCard() : nullptr;
        if (_selectedEnemyWaveCard)
            EventSystem::Select(&_selectedEnemyWaveCard->Owner());
        else if (_selectedFloorCard)
            EventSystem::Select(last ? &last->Owner() : &_selectedFloorCard->AddNewWaveButton().Owner());
        return;
    }
    DisableInteraction();
    menu.SetActive(true);
    _enemySelectMenu->EnableInteraction();
    if (isAddingNewWave) {
        // The empty reference is what later tells HandleEnemyTypeCardClicked to add a wave instead
        // of changing one.
        _selectedEnemyWaveCard = nullptr;
        return _enemyTypeCards.front()->Button().Select();
    }
    // Starts at the type that the wave has now.
    for (const Ref<CustomGameEnemyCard>& card : _enemyTypeCards)
        if (card->EnemyType() == _selectedEnemyWaveCard->EnemyType()) card->Button().Select();
}

void FloorBuilderScreen::HandleEnemyTypeCardClicked(const CustomGameEnemyCard& typeCard) {
    const EnemyType& type = *typeCard.EnemyType();
    if (_selectedEnemyWaveCard) {
        _selectedEnemyWaveCard->WaveData().enemyType = type.Name();
        WaveHasChanged();
    } else if (_selectedFloorCard) {
        const std::vector<SpawnLocationType>& allowed = type.allowedSpawnLocationTypes;
        // A new wave starts with one enemy at the first place its type allows. The data goes in
        // before the card, which is made for the last wave.
        _selectedFloorCard->FloorData().waves.push_back(
            {type.Name(), 1, allowed.empty() ? SpawnLocationType::Random : allowed.front()});
        Save();
        _selectedFloorCard->AddEnemyWaveCard();
        // The plus button has moved on by one place, which may even begin a new row, so the links
        // are made anew.
        NumberAndConnect();
    }
    CloseEnemySelectMenu();
}

void FloorBuilderScreen::OnEscapePressed() {
    // With the menu open, Escape only takes back the choice of an enemy; the pause menu needs
    // another press.
    if (_enemySelectMenu->Owner().IsActive()) return CloseEnemySelectMenu();
    CustomGameScreen::OnEscapePressed();
}

}  // namespace game
