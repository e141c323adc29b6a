// The look of a fighter's side, and what shows on it: a white flash when hit, a blue glow while the combo doubles his
// blows, darkening after death, a blink after a revival. The tags of his meshes say what they are: none is the body,
// "Decoration" the tie, "Weapon" a weapon; "Ignore" keeps its looks.
#pragma once

#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class Unit;

class CharacterColors : public Component {
    DESIGNED(CharacterColors, _enemyColor, _heroColor, _neutralColor, _heroMaterial, _heroTieMaterial,
             _heroWeaponMaterial, _neutralMaterial, _neutralTieMaterial, _neutralWeaponMaterial, _enemyMaterial,
             _enemyTieMaterial, _enemyWeaponMaterial, damageNumberColor, _flashDuration, _invulnerableBlinkInterval,
             enemyPolice)
public:
    Colour damageNumberColor;  // of the damage that he deals
    bool enemyPolice = false;  // wears the uniform in the second and third chapters
    bool finishedFading = false;

    void ChooseEnemyMaterials(int lot);                 // one of three looks; before his first frame
    static Colour NumberColourOf(const Unit* striker);  // white, but for a hero

    void Flash();
    void GrowBrighter();
    void Fade();
    void StopFading();
    void RestoreMaterials();
    void StartInvulnerableBlink(float duration);
    void AssignColors(const Unit& unit);
    void SetupColors(SceneObject& object);  // a weapon's
    const Material* HeroMaterial() const { return _heroMaterial.Get(); }
    void SetHeroMaterials(Ref<Material> body, Ref<Material> tie, Ref<Material> weapon);  // before his first frame
    template <class Change>
    void ChangeHeroMaterials(Change&& change) {  // each becomes what the call makes of it; then AssignColors
        SetHeroMaterials(change(_heroMaterial), change(_heroTieMaterial), change(_heroWeaponMaterial));
    }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    enum class Role { Body, Tie, Weapon, None };
    struct Look {
        Ref<Material> material;
        Colour emission{1, 0, 0, 1};
    };
    static Role RoleOf(const MeshRenderer& renderer);
    void Dress(MeshRenderer& renderer) const;
    template <class Call>
    void EachMesh(Call&& call) const;
    void GlowBody(Colour light, float share) const;  // from its own light towards another
    void ClearEmission() const;

    void Darken(float seconds);
    void FadeFlash(float seconds);
    void Blink(float seconds);
    void ShowBlink(bool white);
    void StopInvulnerableBlink();

    Colour _enemyColor{1, 0, 0, 1}, _heroColor{0, 0, 1, 1}, _neutralColor{0.5f, 0.5f, 0.5f, 1};
    Ref<Material> _heroMaterial, _heroTieMaterial, _heroWeaponMaterial;
    Ref<Material> _neutralMaterial, _neutralTieMaterial, _neutralWeaponMaterial;
    Ref<Material> _enemyMaterial, _enemyTieMaterial, _enemyWeaponMaterial;  // chosen by lot for all but bosses
    float _flashDuration = 0.2f;
    float _invulnerableBlinkInterval = 0.25f;

    Ref<Unit> _unit;
    Colour _color;
    Look _looks[3];  // by role
    std::vector<Ref<MeshRenderer>> meshRenderers;
    float _flashCounter = 0;
    bool _growingBrighter = false;
    bool _fading = false;
    float _fadeCounter = 0;

    struct Saved {  // of a material while it blinks
        Ref<MeshRenderer> renderer;
        size_t index = 0;
        const Material* own = nullptr;
        Colour colour, emission;
        bool emissionOn = true;
    };
    std::vector<Saved> _blinkMaterials;
    float _invulnerableBlinkTime = 0, _invulnerableBlinkStepTime = 0;
    int _invulnerableBlinkStep = -1;
};

}  // namespace game
