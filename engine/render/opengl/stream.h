// A buffer that is filled anew in every frame.
#pragma once

#include <epoxy/gl.h>

#include <vector>

#include "engine/render/opengl/on_chip.h"

namespace engine {

class Stream {
public:
    explicit Stream(GLenum kind) : _kind(kind) {}

    template <class T>
    void Fill(const std::vector<T>& data) {
        glBindBuffer(_kind, Name());
        const GLsizeiptr bytes = static_cast<GLsizeiptr>(data.size() * sizeof(T));
        if (bytes > _size) _size = bytes + bytes / 2;
        glBufferData(_kind, _size, nullptr, GL_STREAM_DRAW);  // the chip may still read the old one
        glBufferSubData(_kind, 0, bytes, data.data());
    }
    unsigned Name() { return _buffer.Name() ? _buffer.Name() : _buffer.Make(); }

private:
    GLenum _kind;
    GLsizeiptr _size = 0;
    OnChip _buffer{OnChip::Kind::Buffer};
};

}  // namespace engine
