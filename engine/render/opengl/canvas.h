// Memory of the graphics chip that is drawn into.
#pragma once

#include "engine/render/picture.h"

namespace engine {

class Canvas {
public:
    // For the screen: colour and depth, with its rows in the window's order, so that CopyTo need not turn them.
    enum class Content { Colour, ColourAndDepth, ForScreen, Depth };
    // More than one sample a pixel: only to be copied from.
    Canvas(Vec2Int size, Content content, int samples = 1);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    Vec2Int Size() const { return _size; }
    Content What() const { return _content; }
    int Samples() const { return _samples; }
    bool IsTurned() const { return _isTurned; }  // its texture has the upper row first
    bool IsLost() const;                         // with the window that it was made for
    unsigned Texture() const { return _texture; }
    unsigned Name() const { return _name; }
    void Use() const;                   // drawn into from now on, over its whole size
    void CopyTo(unsigned other) const;  // of the same size; 0: the screen
    Image Read() const;

private:
    Vec2Int _size;
    Content _content;
    int _samples;
    uint32_t _context;
    bool _isTurned = false;
    unsigned _name = 0, _texture = 0, _colours = 0, _depths = 0;
};

}  // namespace engine
