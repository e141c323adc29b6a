/*
 * Changes values over time and calls back when done. Make takes a RunningTween from a pool and
 * lists it in running; the Tween handed out is only a pointer with an id, which stops matching
 * once the slot is put away. Each frame Tick moves the listed tweens on through Advance, which
 * works out a value from the time alone and sets it. A sequence takes its parts out of the list
 * and advances them itself. Stopping only marks a tween as over; Tick puts it away after its loop,
 * so the list is not shortened under a caller that is walking it.
 */
#include "engine/core/tween.h"

#include <algorithm>
#include <deque>
#include <numbers>

#include "engine/core/errors.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {

using detail::TweenValue;

// Times are seconds of its own: 0 when it was made or, in a sequence, when its turn comes.
struct detail::RunningTween {
    struct Part {
        RunningTween* tween;
        // In seconds from the start of a loop of the sequence, its delay not counted.
        double at;
    };
    enum class Kind { Way, Rotation, Turn, Punch, PunchTurn, Sequence };

    uint64_t id = 0;
    Kind kind = Kind::Way;
    Ref<Object> target;
    std::function<TweenValue()> get;
    std::function<void(const TweenValue&)> set;
    std::function<void()> onComplete;
    TweenValue start{0}, to{0};  // to: what is reached, or how far it goes when relative
    double seconds = 0;          // of one loop
    double delay = 0;
    int loops = 1;
    EasingType easing = EasingType::QuadraticOut;
    int vibrations = 0;
    float elasticity = 0;
    bool isRelative = false, isYoyo = false, isUnscaled = false;

    std::vector<Part> parts;  // of a sequence, by time
    // Where the latest Then began; a With starts its tween at the same moment.
    double lastPart = 0;
    RunningTween* sequence = nullptr;  // that it is a part of

    uint64_t madeInFrame = 0;
    double time = 0;
    int64_t loop = 0;       // of a sequence
    bool hasBegun = false;  // the start value is known
    // A part of a sequence may end and be started again for the next loop; isOver, in contrast, is
    // final.
    bool hasEnded = false;
    bool isOver = false;  // to be put away
};
using detail::RunningTween;
using Kind = RunningTween::Kind;

