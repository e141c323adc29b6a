#include "engine/ui/image.h"

#include "engine/ui/cut.h"

namespace engine::ui {

void Image::SetPicture(Ref<Picture> value) {
    if (value == picture) return;
    picture = value;
    Redraw();
}

void Image::SetKeepsAspect(bool value) {
    keepsAspect = value;
    Redraw();
}

void Image::SetFills(Fills value) {
    fills = value;
    Redraw();
}

void Image::SetAmount(float value) {
    value = Clamp01(value);
    if (value == amount) return;
    amount = value;
    Redraw();
}

static float UnitsToPixel(const Picture& picture) {
    return 100 / picture.pixelsPerUnit;
}

void Image::SetNativeSize() {
    if (picture) GetRect().SetSize(Vec2(picture->Size()) * UnitsToPixel(*picture));
}

// The parts of a rectangle that a share of it stands for.
static std::vector<Cut> FilledParts(Image::Fills fills, float amount, const Rect& rect) {
    const auto box = [](float left, float bottom, float right, float top) {
        return Cut(std::vector<Vec2>{{left, bottom}, {left, top}, {right, top}, {right, bottom}});
    };
    const float x = rect.x + rect.width * amount, y = rect.y + rect.height * amount;
    switch (fills) {
        case Image::Fills::Right:
            return {box(rect.x, rect.y, x, rect.YMax())};
        case Image::Fills::Left:
            return {box(rect.XMax() - rect.width * amount, rect.y, rect.XMax(), rect.YMax())};
        case Image::Fills::Up:
            return {box(rect.x, rect.y, rect.XMax(), y)};
        case Image::Fills::Down:
            return {box(rect.x, rect.YMax() - rect.height * amount, rect.XMax(), rect.YMax())};
        default:
            break;
    }
    // Slices of a third at most: each is a corner of a triangle that reaches beyond the rectangle.
    std::vector<Cut> slices;
    const Vec2 middle = rect.Centre();
    const float far = 2 * (rect.width + rect.height), side = fills == Image::Fills::Clockwise ? 1.0f : -1.0f;
    const auto edge = [&](float share) {
        const float angle = 2 * Pi * share;
        return middle + Vec2(side * std::sin(angle), std::cos(angle)) * far;
    };
    for (float from = 0; from < amount;) {
        const float to = std::min(from + 1 / 3.0f, amount);
        const Vec2 a = edge(from), b = edge(to);
        slices.push_back(Cut(side > 0 ? std::vector<Vec2>{middle, a, b} : std::vector<Vec2>{middle, b, a}));
        from = to == from ? amount : to;
    }
    return slices;
}

void Image::Draw(FlatBatch& batch) {
    Rect place = GetRect().LocalRect();
    if (place.width <= 0 || place.height <= 0) return;
    batch.picture = picture.Get();
    const Rect part = picture ? picture->TexturePart() : Rect{0, 0, 1, 1};
    const bool isWhole = fills == Fills::Always || amount >= 1;
    static FlatBatch whole;
    whole.vertices.clear();
    whole.indices.clear();
    FlatBatch& shape = isWhole ? batch : whole;
    if (picture && keepsAspect) {
        const Vec2 size(picture->Size());
        const float scale = std::min(place.width / size.x, place.height / size.y);
        const Vec2 shown = size * scale, low = place.Centre() - shown / 2.0f;
        place = {low.x, low.y, shown.x, shown.y};
        AddBox(shape, place, Ink(), part);
    } else if (picture && picture->border != Vec4(0)) {
        AddSliced(shape, place);
    } else {
        AddBox(shape, place, Ink(), part);
    }
    if (isWhole) return;
    for (const Cut& cut : FilledParts(fills, amount, place)) cut.Apply(whole.vertices, whole.indices, batch);
}

namespace {

// One way across a sliced picture: where its three parts lie on the canvas and in the picture.
struct Slices {
    float at[4], in[4];
    float innerFrom, innerTo;  // of the picture, for the part in the middle

    // The lengths of the borders are in pixels, `unit` is what a pixel takes of the canvas, `one` of the picture.
    Slices(float from, float length, Vec2 borders, float pixels, float unit, float start, float one) {
        unit = std::min(unit, length / std::max(borders.x + borders.y, 0.001f));
        const float end = from + length, inner = pixels - borders.x - borders.y;
        const float places[] = {from, from + borders.x * unit, end - borders.y * unit, end};
        const float parts[] = {start, start + borders.x * one, start + (pixels - borders.y) * one,
                               start + pixels * one};
        std::copy(places, places + 4, at);
        std::copy(parts, parts + 4, in);
        // Where there is little room the middle is cut, not squeezed: that would show as a seam.
        const float cut = unit > 0 ? std::max(inner - (at[2] - at[1]) / unit, 0.0f) / 2 : 0;
        innerFrom = in[1] + cut * one;
        innerTo = in[2] - cut * one;
    }
    float From(int part) const { return part == 1 ? innerFrom : in[part]; }
    float To(int part) const { return part == 1 ? innerTo : in[part + 1]; }
};

}  // namespace

void Image::AddSliced(FlatBatch& batch, const Rect& place) const {
    const Rect part = picture->TexturePart();
    const Vec2 pixels(picture->Size());
    const Vec4& border = picture->border;
    const float unit = UnitsToPixel(*picture);
    // A bar that is scaled to its share keeps round ends: its border is drawn as much wider as the scale will narrow
    // it.
    const Slices x(place.x, place.width, {border.x, border.z}, pixels.x, unit / Stretch(), part.x,
                   part.width / pixels.x);
    // The picture counts from the top, the canvas from the bottom.
    const Slices y(place.y, place.height, {border.y, border.w}, pixels.y, unit, part.YMax(), -part.height / pixels.y);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const float width = x.at[column + 1] - x.at[column], height = y.at[row + 1] - y.at[row];
            if (width <= 0 || height <= 0) continue;
            AddBox(batch, {x.at[column], y.at[row], width, height}, Ink(),
                   {x.From(column), y.To(row), x.To(column) - x.From(column), y.From(row) - y.To(row)});
        }
}

}  // namespace engine::ui
