// Remembers that the player has seen the nightmare: after a while in it, or when he leaves it sooner.
#pragma once

#include "engine/core/time.h"
#include "engine/storage/settings.h"
#include "game/names.h"
#include "game/save/saved_keys.h"

namespace game {

class NightmareLevel : public Component {
    DESIGNED(NightmareLevel, _afterTime)
public:
    static bool HasBeenPassed() { return Settings::GetInt(SavedKeys::throughNightmare) > 0; }

    void OnFrame() override {
        if (_afterTime > 0 && (_afterTime -= Time::Delta()) <= 0) Remember();
    }
    void OnDestroy() override { Remember(); }

private:
    static void Remember() { Settings::SetInt(SavedKeys::throughNightmare, 1); }
    float _afterTime = 6;
};

}  // namespace game
