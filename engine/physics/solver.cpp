#include "engine/physics/solver.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "engine/physics/fours.h"

namespace engine {

// What is solved together until it settles.
struct Solver::Crowd {
    std::vector<PointFour> points;
    std::vector<RowFour> rows;
    std::vector<ContactFour> contacts;  // without friction
    std::vector<RoughContactFour> roughContacts;

    template <class Call>
    void EachKind(Call&& call) {
        call(points);
        call(rows);
        call(contacts);
        call(roughContacts);
    }
    template <class Call>
    void Each(Call&& call) {
        EachKind([&](auto& fours) {
            for (auto& four : fours) call(four);
        });
    }
};

Solver::Solver() = default;
Solver::~Solver() = default;

void Solver::Clear() {
    bodies.assign(1, SolverBody());
    points.clear();
    rows.clear();
    contacts.clear();
}

int Solver::Add(const SolverBody& body) {
    bodies.push_back(body);
    return static_cast<int>(bodies.size()) - 1;
}

void Solver::Solve(float warmth) {
    _moving.clear();
    for (const SolverBody& body : bodies) _moving.push_back({ToFloat4(body.velocity), ToFloat4(body.spin)});
    _pushed.assign(bodies.size(), MovingBody{});
    FindGroups();
    FindCrowds();
    const auto any = [](const auto&) { return true; };
    Arrange(points, &Crowd::points, any);
    Arrange(rows, &Crowd::rows, any);
    const auto isRough = [](const ContactConstraint& contact) { return contact.friction > 0; };
    Arrange(contacts, &Crowd::contacts, std::not_fn(isRough));
    Arrange(contacts, &Crowd::roughContacts, isRough);
    for (size_t i = 0; i < _crowdCount; ++i) {
        Crowd& crowd = _crowds[i];
        crowd.Each([&](auto& four) {
            four.Prepare(warmth);
            four.Begin(_moving.data());
        });
        Iterate(crowd);
        TakeImpulses(crowd);
        PushApart(crowd);
    }
}

// Flattened: called one by one, its many small parts would cost more than they do.
[[gnu::flatten]] void Solver::Iterate(Crowd& crowd) {
    static constexpr float settled = 1e-5f;  // speed squared, of all together
    static constexpr int enough = 250;       // a misprint in the data must not stop the game
    int iterations = 0;
    crowd.Each([&](const Four& four) { iterations = std::max(iterations, four.iterations); });
    MovingBody* const all = _moving.data();
    float change = 0;
    for (int i = 0; i < std::min(iterations, enough); ++i) {
        Float4 changed{};
        crowd.Each([&](auto& four) {
            if (i < four.iterations) changed += four.Correct(all);
        });
        change = Sum(changed);
        if (change < settled) break;
    }
    // Whoever was lost in numbers too large starts afresh in the next step.
    if (!std::isfinite(change)) crowd.Each([](auto& four) { four.ForgetLost(); });
}

void Solver::TakeImpulses(const Crowd& crowd) {
    const auto each = [](const auto& fours, auto& constraints, auto&& take) {
        for (const auto& four : fours)
            for (int lane = 0; lane < four.count; ++lane)
                take(constraints[static_cast<size_t>(four.places[lane])], four, static_cast<size_t>(lane));
    };
    each(crowd.points, points, [](PointConstraint& point, const PointFour& four, size_t lane) {
        point.impulse = four.impulse.Get(lane);
        point.driveImpulse = four.driveImpulse.Get(lane);
    });
    each(crowd.rows, rows,
         [](RowConstraint& row, const RowFour& four, size_t lane) { row.impulse = four.direction.impulse[lane]; });
    const auto take = [](ContactConstraint& c, const auto& four, size_t lane) { c.impulse = four.Impulse(lane); };
    each(crowd.contacts, contacts, take);
    each(crowd.roughContacts, contacts, take);
}

// Parts what overlaps, and joins what has come apart, by moving it, without giving it any speed: nobody is thrown by
// what appears beside him, and what can't be put right, as in a wedged thing, is not asked for more strongly each time.
[[gnu::flatten]] void Solver::PushApart(Crowd& crowd) {
    static constexpr int iterations = 8;
    const auto overlap = [](const ContactFour& four) { return IsAny(four.push > 0); };
    const auto isOpen = [](const PointFour& four) { return IsAny(Dot(four.push, four.push) > 0.0004f); };
    const auto isOff = [](const RowFour& four) { return IsAny(four.push * four.push > 0.0004f); };
    if (std::none_of(crowd.contacts.begin(), crowd.contacts.end(), overlap) &&
        std::none_of(crowd.roughContacts.begin(), crowd.roughContacts.end(), overlap) &&
        std::none_of(crowd.points.begin(), crowd.points.end(), isOpen) &&
        std::none_of(crowd.rows.begin(), crowd.rows.end(), isOff))
        return;
    for (RowFour& four : crowd.rows) four.direction.impulse = Float4{};
    for (ContactFour& four : crowd.contacts) four.normal.impulse = Float4{};
    for (ContactFour& four : crowd.roughContacts) four.normal.impulse = Float4{};
    for (int i = 0; i < iterations; ++i) {
        for (const PointFour& four : crowd.points) four.PushApart(_pushed.data());
        for (RowFour& four : crowd.rows) four.PushApart(_pushed.data());
        for (ContactFour& four : crowd.contacts) four.PushApart(_pushed.data());
        for (ContactFour& four : crowd.roughContacts) four.PushApart(_pushed.data());
    }
}

// ---- who is solved with whom

void Solver::FindGroups() {
    _groups.resize(bodies.size());
    std::iota(_groups.begin(), _groups.end(), 0);
    // Each points to an older one of its group, the oldest to itself.
    const auto oldest = [&](int body) {
        int* const groups = _groups.data();
        while (groups[body] != body) body = groups[body] = groups[groups[body]];
        return body;
    };
    const auto unite = [&](const auto& constraints) {
        for (const auto& constraint : constraints) {
            if (constraint.a == 0 || constraint.b == 0) continue;
            const int a = oldest(constraint.a), b = oldest(constraint.b);
            _groups[static_cast<size_t>(std::max(a, b))] = std::min(a, b);
        }
    };
    unite(points);
    unite(rows);
    unite(contacts);
    _groupCount = 0;
    for (size_t i = 0; i < _groups.size(); ++i)  // the older one has its number already
        _groups[i] = _groups[i] == static_cast<int>(i) ? _groupCount++ : _groups[static_cast<size_t>(_groups[i])];
}

// A group alone would leave most lanes empty. The slow ones go together, since they settle sooner.
void Solver::FindCrowds() {
    static constexpr int enough = 100;  // constraints: more would not stay close at hand for the processor
    _groupInfos.assign(static_cast<size_t>(_groupCount), GroupInfo{});
    const auto count = [this](const auto& constraints) {
        for (const auto& constraint : constraints) ++InfoOf(std::max(constraint.a, constraint.b)).size;
    };
    count(points);
    count(rows);
    count(contacts);
    for (size_t i = 0; i < bodies.size(); ++i) {
        float& fastest = InfoOf(static_cast<int>(i)).fastest;
        fastest = std::max(fastest, LengthSquared(bodies[i].velocity));
    }
    _order.resize(_groupInfos.size());
    std::iota(_order.begin(), _order.end(), size_t{0});
    std::sort(_order.begin(), _order.end(), [this](size_t a, size_t b) {
        return std::pair(_groupInfos[a].fastest, a) < std::pair(_groupInfos[b].fastest, b);
    });
    _crowdCount = 0;
    int size = enough;
    for (const size_t group : _order) {
        if (size >= enough) {
            size = 0;
            ++_crowdCount;
        }
        size += _groupInfos[group].size;
        _groupInfos[group].crowd = _crowdCount - 1;
    }
    if (_crowds.size() < _crowdCount) _crowds.resize(_crowdCount);
    for (Crowd& crowd : _crowds) crowd.EachKind([](auto& fours) { fours.clear(); });
}

// Puts constraints of a kind side by side. Each has its turn after all those before it that move one of its bodies, so
// the outcome is the same as if they were corrected one by one.
template <class Constraint, class Kind, class IsOfKind>
void Solver::Arrange(const std::vector<Constraint>& constraints, std::vector<Kind> Crowd::*kind, IsOfKind&& isOfKind) {
    _nextTurns.assign(bodies.size(), 0);
    for (size_t i = 0; i < constraints.size(); ++i) {
        if (!isOfKind(constraints[i])) continue;
        size_t& nextOfA = _nextTurns[static_cast<size_t>(constraints[i].a)];
        size_t& nextOfB = _nextTurns[static_cast<size_t>(constraints[i].b)];
        const size_t turn = std::max(nextOfA, nextOfB);
        nextOfA = nextOfB = turn + 1;
        _nextTurns[0] = 0;  // nothing moves the world, so nobody waits for it
        if (_turns.size() <= turn) _turns.resize(turn + 1);
        _turns[turn].push_back(i);
    }
    for (std::vector<size_t>& turn : _turns) {
        if (turn.empty()) break;
        _openFours.assign(_crowdCount, 0);  // the places of those that are not full yet, counted from 1
        for (const size_t i : turn) {
            const Constraint& constraint = constraints[i];
            const size_t crowd = InfoOf(std::max(constraint.a, constraint.b)).crowd;
            std::vector<Kind>& fours = _crowds[crowd].*kind;
            size_t& open = _openFours[crowd];
            if (open == 0 || fours[open - 1].count == Four::size) {
                fours.emplace_back();
                open = fours.size();
            }
            Kind& four = fours[open - 1];
            four.iterations = std::max(four.iterations, constraint.iterations);
            four.Set(four.Add(constraint.a, constraint.b, bodies, static_cast<int>(i)), constraint);
        }
        turn.clear();
    }
}

}  // namespace engine
