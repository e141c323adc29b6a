// A picture that cameras draw into in place of the screen.
#pragma once

#include <memory>

#include "engine/render/picture.h"

namespace engine {

class Canvas;

class RenderTarget {
public:
    explicit RenderTarget(Vec2Int size);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;

    Vec2Int Size() const { return _size; }
    Image Read() const;

private:
    friend class Camera;
    friend class Drawing;
    const Canvas& GetCanvas() const;

    Vec2Int _size;
    mutable std::unique_ptr<Canvas> _canvas;
};

}  // namespace engine
