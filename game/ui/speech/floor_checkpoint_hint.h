// Tells the hero, on the top floor of a level, that he has left an enemy or the star that opens the elevator below; and
// whoever is left of two players, that the other one comes back. Every scene of a run has one, without anybody placing
// it.
#pragma once

#include <climits>

#include "engine/core/routine.h"
#include "engine/core/scenes.h"
#include "game/names.h"
#include "game/ui/speech/chat_bubble.h"

namespace game {

class FloorCheckpointHint : public Component {
    DESIGNED(FloorCheckpointHint)
public:
    static void Bootstrap();  // a step of the program's start, once the first scene is there
    static void OnSceneLoaded(Scene* scene);
    static bool IsCheckpointFloor(int floor);
    void ShowHint(const std::string& text);

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static constexpr int FirstCheckpointFloor = 2, LastCheckpointFloor = 104, FloorsPerLevel = 3;
    static constexpr float HintDisplaySeconds = 3;

    void CheckFloorsBelow(int floor);
    void CheckHelpers(int floor);  // who keep the elevator shut as well, up here
    Routine Hint(std::string text);

    Ref<HowToPlayAssets> _assets;
    Ref<ChatBubble> _bubble;
    int _lastCheckedFloor = INT_MIN, _lastHelpersFloor = INT_MIN;
    float _helpersStay = 0;       // for how long, with no enemy left
    bool _knowsOfReturn = false;  // of his partner
    RoutineHandle _hintRoutine, _typing;
};

}  // namespace game