namespace {

constexpr double Tolerance = 1e-5;  // frame times add up a little short

std::deque<RunningTween> all;  // a tween never moves; those that are over are used again
std::vector<RunningTween*> unused;
std::vector<RunningTween*> running;  // in the order they were made; none in place of one that joined a sequence
uint64_t lastId = 0;

RunningTween& Make(Object& target, double seconds) {
    if (unused.empty()) unused.push_back(&all.emplace_back());
    RunningTween& tween = *unused.back();
    unused.pop_back();
    tween.id = ++lastId;
    tween.target = target;
    tween.seconds = std::max(seconds, 0.0);
    // Tick compares this with the current frame, so that a new tween does not lose the time that
    // passed before it was made.
    tween.madeInFrame = Time::Frame();
    running.push_back(&tween);
    return tween;
}

void PutAway(RunningTween& tween) {
    // Parts first, as the next line empties the list of them. It also sets the id back to 0, which
    // no handle carries, and lets go of the stored functions.
    for (const RunningTween::Part& part : tween.parts) PutAway(*part.tween);
    tween = RunningTween();
    unused.push_back(&tween);
}

bool IsGone(const RunningTween& tween) {
    const Object* const target = tween.target.Get();
    return !target || target->IsDying();
}

double LoopLength(const RunningTween& tween) {
    // Without a least length, an endless sequence of length 0 would never leave the loop in
    // AdvanceSequence.
    return tween.loops < 0 ? std::max(tween.seconds, 0.001) : tween.seconds;  // an endless one takes some time
}
// The delay counts once, not per loop: delay 1, 2 seconds and 3 loops make 7.
double Length(const RunningTween& tween) {
    return tween.loops < 0 ? std::numeric_limits<double>::infinity() : tween.delay + tween.seconds * tween.loops;
}

// Out to the full amount, then from side to side, ever less, and back.
double Punch(double t, int swings, float elasticity) {
    // With 4 swings and elasticity 0.5 the turning points are 0, 1, -0.33, 0.33 and 0. The divisor
    // needs at least 2 swings, which Swinging sees to.
    const auto turningPoint = [&](int i) {
        if (i == 0) return 0.0;
        return (i % 2 == 1 ? 1.0 : -static_cast<double>(elasticity)) * (swings - i) / (swings - 1);
    };
    // At t = 1 the product is already the number of swings; held to the last swing, the smoothing
    // reaches 1 and the result is the final turning point, 0. So a punch ends where it began.
    const int swing = std::min(static_cast<int>(t * swings), swings - 1);
    const double smooth = (1 - std::cos((t * swings - swing) * std::numbers::pi)) / 2;
    return turningPoint(swing) + (turningPoint(swing + 1) - turningPoint(swing)) * smooth;
}

TweenValue Packed(Quat q) {
    return {q.x, q.y, q.z, q.w};
}
Quat Unpacked(const TweenValue& v) {
    const Vec4 f(v);
    return QuatXYZW(f.x, f.y, f.z, f.w);
}

// Here t is the share of a loop, 0 to 1. What the field to means depends on the kind: an end
// value, a distance when relative, or the amount of a turn or punch. Punches take no easing, since
// their curve has its own.
TweenValue At(const RunningTween& tween, double t) {
    const auto eased = [&] { return static_cast<double>(Ease(tween.easing, static_cast<float>(t))); };
    const auto turned = [&](double share) {
        // The angles are scaled before they become a quaternion, so a turn of 720 degrees really
        // goes round twice; a slerp between two orientations would lose the full turns.
        return Packed(Unpacked(tween.start) * Euler(Vec3(Vec4(tween.to * share))));
    };
    switch (tween.kind) {
        case Kind::Rotation:
            return Packed(glm::slerp(Unpacked(tween.start), Unpacked(tween.to), static_cast<float>(eased())));
        case Kind::Turn:
            return turned(eased());
        case Kind::PunchTurn:
            return turned(Punch(t, tween.vibrations, tween.elasticity));
        case Kind::Punch:
            return tween.start + tween.to * Punch(t, tween.vibrations, tween.elasticity);
        default:
            // From 5 with to = 2, this ends at 7 when relative and at 2 otherwise.
            return tween.start + (tween.isRelative ? tween.to : tween.to - tween.start) * eased();
    }
}

// How far through a loop it is at a time: 0 to 1, and back again on a yoyo's way back.
double ShareOfLoop(const RunningTween& tween, double time) {
    // A yoyo of 1 second loops at time 1.25 is in loop 1, a quarter through, and on its way back,
    // so the answer is 0.75.
    const double length = LoopLength(tween), since = time - tween.delay;
    if (since < 0) return 0;
    double loop = 0, share = 1;
    if (length > 0) {
        loop = std::floor(since / length);
        // At the very end the division gives one loop too many: 3 loops of 1 second at time 3 give
        // 3. Held to loop 2, the share becomes 1, the end, and not 0, the start of another loop.
        if (tween.loops >= 0) loop = std::min(loop, tween.loops - 1.0);
        share = std::min(since / length - loop, 1.0);
    } else {
        // Without length it stands at the end of its last loop; a yoyo of two loops is then back
        // at its start.
        loop = tween.loops - 1;
    }
    return tween.isYoyo && std::fmod(loop, 2) == 1 ? 1 - share : share;
}

// Sets the values of a time, without calling anything.
void Show(RunningTween& tween, double time) {
    // Before it has begun there is no start value to work from, so a part that has not had its
    // turn is left alone.
    if (!tween.hasBegun || IsGone(tween)) return;
    const double share = ShareOfLoop(tween, time);
    if (tween.kind == Kind::Sequence) {
        // Backwards, so that of several on one value the one whose time it is comes last.
        const double within = share * tween.seconds;
        // Parts that are already finished at this moment are skipped. One that has begun but lies
        // ahead gets a negative time, which shows its start value; this is how a way back undoes
        // later parts.
        for (auto part = tween.parts.rbegin(); part != tween.parts.rend(); ++part)
            if (within < part->at + Length(*part->tween)) Show(*part->tween, within - part->at);
    } else if (tween.set) {
        tween.set(At(tween, share));
    }
}

// The start value and hasBegun stay, so each loop runs from the same place and a relative part
// does not creep further every time.
void StartAgain(RunningTween& tween) {
    tween.hasEnded = false;
    tween.time = 0;
    tween.loop = 0;
    for (const RunningTween::Part& part : tween.parts) StartAgain(*part.tween);
}

void Advance(RunningTween& tween, double time);

// A part counts as stopped when any sequence around it is, however deep it is nested.
bool IsStopped(const RunningTween& tween) {
    return tween.isOver || (tween.sequence && IsStopped(*tween.sequence));
}

// Returns early when something that is called ends the sequence.
void AdvanceParts(RunningTween& sequence, double within) {
    for (const RunningTween::Part& part : sequence.parts) {
        // Parts stand in order of time, as lastPart never goes down, so the first one still ahead
        // ends the search.
        if (part.at > within + Tolerance || IsStopped(sequence)) return;
        Advance(*part.tween, within - part.at);
    }
}

void AdvanceSequence(RunningTween& sequence, double time) {
    const double length = LoopLength(sequence);
    const double since = time - sequence.delay;
    // Goes through every loop that the time has passed, so none of the calls in them are lost.
    // With 1 second loops, a jump from 0 to 2.5 finishes loops 0 and 1 and leaves loop 2 at 0.5.
    while (!IsStopped(sequence)) {
        const bool isWayBack = sequence.isYoyo && sequence.loop % 2 == 1;
        const double within = std::min(since - static_cast<double>(sequence.loop) * length, length);
        const bool isLoopOver = within >= length - Tolerance;
        // The way back only shows values: no part begins or completes, and nothing is called.
        if (isWayBack)
            Show(sequence, time);
        else
            AdvanceParts(sequence, isLoopOver ? length : within);
        if (!isLoopOver || (sequence.loops >= 0 && sequence.loop + 1 >= sequence.loops)) return;
        ++sequence.loop;
        // After the way out the parts must stay as they ended, for the way back to run them in
        // reverse. They start again only after that.
        if (sequence.isYoyo && !isWayBack) continue;
        // Puts all values back to the start at once; otherwise those of a later part would keep
        // their end values until its turn came.
        if (!sequence.isYoyo) Show(sequence, sequence.delay);
        for (const RunningTween::Part& part : sequence.parts) StartAgain(*part.tween);
    }
}

// On to a time; ends when that is its last. What it sets or calls may stop it or make others.
void Advance(RunningTween& tween, double time) {
    if (tween.hasEnded || tween.isOver) return;
    // Ends without onComplete. A part whose target is gone ends alone, and its sequence goes on.
    if (IsGone(tween)) {
        tween.hasEnded = true;
        return;
    }
    tween.time = time;
    if (time < tween.delay - Tolerance) return;
    const bool isLast = time >= Length(tween) - Tolerance;
    // The last time is exact, so the final value is reached even when a frame overshoots or falls
    // within the tolerance.
    time = isLast ? Length(tween) : std::max(time, tween.delay);
    if (!tween.hasBegun) {
        // The start is read only now, after the delay or when the turn in a sequence comes, so a
        // tween goes on from where an earlier one left the value.
        tween.hasBegun = true;
        if (tween.get) tween.start = tween.get();
    }
    if (tween.kind == Kind::Sequence)
        AdvanceSequence(tween, time);
    else
        Show(tween, time);
    // The setter or a call inside a sequence may have stopped it; then it does not count as
    // completed.
    if (!isLast || IsStopped(tween)) return;
    tween.hasEnded = true;
    if (!tween.sequence) tween.isOver = true;  // what is called now finds it ended
    if (tween.onComplete) tween.onComplete();
}

void AdvanceGuarded(RunningTween& tween, double time) {
    // A call that fails ends the tween, so it is not tried again in every frame.
    if (!Guarded(tween.target.Get(), [&] { Advance(tween, time); })) tween.isOver = true;
    // Needed for a target that is gone, where Advance sets hasEnded alone.
    if (tween.hasEnded) tween.isOver = true;
}

void End(RunningTween& tween, bool complete) {
    if (tween.isOver) return;
    // An endless tween has no last value to go to, so completing it merely stops it. Others jump
    // to their end, set it and make their calls at once.
    if (complete && tween.loops >= 0)
        AdvanceGuarded(tween, Length(tween));
    else
        tween.isOver = true;
}

void EndAll(const Object& target, bool complete) {
    const size_t count = running.size();  // those that a completion makes are not meant
    // By index, as a completion may add to the list and move its storage. Parts are not listed, so
    // a sequence is found by its own target and not by theirs.
    for (size_t i = 0; i < count; ++i)
        if (running[i] && running[i]->target == &target) End(*running[i], complete);
}

}  // namespace

