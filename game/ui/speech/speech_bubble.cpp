#include "game/ui/speech/speech_bubble.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/text/utf8.h"
#include "engine/window/screen.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

constexpr float Margin = 40;  // of the bubble beside its words, in their units

void SpeechBubble::OnCreate() {
    text = GetComponentInChildren<Label>(/*includeInactive*/ true);
    // The point stays with the speaker while the bubble is moved to it.
    if (followObject && Owner().Parent()) followObject->SetParent(Owner().Parent());
    Owner().SetActive(false);
}

float SpeechBubble::TimeFor(const std::string& words) {
    return 0.5f + 0.045f * static_cast<float>(CountLetters(words));
}

// The hero's bars would cover half of what is said so high up.
static bool IsBehindBars(Vec3 place) {
    const CameraManager* const cameras = CameraManager::Find();
    const Camera* const eye = cameras ? cameras->MainCamera().Get() : nullptr;
    const Vec2 screen(Screen::Size());
    const float bars = screen.y * (screen.y > screen.x ? 0.17f : 0.11f);
    return eye && eye->WorldToScreen(place).y > Screen::SafeArea().YMax() - bars;
}

void SpeechBubble::Talk(const std::string& words) {
    if (text) text->SetText(words);
    time = TimeFor(words);
    Owner().SetActive(true);
    Place();
    if (IsBehindBars(Owner().Position())) return Owner().SetActive(false);
    _oneFrameLater = true;
    if (text) PlaceSides(text->WrittenSize().x / 2, 0.5f);
}

void SpeechBubble::OnFrame() {
    if (std::exchange(_oneFrameLater, false) && text) {
        const float width = text->WrittenSize().x;
        PlaceSides(width, 0.9f);
        Log::Debug(std::to_string(width) + " text size");
    }
    time -= Time::Delta();
    if (time <= 0) Owner().SetActive(false);
}

void SpeechBubble::Place() {
    Vec3 place = followObject ? followObject->Position() : Owner().Position();
    const CameraManager* const cameras = CameraManager::Find();
    // Never lower than over a man who stands: what small ones say and those on their knees would cover the hero's face.
    constexpr float standing = 1.62f;
    const float floor = FloorHolder::StoreyHeight * std::floor(place.y / FloorHolder::StoreyHeight);
    place.y = std::max(place.y, floor + standing);
    if (text && cameras)
        place = cameras->MoveIntoPicture(place, (text->WrittenSize().x / 2 + Margin) * text->Owner().LossyScale().x);
    Owner().SetPlace(place, Quat(1, 0, 0, 0));
}

void SpeechBubble::PlaceSides(float half, float gap) {
    for (const auto& [side, way] : {std::pair{_leftBubbleSide, -1.0f}, std::pair{_rightBubbleSide, 1.0f}}) {
        if (!side) continue;
        Vec3 place = side->LocalPosition();
        place.x = way * (half - gap + 0.01f);
        side->SetLocalPosition(place);
    }
}

}  // namespace game
