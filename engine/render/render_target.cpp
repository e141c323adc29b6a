/*
 * Holds a size from the start but makes its canvas only when somebody first draws into it or reads
 * it, because that needs a window.
 */
#include "engine/render/render_target.h"

#include "engine/core/errors.h"
#include "engine/render/opengl/drawing.h"

namespace engine {

RenderTarget::RenderTarget(Vec2Int size) : _size(size) {
    if (size.x < 1 || size.y < 1) throw ArgumentOutOfRangeError("size");
}
// Defined here because the header only declares Canvas, and unique_ptr needs the whole type to
// delete it.
RenderTarget::~RenderTarget() = default;

const Canvas& RenderTarget::GetCanvas() const {
    if (!Drawing::Present()) throw InvalidOperationError("There is no picture without a window");
    if (!_canvas || _canvas->IsLost()) _canvas = std::make_unique<Canvas>(_size, Canvas::Content::ColourAndDepth);
    return *_canvas;
}

Image RenderTarget::Read() const {
    return GetCanvas().Read();
}

}  // namespace engine
