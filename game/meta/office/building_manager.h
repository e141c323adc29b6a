// Knows the buttons that build the office, and makes the noise of it.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class BuildingUI;

class BuildingManager : public Component, public Known<BuildingManager> {  // none outside the menu
    DESIGNED(BuildingManager, listUI, audioClick, audioBuilding, audioNotHammer, audioBuildDone)
public:
    static constexpr int CallOrder = -10;  // numbers the buttons before anybody asks them

    std::vector<Ref<BuildingUI>> listUI;  // one for each group of the profile; empty where nothing has to be built

    BuildingUI* ButtonOf(int group) const;  // none: it has none

    void SetAudioClick(int i);  // of a step
    void SetAudioBuilding();
    void SetAudioBuildDone();
    void SetAudioNotHammer();

    void OnCreate() override;

private:
    void Play(const Ref<AudioClip>& clip, float pitch);

    Ref<AudioSource> audioSource;  // on the same object
    std::vector<Ref<AudioClip>> audioClick;
    Ref<AudioClip> audioBuilding, audioNotHammer, audioBuildDone;
};

}  // namespace game
