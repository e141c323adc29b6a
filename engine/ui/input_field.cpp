/*
 * Lets a player write into a label: strokes change a string and two places in it, and each frame
 * the label and a caret are set from these. Edit begins and Leave ends it; between them OnFrame
 * hands the strokes to Follow, which inserts text or carries out a command. The caret and the mark
 * are bytes of the text, whereas the layout counts letters and also holds what an input method has
 * not finished, so places are converted both ways. ShowText has to run before a place is read from
 * the layout, or the two would not match.
 */
#include "engine/ui/input_field.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/text/utf8.h"
#include "engine/ui/canvas.h"
#include "engine/window/screen.h"

namespace engine {

// ---- the caret

void TextCaret::Show(const Label& label, size_t from, size_t to, bool isLit) {
    const TextLayout& layout = label.GetLayout();
    const float height = layout.LineHeight(), foot = height * 0.2f;
    const Vec2 place = layout.PlaceBefore(to);
    // An unlit caret has the width 0, which Draw leaves out. A lit one is at least 2 wide: a line
    // height of 36 gives just 2, one of 72 gives 4.
    const Rect caret{place.x, place.y - foot, isLit ? std::max(height / 18, 2.0f) : 0, height};
    std::vector<Rect> marked;
    for (size_t i = std::min(from, to); i < std::max(from, to); ++i) {
        const TextLayout::Letter& letter = layout.Letters()[i];
        marked.push_back({letter.at.x, letter.at.y - foot, letter.glyph.width * letter.size, height});
    }
    // Called in every frame of editing, so only a real change, such as a blink, costs a new
    // drawing.
    if (caret == _caret && marked == _marked) return;
    _caret = caret;
    _marked = std::move(marked);
    Redraw();
}

void TextCaret::Draw(FlatBatch& batch) {
    constexpr float markedCover = 0.3f;
    const Colour ink = Ink();
    for (const Rect& letter : _marked) AddBox(batch, letter, {ink.r, ink.g, ink.b, ink.a * markedCover});
    if (_caret.width > 0) AddBox(batch, _caret, ink);
}

// ---- begin and end

void InputField::OnEnable() {
    Control::OnEnable();
    // Only an empty text takes over what the label holds; one that was set before stays.
    if (_text.empty() && label) _text = label->Text();
    ShowText();
}

void InputField::OnDisable() {
    // Leave tells the listeners too, so a field that is disabled while someone writes reports its
    // end.
    if (_isEditing) Leave();
    Control::OnDisable();
}

void InputField::Edit() {
    if (_isEditing || !label || !IsActiveAndEnabled() || !IsInteractable()) return;
    _isEditing = true;
    _sinceFrame = Time::Frame();
    _caret = _mark = _text.size();
    _litSince = Time::UnscaledNow();
    const std::array<Vec3, 4> corners = GetComponent<RectTransform>()->WorldCorners();
    Input::StartTyping({corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y});
    // Made at the first edit and kept. It is a child of the label with the same pivot and
    // stretched over it, so places from the label's layout hold in its own units, and it moves
    // along when Shift moves the label.
    if (!_caretGraphic) {
        SceneObject& object = SceneObject::Create("Caret", &label->Owner());
        _caretGraphic = object.AddComponent<TextCaret>();
        _caretGraphic->takesTouches = false;
        RectTransform& rect = _caretGraphic->GetRect();
        rect.SetPivot(label->GetRect().Pivot());
        rect.Stretch();
    }
    _caretGraphic->SetColour(label->GetColour());
    ShowText();
    ShowCaret();
}

void InputField::Leave() {
    if (!_isEditing) return;
    // Cleared first, so that another call of Leave returns at once and ShowText leaves out the
    // unfinished part.
    _isEditing = false;
    Input::StopTyping();
    if (_caretGraphic) _caretGraphic->Owner().SetActive(false);
    if (label) Shift(0);
    ShowText();
    Tell(ended, _ended);
}

void InputField::Tell(const std::vector<ControlCall>& calls, const Event<const std::string&>& event) {
    const std::string text = _text;
    const Event<const std::string&> listeners = event;  // a call may destroy the field
    Carry(calls, text);
    Guarded(this, [&] { listeners.Raise(text); });
}

void InputField::SetText(std::string value) {
    _text = std::move(value);
    // The old places could lie beyond the new text, where inserting or erasing would throw.
    _caret = _mark = _text.size();
    ShowText();
}

void InputField::OnDeselect() {
    Control::OnDeselect();
    Leave();
}

void InputField::OnSubmit() {
    if (_isEditing)
        Leave();
    else
        Edit();
}

void InputField::OnCancel() {
    Leave();
}

// ---- pointers

size_t InputField::NearestPlace(Vec2 onLabel) const {
    // With "abcd", the caret at 2 and 3 unfinished bytes, the label shows 7 bytes. A shown byte of
    // 2 or less stays as it is, 3 and 4 lie in the unfinished part and become 2, and 6 becomes 3.
    const TextLayout& layout = label->GetLayout();
    const size_t letter = layout.NearestPlace(onLabel), unfinished = Input::Composition().size();
    const size_t shown = letter < layout.Letters().size() ? layout.Letters()[letter].byte : _text.size() + unfinished;
    // What an input method has not finished yet stands at the caret, but not in the text.
    return shown <= _caret ? shown : std::max(shown, _caret + unfinished) - unfinished;
}

// Gives nothing without a canvas or when the canvas finds no point for the pixel. Otherwise the
// point goes from the canvas to the world and from there into the label's own units. It needs a
// label, which editing guarantees at its start.
std::optional<size_t> InputField::PlaceAt(Vec2 pixel) {
    ShowText();
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    const std::optional<Vec2> point = canvas ? canvas->FromScreen(pixel) : std::nullopt;
    if (!point) return {};
    return NearestPlace(label->GetRect().ToLocal(canvas->Owner().ToWorld(Vec3(*point, 0))));
}

void InputField::OnPress(const PointerEvent& event) {
    Control::OnPress(event);
    Edit();
    if (!_isEditing) return;
    // A press sets caret and mark together; OnDrag then moves only the caret, and what lies
    // between gets marked.
    if (const std::optional<size_t> place = PlaceAt(event.position)) MoveTo(*place, false);
}

void InputField::OnDrag(const PointerEvent& event) {
    if (!_isEditing) return;
    if (const std::optional<size_t> place = PlaceAt(event.position)) MoveTo(*place, true);
}

// ---- writing

void InputField::OnFrame() {
    Control::OnFrame();
    if (!_isEditing) return;
    if (_sinceFrame != Time::Frame()) {  // the key that began it writes nothing
        const std::vector<Stroke> strokes = Input::Typed();
        // A stroke such as Escape may end the editing; those after it in the same frame are
        // dropped.
        for (const Stroke& stroke : strokes)
            if (_isEditing) Follow(stroke);
    }
    // Asked again because a stroke may have ended it, and ShowCaret would turn the caret back on.
    if (!_isEditing) return;
    ShowText();
    ShowCaret();
}

void InputField::Follow(const Stroke& stroke) {
    if (stroke.text.empty()) return FollowCommand(stroke);
    if (!stroke.control) Insert(stroke.text);
}

void InputField::Insert(const std::string& typed) {
    const size_t low = std::min(_caret, _mark), marked = std::max(_caret, _mark) - low;
    // The limit counts letters, not bytes, and the marked ones make room as they are replaced.
    // With a limit of 10, 8 letters and 3 of them marked, 5 are kept and 5 more fit. SetText may
    // have gone past the limit; the smaller of both keeps the subtraction from wrapping round.
    const size_t kept = CountLetters(_text) - CountLetters(Marked()), most = static_cast<size_t>(std::max(longest, 0));
    size_t room = most == 0 ? typed.size() : most - std::min(kept, most);
    std::string fits;
    for (size_t at = 0; at < typed.size() && room > 0;) {
        const char32_t letter = NextLetter(typed, at);
        // Control characters, as a paste may bring them, are left out and use up no room.
        if (letter < ' ' && !(letter == '\n' && hasLines)) continue;
        AppendLetter(fits, letter);
        --room;
    }
    // When nothing fits, what is marked stays too, and nobody is told.
    if (fits.empty()) return;
    _text.replace(low, marked, fits);
    MoveTo(low + fits.size(), false);
    Tell(changed, _changed);
}

void InputField::Remove(size_t from, size_t to) {
    // Backspace at the very beginning and Delete at the very end come here with an empty range.
    if (from >= to) return;
    _text.erase(from, to - from);
    MoveTo(from, false);
    Tell(changed, _changed);
}

void InputField::MoveTo(size_t place, bool marks) {
    _caret = place;
    if (!marks) _mark = place;
    // The blinking starts over, so the caret is lit right after each move.
    _litSince = Time::UnscaledNow();
}

std::string InputField::Marked() const {
    return _text.substr(std::min(_caret, _mark), std::max(_caret, _mark) - std::min(_caret, _mark));
}

// Backwards it skips spaces and then the word, forwards the word and then the spaces. In "one two"
// it goes from 7 to 4 and then to 0, and from 0 to 4. Single bytes will do, since in UTF-8 no part
// of a longer letter equals a space or a line break.
size_t InputField::WordEdge(size_t from, int way) const {
    const auto isSpace = [&](size_t at) { return _text[at] == ' ' || _text[at] == '\n'; };
    if (way < 0) {
        while (from > 0 && isSpace(from - 1)) --from;
        while (from > 0 && !isSpace(from - 1)) --from;
    } else {
        while (from < _text.size() && !isSpace(from)) ++from;
        while (from < _text.size() && isSpace(from)) ++from;
    }
    return from;
}

size_t InputField::LineAway(int lines) {
    ShowText();  // more may have been typed since it was drawn
    const TextLayout& layout = label->GetLayout();
    const auto& letters = layout.Letters();
    const size_t letter = static_cast<size_t>(
        std::find_if(letters.begin(), letters.end(), [&](const auto& l) { return l.byte >= _caret; }) -
        letters.begin());
    // Aims a little above the foot of the line wanted: one line down is 0.65 of a line height
    // below the present foot, one line up is 1.35 above it.
    const Vec2 here = layout.PlaceBefore(letter) + Vec2(0, layout.LineHeight() * (0.35f - static_cast<float>(lines)));
    return NearestPlace(here);
}

void InputField::FollowCommand(const Stroke& stroke) {
    const auto after = [&](size_t from) {
        if (from < _text.size()) NextLetter(_text, from);
        return from;
    };
    const size_t low = std::min(_caret, _mark), high = std::max(_caret, _mark);
    const size_t back = stroke.control ? WordEdge(_caret, -1) : PreviousLetter(_text, _caret);
    const size_t on = stroke.control ? WordEdge(_caret, 1) : after(_caret);
    switch (stroke.key) {
        case Key::Backspace:
            return low < high ? Remove(low, high) : Remove(back, _caret);
        case Key::Delete:
            return low < high ? Remove(low, high) : Remove(_caret, on);
        case Key::LeftArrow:
            // Without shift, an arrow first drops the marking and goes to its edge: with 2 to 5
            // marked, left leads to 2 and right to 5.
            return MoveTo(low < high && !stroke.shift ? low : back, stroke.shift);
        case Key::RightArrow:
            return MoveTo(low < high && !stroke.shift ? high : on, stroke.shift);
        case Key::UpArrow:
            return MoveTo(hasLines ? LineAway(-1) : 0, stroke.shift);
        case Key::DownArrow:
            return MoveTo(hasLines ? LineAway(1) : _text.size(), stroke.shift);
        case Key::Home:
            return MoveTo(0, stroke.shift);
        case Key::End:
            return MoveTo(_text.size(), stroke.shift);
        case Key::Return:
            return hasLines ? Insert("\n") : Leave();
        case Key::Escape:
            return Leave();
        case Key::Tab:
            Leave();
            return OnMove(stroke.shift ? Direction::Up : Direction::Down);
        case Key::A:
            if (!stroke.control) return;
            // The mark goes to the beginning, and the move to the end leaves it there.
            _mark = 0;
            return MoveTo(_text.size(), true);
        case Key::C:
        case Key::X:
            if (!stroke.control || low == high) return;
            // Copied before Remove, which takes the marked text away.
            Screen::SetClipboard(Marked());
            if (stroke.key == Key::X) Remove(low, high);
            return;
        case Key::V:
            // Goes through Insert, so the limit and the dropping of control characters hold for a
            // paste as well.
            if (stroke.control) Insert(Screen::Clipboard());
            return;
        default:
            return;
    }
}

// ---- showing it

void InputField::ShowText() {
    if (!label) return;
    label->SetMarkup(false);  // what players write is never more than text
    std::string shown = _text;
    // The unfinished part is only shown, never stored in the text. It also hides the hint, which
    // goes by what is shown. Calling this every frame costs little, as the label's setters ignore
    // a value they already have.
    if (_isEditing) shown.insert(_caret, Input::Composition());
    if (hint) hint->Owner().SetActive(shown.empty());
    label->SetText(std::move(shown));
}

void InputField::ShowCaret() {
    _caretGraphic->Owner().SetActive(true);
    const std::vector<TextLayout::Letter>& letters = label->GetLayout().Letters();
    const auto letterAt = [&](size_t byte) {
        return static_cast<size_t>(
            std::find_if(letters.begin(), letters.end(), [&](const auto& letter) { return letter.byte >= byte; }) -
            letters.begin());
    };
    constexpr double blink = 0.5;
    // Lit for the first half of each second since the last move: at 0.3 yes, at 0.7 no, at 1.2
    // again.
    const bool isLit = std::fmod(Time::UnscaledNow() - _litSince, 2 * blink) < blink;
    const size_t caret = letterAt(_caret + Input::Composition().size());
    // The caret stands behind the unfinished part. With nothing marked both ends must be that same
    // letter, or the unfinished part would look marked.
    _caretGraphic->Show(*label, _mark == _caret ? caret : letterAt(_mark), caret, isLit);

    // A line that is too long for its room moves along under the caret.
    if (hasLines) return;
    const Rect room = label->GetRect().LocalRect();
    const float place = label->GetLayout().PlaceBefore(caret).x;
    // Moves only as far as the caret needs. In a room from 0 to 100, a caret at 130 shifts the
    // line by 30; back at 50 it stays at 30, and at 20 it becomes 20. It is never negative, so a
    // short line stays where it was.
    Shift(std::max(Clamp(_shift, place - room.XMax(), place - room.x), 0.0f));
}

void InputField::Shift(float left) {
    if (left == _shift) return;
    // Only the difference is applied, so a shift of 0 brings the label back to its own position.
    label->GetRect().SetAnchoredPosition(label->GetRect().AnchoredPosition() - Vec2(left - _shift, 0));
    _shift = left;
}

}  // namespace engine
