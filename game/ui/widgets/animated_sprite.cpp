#include "game/ui/widgets/animated_sprite.h"

#include "engine/core/random.h"
#include "engine/core/time.h"

namespace game {

void AnimatedSprite::OnCreate() {
    _spriteRenderer = GetComponent<SpriteRenderer>();
    // On a slow device several that begin together would all skip the same pictures.
    if (Time::Delta() >= _frameRate / 2) _frame = static_cast<size_t>(Random::Range(0, 3));
    if (_spriteRenderer && _frame < _sprites.size()) _spriteRenderer->picture = _sprites[_frame];
}

void AnimatedSprite::OnFrame() {
    _counter += Time::Delta();
    for (; _counter > _frameRate && _frame < _sprites.size(); _counter -= std::max(_frameRate, 0.001f)) ++_frame;
    if (_frame >= _sprites.size())
        Destroy(&Owner());
    else if (_spriteRenderer)
        _spriteRenderer->picture = _sprites[_frame];
}

}  // namespace game
