/*
 * Keeps the list of renderers that are switched on; each remembers its own place in it, so that
 * leaving takes no search.
 */
#include "engine/render/renderer.h"

#include "engine/core/time.h"

namespace engine {

std::vector<Renderer*>& Renderer::Shown() {
    static std::vector<Renderer*> shown;
    return shown;
}

void Renderer::OnEnable() {
    if (_place != nowhere) return;
    _place = Shown().size();
    Shown().push_back(this);
}

void Renderer::OnDisable() {
    if (_place == nowhere) return;
    std::vector<Renderer*>& shown = Shown();
    // The last one fills the gap: A, B, C without A becomes C, B. If this is the last one itself,
    // the next line writes its own place, so `nowhere` has to be set after that.
    shown[_place] = shown.back();
    shown[_place]->_place = _place;
    shown.pop_back();
    _place = nowhere;
}

bool Renderer::IsSeen() const {
    // 0 stands for never drawn. Drawn in frame 9, it counts as seen in 9 and 10.
    return _seenInFrame != 0 && _seenInFrame + 1 >= Time::Frame();
}

}  // namespace engine
