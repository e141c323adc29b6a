// Scrolls a list to what was selected in it. Put it beside the list's scroll view.
#pragma once

#include "engine/ui/scroll_view.h"
#include "game/names.h"

namespace game {

class ScrollRectFocus : public Component {
    DESIGNED(ScrollRectFocus, _autoFocus, _contentRectTransform, _focusByPositionInHeirarchy, _columnCount)
public:
    bool _autoFocus = true;  // on whatever is selected in it
    Ref<RectTransform> _contentRectTransform;
    bool _focusByPositionInHeirarchy = false;  // by the row in which it stands, whatever the rows are high
    int _columnCount = 1;

    void FocusOnObject(const SceneObject& obj);
    float TargetScrollPosition() const { return _targetScrollPosition; }

    void OnCreate() override;
    void OnFrame() override;

private:
    float ByPlaceInList(const SceneObject& obj) const;
    float ByPosition(const RectTransform& rect) const;

    Ref<ScrollView> _scrollRect;
    float _targetScrollPosition = 1;  // 1 is the top
    Ref<SceneObject> _lastSelectedObject;
};

}  // namespace game
