// Memory of the graphics chip that is drawn into.
#pragma once

#include "engine/render/picture.h"

namespace engine {

class Canvas {
public:
    enum class Content { Colour, ColourAndDepth, Depth };
    // More than one sample a pixel: only to be copied from.
    Canvas(Vec2Int size, Content content, int samples = 1);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    Vec2Int Size() const { return _size; }
    int Samples() const { return _samples; }
    bool IsLost() const;  // with the window that it was made for
    unsigned Texture() const { return _texture; }
    unsigned Name() const { return _name; }
    void Use() const;                   // drawn into from now on, over its whole size
    void CopyTo(unsigned other) const;  // of the same size; 0: the screen
    Image Read() const;

private:
    Vec2Int _size;
    int _samples;
    uint32_t _context;
    unsigned _name = 0, _texture = 0, _colours = 0, _depths = 0;
};

}  // namespace engine
