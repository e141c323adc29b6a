#include "game/foundation/extensions/misc_extensions_camera.h"

#include "engine/core/errors.h"
#include "engine/input/input.h"

namespace game::MiscExtensions {

engine::Ray GetMouseRay(const engine::Camera& camera) {
    return camera.ScreenToRay(engine::Input::MousePosition());
}

engine::Rect GetScreenspaceRect(const engine::Camera& camera, engine::Vec3 cornerA, engine::Vec3 cornerB) {
    const engine::Vec3 a = camera.WorldToScreen(cornerA), b = camera.WorldToScreen(cornerB);
    const float height = static_cast<float>(camera.PixelSize().y);
    return {std::min(a.x, b.x), height - std::max(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

void Emit(engine::ParticleEmitter& particleSystem, engine::Vec3 position, engine::Quat rotation) {
    engine::Emission one;
    one.position = position;
    one.rotation = engine::EulerAngles(rotation);
    particleSystem.Emit(one);
}

OrderedMap<std::string, engine::AnimationClip*> GetClipDictionary(const engine::Animator& animator) {
    OrderedMap<std::string, engine::AnimationClip*> clips;
    for (const engine::Ref<engine::AnimationClip>& clip : animator.clips)
        if (!clips.emplace(clip->GetName(), clip.Get()).second)
            throw engine::ArgumentError("An item with the same key has already been added. Key: " + clip->GetName());
    return clips;
}

}  // namespace game::MiscExtensions
