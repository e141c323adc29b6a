/*
 * Links a camera's screen with the world, measures text that stands in the world, emits a particle
 * at a place and indexes an animator's clips by name. Each function works from its arguments
 * alone, except that the mouse ray also reads the current input.
 */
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
    // Turns y counted from below into y counted from the top, so the larger y gives the upper
    // edge. On a screen 1080 high, 200 and 500 give a top of 580 and a height of 300.
    return {std::min(a.x, b.x), height - std::max(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

engine::Vec2 GetDimensions(const engine::TextInWorld& textMesh) {
    const engine::TextLayout& layout = textMesh.GetLayout();
    const float usual = layout.LineHeight();  // from line to line
    if (!(usual > 0)) return {0, 0};
    struct Line {
        float width = 0, height = 0;
    } line;
    float widest = 0, height = 0;
    int lineCount = 1;
    for (const engine::TextLayout::Letter& letter : layout.Letters()) {
        if (letter.letter == '\n') {
            height += line.height;
            line = {};
            ++lineCount;
        } else if (letter.glyph.number != 0) {  // else no font has it
            line.width += letter.glyph.width * letter.size;
            line.height = std::max(line.height, engine::Height(letter.glyph) * letter.size);
            widest = std::max(widest, line.width);
        }
    }
    // No line break closes the last line, so its height is added here.
    height += line.height;
    const float spacing = 1 + textMesh.LineSpacing() / 100 * layout.FontSize() / usual;
    // The first line counts in full and each further one by the spacing. With a line height of
    // 12.5 and a spacing of 0.6, three lines give 2.2 * 12.5 = 27.5.
    if (spacing < 1) return {widest, (spacing * static_cast<float>(lineCount) + 1 - spacing) * usual};
    return {widest, height * spacing * 1.5f};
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
