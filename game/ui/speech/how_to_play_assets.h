// What hints are drawn with. There is one asset of this kind, named like the class.
#pragma once

#include "engine/core/asset.h"
#include "engine/render/picture.h"
#include "engine/text/font.h"
#include "game/names.h"

namespace game {

class HowToPlayAssets : public Asset {
    DESIGNED(HowToPlayAssets, chatBubbleBackground, titleFont)
public:
    Ref<Picture> chatBubbleBackground;
    Ref<Font> titleFont;
};

}  // namespace game
