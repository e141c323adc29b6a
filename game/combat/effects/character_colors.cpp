/*
 * Dresses a fighter in the materials of his faction and makes them flash, glow, darken or blink.
 * OnCreate chooses the colour and an enemy's materials; OnStart copies the set of his faction into
 * _looks, which dressing and glowing read from then on. Hero materials set later therefore show
 * only after AssignColors has run again and the meshes are dressed anew. Flash, GrowBrighter, Fade
 * and StartInvulnerableBlink set the state that OnFrame carries on. Glow and darkening are
 * emission overrides, while the blink writes to the materials and has to put back what it found.
 */
#include "game/combat/effects/character_colors.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/render/sprite_renderer.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/combo_manager.h"
#include "game/save/data_manager.h"

namespace game {

static const Colour flashLight{1.3f, 1.3f, 1.3f, 1.3f};
static const Colour comboLight{0.48f, 0.96f, 2.4f, 2.4f};
static const Colour deadLight{0.16f, 0.165f, 0.185f, 1};

void CharacterColors::OnCreate() {
    _unit = GetComponent<Unit>();
    if (_unit)
        _color = _unit->Faction() == FactionType::Enemy     ? _enemyColor
                 : _unit->Faction() == FactionType::Neutral ? _neutralColor
                                                            : _heroColor;
    for (SpriteRenderer* const sprite : GetComponentsInChildren<SpriteRenderer>(true))
        if (sprite->Owner().Tag() != "Ignore") sprite->colour = _color;
    ChooseEnemyMaterials(Random::Range(0, 3));
}

// Three looks a chapter, and two more kinds for the later ones: office at 0 to 2, then 3 to 5, police at 6 to 8.
void CharacterColors::ChooseEnemyMaterials(int lot) {
    const DataManager* const profile = DataManager::Find();
    // The highest index below is 2 + 3 + 3 = 8, hence the nine materials. A boss keeps the
    // materials that he was designed with.
    if ((_unit && _unit->IsBoss()) || !profile || profile->materialsEnemy.size() < 9) return;
    const int chapter = profile->VisualChap() ? 3 : 0;
    // Police count only in the later chapters: lot 1 gives material 1 early on, then 4, or 7 for
    // police.
    const int police = enemyPolice && chapter > 0 ? 3 : 0;
    _enemyMaterial = profile->materialsEnemy[static_cast<size_t>(lot + police + chapter)];
    // Ties come from the first three in every chapter. The shift by 2 keeps a tie from matching
    // the body: lot 1 takes tie 0.
    _enemyTieMaterial = profile->materialsEnemy[static_cast<size_t>((lot + 2) % 3)];
}

// White for a missing striker, for anyone but a hero, and for a hero without this component.
Colour CharacterColors::NumberColourOf(const Unit* striker) {
    const bool isHero = striker && striker->Faction() == FactionType::Hero;
    const CharacterColors* const colours = isHero ? striker->GetComponent<CharacterColors>() : nullptr;
    return colours ? colours->damageNumberColor : Colour{1, 1, 1, 1};
}

void CharacterColors::OnStart() {
    if (_unit) AssignColors(*_unit);
    // Only meshes that he has now are listed. One that he gets later can be dressed through
    // SetupColors, but EachMesh does not reach it.
    for (MeshRenderer* const renderer : GetComponentsInChildren<MeshRenderer>(true))
        meshRenderers.emplace_back(renderer);
    EachMesh([this](MeshRenderer& renderer, Role) { Dress(renderer); });
}

void CharacterColors::AssignColors(const Unit& unit) {
    const auto wear = [this](Colour colour, const Ref<Material>& body, const Ref<Material>& tie,
                             const Ref<Material>& weapon) {
        _color = colour;
        // The order must be that of Role, which is the index into _looks.
        const Ref<Material> set[] = {body, tie, weapon};
        for (size_t i = 0; i < 3; ++i) _looks[i] = {set[i], set[i] ? set[i]->Emission() : Colour{1, 0, 0, 1}};
    };
    switch (unit.Faction()) {
        case FactionType::Neutral:
            wear(_neutralColor, _neutralMaterial, _neutralTieMaterial, _neutralWeaponMaterial);
            break;
        case FactionType::Enemy:
            wear(_enemyColor, _enemyMaterial, _enemyTieMaterial, _enemyWeaponMaterial);
            break;
        default:
            wear(_heroColor, _heroMaterial, _heroTieMaterial, _heroWeaponMaterial);
    }
}

CharacterColors::Role CharacterColors::RoleOf(const MeshRenderer& renderer) {
    const std::string& tag = renderer.Owner().Tag();
    // A tag that is not named here counts as the body, so such a mesh also glows with it.
    return tag == "Ignore" ? Role::None : tag == "Decoration" ? Role::Tie : tag == "Weapon" ? Role::Weapon : Role::Body;
}

template <class Call>
void CharacterColors::EachMesh(Call&& call) const {
    // A mesh may have gone since OnStart listed it.
    for (const Ref<MeshRenderer>& renderer : meshRenderers)
        if (renderer)
            if (const Role role = RoleOf(*renderer); role != Role::None) call(*renderer, role);
}

void CharacterColors::Dress(MeshRenderer& renderer) const {
    const Role role = RoleOf(renderer);
    if (role == Role::None) return;
    if (const Ref<Material>& material = _looks[static_cast<size_t>(role)].material) renderer.SetMaterial(material);
}

void CharacterColors::SetupColors(SceneObject& object) {
    for (MeshRenderer* const renderer : object.GetComponentsInChildren<MeshRenderer>(true)) Dress(*renderer);
}

void CharacterColors::SetHeroMaterials(Ref<Material> body, Ref<Material> tie, Ref<Material> weapon) {
    _heroMaterial = std::move(body);
    _heroTieMaterial = std::move(tie);
    _heroWeaponMaterial = std::move(weapon);
}

void CharacterColors::GlowBody(Colour light, float share) const {
    // Mixed from the emission remembered in _looks, not from what shows now, so that repeated
    // calls do not add up.
    const Colour glow = Lerp(_looks[0].emission, light, share);
    EachMesh([&](MeshRenderer& renderer, Role role) {
        if (role == Role::Body) renderer.SetEmissionOverride(glow);
    });
}

void CharacterColors::ClearEmission() const {
    for (const Ref<MeshRenderer>& renderer : meshRenderers)
        if (renderer) renderer->ClearEmissionOverride();
}

void CharacterColors::RestoreMaterials() {
    ClearEmission();
    EachMesh([this](MeshRenderer& renderer, Role) { Dress(renderer); });
}

// ---- what shows: the first of these that is on

void CharacterColors::OnFrame() {
    // Blinking and fading follow game time, flashes real time, so slow motion stretches only the
    // first two.
    if (_invulnerableBlinkTime > 0) {
        Blink(Time::Delta());
    } else if (_fading) {
        Darken(Time::Delta());
    } else if (_growingBrighter) {
        _flashCounter += Time::UnscaledDelta();
        GlowBody(flashLight, Clamp01(_flashCounter / _flashDuration));
    } else if (_flashCounter > 0) {
        FadeFlash(Time::UnscaledDelta());
    }
}

void CharacterColors::Flash() {
    _growingBrighter = false;
    // A body that has grown fully bright shines already. Its counter may stand above
    // _flashDuration, which holds the full light until it has come down again.
    if (_flashCounter >= _flashDuration) return;
    _flashCounter = _flashDuration;
    GlowBody(flashLight, 1);
}

void CharacterColors::GrowBrighter() {
    _flashCounter = 0;
    // OnFrame now counts up instead of down, and the light stays full until Flash, Fade or a blink
    // clears this.
    _growingBrighter = true;
}

void CharacterColors::FadeFlash(float seconds) {
    const ComboManager* const combos = ComboManager::Find();
    const ComboCounter* const combo = _unit && _unit->Faction() == FactionType::Hero && _unit->PlayerInput() && combos
                                          ? combos->Counter(_unit->PlayerInput()->_playerNumber)
                                          : nullptr;
    _flashCounter -= seconds;
    if (combo && combo->GetDamageMultiplier() >= 2) {  // stays at half its strength for as long as the combo lasts
        // The lower limit also keeps the counter above 0; otherwise OnFrame would stop calling
        // this and the end of the double damage would go unnoticed.
        _flashCounter = Clamp(_flashCounter, 0.5f * _flashDuration, _flashDuration);
        GlowBody(comboLight, _flashCounter / _flashDuration);
    } else if (_flashCounter > 0) {
        GlowBody(flashLight, Clamp01(_flashCounter / _flashDuration));
    } else {
        // Reached once for each flash, since OnFrame stops calling at a counter of 0 or less.
        ClearEmission();
        EachMesh([this](MeshRenderer& renderer, Role role) {
            if (role != Role::Weapon) Dress(renderer);
        });
    }
}

void CharacterColors::Fade() {
    _growingBrighter = false;
    _fading = true;
}

void CharacterColors::Darken(float seconds) {
    _fadeCounter += seconds;
    _flashCounter = Clamp(_flashCounter - Time::UnscaledDelta(), 0.0f, _flashDuration);
    // Starts a fifth of the way to the dark and is fully there after 3.2 seconds: 3.2 / 4 + 0.2 =
    // 1. The end is reported only at 6.
    const float share = std::min(1.0f, Clamp01(_fadeCounter / 4) + 0.2f);
    const float white = _flashCounter / _flashDuration;  // the blow that killed him is seen, too
    EachMesh([&](MeshRenderer& renderer, Role role) {
        const Colour dark = Lerp(_looks[static_cast<size_t>(role)].emission, deadLight, share);
        renderer.SetEmissionOverride(role == Role::Body ? Lerp(dark, flashLight, white) : dark);
    });
    if (_fadeCounter >= 6) finishedFading = true;
}

void CharacterColors::StopFading() {
    _fading = finishedFading = false;
    // Otherwise the next Fade would begin where this one stopped.
    _fadeCounter = 0;
    RestoreMaterials();
}

// ---- the blink changes the materials themselves, on copies of this fighter's own

void CharacterColors::StartInvulnerableBlink(float duration) {
    ShowBlink(/*white*/ false);  // one that runs already gives back the colours that it found
    _growingBrighter = false;
    _flashCounter = 0;
    _invulnerableBlinkTime = duration;
    _invulnerableBlinkStep = -1;
    _invulnerableBlinkStepTime = 0;
    ClearEmission();
    // Cleared only after ShowBlink has given the colours back; the list made below would otherwise
    // record the white of a running blink as his own.
    _blinkMaterials.clear();
    for (MeshRenderer* const renderer : GetComponentsInChildren<MeshRenderer>(true))
        for (size_t i = 0; i < renderer->MaterialCount(); ++i) {
            const Material& own = renderer->OwnMaterial(i);
            // The address of the copy is kept to tell later whether the mesh still wears it.
            _blinkMaterials.push_back({renderer, i, &own, own.colour, own.emission, own.IsEmissionOn()});
        }
    // Shows the first white at once: the step goes from -1 to 0, and even steps are white.
    Blink(0);
}

void CharacterColors::Blink(float seconds) {
    _invulnerableBlinkTime -= seconds;
    if (_invulnerableBlinkTime <= 0) return StopInvulnerableBlink();
    _invulnerableBlinkStepTime -= seconds;
    if (_invulnerableBlinkStepTime > 0) return;
    // Set anew rather than added to, so a long frame brings one change and not several.
    _invulnerableBlinkStepTime = _invulnerableBlinkInterval;
    // A hit during the blink may have set a glow through Flash.
    ClearEmission();
    ShowBlink(++_invulnerableBlinkStep % 2 == 0);
}

void CharacterColors::ShowBlink(bool white) {
    for (const Saved& saved : _blinkMaterials) {
        // He may have changed his look since, for one of fewer materials.
        if (!saved.renderer || saved.index >= saved.renderer->MaterialCount() ||
            saved.renderer->GetMaterial(saved.index) != saved.own)
            continue;
        Material& own = saved.renderer->OwnMaterial(saved.index);
        own.colour = white ? Colour{1, 1, 1, 1} : saved.colour;
        own.emission = white ? flashLight : saved.emission;
        own.SetEmissionOn(white || saved.emissionOn);
    }
}

void CharacterColors::StopInvulnerableBlink() {
    // The flash goes too, so that OnFrame does not take one up again after the blink.
    _invulnerableBlinkTime = _flashCounter = 0;
    ClearEmission();
    // Must come before the list is cleared, as the saved colours are in it.
    ShowBlink(false);
    _blinkMaterials.clear();
}

}  // namespace game
