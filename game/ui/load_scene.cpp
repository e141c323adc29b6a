#include "game/ui/load_scene.h"

#include "engine/core/time.h"
#include "engine/storage/settings.h"
#include "game/combat/time_manager.h"

namespace game {

void LoadScene::OnCreate() {
    if (instance) {
        Destroy(&Owner());
        return;
    }
    instance = this;
    Owner().SurviveSceneSwitch();
    Scenes::Loaded().Add(this, &LoadScene::OnSceneLoaded);
}

void LoadScene::OnStart() {
    if (instance != this) return;
    // Written before the load: a first start that is broken off counts too, or one would never see the menu.
    const bool isFirstStart = !Settings::HasKey(HasLaunchedBeforeKey);
    if (isFirstStart) {
        Settings::SetInt(HasLaunchedBeforeKey, 1);
        Settings::SaveMeanwhile();
    }
    _hasDecided = true;
    if (_rehearsal) StartRoutine(Rehearse());
    LoadSceneNew(isFirstStart ? GamePlay : Menu, 1.5f);
}

// Some ways lead back to the first scene. There is nothing to see in it.
void LoadScene::OnSceneLoaded(Scene* scene) {
    _hasSwitched = true;
    if (_hasDecided && scene->Index() == Boot) LoadSceneNew(Menu, 0);
}

void LoadScene::Open(int index) {
    if (instance)
        instance->LoadSceneNew(index, 0);
    else
        Scenes::Load(index);
}

// The next scene has a time of its own, but the curtain counts by this one's.
void LoadScene::OpenAtFullSpeed(int index) {
    if (TimeManager* const clock = TimeManager::Find()) {
        clock->SnapTimeScaleTo(1);
        Time::SetStep(clock->fixTime * 0.01f);
    }
    Time::SetScale(1);
    Open(index);
}

void LoadScene::LoadSceneNew(int index, float time) {
    if (IsLoading()) {
        const bool isOnItsWay = index == _target && !IsDone();
        _next = isOnItsWay ? std::nullopt : std::optional(index);
        return;
    }
    _target = index;
    t1 = 0;
    operation = nullptr;
    Owner().Child(0).SetActive(true);
    StartRoutine(Load(index, time));
}

// A scene that somebody opens past the loader takes the place of the one that it waits for.
bool LoadScene::IsDone() const {
    return operation && (operation->isDone || _hasSwitched);
}

Routine LoadScene::Rehearse() {
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();  // the curtain comes first
    _rehearsal->Copy();                                            // it goes with the first scene
}

Routine LoadScene::Load(int index, float time) {
    for (; time > 0; time -= Time::Delta()) {
        Count(0.25f);
        co_await NextFrame();
    }
    _hasSwitched = false;
    operation = Scenes::LoadInBackground(index);
    while (!IsDone()) {
        Count(0.33f);
        co_await NextFrame();
    }
    t1 = -1;
    Owner().Child(0).SetActive(false);
    if (_next) LoadSceneNew(*std::exchange(_next, std::nullopt), 0);
}

void LoadScene::Count(float perSecond) {
    t1 += Time::Delta() * perSecond;
    if (text) text->SetText("LOADING " + std::to_string(std::min(static_cast<int>(t1 * 100), 100)) + "%");
    if (slider) slider->SetValueQuietly(t1);
}

}  // namespace game
