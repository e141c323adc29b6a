/*
 * Spends hammers on the room of one group and shows what comes of it. A tap books its step through
 * TakeBuildSteps first, and EffectBt then plays it; after the last step the button shrinks away,
 * and ShowBuilt lets saw and hammer work, puts up the room and posts SetupBuilding, at which the
 * buttons set themselves up again and the next one can appear. The animations only show what the
 * profile already holds, so cutting one short loses neither steps nor coins.
 */
#include "game/meta/office/building_ui.h"

#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/office/build_steps.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/chapter_build.h"
#include "game/meta/office/objects_building.h"
#include "game/meta/shop/shop_manager.h"
#include "game/ui/widgets/confetti.h"

namespace game {

const BuildingData& BuildingUI::data() const {
    return DataManager::Instance()->listBuildingData.at(static_cast<size_t>(index));
}
const OfficeObj& BuildingUI::obj() const {
    return ObjectsBuilding::Instance()->listObjectNew.at(static_cast<size_t>(index));
}

// ---- how it stands

void BuildingUI::OnStart() {
    EventDispatcherExtension::RegisterListener(this, EventID::SetupBuilding, [this](const std::any&) { SetupUI(); });
    SetupUI();
}

void BuildingUI::SetShown(bool isShown) {
    // Hidden means scaled to zero here, and EffectBt reads that scale again for its tremble.
    Owner().SetLocalScale(isShown ? One : Zero);
    if (Tapped()) Tapped()->SetInteractable(isShown);  // keys must not find what nobody sees
}

void BuildingUI::ShowProgress() {
    if (text) text->SetText(std::to_string(data().Value()) + " / " + std::to_string(data().max));
}

void BuildingUI::SetupUI() {
    // This comes first because data() and obj() below reach straight through both instances.
    if (!DataManager::Find() || !ObjectsBuilding::Find() || !ChapterBuild::IsBuildEnabled()) return SetShown(false);
    const int placed = data().GetIndex();
    obj().Show(placed);
    // The chapters in the middle have no room for it; there the office is furnished in its shop.
    const bool isNext = placed < 0 && DataManager::Instance()->CurrentBuilding() == index;
    // With VisualChap set the button stays hidden, yet its text and bar are still brought up to
    // date below.
    SetShown(isNext && !DataManager::Instance()->VisualChap());
    if (!isNext) return;
    ShowProgress();
    // The casts keep the fraction: 3 of 4 steps fill 0.75 of the bar, where whole numbers would
    // give 0.
    if (line) line->SetAmount(static_cast<float>(data().Value()) / static_cast<float>(data().max));
}

// ---- a step

void BuildingUI::OnClick() {
    DataManager& profile = *DataManager::Instance();
    const Ref<BuildingManager>& sounds = BuildingManager::Instance();
    // A tap on a full room ends here, so no hammer is spent beyond max.
    if (data().Value() >= data().max) return;
    if (profile.NumHammer() <= 0) {
        if (sounds) sounds->SetAudioNotHammer();
        if (ShopManager::Find()) ShopManager::Instance()->ClickBtShop(ShopManager::HammerPage);
        return;
    }
    // Read before the button is disabled, since that can take the selection away. EffectBt gives
    // it back only if it was here and nothing else has been selected meanwhile.
    _isHitByKeys = EventSystem::Selected() == &Owner();
    if (Tapped()) Tapped()->SetInteractable(false);
    if (sounds) sounds->SetAudioClick(data().Value());
    TakeBuildSteps(index, 1);
    EffectBt();
}

void BuildingUI::EffectBt() {
    const float done = static_cast<float>(data().Value()) / static_cast<float>(data().max);
    if (line) Tween::Value(*line, &ui::Image::Amount, &ui::Image::SetAmount, done, 0.2f);
    ShowProgress();
    const float tremble = 0.2f * Owner().LocalScale().x;  // none where the shop builds and the button is hidden
    Tween::PunchScale(Owner(), Vec3(tremble), 0.2f, 50).OnComplete([this] {
        // The button was locked in OnClick and opens again only if steps are left. After the last
        // one it stays locked while it shrinks.
        if (data().Value() < data().max) {
            if (Tapped()) Tapped()->SetInteractable(true);
            if (Tapped() && _isHitByKeys && !EventSystem::Selected())
                EventSystem::LeadTo(&Owner());  // for the next step
            return;
        }
        Tween::Scale(Owner(), 0, 0.4f).Ease(EasingType::BackIn).OnComplete([this] {
            EffectBuilding(0, /*confetti*/ false);
        });
    });
}

// ---- something new stands there

void BuildingUI::EffectBuilding(int i, bool confetti) {
    ShowBuilt(index, i, confetti, this);
}

void BuildingUI::EffectBuildingNoUI(int group, int i, bool confetti) {
    ShowBuilt(group, i, confetti, nullptr);
}

// Both ways of building end here. Without a button the coins fly from the item itself. If the
// group is outside either list or has no such item, nothing is played at all.
void BuildingUI::ShowBuilt(int group, int i, bool confetti, Ref<BuildingUI> button) {
    const Ref<ObjectsBuilding>& office = ObjectsBuilding::Instance();
    const size_t place = static_cast<size_t>(group);
    if (!DataManager::Find() || !BuildingManager::Find() || !office || group < 0 ||
        place >= DataManager::Instance()->listBuildingData.size() || place >= office->listObjectNew.size())
        return;
    const Ref<SceneObject> item = office->listObjectNew[place].At(i);
    if (!item) return;
    const auto isShown = [=] {
        // Posted only once the item has grown to full size, as SetupUI may then bring up the
        // button of the next room. Item 0 is the room itself, and only that sends coins flying.
        EventDispatcherExtension::PostEvent(ObjectsBuilding::Find(), EventID::SetupBuilding);
        if (i == 0) FlyReward(button ? button->Owner().Position() : item->Position());
    };
    BuildingManager::Instance()->SetAudioBuilding();
    office->AnimationEffectBuilding(item->Position(), [=] {
        ObjectsBuilding::Instance()->listObjectNew[place].Show(i);
        // Must come before the item is scaled to zero, because the confetti starts from the bounds
        // of its renderers.
        if (confetti) FireItemConfetti(*item);
        item->SetLocalScale(Zero);
        Tween::Scale(*item, 1, 1).Ease(EasingType::BackOut).OnComplete(isShown);
        if (BuildingManager::Find()) BuildingManager::Instance()->SetAudioBuildDone();
    });
}

// The reward was booked with the last step. Now it is seen.
void BuildingUI::FlyReward(Vec3 from) {
    DataManager& profile = *DataManager::Instance();
    EventDispatcherExtension::PostEvent(&profile, EventID::UpdateCoin, profile.Coin());
    const Camera* const camera = Camera::Main();
    if (!profile.rewardAnchor || !camera) return;
    Vec3 start = profile.rewardAnchor->ToLocal(Vec3(Vec2(camera->WorldToScreen(from)), 0));  // its world is pixels
    start.z = 0;
    profile.EffectCoin(profile.rewardAnchor, 5, start, 0.2f);
}

void BuildingUI::FireItemConfetti(const SceneObject& item) {
    // Empty until the first renderer is met. A zero box to start with would pull the centre
    // towards the origin of the world.
    std::optional<Bounds> all;
    for (const Renderer* const renderer : item.GetComponentsInChildren<Renderer>()) {
        if (all)
            all->Encapsulate(renderer->WorldBounds());
        else
            all = renderer->WorldBounds();
    }
    Confetti::FireFrom(all ? all->centre : item.Position(),
                       {.particleCount = 90, .spread = 100, .startVelocity = 38, .ticks = 180});
}

}  // namespace game
