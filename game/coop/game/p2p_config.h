// What designers set for a run of two devices, and the mark on enemies that are made for one.
#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/text/font.h"
#include "engine/ui/control.h"
#include "game/names.h"
#include "game/tower/floors/floor_info.h"

namespace game {

class EffectSoundBank;

class P2PConfig : public Asset {
    DESIGNED(P2PConfig, floorInfos, enemyPrefabs, fallbackEnemyHpMultiplier, player1Color, player2Color, panelSprite,
             primaryButtonSprite, secondaryButtonSprite, font, swishSound, blowSound, hardBlowSound)
public:
    static constexpr const char* ResourceName = "P2PConfig";

    std::vector<Ref<FloorInfo>> floorInfos;  // in place of the tower's own, when there are any
    Templates enemyPrefabs;                  // an enemy's place is his number between the devices
    float fallbackEnemyHpMultiplier = 2;     // of enemies who are not made for two
    Colour player1Color{0.2f, 0.55f, 1, 1}, player2Color{0.65f, 0.3f, 1, 1};
    Ref<Picture> panelSprite;
    StatePictures primaryButtonSprite, secondaryButtonSprite;
    Ref<Font> font;  // of headings and buttons
    // Of a partner: what he strikes with is known on his device only.
    Ref<EffectSoundBank> swishSound, blowSound, hardBlowSound;

    static P2PConfig* Find();                                     // or none
    int IndexOfEnemyPrefab(const Template* prefab) const;         // -1: not there
    int IndexOfEnemyInstance(const SceneObject* instance) const;  // -1: not there
    Template* FindEnemyByBaseName(const std::string& baseName) const;
};

class P2PEnemyMarker : public Component {
    DESIGNED(P2PEnemyMarker, note)
public:
    std::string note =
        "Ban enemy cho che do P2P. Sua chi so (Health.maxHealth...) o day, khong anh huong che do chinh.";
};

}  // namespace game
