// At the start of a new run: a video, and the hero is back on the floor that he once got to, with the moves he had
// there.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class ReturnRecordPopup : public Component {
    DESIGNED(ReturnRecordPopup, holder, textFloor, btYes, btNo, btClose)
public:
    // False when there is nothing to offer; then the caller goes on at once, else when the player has said no.
    static bool TryShow(std::function<void()> onNo);

    void OnCreate() override;

private:
    void Show(std::function<void()> onNo);
    void Yes();
    void No();

    inline static Ref<ReturnRecordPopup> _instance;  // of the open scene

    Ref<SceneObject> holder;
    Ref<Label> textFloor;
    Ref<Button> btYes, btNo, btClose;
    std::function<void()> _onNo;
    bool _waitingAd = false;
};

}  // namespace game
