/*
 * Keeps each player's bar, its numbers and the strip of lost health in step with the health that
 * is reported. UpdateHealthBar only stores the share to reach, writes the texts and starts the
 * flash; OnFrame then moves the bars towards that share and ends the flash. FollowLost runs after
 * its bar has moved, since it reads the bar's new scale. OnCreate must come first: it sizes the
 * per-player lists that the other methods index.
 */
#include "game/ui/hud/health_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/time.h"

namespace game {

namespace {
constexpr float Low = 0.4f;
constexpr float FlashTime = 0.15f;
constexpr float Speed = 0.5f;  // of a whole bar a second
constexpr float LostWait = 0.3f;
}  // namespace

void HealthBar::OnCreate() {
    SingletonBehaviour::OnCreate();
    _healthM.assign(_healthBar.size(), 1);
    _lastHealthM = _healthM;
    _lostWait.assign(_healthBar.size(), 0);
    for (const Ref<SceneObject>& bar : _healthBar) {
        const Vec3 scale = bar->LocalScale();
        bar->SetLocalScale({1, scale.y, scale.z});
    }
    for (size_t i = 0; i < _lostHealth.size() && i < _healthBar.size(); ++i)
        if (_lostHealth[i] && _healthBar[i]) _lostHealth[i]->SetSiblingIndex(_healthBar[i]->SiblingIndex());
    // The last fill lends its look to all: Dress gives this one material and colour back to each
    // bar.
    if (!_healthBarFill.empty()) {
        _healthMaterial = _healthBarFill.back()->GetMaterial();
        _fillColor = _healthBarFill.back()->GetColour();
    }
    if (!_healthBarBackground.empty()) _backgroundColor = _healthBarBackground.back()->GetColour();
}

void HealthBar::UpdateHealthBar(float currentHealth, float maxHealth, int playerInt) {
    const auto player = static_cast<size_t>(playerInt);
    if (playerInt < 0 || player >= _healthM.size()) {
        Log::Warning("There is no health bar for player " + std::to_string(playerInt));
        return;
    }
    _lastHealthM[player] = _healthM[player];
    // With a maximum of 0 or less the share stays as it was, which also avoids dividing by zero.
    if (maxHealth > 0) _healthM[player] = std::clamp(currentHealth / maxHealth, 0.0f, 1.0f);
    // A further loss starts the wait again, so hits in quick succession fall away as one piece.
    if (_healthM[player] < _lastHealthM[player]) _lostWait[player] = LostWait;
    if (player < _healthText.size())
        _healthText[player]->SetText(std::to_string(std::max(0, static_cast<int>(std::floor(currentHealth)))));
    if (player < _maxHealthText.size())
        _maxHealthText[player]->SetText(std::to_string(static_cast<int>(std::floor(maxHealth))));

    if (player >= _healthBarFill.size() || player >= _healthBarBackground.size()) return;
    // Only a loss that ends below 0.4 flashes: 0.5 to 0.3 does, healing from 0.2 to 0.3 does not.
    if (_healthM[player] < Low && _healthM[player] < _lastHealthM[player]) {
        _flashTime = FlashTime;
        _healthBarFill[player]->SetMaterial(_healthGlowMaterial);
        _healthBarFill[player]->SetColour({1, 1, 1, 1});
        _healthBarBackground[player]->SetColour({0.6f, 0.6f, 0.6f, 1});
    } else if (_healthM[player] >= Low) {
        // The colours return at once, but a glowing material stays until OnFrame has run the flash
        // out.
        _healthBarFill[player]->SetColour(_fillColor);
        _healthBarBackground[player]->SetColour(_backgroundColor);
    }
}

// Real time: the bars move while the game is slowed or paused.
void HealthBar::OnFrame() {
    const float time = Time::UnscaledDelta();
    for (size_t i = 0; i < _healthBar.size(); ++i) {
        const Vec3 scale = _healthBar[i]->LocalScale();
        // At most half a bar a second either way: in a frame of 0.02 s the scale changes by up to
        // 0.01.
        const float step = std::clamp(_healthM[i] - scale.x, -Speed * time, Speed * time);
        // The last, shorter step sets the share itself instead of adding, so rounding can't leave
        // a remainder that moves the bar for ever.
        if (step != 0)
            _healthBar[i]->SetLocalScale(
                {std::abs(step) < Speed * time ? _healthM[i] : scale.x + step, scale.y, scale.z});
        if (i < _lostHealth.size() && _lostHealth[i]) FollowLost(i, time);
    }
    // One timer serves all bars, so a new flash of one player also prolongs another's.
    if (_flashTime <= 0) return;
    _flashTime -= time;
    if (_flashTime <= 0) Dress(_healthMaterial, _fillColor, _backgroundColor);
}

// Waits, then shrinks after the bar. A bar that has grown past it takes it along.
void HealthBar::FollowLost(size_t player, float time) {
    _lostWait[player] -= time;
    const Vec3 scale = _lostHealth[player]->LocalScale();
    const float bar = _healthBar[player]->LocalScale().x;
    const float left = _lostWait[player] > 0 ? scale.x : scale.x - Speed * time;
    // The bar is the lower limit: with the bar at 0.4 and the strip at 0.405, a step of 0.01 ends
    // at 0.4, not 0.395.
    if (const float next = std::max(bar, left); next != scale.x)
        _lostHealth[player]->SetLocalScale({next, scale.y, scale.z});
}

void HealthBar::Dress(const Ref<Material>& material, Colour fill, Colour background) {
    for (const Ref<ui::Image>& image : _healthBarFill) {
        image->SetMaterial(material);
        image->SetColour(fill);
    }
    for (const Ref<ui::Image>& image : _healthBarBackground) image->SetColour(background);
}

}  // namespace game
