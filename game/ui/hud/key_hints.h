// The keys of a player at a keyboard, shown until he has ridden an elevator. Two players see them in every run: they
// share the keys in another way than one has learnt them.
#pragma once

#include <optional>

#include "engine/core/per_program.h"
#include "engine/ui/fade_group.h"
#include "game/names.h"

namespace game {

class KeyHints : public Component {
    DESIGNED(KeyHints, secondsInEveryRun, mostMoves, areNeededByTwo, ofWhoIsAsked)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    bool HaveRoom() const;
    bool AreOfUse() const;

    float secondsInEveryRun = 0;
    int mostMoves = 1000;             // of a player: with more, his bar would lie over them
    bool areNeededByTwo = false;      // who choose with keys or controllers alone, also on a touch screen
    std::optional<int> ofWhoIsAsked;  // of two: shown only while this one removes a move or swaps two
    float _seconds = 0;               // since they appeared
    Ref<FadeGroup> _all;
    inline static PerProgram<bool> _isKnown;  // also in the next run
};

}  // namespace game
