/*
 * Makes and deletes OpenGL names and ties each to the context it was made in. Contexts are
 * numbered, and a name from another one than the present reads as 0. As a destructor may run with
 * no context at hand, Forget only queues a name, and RemoveForgotten deletes it later.
 */
#include "engine/render/opengl/on_chip.h"

#include <epoxy/gl.h>

#include <utility>
#include <vector>

namespace engine {

uint32_t OnChip::_present = 0;
uint32_t OnChip::_last = 0;

static std::vector<std::pair<OnChip::Kind, GLuint>> forgotten;

static void Remove(OnChip::Kind kind, GLuint name) {
    switch (kind) {
        case OnChip::Kind::Texture:
            return glDeleteTextures(1, &name);
        case OnChip::Kind::Buffer:
            return glDeleteBuffers(1, &name);
        case OnChip::Kind::VertexArray:
            return glDeleteVertexArrays(1, &name);
        case OnChip::Kind::Sampler:
            return glDeleteSamplers(1, &name);
    }
}

unsigned OnChip::Make() {
    Forget();
    switch (_kind) {
        case Kind::Texture:
            glGenTextures(1, &_name);
            break;
        case Kind::Buffer:
            glGenBuffers(1, &_name);
            break;
        case Kind::VertexArray:
            glGenVertexArrays(1, &_name);
            break;
        case Kind::Sampler:
            glGenSamplers(1, &_name);
            break;
    }
    _context = _present;
    return _name;
}

void OnChip::Forget() {
    // A name from another context is just dropped: the same number may by now stand for something
    // else.
    if (_name && _context == _present) forgotten.emplace_back(_kind, _name);
    _name = 0;
}

void OnChip::BeginContext() {
    _present = ++_last;
}
void OnChip::EndContext() {
    // Must come first, while the context still exists; names left in the queue would be deleted in
    // the next one.
    RemoveForgotten();
    _present = 0;
}
void OnChip::RemoveForgotten() {
    for (const auto& [kind, name] : forgotten) Remove(kind, name);
    forgotten.clear();
}

}  // namespace engine
