// Writing in the world, without a canvas: damage numbers, names over heads, signs that change. It is read by a camera
// that looks along +z. Without a size of its own the text spreads around its object.
#pragma once

#include <memory>

#include "engine/ui/label.h"

namespace engine {

class Painter;

class TextInWorld final : public Label {
    DESIGNED(TextInWorld, characterSize, sortingOrder, isOnTop)
public:
    float characterSize = 0.1f;  // world units to one of the font size
    int sortingOrder = 0;        // against everything see-through
    bool isOnTop = false;        // not hidden by what stands before it, like the numbers of hits

    Bounds WorldBounds() const;  // of what is written

    TextInWorld();
    ~TextInWorld() override;
    void OnMade(const Component* original) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class UiSystem;
    float UnitOfSize() const override { return characterSize; }
    bool IsForCanvas() const override { return false; }
    void Paint();
    static std::vector<TextInWorld*>& Shown();
    std::unique_ptr<Painter> _painter;
};

}  // namespace engine
