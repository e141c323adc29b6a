// The players' health in the heads-up display: bars with numbers, which flash when little is left.
#pragma once

#include <vector>

#include "engine/render/material.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

// Everything is by player number.
class HealthBar : public SingletonBehaviour<HealthBar> {
    DESIGNED(HealthBar, _healthBar, _healthBarFill, _healthBarBackground, _healthText, _maxHealthText,
             _healthGlowMaterial, _lostHealth)
public:
    void UpdateHealthBar(float currentHealth, float maxHealth, int playerInt);

    void OnCreate() override;
    void OnFrame() override;

private:
    void FollowLost(size_t player, float time);
    void Dress(const Ref<Material>& material, Colour fill, Colour background);

    std::vector<Ref<SceneObject>> _healthBar;  // their x scale is the share that is shown
    std::vector<Ref<ui::Image>> _healthBarFill, _healthBarBackground;
    std::vector<Ref<Label>> _healthText, _maxHealthText;
    Ref<Material> _healthGlowMaterial;
    std::vector<Ref<SceneObject>> _lostHealth;  // below the bars: what the last hits took, for a moment; may be missing

    Ref<Material> _healthMaterial;  // the usual look, as the scene has it
    Colour _fillColor, _backgroundColor;
    std::vector<float> _healthM, _lastHealthM;  // where the bars go
    float _flashTime = 0;                       // of all bars
    std::vector<float> _lostWait;               // before what was lost goes
};

}  // namespace game
