// A line or a page that players write in.
#pragma once

#include "engine/ui/control.h"
#include "engine/ui/label.h"

namespace engine {

// Where the next letter comes, and what is marked; an input field makes its own.
class TextCaret final : public FlatGraphic {
    DESIGNED(TextCaret)
public:
    void Show(const Label& label, size_t from, size_t to, bool isLit);  // letters

private:
    void Draw(FlatBatch& batch) override;
    std::vector<Rect> _marked;
    Rect _caret;
};

class InputField final : public Control, public IClickHandler, public IDragHandler {
    DESIGNED(InputField, label, hint, longest, hasLines, changed, ended)
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string value);  // tells nobody
    bool IsEditing() const { return _isEditing; }
    void SetLongest(int letters) { longest = letters; }  // of what is typed from now on; 0: no limit
    void Edit();                                         // from now on keys write here
    void Leave();                                        // as Return does

    Event<const std::string&>& Changed() { return _changed; }
    Event<const std::string&>& Ended() { return _ended; }  // Return, or the player went elsewhere

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnDeselect() override;
    void OnPress(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnClick(const PointerEvent&) override {}
    void OnSubmit() override;  // begins and, from a controller, ends it
    void OnCancel() override;

private:
    void Follow(const struct Stroke& stroke);
    void FollowCommand(const Stroke& stroke);
    void Insert(const std::string& typed);
    void Remove(size_t from, size_t to);
    void MoveTo(size_t place, bool marks);
    size_t WordEdge(size_t from, int way) const;
    size_t LineAway(int lines);
    std::optional<size_t> PlaceAt(Vec2 pixel);
    size_t NearestPlace(Vec2 onLabel) const;  // in the text
    std::string Marked() const;
    void ShowText();
    void ShowCaret();
    void Shift(float left);
    void Tell(const std::vector<ControlCall>& calls, const Event<const std::string&>& listeners);

    Ref<Label> label;                         // shows the text; its rectangle is what there is room for
    Ref<Label> hint;                          // there while nothing is written
    int longest = 0;                          // letters; 0: no limit
    bool hasLines = false;                    // Return begins a new one in place of ending
    std::vector<ControlCall> changed, ended;  // handed the text, when data hands nothing

    std::string _text;
    size_t _caret = 0, _mark = 0;  // bytes; what lies between them is marked
    bool _isEditing = false;
    uint64_t _sinceFrame = 0;
    double _litSince = 0;
    Ref<TextCaret> _caretGraphic;
    float _shift = 0;  // of a long line, to the left
    Event<const std::string&> _changed, _ended;
};

}  // namespace engine
