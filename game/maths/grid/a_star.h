// The cheapest way through anything whose places know their neighbours:
//
//   class Room : public IAStarNode<Room> { ... };
//   std::vector<Room*> way = AStar<Room>::FindPath(&hall, &cellar);
#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/maths.h"
#include "game/foundation/containers/priority_queue.h"

namespace game {

template <class T>
class AStar;

// What a node keeps for the search. It belongs to the node; only the search writes it.
template <class T>
struct AStarScore {
    float FScore = 0;  // the estimated cost of a whole way through here
    float GScore = 0;  // the cost from the start to here
    T* Previous = nullptr;
    uint32_t LastSearchIndex = 0;
};

template <class T>
class IAStarNode {
public:
    virtual std::vector<T*> GetAStarNeighbours() = 0;
    virtual AStarScore<T>& GetAStarScore() = 0;
    virtual float GetAStarHeuristic(const T& destination) const = 0;  // never more than the real cost
    virtual float GetAStarTraversalCost(const T& neighbour) const = 0;

protected:
    ~IAStarNode() = default;
};

template <class T>
class AStar {
public:
    // From the source to the destination, both included; empty when there is no way.
    static std::vector<T*> FindPath(T* source, T* destination) {
        if (!source || !destination) return {};
        ++_searchIndex;
        Reset(*source, source->GetAStarHeuristic(*destination), 0);
        // The queue keeps the estimate as it was: one that is lowered while its node waits would break the order.
        PriorityQueue<Entry> open([](const Entry& a, const Entry& b) { return CompareTo(a.estimate, b.estimate); });
        open.Enqueue({source->GetAStarScore().FScore, source});
        while (open.Count() > 0) {
            T& current = *open.Dequeue().node;
            if (&current == destination) return PathTo(destination);
            const float costSoFar = current.GetAStarScore().GScore;
            for (T* const neighbour : current.GetAStarNeighbours()) {
                AStarScore<T>& score = neighbour->GetAStarScore();
                if (score.LastSearchIndex != _searchIndex) Reset(*neighbour, engine::Infinity, engine::Infinity);
                const float cost = costSoFar + current.GetAStarTraversalCost(*neighbour);
                if (!(score.GScore > cost)) continue;
                score.Previous = &current;
                score.GScore = cost;
                score.FScore = cost + neighbour->GetAStarHeuristic(*destination);
                open.Enqueue({score.FScore, neighbour});
            }
        }
        return {};
    }
    static bool PathExists(T* source, T* destination) { return !FindPath(source, destination).empty(); }

private:
    struct Entry {
        float estimate;
        T* node;
    };
    static void Reset(T& node, float fScore, float gScore) {
        node.GetAStarScore() = {fScore, gScore, nullptr, _searchIndex};
    }
    static std::vector<T*> PathTo(T* destination) {
        std::vector<T*> path;
        for (T* node = destination; node; node = node->GetAStarScore().Previous) path.push_back(node);
        std::reverse(path.begin(), path.end());
        return path;
    }

    inline static uint32_t _searchIndex = 0;
};

}  // namespace game
