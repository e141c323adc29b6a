/*
 * Shows one speech card in either of two places: on a world canvas hung on a hero's body, or on a
 * screen canvas over a part of the interface. The card is a single object that is moved between
 * the canvases, and _mode tells OnAfterFrame which place to work out again each frame. Create
 * builds the overlay and the card before anything can be shown, and each Show method switches the
 * other canvas off. Hide puts away only the card and keeps the canvases for the next time.
 * TypeText runs beside all this and touches only the label.
 */
#include "game/ui/speech/chat_bubble.h"

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/ui/image.h"
#include "engine/window/screen.h"
#include "game/character/character_movement.h"

namespace game {

Ref<ChatBubble> ChatBubble::Create(const std::string& name, const Ref<HowToPlayAssets>& assets) {
    if (!assets || !assets->chatBubbleBackground) {
        Log::Warning("[ChatBubble] Thieu HowToPlayAssets hoac sprite 'bg chat' - khong tao duoc hop thoai.");
        return nullptr;
    }
    auto& bubble = SceneObject::Create(name).AddComponent<ChatBubble>();
    // Must be set before Build, which takes the background and the font from it.
    bubble._assets = assets;
    bubble.Build();
    return &bubble;
}

void ChatBubble::Build() {
    SceneObject& sheet = SceneObject::Create("ChatBubbleOverlayCanvas", &Owner());
    _overlayCanvas = &sheet.AddComponent<ui::Canvas>();
    _overlayCanvas->sortingOrder = 55;
    _overlayCanvas->scaling = ui::Canvas::Scaling::Expand;
    _overlayCanvas->uprightReference = {1080, 1920};
    _overlayCanvas->Fit();
    _overlayRoot = &RectTransform::Of(sheet);
    BuildCard();
}

void ChatBubble::BuildCard() {
    _card = &SceneObject::Create("ChatBubbleCard", &_overlayCanvas->Owner());
    _cardRect = &RectTransform::Of(*_card);
    _cardRect->SetPivot({0.5f, 0});
    _cardRect->SetSizeDelta(CardSize);
    auto& picture = _card->AddComponent<ui::Image>();
    picture.SetPicture(_assets->chatBubbleBackground);
    picture.SetKeepsAspect(true);
    picture.takesTouches = false;
    picture.SetShadow({0, -6}, {0, 0, 0, 0.35f});

    _text = &SceneObject::Create("Text", _card.Get()).AddComponent<Label>();
    _text->GetRect().Stretch({CardSize.x * InsetLeftFrac, CardSize.y * InsetBottomFrac, CardSize.x * InsetRightFrac,
                              CardSize.y * InsetTopFrac});
    _text->SetFont(_assets->titleFont);
    _text->SetColour({0, 0, 0, 1});
    _text->SetAlign(TextAlign::Centre);
    _text->SetWraps(true);
    _text->SetAutoSize(20, 44);
    _text->takesTouches = false;
    // Stays off until a Show method has placed it.
    _card->SetActive(false);
}

void ChatBubble::PutCardOn(RectTransform& sheet) {
    if (!_card) BuildCard();  // it went with the hero above whom it was last: one of two who died
    _card->SetParent(&sheet.Owner(), /*keepWorldPlace*/ false);
    // Everything is set back, since what one canvas needed, such as the offset from PlaceAtTarget,
    // would misplace the card on the other.
    _cardRect->SetAnchors({});
    _cardRect->SetPivot({0.5f, 0});
    _cardRect->SetAnchoredPosition({0, 0});
    _card->SetLocalRotation(Quat(1, 0, 0, 0));
    _card->SetLocalScale(One);
}

// ---- above the hero

static SceneObject& BodyOf(const CharacterMovement& hero) {
    return hero.Torso() ? hero.Torso()->Owner() : hero.Owner();
}

void ChatBubble::ShowAbovePlayer(HeroResolver heroResolver) {
    // Asked before anything changes: without a hero the bubble stays as it was.
    const CharacterMovement* const hero = heroResolver ? heroResolver() : nullptr;
    if (!hero) return;
    _heroResolver = std::move(heroResolver);
    MakeWorldCanvas(BodyOf(*hero));
    _overlayCanvas->Owner().SetActive(false);
    _mode = BubbleMode::Player;
    _screenTarget = nullptr;
    PlaceAboveHero();
    _card->SetActive(true);
}

void ChatBubble::MakeWorldCanvas(SceneObject& body) {
    // The canvas is a child of the body, so another body needs another canvas.
    if (!_worldCanvas || _heroTransform.Get() != &body) {
        const Ref<ui::Canvas> old = _worldCanvas;
        SceneObject& sheet = SceneObject::Create("ChatBubbleCanvas", &body);
        _worldCanvas = &sheet.AddComponent<ui::Canvas>();
        _worldCanvas->mode = ui::Canvas::Mode::World;
        _worldCanvas->sortingOrder = 100;
        _worldCanvas->isOnTop = true;
        _worldCanvas->GetRect().SetSizeDelta(CardSize);
        _heroTransform = &body;
        PutCardOn(_worldCanvas->GetRect());
        // Only now, after the card has moved over; destroyed earlier, the old canvas would take
        // the card with it.
        if (old) Destroy(&old->Owner());
    } else {
        PutCardOn(_worldCanvas->GetRect());
    }
    _worldCanvas->Owner().SetActive(true);
}

static const Camera* LookingCamera() {
    if (const Camera* const main = Camera::Main()) return main;
    // Without a main camera the enabled one of least depth stands in, and the first found wins a
    // tie.
    const Camera* lowest = nullptr;
    for (const Camera* const camera : Scenes::FindAll<Camera>())
        if (camera->IsActiveAndEnabled() && (!lowest || camera->depth < lowest->depth)) lowest = camera;
    return lowest;
}

void ChatBubble::PlaceAboveHero() {
    const CharacterMovement* const hero = Hero();
    if (!hero) return Hide();
    SceneObject& body = BodyOf(*hero);
    // The hero may have changed since the last frame, or his canvas may have gone with him.
    if (&body != _heroTransform.Get() || !_worldCanvas) MakeWorldCanvas(body);
    const Camera* const camera = LookingCamera();
    if (!camera) return;

    Vec3 anchor = body.Position();
    // Infinity fails the distance test below, so a missing head leads to the fixed height above
    // the body, just as one that has come off and lies too far away does.
    const float head = hero->Head() ? hero->Head()->WorldCentreOfMass().y : Infinity;
    anchor.y =
        std::fabs(head - anchor.y) <= MaxHeadDistanceFromBody ? head + HeadTopPadding : anchor.y + FallbackHeadOffsetY;

    // On the line of sight, close to the camera and as much smaller.
    const SceneObject& eye = camera->Owner();
    const Vec3 forward = eye.ForwardAxis();
    // Measured along the view, not straight to the hero, and kept above zero because it is divided
    // by below.
    const float distance = std::max(0.01f, Dot(anchor - eye.Position(), forward));
    // At most nine tenths of the way, so that the bubble stays in front of a hero who stands very
    // close.
    const float near = std::max(0.01f, std::min(camera->nearPlane + BubbleCameraClearance, 0.9f * distance));
    // In perspective a point on the line from eye to anchor covers the same spot: distance 10 and
    // near 0.5 put it a twentieth of the way along. Orthographic lines of sight are parallel, so
    // there it moves straight back towards the camera.
    Vec3 place = camera->orthographic ? anchor - forward * (distance - near)
                                      : eye.Position() + (anchor - eye.Position()) * (near / distance);
    const float depth = std::max(0.01f, Dot(place - eye.Position(), forward));
    // What the camera sees from bottom to top at that depth: at 60 degrees and depth 1 about 1.15.
    const float viewHeight =
        camera->orthographic ? 2 * camera->size : 2 * std::tan(camera->fieldOfView * DegToRad / 2) * depth;
    const float viewWidth = viewHeight * std::max(camera->Aspect(), 0.1f);
    const float share = camera->Aspect() < 1 ? UprightWidthFraction : BubbleScreenWidthFraction;
    // Gives the card the same share of the picture at any distance: a view 2 wide, a share of 0.5
    // and a BubbleWidth of 500 would give 0.002.
    const float scale = viewWidth * share / BubbleWidth;
    // Who stands at the edge of the picture has all of it beside him, and below the bars at the top.
    const Vec2 from = Vec2(Dot(place - eye.Position(), eye.RightAxis()), Dot(place - eye.Position(), eye.UpAxis())) -
                      camera->shift * depth;
    // Half of what the card leaves free: in a view 2 wide with a share of 0.5 its middle may go
    // 0.5 to either side.
    const float farthest = viewWidth * (1 - share) / 2;
    // The pivot is at the bottom edge, so the card's whole height comes off the limit.
    const float highest = viewHeight * (0.5f - BarsHeightFraction) - CardSize.y * scale;
    const float counter = camera->Aspect() < 1 ? 0 : 0.1f * viewWidth;  // of his blows, at the right, over the words
    // Only the difference is added, sideways to the view, so the depth and the scale taken from it
    // still hold: 0.8 with a limit of 0.5 moves by -0.3.
    place += eye.RightAxis() * (Clamp(from.x, -farthest, farthest - counter) - from.x);
    place += eye.UpAxis() * (std::min(from.y, highest) - from.y);
    // The canvas inherits the body's scale, so that is divided out: a body scaled by 2 gets half.
    // A scale near zero counts as 1 to keep the division finite.
    const auto without = [scale](float above) {
        above = std::fabs(above);
        return scale / (above < 0.0001f ? 1 : above);
    };
    SceneObject& sheet = _worldCanvas->Owner();
    const Vec3 bodyScale = body.LossyScale();
    sheet.SetPlace(place, eye.Rotation());
    sheet.SetLocalScale({without(bodyScale.x), without(bodyScale.y), without(bodyScale.z)});
}

// ---- at a part of the interface

void ChatBubble::ShowAboveRect(Ref<RectTransform> targetRect) {
    if (!targetRect || !_overlayRoot) return;
    _screenTarget = std::move(targetRect);
    _overlayCanvas->Owner().SetActive(true);
    PutCardOn(*_overlayRoot);
    if (_worldCanvas) _worldCanvas->Owner().SetActive(false);
    _heroResolver = nullptr;
    _mode = BubbleMode::Screen;
    PlaceAtTarget();
    _card->SetActive(true);
}

void ChatBubble::PlaceAtTarget() {
    if (!_screenTarget) return;
    // Without a camera on the canvas the position is used as pixels directly; with one it has to
    // be projected first.
    Vec2 pixel{_screenTarget->Owner().Position()};
    const auto* const canvas = _screenTarget->GetComponentInParents<ui::Canvas>();
    if (const Camera* const camera = canvas ? canvas->Outermost().GetCamera() : nullptr)
        pixel = Vec2(camera->WorldToScreen(_screenTarget->Owner().Position()));
    // When a point cannot be converted, here or below, the card keeps its last place.
    const std::optional<Vec2> point = _overlayCanvas->FromScreen(pixel);
    if (!point) return;
    const Rect seen = Screen::SafeArea();
    const std::optional<Vec2> left = _overlayCanvas->FromScreen({seen.x, 0}),
                              right = _overlayCanvas->FromScreen({seen.XMax(), 0});
    if (!left || !right) return;
    // Without room to move it stays in the middle.
    const float middle = (left->x + right->x) / 2, room = std::max(0.0f, (right->x - left->x - BubbleWidth) / 2);
    // Edges at -540 and 540 and a BubbleWidth of 700 would leave room for 190, so a target at 400
    // puts the card at 190. The height has no such limit.
    _cardRect->SetAnchoredPosition({Clamp(point->x, middle - room, middle + room), point->y + FixedTargetGapPixels});
}

// ----

void ChatBubble::OnAfterFrame() {
    // Done after the frame's own moves, or the bubble would trail behind its target.
    if (_mode == BubbleMode::Player) PlaceAboveHero();
    if (_mode == BubbleMode::Screen) PlaceAtTarget();
}

void ChatBubble::Hide() {
    _heroResolver = nullptr;
    _screenTarget = nullptr;
    _mode = BubbleMode::Hidden;
    if (_card) _card->SetActive(false);
}

void ChatBubble::OnDestroy() {
    // This canvas hangs on the hero and would outlive the bubble; the overlay is a child and goes
    // with its owner.
    if (_worldCanvas) Destroy(&_worldCanvas->Owner());
}

Routine ChatBubble::TypeText(std::string full) {
    if (!_text) co_return;
    // The whole text is set at once and then uncovered, so that font size and line breaks do not
    // jump as it grows. An empty one ends without waiting for a frame.
    _text->SetText(std::move(full));
    const int letters = _text->LetterCount();
    _text->SetVisibleLetters(0);
    float due = 0;
    for (int shown = 0; shown < letters;) {
        co_await NextFrame();
        due += TypeCharsPerSecond * Time::UnscaledDelta();
        // The fraction is carried over: with 0.64 letters due per frame the first shows none, the
        // second one and keeps 0.28. A slow frame may show several.
        for (; due >= 1 && shown < letters; --due) ++shown;
        _text->SetVisibleLetters(shown);
    }
}

}  // namespace game
