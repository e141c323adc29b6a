// A player's name and health above his hero, in a run of two devices.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"

namespace game {

class Health;
class Unit;

class P2PPlayerLabel : public Component {
    DESIGNED(P2PPlayerLabel, _text, _bars, _fill)
public:
    static P2PPlayerLabel* Create(Unit* unit, int playerIndex);  // none for nobody

    void OnAfterFrame() override;

private:
    void Init(Unit& unit, int playerIndex);
    bool IsInTheWay(Vec3 hero) const;

    static constexpr float HeightAboveTorso = 1.7f;
    static constexpr float Depth = -1.2f;  // before all who fight

    Ref<TextInWorld> _text;
    Ref<SceneObject> _bars;
    Ref<ui::Image> _fill;  // as wide as he is well
    Ref<Unit> _unit;
    Ref<Health> _health;
    float _lift = 0;
};

}  // namespace game
