// Another picture and another text where the game comes from another store.
#pragma once

#include "engine/render/picture.h"
#include "game/names.h"

namespace game {

class SwapVersion : public Component {
    DESIGNED(SwapVersion, spriteIos, spriteAndroid, textIos, textAndroid)
public:
    void OnEnable() override;

private:
    Ref<Picture> spriteIos, spriteAndroid;
    std::string textIos, textAndroid;
};

}  // namespace game
