/*
 * Looks for ways through small buildings drawn as text. Drawing turns the characters into the
 * floors, walls and ladders that a PathGraph works with, one unit to a character and the last line
 * at height 0. The test resets a graph with each drawing, asks for a way from A to B, and checks
 * the number of points, their spacing, both ends and whether they pass the mark v.
 */
#include "engine/paths/path_graph.h"

#include <gtest/gtest.h>

#include <string>

using namespace engine;

namespace {

// A drawn building: # solid, = a thin floor at the top of its cell, H a ladder, A from, B to, v a place on the way.
class Drawing final : public PathTerrain {
public:
    explicit Drawing(std::vector<std::string> lines) : _lines(std::move(lines)) {}

    // Goes from the top down, so the highest floor between the two limits wins, limits included. A
    // solid cell is a floor only if no solid one lies on it; a thin one counts wherever it is, and
    // the result says that it is thin.
    std::optional<Floor> FloorBelow(float x, float from, float to) const override {
        for (int y = Height(); y >= 0; --y) {
            const float top = static_cast<float>(y) + 1;
            const char cell = At(x, top - 0.5f);
            const bool isFloor = cell == '=' || (cell == '#' && At(x, top + 0.5f) != '#');
            if (isFloor && top <= from && top >= to) return Floor{top, cell == '='};
        }
        return std::nullopt;
    }
    // Samples the line in steps of a fiftieth. Only solid cells block, so a way through a thin
    // floor stays open.
    bool IsBlocked(Vec2 from, Vec2 to) const override {
        for (float t = 0; t <= 1; t += 0.02f)
            if (const Vec2 p = Lerp(from, to, t); At(p.x, p.y) == '#') return true;
        return false;
    }

    // Gives a point 0.8 above the bottom of the cell; a mark that is not drawn gives -100, which
    // the test knows by its negative x.
    Vec2 Find(char mark) const {
        for (int y = 0; y < Height(); ++y)
            if (const size_t x = Line(y).find(mark); x != std::string::npos)
                return {static_cast<float>(x), static_cast<float>(y) + 0.8f};
        return {-100, -100};
    }
    std::vector<PathLadder> Ladders() const {
        std::vector<PathLadder> ladders;
        for (size_t x = 0; x < _lines.front().size(); ++x)
            for (int y = 0; y < Height(); ++y) {
                if (Line(y)[x] != 'H') continue;
                // Climbs on through H, v and =, so a thin floor belongs to the ladder that passes
                // it. In the fourth drawing the column H, v, H, = at heights 1 to 4 gives a ladder
                // from 1 to 5. The run has to end below the top line, and no line may be shorter
                // than the first.
                const float bottom = static_cast<float>(y);
                while (std::string("Hv=").find(Line(y)[x]) != std::string::npos) ++y;
                ladders.push_back({static_cast<float>(x) + 0.3f, bottom, static_cast<float>(y)});
            }
        return ladders;
    }
    PathGraph::Area Area() const { return {0, static_cast<float>(_lines.front().size()) - 1, 0, 100}; }

private:
    int Height() const { return static_cast<int>(_lines.size()); }
    const std::string& Line(int y) const { return _lines[static_cast<size_t>(Height() - 1 - y)]; }
    char At(float x, float y) const {
        const int column = RoundToInt(x), line = FloorToInt(y);
        if (line < 0 || line >= Height() || column < 0 || column >= static_cast<int>(Line(line).size())) return ' ';
        return Line(line)[static_cast<size_t>(column)];
    }
    std::vector<std::string> _lines;
};

TEST(PathGraph, FindsWays) {
    struct Case {
        const char* rule;
        std::vector<std::string> lines;
        size_t points;  // 0: no way
    };
    // On a level floor the points lie a unit apart, so A at 2 and B at 8 make 7. In the last case
    // A and B are both at 8, with ladders at 2 and 12: the second is 4 away instead of 6, and its
    // v must be passed.
    const Case cases[] = {
        {"along a floor, a point a unit",
         {"            ",  //
          "  A     B   ",  //
          "############"},
         7},
        {"a wall that reaches the ceiling ends it",
         {"############",  //
          "     #      ",  //
          "     #      ",  //
          "  A  #  B   ",  //
          "############"},
         0},
        {"over what a jump takes",
         {"            ",  //
          "     v      ",  //
          "  A  #  B   ",  //
          "############"},
         7},
        {"up a ladder with points all along it",
         {"       B     ",  //
          "####=########",  //
          "    H        ",  //
          "    v        ",  //
          " A  H        ",  //
          "#############"},
         12},
        {"down through a gap, with points on the way",
         {" A           ",  //
          "####v########",  //
          "             ",  //
          "             ",  //
          "        B    ",  //
          "#############"},
         11},
        {"over a hole of one step, but not over a wider one",
         {" A      B           ",  //
          "####.###############",  //
          "                    ",  //
          "                    ",  //
          "                    "},
         8},
        {"",
         {" A      B           ",  //
          "####..##############",  //
          "                    ",  //
          "                    ",  //
          "                    "},
         0},
        {"down through a thin floor",
         {" A           ",  //
          "####=########",  //
          "    v        ",  //
          "             ",  //
          "        B    ",  //
          "#############"},
         12},
        {"not up through it",
         {" B           ",  //
          "####=########",  //
          "             ",  //
          "             ",  //
          "        A    ",  //
          "#############"},
         0},
        {"the nearer one of two ladders",
         {"        B         ",  //
          "##=#########=#####",  //
          "  H         H     ",  //
          "  H         v     ",  //
          "  H     A   H     ",  //
          "##################"},
         15},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        const Drawing drawing(c.lines);
        PathGraph graph;
        graph.Reset(drawing, drawing.Ladders(), drawing.Area());
        std::vector<Vec3> points;
        EXPECT_EQ(graph.Find(drawing.Find('A'), drawing.Find('B'), points), c.points > 0);
        std::string way;
        for (const Vec3& p : points) way += "(" + std::to_string(p.x) + " " + std::to_string(p.y) + ") ";
        EXPECT_EQ(points.size(), c.points) << way;
        if (points.empty()) continue;
        EXPECT_LT(Distance(Vec2(points.front()), drawing.Find('A')), 0.5f) << way;
        EXPECT_LT(Distance(Vec2(points.back()), drawing.Find('B')), 0.5f) << way;
        // Without a v the distance starts at 0, and the check after the loop holds by itself.
        float nearest = drawing.Find('v').x < 0 ? 0 : Infinity;
        for (size_t i = 0; i < points.size(); ++i) {
            nearest = std::min(nearest, Distance(Vec2(points[i]), drawing.Find('v')));
            // The first point is compared with itself. The limit lets a diagonal step of about
            // 1.41 pass, but not a gap of two units.
            EXPECT_LT(Distance(points[i], points[i - std::min<size_t>(i, 1)]), 1.6f) << way;
        }
        EXPECT_LT(nearest, 0.6f) << way;
    }
}

}  // namespace
