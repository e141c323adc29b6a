// Shakes a piece of the interface: a bounce that dies away, a rumble, or both.
#pragma once

#include "engine/ui/rect_transform.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class UIShake : public SingletonBehaviour<UIShake> {
    DESIGNED(UIShake, yDistance, perlinDistance, defaultYShakeSpeed, defaultPerlinShakeSpeed, yShakeTime,
             yShakeDuration, yStengthM, yShakeCounter, yShakeSpeed, rumbleShakeTime, rumbleShakeDuration,
             rumbleShakeCurrentIntensity, rumbleStengthM, rumbleShakeSpeed)
public:
    float yDistance = 0.5f, perlinDistance = 0.36f;  // units that a strength of 1 moves it
    float defaultYShakeSpeed = 30;                   // radians a second, when a bounce begins
    float defaultPerlinShakeSpeed = 22;

    // A strength asked for once is never forgotten: later shakes are at least as strong.
    void ShakeY(float duration, float strengthM);
    void ShakeY(Vec3 position, float duration, float strengthM);  // weaker from afar
    void ShakeRumble(float duration, float strengthM, float speedM, float distanceM);
    void ShakeRumble(float duration, float strengthM, float speedM, Vec3 position);
    static float CalculateDistanceM(Vec3 position, Vec3 cameraCenter);  // 1 near by, 0 from 27 away

    void OnStart() override;
    void OnAfterFrame() override;

private:
    void Begin();
    void ApplyOffset();
    Vec3 Centre() const;

    float yShakeTime = 0, yShakeDuration = 20;  // left, and in all
    float yStengthM = 0, yShakeCounter = 0, yShakeSpeed = 30;
    float rumbleShakeTime = 0, rumbleShakeDuration = 20;
    float rumbleShakeCurrentIntensity = 0, rumbleStengthM = 0, rumbleShakeCounter = 0, rumbleShakeSpeed = 30;

    Ref<RectTransform> _rect;
    Vec2 _startOffset{0, 0};  // where it rests
    bool _isShaking = false;
};

}  // namespace game
