// Makes every switch between the menu and a run, behind a curtain that counts up while the next scene gets ready. There
// is one for the whole program; it comes with the first scene and decides where the player begins.
#pragma once

#include <optional>

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "engine/core/scenes.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "game/foundation/known.h"
#include "game/names.h"
#include "game/save/saved_keys.h"

namespace game {

class LoadScene : public Component, public Known<LoadScene> {
    DESIGNED(LoadScene, slider, text, _rehearsal)
public:
    enum BuildIndex { Boot, Menu, GamePlay };  // the first scenes of the list, for who switches

    static constexpr const char* HasLaunchedBeforeKey = SavedKeys::hasLaunchedBefore;

    // Waits for so many scaled seconds first. What is wished during a switch follows it; of several the last.
    void LoadSceneNew(int index, float time);
    // The same for callers that may stand in a scene opened by itself, without a loader: then at once.
    static void Open(int index);
    static void OpenAtFullSpeed(int index);  // from a screen that has slowed the world down
    bool IsLoading() const { return t1 >= 0; }

    void OnCreate() override;
    void OnStart() override;

private:
    Routine Load(int index, float time);
    Routine Rehearse();
    void Count(float perSecond);
    void OnSceneLoaded(Scene* scene);
    bool IsDone() const;

    Ref<Slider> slider;
    Ref<Label> text;
    Ref<Template> _rehearsal;  // drawn behind the curtain at the start
    std::shared_ptr<SceneLoad> operation;
    float t1 = -1;  // what the curtain shows, 1 being all; below 0: it is up
    int _target = -1;
    std::optional<int> _next;
    bool _hasDecided = false;   // where the player begins
    bool _hasSwitched = false;  // since the load began
};

}  // namespace game
