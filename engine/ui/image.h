// A picture on a canvas, or a plain rectangle. A picture with a border keeps it while the middle is stretched.
#pragma once

#include "engine/render/picture.h"
#include "engine/ui/flat_graphic.h"

namespace engine::ui {

class Image final : public FlatGraphic {
    DESIGNED(Image, picture, keepsAspect, fills, amount)
public:
    enum class Fills { Always, Right, Left, Up, Down, Clockwise, Anticlockwise };  // the last two begin at the top

    const Picture* GetPicture() const { return picture.Get(); }
    void SetPicture(Ref<Picture> value);  // none: plain
    void SetKeepsAspect(bool value);      // as large as fits, without stretching anything
    void SetFills(Fills value);           // how the shown part grows with the amount
    float Amount() const { return amount; }
    void SetAmount(float value);  // 0 to 1
    void SetNativeSize();         // makes the rectangle as large as the picture is meant to be

private:
    void Draw(FlatBatch& batch) override;
    void AddSliced(FlatBatch& batch, const Rect& place) const;

    Ref<Picture> picture;
    bool keepsAspect = false;
    Fills fills = Fills::Always;
    float amount = 1;
};
ENUM_NAMES(Image::Fills, Always, Right, Left, Up, Down, Clockwise, Anticlockwise)

}  // namespace engine::ui
