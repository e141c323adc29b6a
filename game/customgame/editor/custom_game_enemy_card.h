// Who comes: a kind of enemy to pick, or a wave of them on a floor.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/tower/waves/enemy_type.h"

namespace game {

class CustomGameFloorCard;
class EffectSoundBank;
class FloorBuilderScreen;

class CustomGameEnemyCard : public Component, public ISelectHandler {
    DESIGNED(CustomGameEnemyCard, _icon, _cardNameText, _enemyCountText, _spawnLocationIconContainer,
             _spawnLocationIcon, _border, _clickSound, spawnLocationIcons)
    OPERATIONS(CustomGameEnemyCard, Choose)
public:
    std::vector<SpawnLocationTypeSpritePair> spawnLocationIcons;

    game::EnemyType* EnemyType() const { return _enemyType.Get(); }  // none for a name that means nobody
    bool IsWaveCard() const { return static_cast<bool>(_floorCard); }
    CustomWaveData& WaveData() const;  // of a wave card: the wave at the card's place
    game::Button& Button() const { return *GetComponent<game::Button>(); }

    void Setup(game::EnemyType& enemyType, FloorBuilderScreen& builder);
    void Setup(CustomGameFloorCard& floorCard);  // once it stands in its place
    void Refresh();                              // its wave has changed
    void Choose();                               // its button
    void OnSelect() override;
    void OnFrame() override;

private:
    Ref<ui::Image> _icon, _spawnLocationIcon;
    Ref<Label> _cardNameText, _enemyCountText;
    Ref<SceneObject> _spawnLocationIconContainer;
    Ref<SceneObject> _border;  // while the buttons below the floors would change this wave
    Ref<EffectSoundBank> _clickSound;

    Ref<game::EnemyType> _enemyType;
    Ref<FloorBuilderScreen> _builder;
    Ref<CustomGameFloorCard> _floorCard;
};

}  // namespace game
