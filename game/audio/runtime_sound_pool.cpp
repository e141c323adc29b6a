#include "game/audio/runtime_sound_pool.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "game/audio/effect_sound_instance.h"

namespace game {

void RuntimeSoundPool::OnCreate() {
    AutoSingletonBehaviour::OnCreate();
    if (Owner().IsDying()) return;
    Owner().SurviveSceneSwitch();
    Scenes::ActiveChanged().Add(this, [this](Scene*, Scene*) { StopNonPersistantSounds(); });
    for (int i = 0; i < 15; ++i) Grow(TypeOf<EffectSoundInstance>());
}

void RuntimeSoundPool::Grow(const Type& kind) {
    SceneObject& object = SceneObject::Create("Sound Instance", &Owner());
    object.SetActive(false);
    auto& sound = static_cast<SoundInstance&>(object.AddComponent(kind));
    sound.OnReturnedToPool();
    _inactiveInstances.Add(sound);
}

SoundInstance& RuntimeSoundPool::Fetch(SoundInstance* (*findIdle)(const IdleSounds&), const Type& kind) {
    EndUnheard();
    if (!findIdle(_inactiveInstances)) Grow(kind);
    SoundInstance& sound = *findIdle(_inactiveInstances);
    _activeInstances.push_back(sound);
    _inactiveInstances.Remove(sound);
    sound.OnFetchedFromPool(*this);
    sound.Owner().SetActive(true);
    return sound;
}

void RuntimeSoundPool::ReturnToPool(SoundInstance& sound) {
    std::erase(_activeInstances, &sound);
    sound.OnReturnedToPool();
    _inactiveInstances.Add(sound);
    sound.Owner().SetActive(false);
}

void RuntimeSoundPool::OnAfterFrame() {
    // The pool runs its sounds, so that those made of several come before their parts. A copy of the list: sounds end
    // and begin meanwhile.
    _updating = _activeInstances;
    for (const Ref<SoundInstance>& sound : _updating)
        if (sound && !sound->IsPooled() && sound->Owner().IsActive())
            Guarded(sound.Get(), [&] { sound->UpdateSound(Time::UnscaledDelta()); });
}

// Nobody runs a sound that is switched off. It ends all the same, or each play would make another instance.
void RuntimeSoundPool::EndUnheard() {
    const double now = Time::UnscaledNow();
    for (size_t i = 0; i < _activeInstances.size();) {
        SoundInstance& sound = *_activeInstances[i];
        if (sound.Owner().IsActiveInHierarchy() || !sound.HasEndedUnheard(now)) {
            ++i;
            continue;
        }
        const SoundHandle<SoundInstance> ended = sound;
        ended->Finish();  // who waited for this may play another one, perhaps with the same instance
        ended->StopAndDestroy();
    }
}

void RuntimeSoundPool::StopNonPersistantSounds() {
    const std::vector<Ref<SoundInstance>> sounds = _activeInstances;
    for (const Ref<SoundInstance>& sound : sounds)
        if (!sound->IsPersistant() && !sound->IsPooled()) sound->StopAndDestroy();
}

void RuntimeSoundPool::ClearSound(bool isOn) {
    if (Owner().IsActive() == isOn) return;  // the settings screen says it at every start
    Owner().SetActive(isOn);
    for (SceneObject* const child : Owner().Children()) child->SetActive(false);
}

}  // namespace game
