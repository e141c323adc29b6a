// The friend's name on a door of the tower. It goes once the hero has had time to read it.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"

namespace game {

class FriendsNameText : public Component {
    DESIGNED(FriendsNameText, _displayTime)
public:
    inline static PerProgram<std::string> friendNameText;  // typed since the program began

    float counter = 0;  // seconds that the hero was near

    void OnAfterFrame() override;

private:
    void ShowName() const;
    bool IsHeroNear() const;

    float _displayTime = 7;
    bool _firstFrame = true;
};

}  // namespace game
