// The practice room: the hero tries one move after the other on somebody who only stands there. Page Up and Page Down
// choose the move, Tab its stronger version; the attack button plays it, as often as he likes.
#pragma once

#include "engine/ui/text_in_world.h"
#include "game/character/unit.h"

namespace game {

class PracticeRoom : public Component {
    DESIGNED(PracticeRoom, partner, place, board)
public:
    const std::vector<Ref<CharacterMovementState>>& Moves() const { return _moves; }  // all that a player can hold
    void Choose(const CharacterMovementState& move);

    void OnStart() override;
    void OnFrame() override;

private:
    void Turn(int by);
    void KeepPartner();

    Ref<Template> partner;
    Vec3 place = Zero;  // where he stands
    Ref<TextInWorld> board;

    std::vector<Ref<CharacterMovementState>> _moves;
    size_t _chosen = 0;
    bool _isStronger = false;
    Ref<Unit> _partner;
    double _fallenAt = 0;
};

}  // namespace game
