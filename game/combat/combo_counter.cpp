/*
 * Keeps a combo count and shows it on a label that flashes and shakes as the count grows.
 * IncreaseComboCount and ResetComboCount change _comboCount; OnFrame compares it with
 * _currentCombo, the number last shown, and on a difference updates the text, the level and the
 * flash. Losing a long enough combo can also bring a sound, a thrown bottle and panic among the
 * enemies.
 */
#include "game/combat/combo_counter.h"

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/window/screen.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/progression/passive_manager.h"
#include "game/progression/run_events.h"

namespace game {

void ComboCounter::OnStart() {
    text = GetComponent<Label>();
    if (!comboLevelColors.empty()) _color = comboLevelColors[0];
    if (text) text->SetColour(_color);
    _currentCombo = 1;  // so that the first frame shows the count
}

// The resting place is asked for each time: a window that changes its size, or is turned, moves it.
void ComboCounter::BeginFlash() {
    // During a flash the label may be off its place, so reading it then would keep a shaken
    // position.
    if (text && _flashTime <= 0) _textPosition = text->GetRect().AnchoredPosition();
    _flashTime = 0.2f;
}

void ComboCounter::IncreaseComboCount(int amount) {
    _comboCount += amount;
    RunEvents::ComboGrown.Raise(_comboCount);
}

void ComboCounter::SetDoubleDamageForTime(float seconds) {
    _doubleDamageUntilTime = Time::Now() + seconds;
}

int ComboCounter::GetDamageMultiplier() const {
    // Both reasons together still give 2. The count compared is the one last shown: with
    // _doubleDamageUntilMove at 12, a shown 12 is doubled, and 13 only if the time still runs.
    return _doubleDamageUntilMove >= _currentCombo || Time::Now() < _doubleDamageUntilTime ? 2 : 1;
}

void ComboCounter::UpdateCombo(int combo) {
    if (text) text->SetText(std::to_string(combo));
}

void ComboCounter::OnFrame() {
    if (_currentCombo != _comboCount) {
        if (_comboCount > _currentCombo)
            BeginFlash();
        else
            ResetDamageMultiplier();
        _currentCombo = _comboCount;
        UpdateCombo(_currentCombo);
        // With a comboMultiplier of 0.1 a combo of 25 gives level 2, and one of 60 is held at 4.
        SetLevel(Clamp(FloorToInt(comboMultiplier * static_cast<float>(_currentCombo)), 0, 4));
    }
    // Who turns his phone sees it rest at once, or its old place would be taken for the one on the turned screen.
    if (std::exchange(_screen, Screen::Size()) != Screen::Size()) _flashTime = std::min(_flashTime, Time::Delta());
    if (_flashTime > 0) ShowFlash();
}

void ComboCounter::SetLevel(int level) {
    if (level == _currentComboLevel) return;
    _currentComboLevel = level;
    const size_t index = static_cast<size_t>(level);
    if (index < comboLevelColors.size()) _color = comboLevelColors[index];
    BeginFlash();
    // Level 0 has no sound, so level 1 plays entry 0.
    if (level > 0 && index <= _comboLevelUpSounds.size())
        EffectSoundBankExtenstions::Play(_comboLevelUpSounds[index - 1]);
}

void ComboCounter::ShowFlash() {
    _flashTime = std::max(0.0f, _flashTime - Time::Delta());
    const float light = 2 * _flashTime;
    if (!text) return;
    text->SetColour(_color + Colour{light, light, light, light});
    if (_currentComboLevel == 0)
        return text->GetRect().SetAnchoredPosition(_textPosition);  // it may end while it shakes
    const float wild = 1 + 0.5f * static_cast<float>(_currentComboLevel);
    // Wrapped while still a double, since a large time would be too coarse for the sines as a
    // float.
    const float t = static_cast<float>(std::fmod(Time::Now(), 1000.0));
    // At level 2 wild is 2; with 0.2 seconds left, light is 0.4 and the reach 6.4, shrinking to 0
    // with the flash.
    const float reach = Clamp01(light) * 8 * wild;
    text->GetRect().SetAnchoredPosition(_textPosition + Vec2(std::sin(22 * wild * t), std::sin(24 * wild * t)) * reach);
}

void ComboCounter::ResetComboCount(CharacterMovement& heroMovement) {
    if (_comboCount > 4) {
        // Losing 5 to 9 can only bring the bottle; from 10 on the sound and the colour flash are
        // added.
        if (_comboCount >= 10) {
            if (const Camera* const camera = Camera::Main())
                EffectSoundBankExtenstions::Play(_comboBreakSound,
                                                 camera->Owner().Position() + camera->Owner().ForwardAxis() * 5.0f);
            if (heroMovement.CharacterColors()) heroMovement.CharacterColors()->Flash();
        }
        const PassiveManager* const passives = PassiveManager::Find();
        if (passives && passives->HasDrunkenMaster(heroMovement.PlayerNumber())) ThrowBottle(heroMovement);
    }
    _comboCount = 0;
    ResetDamageMultiplier();
}

void ComboCounter::ThrowBottle(CharacterMovement& hero) {
    const Vec3 centre = hero.Torso()->WorldCentreOfMass();
    EffectsController* const effects = EffectsController::Find();
    if (effects && hero.RightHandEnd()) {
        effects->CreateWhiteRing(centre);
        Vec3 hand = hero.RightHandEnd()->Position() + Up * 0.2f;
        hand.z = -0.3f;
        const Vec3 v = hero.Torso()->Velocity();
        // Thrown backwards and up: a hero standing still and facing 1 gives -4 along Right and 8
        // along Up. His vertical speed goes in at only 0.3 * 1.2 = 0.36.
        effects->CreateEmptyBottle(hand, Vec3(v.x, v.y * 0.3f, v.z) * 1.2f -
                                             Right * (4.0f * static_cast<float>(hero.FacingDirection())) + Up * 8.0f);
    }
    // The push and the panic don't depend on the bottle: they come even when he has no right hand
    // to throw it.
    EffectsController::ApplyExplosionForce(centre, 4.2f, 4, hero.Unit().Get(), FactionType::Hero, hero.Floor());
    const UnitManager* const units = UnitManager::Find();
    if (!units) return;
    for (Unit* const enemy : units->GetAllEnemiesOnFloor(hero.Unit().Get(), /*includeDead*/ false))
        if (enemy->Movement()) enemy->Movement()->StartPanicking(/*forced*/ false, 0.4f);
}

}  // namespace game
