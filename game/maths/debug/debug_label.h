// Short notes for developers, on the screen or at places in the world: for one frame, or for good. Nothing shows them
// yet; whoever wants to see them reads the lists.
#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "game/foundation/auto_singleton_behaviour.h"

namespace game {

class DebugLabel : public AutoSingletonBehaviour<DebugLabel> {
public:
    struct Label2D {
        std::string text;
        engine::Colour colour;
    };
    struct Label3D {
        engine::Vec3 position;
        std::string text;
        engine::Colour colour;
    };

    template <class Text>  // anything that has a text form
    static void Draw(const Text& text, engine::Colour colour = {}) {
        Instance()->_2Dlabels.push_back({TextOf(text), colour});
    }
    template <class Text>
    static void DrawForever(const Text& text, engine::Colour colour = {}) {
        Instance()->_permanent2DLabels.push_back({TextOf(text), colour});
    }
    template <class Text>
    static void Draw(engine::Vec3 position, const Text& text, engine::Colour colour = {}) {
        Instance()->_3Dlabels.push_back({position, TextOf(text), colour});
    }
    template <class Text>
    static void DrawForever(engine::Vec3 position, const Text& text, engine::Colour colour = {}) {
        Instance()->_permanent3DLabels.push_back({position, TextOf(text), colour});
    }

    const std::vector<Label2D>& ScreenLabels() const { return _2Dlabels; }
    const std::vector<Label2D>& PermanentScreenLabels() const { return _permanent2DLabels; }
    const std::vector<Label3D>& WorldLabels() const { return _3Dlabels; }
    const std::vector<Label3D>& PermanentWorldLabels() const { return _permanent3DLabels; }

    void OnCreate() override {
        AutoSingletonBehaviour::OnCreate();
        StartRoutine(ForgetEachFrame());
    }

private:
    engine::Routine ForgetEachFrame() {
        for (;;) {
            co_await engine::EndOfFrame();
            _2Dlabels.clear();
            _3Dlabels.clear();
        }
    }

    std::vector<Label3D> _3Dlabels, _permanent3DLabels;
    std::vector<Label2D> _2Dlabels, _permanent2DLabels;
};

}  // namespace game
