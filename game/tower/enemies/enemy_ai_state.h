// What an enemy is about: he waits, works, looks for his way to somebody, charges, strikes or runs away. A state only
// says which buttons he presses. Each transition makes a new one.
#pragma once

#include "game/names.h"

namespace game {

class EnemyAI;

struct EnemyButtons {
    bool &up, &down, &left, &right, &primary, &melee, &jump, &facingUp, &facingDown;
};

class EnemyAIState {
public:
    virtual ~EnemyAIState() = default;
    virtual void Start(EnemyAI&) {}
    virtual void Update(EnemyAI&) {}
    virtual void Exit(EnemyAI&) {}
    virtual void GetInput(EnemyAI&, const EnemyButtons&) {}
};

class EnemyIdleState final : public EnemyAIState {
public:
    void Update(EnemyAI& ai) override;

private:
    float timer = 0;
};

class EnemyWorkingState final : public EnemyAIState {
public:
    void Update(EnemyAI& ai) override;
    void GetInput(EnemyAI& ai, const EnemyButtons& buttons) override;

private:
    void Type(const EnemyAI& ai);
    bool Notices(const EnemyAI& ai) const;

    bool _primaryOneFrame = false;
    float _transitionDelay = 0, _leftPressTime = 0, _rightPressTime = 0, _workingCounter = 0;
    int _workCount = 0;
    float timer = 0;
};

// Walks along ways, ladders included.
class EnemySearcherAIState final : public EnemyAIState {
public:
    void Start(EnemyAI& ai) override;
    void Update(EnemyAI& ai) override;
    void Exit(EnemyAI& ai) override;
    void GetInput(EnemyAI& ai, const EnemyButtons& buttons) override;

private:
    bool GoesStraightAtHim(const EnemyAI& ai);

    Vec3 direction = Zero;
    bool _isBeforeStep = false;  // the way goes on higher, and no ladder leads there
};

// Straight at him, and down through gaps.
class EnemyChargerAIState final : public EnemyAIState {
public:
    void Update(EnemyAI& ai) override;
    void GetInput(EnemyAI& ai, const EnemyButtons& buttons) override;

private:
    Vec3 direction = Zero;
};

class EnemyFleeingAIState final : public EnemyAIState {
public:
    explicit EnemyFleeingAIState(float seconds = Infinity) : time(seconds) {}
    void Update(EnemyAI& ai) override;
    void GetInput(EnemyAI& ai, const EnemyButtons& buttons) override;

private:
    Vec3 direction = Zero;
    float time;
};

class EnemyAttackState final : public EnemyAIState {
public:
    void Start(EnemyAI& ai) override;
    void Update(EnemyAI& ai) override;
    void GetInput(EnemyAI& ai, const EnemyButtons& buttons) override;

private:
    bool hasPunched = false;
    float timer = 0;
};

}  // namespace game
