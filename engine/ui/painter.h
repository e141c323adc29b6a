// Makes the triangles of one canvas, with as few changes of picture as its order allows. For this folder only.
#pragma once

#include "engine/render/batch.h"
#include "engine/ui/cut.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/flat_graphic.h"

namespace engine {

class Painter {
public:
    // Nothing is made anew when all is as it was.
    void Paint(const SceneObject& canvas);
    void Paint(FlatGraphic& alone);

    // What touches at a point of the sheet would reach, the topmost first. As it was painted last.
    void FindAt(Vec2 point, std::vector<FlatGraphic*>& found) const;

    FlatList list;  // all but the batches is the canvas' to set

private:
    struct Shown {
        Ref<FlatGraphic> graphic;
        Mat4 place{1};  // on the sheet
        float alpha = 1;
        bool blocksTouches = true;
        int cut = none;
    };
    struct NestedCut {
        std::shared_ptr<const Cut> cut;
        int above;
        bool operator==(const NestedCut& other) const {
            return above == other.above && (cut == other.cut || *cut == *other.cut);
        }
    };
    struct Way {  // from the sheet down to an object
        Mat4 place{1};
        Fade fade;
        int cut = none;
    };
    static constexpr int none = -1;

    void Begin();
    void Finish();
    Way WayTo(const SceneObject& canvas);
    void Enter(const SceneObject& object, Way& way);
    void Walk(const SceneObject& object, Way way);
    bool HasChanged() const;
    bool DrawShown();  // true when any is new
    void Compose();
    void Add(const Shown& shown);
    bool IsSeen(const Rect& box, int cut, bool& isWhole) const;
    FlatBatch& BatchFor(const FlatBatch& own, const Rect& box);

    std::vector<Shown> _shown, _before;
    std::vector<NestedCut> _cuts, _cutsBefore;

    std::vector<std::vector<Rect>> _covered;  // by each batch
    size_t _batches = 0;                      // in use; the others are kept for their memory
    FlatBatch _moved, _left;
};

}  // namespace engine