// Drives the tweens for one world. The lists are file-wide, so they are cleared both when it is
// made and when it goes; lastId runs on, and handles from an earlier world do not match new
// tweens.
class Tweens final : public System {
public:
    Tweens() { Clear(); }
    ~Tweens() override { Clear(); }

    void Tick() override {
        const size_t count = running.size();  // those that are made meanwhile wait for the next frame
        for (size_t i = 0; i < count; ++i) {
            if (!running[i] || running[i]->isOver) continue;
            RunningTween& tween = *running[i];
            // One made earlier in this frame is advanced by 0: it reads and shows its start now
            // and keeps its full length.
            const bool isNew = tween.madeInFrame == Time::Frame();
            const float passed = isNew ? 0 : tween.isUnscaled ? Time::UnscaledDelta() : Time::Delta();
            // While the game time is stopped, a scaled tween that has begun is not set again, so
            // others may change the value.
            if (passed > 0 || !tween.hasBegun) AdvanceGuarded(tween, tween.time + static_cast<double>(passed));
        }
        // Empty places belonged to tweens that joined a sequence; those are put away together with
        // it.
        std::erase_if(running, [](RunningTween* tween) {
            if (tween && !tween->isOver) return false;
            if (tween) PutAway(*tween);
            return true;
        });
    }

private:
    static void Clear() {
        // Nothing is completed or called here.
        for (RunningTween* const tween : std::exchange(running, {}))
            if (tween) PutAway(*tween);
    }
};

