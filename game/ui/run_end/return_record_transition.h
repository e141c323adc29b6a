// The ride back to the record floor: the picture rises into the dark, the run begins anew up there, and the picture
// settles on it. It lives through the switch of scenes in its middle.
#pragma once

#include "engine/core/per_program.h"
#include "engine/core/routine.h"
#include "engine/core/scenes.h"
#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

class ReturnRecordTransition : public Component {
    DESIGNED(ReturnRecordTransition)
public:
    static void Play();                                         // one at a time
    static bool IsRevealPending() { return _isRevealPending; }  // the elevator keeps its doors shut meanwhile

    void OnDestroy() override;

private:
    static constexpr float RiseTime = 1.4f, RiseDistance = 24;
    static constexpr float RevealDelay = 0.5f, RevealTime = 0.9f, RevealRise = 6;

    Routine Run();
    void OnSceneLoaded(Scene* scene);
    static SceneObject* TakeCamera();  // that moves; the tower's own movement of it is off until it is given back
    static void GiveBackCamera();

    inline static Ref<ReturnRecordTransition> _instance;
    inline static PerProgram<bool> _isRevealPending;

    Ref<ui::Image> _black;
    bool _sceneLoaded = false;
};

}  // namespace game
