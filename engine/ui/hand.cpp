#include "engine/ui/hand.h"

#include "engine/core/time.h"

namespace engine {

static const Costly* PriceOf(const SceneObject* thing) {
    for (; thing; thing = thing->Parent())
        if (const Costly* const price = thing->GetComponent<Costly>(); price && price->IsActiveAndEnabled())
            return price;
    return nullptr;
}

// What comes so soon is what he pressed for: a finger opens a window only as it lets go.
constexpr double answer = 0.2;

void Hand::Finds(SceneObject* thing) {
    Finds(thing, Time::UnscaledNow());
}
void Hand::Finds(SceneObject* thing, double since) {
    if (_on == thing) return;
    _on = thing;
    _cameAt = since;
    const bool isDear = PriceOf(thing) != nullptr;
    // Else it was there when he last meant a press. One beside a question has not answered it.
    _isSurprised = since >= (isDear ? _readAt : _meantAt);
    _hasSteered = false;
    if (isDear && since - _meantAt >= answer) _steeredAt = since;  // he fights, and still runs
}

void Hand::GoesTo(SceneObject* thing) {
    _on = thing;
    _isSurprised = _isSurprised && PriceOf(thing);  // that must be read all the same
}

void Hand::AimsAt(SceneObject* thing) {
    _on = thing;
    _isSurprised = false;
}

bool Hand::IsMeant(double before, float rest, float untilSeen) const {
    const double now = Time::UnscaledNow();
    return !_isSurprised || now - before >= rest || now - _cameAt >= untilSeen;
}

bool Hand::Presses(SceneObject* thing, bool isAiming) {
    const Costly* const price = PriceOf(thing);
    const bool isDear = price && !isAiming;
    const double before = _cameAt - _pressedAt < answer ? _pressedAt : _cameAt;
    _isSurprised = !IsMeant(before, isDear ? price->rest : usualRest, isDear ? price->untilSeen : usuallySeen);
    _on = thing;
    _pressedAt = Time::UnscaledNow();
    if (_isSurprised)
        _steeredAt = _pressedAt;  // he is still busy with what was there before
    else if (thing)
        _meantAt = _pressedAt;  // a blow with a key is for nothing on the screen
    if (!_isSurprised && price) _readAt = _pressedAt;
    return !_isSurprised;
}

bool Hand::Steers() {
    const Costly* const price = PriceOf(_on.Get());
    _hasSteered = _hasSteered || IsMeant(_steeredAt, usualRest, price ? price->untilSeen : usuallySeen);
    _steeredAt = Time::UnscaledNow();
    if (!_hasSteered) _pressedAt = _steeredAt;
    return _hasSteered;
}

}  // namespace engine