std::unique_ptr<System> MakeTweens() {
    return std::make_unique<Tweens>();
}

// ---- what changes

Tween::Tween(RunningTween* tween) : _running(tween), _id(tween->id) {}

Tween Tween::Start(Object& target, Get get, Set set, const TweenValue& to, float seconds) {
    RunningTween& tween = Make(target, static_cast<double>(seconds));
    tween.get = std::move(get);
    tween.set = std::move(set);
    tween.to = to;
    return &tween;
}

Tween Tween::Position(SceneObject& object, Vec3 to, float seconds) {
    return Value(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, to, seconds);
}
Tween Tween::Scale(SceneObject& object, Vec3 to, float seconds) {
    return Value(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, to, seconds);
}

// Only the one axis is written, so that others may move the rest.
template <auto Read, auto Write>
static Tween OneAxis(SceneObject& object, Axis axis, float to, float seconds) {
    const int i = static_cast<int>(axis);
    return Tween::Value(
        object, [i](SceneObject& o) { return (o.*Read)()[i]; },
        [i](SceneObject& o, float value) {
            Vec3 all = (o.*Read)();
            all[i] = value;
            (o.*Write)(all);
        },
        to, seconds);
}
Tween Tween::Position(SceneObject& object, Axis axis, float to, float seconds) {
    return OneAxis<&SceneObject::LocalPosition, &SceneObject::SetLocalPosition>(object, axis, to, seconds);
}
Tween Tween::WorldPosition(SceneObject& object, Axis axis, float to, float seconds) {
    return OneAxis<&SceneObject::Position, &SceneObject::SetPosition>(object, axis, to, seconds);
}
Tween Tween::Scale(SceneObject& object, Axis axis, float to, float seconds) {
    return OneAxis<&SceneObject::LocalScale, &SceneObject::SetLocalScale>(object, axis, to, seconds);
}

