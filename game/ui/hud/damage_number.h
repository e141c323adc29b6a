// A number that rises from a hit and vanishes; also the banner of a blow that kills at once. A number that has vanished
// stays there, switched off, and can be set up again for the next hit. Font and size:
// assets/effects/hits.json.
#pragma once

#include "engine/core/per_program.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class DamageNumber : public Component {
    DESIGNED(DamageNumber, text, _bannerFont, _bannerSound)
public:
    void Setup(int number, Colour color);  // 0 or less: so much was healed
    void SetupOnePunch();
    void Vanish();
    bool HasBeenRead() const { return _age > 0.35f; }  // and makes room for the next one

    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr float OnePunchLife = 1.8f, OnePunchScale = 1.54f;
    void AnimateNumber(float time);
    void AnimateBanner(float time);

    Ref<TextInWorld> text;
    Ref<Font> _bannerFont;
    Ref<EffectSoundBank> _bannerSound;

    inline static PerProgram<bool> _nextIsDeath;  // the two banners take turns
    inline static PerProgram<bool> _nextLeansLeft;
    float _life = 1;
    float _age = 0, _size = 1;
    Colour _colour;
    bool _isOnePunch = false;
    float _onePunchTime = 0;
    Vec3 _baseScale = One, _basePlace = Zero;
};

}  // namespace game
