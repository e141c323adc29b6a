// Would put the player's file through the shredder, if that worked: he is asked whether he is sure, and keeps
// everything.
#pragma once

#include "game/names.h"

namespace game {

class DeleteProgressButton : public Component {
    DESIGNED(DeleteProgressButton, _youSurePopUp)
    OPERATIONS(DeleteProgressButton, ToggleYouSureScreen, DeleteProgress)
public:
    void ToggleYouSureScreen();
    void DeleteProgress();

private:
    Ref<SceneObject> _youSurePopUp;
    bool _areYouSure = false;  // he is being asked
};

}  // namespace game