Tween Tween::Rotation(SceneObject& object, Quat to, float seconds) {
    const Tween tween = Start(
        object, [&object] { return Packed(object.LocalRotation()); },
        [&object](const TweenValue& v) { object.SetLocalRotation(Unpacked(v)); }, Packed(to), seconds);
    // The four numbers must be blended as a rotation; Way, the kind it was made with, would mix
    // them one by one.
    tween._running->kind = Kind::Rotation;
    return tween;
}
Tween Tween::Turn(SceneObject& object, Vec3 degrees, float seconds) {
    // The identity only fills the place until the degrees are put there below; reading and writing
    // the rotation are the same for both kinds.
    const Tween tween = Rotation(object, Quat(1, 0, 0, 0), seconds);
    tween._running->kind = Kind::Turn;
    tween._running->to = detail::ToTweenValue(degrees);
    return tween;
}

Tween Tween::Number(Object& target, double from, double to, float seconds, std::function<void(double)> set) {
    return Start(
        target, [from] { return TweenValue(from, 0, 0, 0); }, [set = std::move(set)](const TweenValue& v) { set(v.x); },
        TweenValue(to, 0, 0, 0), seconds);
}

Tween Tween::Swinging(float seconds, int vibrationsASecond, float elasticity) const {
    _running->kind = _running->kind == Kind::Turn ? Kind::PunchTurn : Kind::Punch;
    // Half a second at 10 a second makes 5 swings. Fewer than 2 would make Punch divide by zero.
    _running->vibrations = std::max(RoundToInt(seconds * static_cast<float>(vibrationsASecond)), 2);
    _running->elasticity = elasticity;
    return *this;
}
Tween Tween::PunchPosition(SceneObject& object, Vec3 amount, float seconds, int vibrationsASecond, float elasticity) {
    return Position(object, amount, seconds).Swinging(seconds, vibrationsASecond, elasticity);
}
Tween Tween::PunchScale(SceneObject& object, Vec3 amount, float seconds, int vibrationsASecond, float elasticity) {
    return Scale(object, amount, seconds).Swinging(seconds, vibrationsASecond, elasticity);
}
Tween Tween::PunchRotation(SceneObject& object, Vec3 degrees, float seconds, int vibrationsASecond, float elasticity) {
    return Turn(object, degrees, seconds).Swinging(seconds, vibrationsASecond, elasticity);
}

Tween Tween::Wait(Object& target, float seconds) {
    // With nothing to read or set, only its length and its completion matter.
    return Start(target, nullptr, nullptr, {}, seconds);
}

// ---- how it changes

RunningTween* Tween::Running() const {
    // Null for a tween that has ended, was stopped, or whose slot now serves another; the methods
    // that change a tween then do nothing. A part between two loops of its sequence counts as
    // ended too.
    return _running && _running->id == _id && !_running->isOver && !_running->hasEnded ? _running : nullptr;
}

