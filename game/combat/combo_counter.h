// The combo of one player: hits in a row, shown on the screen, and the level that they raise his blows to.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class EffectSoundBank;

class ComboCounter : public Component {
    DESIGNED(ComboCounter, comboLevelColors, _comboBreakSound, _comboLevelUpSounds, comboMultiplier)
public:
    float comboMultiplier = 0.1f;  // levels a hit: 10 hits make one

    void IncreaseComboCount(int amount);
    void ResetComboCount(CharacterMovement& heroMovement);  // a miss
    void SetDoubleDamageFor(int moves) { _doubleDamageUntilMove = _currentCombo + moves; }
    void SetDoubleDamageForTime(float seconds);
    void ResetDamageMultiplier() { _doubleDamageUntilMove = -1; }
    int GetDamageMultiplier() const;
    void SetUpgradedAmmoFor(int moves) { _upgradedMovesLeft += moves; }
    bool HasUpgradedAmmo() const { return _upgradedMovesLeft > 0; }
    void UseUpgradedAmmo() { --_upgradedMovesLeft; }
    void UpdateCombo(int combo);
    int CurrentCombo() const { return _currentCombo; }
    int ComboLevel() const { return _currentComboLevel; }

    void OnStart() override;
    void OnFrame() override;

private:
    void SetLevel(int level);
    void BeginFlash();
    void ShowFlash();
    void ThrowBottle(CharacterMovement& hero);  // the drunken master's farewell

    std::vector<Colour> comboLevelColors;
    Ref<EffectSoundBank> _comboBreakSound;
    std::vector<Ref<EffectSoundBank>> _comboLevelUpSounds;

    Ref<Label> text;
    int _currentCombo = 0;  // as shown; levels follow it
    int _comboCount = 0;    // as hits raise it
    int _currentComboLevel = 0;
    float _flashTime = 0;
    Colour _color;
    Vec2 _textPosition{0, 0};  // at rest
    Vec2Int _screen{0, 0};
    int _doubleDamageUntilMove = -1;
    double _doubleDamageUntilTime = -1;
    int _upgradedMovesLeft = -1;
};

}  // namespace game
