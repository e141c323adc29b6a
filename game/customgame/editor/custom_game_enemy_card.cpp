/*
 * Fills one class of card for two uses: a kind of enemy on offer, or a wave on a floor. Which it
 * is follows from _floorCard, which only the Setup for waves fills in; clicks then go to the
 * builder directly or by way of the floor card.
 */
#include "game/customgame/editor/custom_game_enemy_card.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/customgame/editor/custom_game_floor_card.h"
#include "game/customgame/editor/floor_builder_screen.h"

namespace game {

void CustomGameEnemyCard::Setup(game::EnemyType& enemyType, FloorBuilderScreen& builder) {
    _builder = builder;
    _enemyType = enemyType;
    _cardNameText->SetText(enemyType.enemyName);
    _icon->SetPicture(enemyType.portraitIcon);
    if (enemyType.buttonClickSound) _clickSound = enemyType.buttonClickSound;
    if (_enemyCountText) _enemyCountText->SetText("");
    if (_spawnLocationIconContainer) _spawnLocationIconContainer->SetActive(false);
}

void CustomGameEnemyCard::Setup(CustomGameFloorCard& floorCard) {
    _floorCard = floorCard;
    Refresh();
}

CustomWaveData& CustomGameEnemyCard::WaveData() const {
    // Cards must stand in the order of the waves, as the place among siblings is the index; at()
    // throws when there is no such wave.
    return _floorCard->FloorData().waves.at(Owner().SiblingIndex());
}

void CustomGameEnemyCard::Refresh() {
    const CustomWaveData& wave = WaveData();
    FloorBuilderScreen& builder = _floorCard->Builder();
    game::EnemyType* const type = builder.GetEnemyTypeByName(wave.enemyType);
    _enemyType = type;
    _enemyCountText->SetText("x" + std::to_string(wave.enemyCount));
    _spawnLocationIconContainer->SetActive(type && type != &game::EnemyType::Wait());
    if (!type) {  // a file that was written by hand: he can be replaced by somebody whom there is
        _cardNameText->SetText(wave.enemyType);
        return;
    }
    Setup(*type, builder);
    // Setup has just put in the portrait, emptied the count and hidden the location, so all three
    // are set again after it.
    _icon->SetPicture(type->fullBodyIcon);
    _enemyCountText->SetText("x" + std::to_string(wave.enemyCount));
    _spawnLocationIconContainer->SetActive(type != &game::EnemyType::Wait());
    for (const SpawnLocationTypeSpritePair& pair : spawnLocationIcons)
        if (pair.spawnLocationType == wave.spawnLocationType) _spawnLocationIcon->SetPicture(pair.sprite);
}

void CustomGameEnemyCard::Choose() {
    EffectSoundBankExtenstions::Play(_clickSound, Owner().Position());
    if (IsWaveCard())
        _floorCard->Builder().HandleEnemyWaveCardClicked(*this);
    else
        _builder->HandleEnemyTypeCardClicked(*this);
}

void CustomGameEnemyCard::OnSelect() {
    if (IsWaveCard()) _floorCard->Builder().HandleEnemyWaveCardSelected(*this);
}

void CustomGameEnemyCard::OnFrame() {
    // A card with a _border must be a wave card, since _floorCard is used here without a check.
    if (_border) _border->SetActive(_floorCard->Builder().IsSelected(*this));
}

}  // namespace game