Tween Tween::Ease(EasingType easing) {
    if (RunningTween* const tween = Running()) tween->easing = easing;
    return *this;
}
Tween Tween::Relative() {
    if (RunningTween* const tween = Running()) tween->isRelative = true;
    return *this;
}
Tween Tween::Delay(float seconds) {
    // To be set before the tween joins a sequence, like the loops: Put takes its length at that
    // moment and places what follows by it.
    if (RunningTween* const tween = Running()) tween->delay = std::max(static_cast<double>(seconds), 0.0);
    return *this;
}
Tween Tween::Loops(int count) {
    // A count of 0 becomes 1, and any negative one becomes -1, for endless.
    if (RunningTween* const tween = Running()) tween->loops = count < 0 ? -1 : std::max(count, 1);
    return *this;
}
Tween Tween::Yoyo(int count) {
    // Each way is one loop, so a count of 2 goes out and back once.
    if (RunningTween* const tween = Running()) tween->isYoyo = true;
    return Loops(count);
}
Tween Tween::Unscaled() {
    // Only read for tweens in the running list: for a part, the setting of its outermost sequence
    // decides.
    if (RunningTween* const tween = Running()) tween->isUnscaled = true;
    return *this;
}
Tween Tween::OnComplete(std::function<void()> call) {
    if (RunningTween* const tween = Running()) tween->onComplete = std::move(call);
    return *this;
}

// ---- sequences

Tween Tween::Sequence(Object& target) {
    // Begins with length 0; Put makes it longer with each part.
    const Tween tween = Wait(target, 0);
    tween._running->kind = Kind::Sequence;
    return tween;
}

Tween Tween::Put(Tween part, bool isBeside) {
    RunningTween* const sequence = Running();
    RunningTween* const tween = part.Running();
    if (!sequence || !tween) return *this;
    // Nothing could follow an endless part, and a tween that is in a sequence already would be
    // advanced twice.
    if (sequence->kind != Kind::Sequence || sequence == tween || tween->sequence || tween->loops < 0)
        throw ArgumentError("Only a sequence takes tweens in, and only such that have an end", "part");
    // Emptied, not erased: a callback may build a sequence while Tick or EndAll walks the list by
    // index, and erasing would shift the rest.
    std::replace(running.begin(), running.end(), tween, static_cast<RunningTween*>(nullptr));
    tween->sequence = sequence;
    if (!isBeside) sequence->lastPart = sequence->seconds;
    sequence->parts.push_back({tween, sequence->lastPart});
    // Then(A) of 1 second, With(B) of 2 and Then(C) put A and B at 0 and C at 2, since the longer
    // one decides.
    sequence->seconds = std::max(sequence->seconds, sequence->lastPart + Length(*tween));
    return *this;
}
Tween Tween::Then(Tween next) {
    return Put(next, false);
}
Tween Tween::With(Tween beside) {
    return Put(beside, true);
}
Tween Tween::Wait(float seconds) {
    RunningTween* const sequence = Running();
    // The pause is a part like any other, so a With after it starts together with the pause.
    return sequence ? Then(Wait(*sequence->target, seconds)) : *this;
}
Tween Tween::Call(std::function<void()> call) {
    RunningTween* const sequence = Running();
    // A part without length whose completion is the call, so it comes again in every forward loop
    // of the sequence.
    return sequence ? Then(Wait(*sequence->target, 0).OnComplete(std::move(call))) : *this;
}

// ---- later

bool Tween::IsRunning() const {
    return Running() != nullptr;
}
void Tween::Stop() const {
    // The value stays as it is now, and onComplete is not called.
    if (RunningTween* const tween = Running()) End(*tween, /*complete*/ false);
}
void Tween::Complete() const {
    if (RunningTween* const tween = Running()) End(*tween, /*complete*/ true);
}

bool Tween::IsRunning(const Object& target) {
    return std::any_of(running.begin(), running.end(),
                       [&](const RunningTween* tween) { return tween && !tween->isOver && tween->target == &target; });
}
void Tween::Stop(const Object& target) {
    EndAll(target, /*complete*/ false);
}
void Tween::Complete(const Object& target) {
    EndAll(target, /*complete*/ true);
}

}  // namespace engine
