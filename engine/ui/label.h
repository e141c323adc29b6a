// Writing on a canvas.
#pragma once

#include <string>

#include "engine/text/text_layout.h"
#include "engine/ui/flat_graphic.h"

namespace engine {

class Label : public FlatGraphic {
    DESIGNED(Label, text, font, size, autoSize, style, align, place, wraps, lineSpacing, letterSpacing, markup, outline,
             outlineColour, softness, fits)
public:
    const std::string& Text() const { return text; }
    void SetText(std::string value);
    void SetFont(Ref<Font> value);                    // none: the first that the game has
    float FontSize() const;                           // as it is written, also when it follows the box
    void SetFontSize(float value);                    // fixed from now on
    void SetAutoSize(float smallest, float largest);  // the largest that fits the rectangle
    void SetStyle(TextStyle value);
    void SetAlign(TextAlign across, TextPlace upright = TextPlace::Middle);
    void SetWraps(bool value);
    float LineSpacing() const { return lineSpacing; }
    void SetLineSpacing(float value);            // more than usual, in hundredths of the size
    void SetMarkup(bool value);                  // false for what players have typed; see TextSetting::markup
    void SetOutline(float width, Colour value);  // 0 to 0.5, where 0.25 is a sixth of a capital letter
    void SetSoftness(float value);  // how far inwards the letter and its outline fade in, in the outline's measure
    void SetFits(Fits value);       // what of its rectangle follows the text

    // For writing that appears letter by letter: spaces count, markup does not.
    int LetterCount() const;
    int VisibleLetters() const { return _visibleLetters; }
    void SetVisibleLetters(int count);  // below 0: all

    // ---- measured, right straight after a change
    Vec2 WrittenSize() const;                    // within its rectangle
    Rect WrittenRect() const;                    // in the units of the rectangle, seen from the pivot
    Vec2 PreferredSize(float widest = 0) const;  // on lines as long as they like, or no longer than this
    const TextLayout& GetLayout() const;

    void OnMade(const Component* original) override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    void Draw(FlatBatch& batch) override;
    bool IsOutOfDate() const override;
    virtual float UnitOfSize() const { return 1; }  // units of the rectangle to one of a font size
    void Changed();

private:
    friend class UiSystem;
    template <class T>
    void Set(T& field, T value);
    TextSetting Setting() const;
    void Fit();
    static std::vector<Label*>& Fitting();

    std::string text;
    Ref<Font> font;
    float size = 36;
    Vec2 autoSize{0, 0};
    TextStyle style = TextStyle::Normal;
    TextAlign align = TextAlign::Centre;
    TextPlace place = TextPlace::Middle;
    bool wraps = true;
    float lineSpacing = 0, letterSpacing = 0;
    bool markup = true;
    float outline = 0;
    Colour outlineColour{0, 0, 0, 1};
    float softness = 0;
    Fits fits = Fits::Nothing;

    int _visibleLetters = -1;
    mutable TextLayout _layout;
    mutable Rect _layoutFor;
    mutable bool _isLaidOut = false;
    bool _isFitted = false;
    Vec2 _fittedTo{0, 0};
    int _letters = 0;  // the atlas' generation that it was drawn with
};
}  // namespace engine
