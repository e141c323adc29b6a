/*
 * Setup places the ring and its storey mask and takes over the sprite's colour; OnFrame then
 * widens and fades it until its cover is used up and the whole object goes. Setup has to come
 * first, since OnFrame writes the remembered colour back to the sprite.
 */
#include "game/combat/special/mind_attack_ring.h"

#include "engine/core/time.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void MindAttackRing::Setup(Vec3 position, int floor) {
    if (!_ringTransform || !_ring) return;
    if (_maskTransform)
        _maskTransform->SetPosition({0, FloorHolder::StoreyHeight * static_cast<float>(floor) + 1.5f, 0});
    _ringTransform->SetPosition(position);
    _ring->size = {FullSize, FullSize};
    _ringTransform->SetLocalScale(Vec3(_ringSize / FullSize));
    color = _ring->colour;
}

void MindAttackRing::OnFrame() {
    if (!_ringTransform || !_ring) return;
    const float seconds = Time::Delta();
    // Growth speeds up with size: with the default speed it is 5.2 a second at size 0.5 and about
    // 28.6 at 10.24.
    _ringSize += seconds * _growthSpeed * (1 + 0.6f * _ringSize);
    _ringTransform->SetLocalScale(Vec3(std::min(1.0f, _ringSize / FullSize)));
    if (_ringSize >= FullSize) _ring->size.x = _ringSize;
    color.a -= _fadeSpeed * seconds;
    if (color.a <= 0) return Destroy(&Owner());
    _ring->colour = color;
}

}  // namespace game
