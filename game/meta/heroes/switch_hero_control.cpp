/*
 * Puts a hero's meshes, materials and pose on the model, and saves him as the equipped one where
 * the call asks for it. SetHero, SetHeroNew and SetHeroReward differ in what they save, but all go
 * through Wear, which copies the look from PartItemManager and then spreads it over the parts. A
 * trial leaves the profile alone, and that is how ReturnHero finds the way back.
 */
#include "game/meta/heroes/switch_hero_control.h"

#include "game/progression/move_ui_manager.h"
#include "game/save/data_manager.h"

namespace game {

const PartHeroItem* PartItemManager::Find(int hero) {
    if (!FindInstance()) return nullptr;
    const std::vector<PartHeroItem>& looks = Instance()->listPartHeroItem;
    return hero >= 0 && hero < std::ssize(looks) ? &looks[static_cast<size_t>(hero)] : nullptr;
}

void SwitchHeroControl::OnStart() {
    if (reward)
        SetHeroReward(1);
    else if (DataManager::Find())
        SetHero(DataManager::Instance()->CurrentHero(), /*isTrial*/ false, /*isMain*/ true);
    if (light) light->SetActive(true);
}

void SwitchHeroControl::SetHero(int id, bool trial, bool isMain) {
    if (!trial && DataManager::Find()) DataManager::Instance()->SetCurrentHero(id);
    isTrial = trial;
    Wear(id);
    SetSkillHero(isMain);
}

void SwitchHeroControl::SetHeroNew(int id) {
    DataManager* const profile = DataManager::Find();
    // Status 1 means owned. Anyone else is only worn, and the profile keeps the hero it had.
    if (profile && id >= 0 && id < std::ssize(profile->listHeroData) &&
        profile->listHeroData[static_cast<size_t>(id)].Status() == 1)
        profile->SetCurrentHero(id);
    Wear(id);
}

void SwitchHeroControl::SetHeroReward(int id) {
    Wear(id);
}

void SwitchHeroControl::ReturnHero() {
    // SetHero did not write the trial to the profile, so CurrentHero still names the equipped
    // hero. Going through SetHero also clears isTrial, so a second call does nothing.
    if (isTrial && DataManager::Find())
        SetHero(DataManager::Instance()->CurrentHero(), /*isTrial*/ false, /*isMain*/ false);
}

// ---- the look

void SwitchHeroControl::Wear(int id) {
    if (!PartItemManager::Find(id)) return;  // a room for trying things has no wardrobe
    SetPartHeroItem(id);
    SetPartHero(id);
    if (!figure || !partHeroItem.pose) return;
    figure->Play(partHeroItem.pose->fullBodyAnimationState);
    figure->Owner().SetLocalPosition({0, partHeroItem.pose->maintainHeightOffset, 0});
}

void SwitchHeroControl::SetPartHeroItem(int id) {
    if (const PartHeroItem* const look = PartItemManager::Find(id)) partHeroItem = *look;
}

void SwitchHeroControl::SetPartHero(int id) {
    // Goes before the parts, so that a part's own material wins over the default one where both
    // apply. Inactive renderers are included, so what is hidden at the moment is dressed too.
    for (MeshRenderer* const renderer : GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true))
        if (renderer->Owner().Tag() == "Ignore") renderer->SetMaterial(partHeroItem.materialDefault);
    SetPartHero(partHero.head, partHeroItem.head);
    SetPartHero(partHero.leftHand, partHeroItem.leftHand);
    SetPartHero(partHero.leftLeg, partHeroItem.leftLeg);
    SetPartHero(partHero.rightHand, partHeroItem.rightHand);
    SetPartHero(partHero.rightLeg, partHeroItem.rightLeg);
    SetPartHero(partHero.body1, partHeroItem.body1);
    SetPartHero(partHero.body2, partHeroItem.body2);
    SetPartHero(partHero.body3, partHeroItem.body3);
    if (partHero.cloak.meshRenderer) partHero.cloak.meshRenderer->Owner().SetActive(id == 1);
    if (partHero.Tie) partHero.Tie->SetActive(id == 0);
}

void SwitchHeroControl::SetPartHero(const PartInfo& info, const PartInfoItem& item) {
    if (!info.meshRenderer) return;
    // A look without a mesh or a material for this part leaves the one that is there.
    if (item.mesh) {
        info.meshRenderer->model = item.mesh;
        info.meshRenderer->ShapesChanged();
    }
    if (item.material) info.meshRenderer->SetMaterial(item.material);
}

void SwitchHeroControl::SetSkillHero(bool b) {
    const bool isMenu = DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::Menu;
    MoveUIManager* const bars = MoveUIManager::Find();
    // Without a profile isMenu is false, so the bar is reset then too.
    if (b && !isMenu && bars) bars->ResetSinglePlayersMoveListUI(0);
}

}  // namespace game
