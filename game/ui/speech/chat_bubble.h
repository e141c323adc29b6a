// A card with a speaker's picture that explains something: above the hero, wherever he goes, or at a part of the
// interface. Its text is typed in.
//
//   bubble = ChatBubble::Create("Hint", assets);  // hidden at first
//   bubble->ShowAbovePlayer([] { return HeroOrNone(); });
//   StartRoutine(bubble->TypeText("Go down!"));
#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/ui/speech/how_to_play_assets.h"

namespace game {

class CharacterMovement;

class ChatBubble : public Component {
    DESIGNED(ChatBubble)
public:
    static constexpr int CallOrder = 120;  // after the camera, or it would tremble

    enum class BubbleMode { Hidden, Player, Screen };
    using HeroResolver = std::function<CharacterMovement*()>;  // asked every frame: he may be another one by then
    static constexpr float TypeCharsPerSecond = 40;

    static Ref<ChatBubble> Create(const std::string& name, const Ref<HowToPlayAssets>& assets);  // none without a card

    void ShowAbovePlayer(HeroResolver heroResolver);
    void ShowAboveRect(Ref<RectTransform> targetRect);
    Routine TypeText(std::string full);  // also while the game stands still
    void Hide();
    BubbleMode Mode() const { return _mode; }

    void OnAfterFrame() override;
    void OnDestroy() override;

private:
    // Sizes are in units of the card's own canvas, which is 1920 x 1080 on the screen.
    static constexpr float HeadTopPadding = 0.7f;
    static constexpr float FallbackHeadOffsetY = 2.6f;   // above the body, where the head can't say it
    static constexpr float MaxHeadDistanceFromBody = 3;  // a head farther above or below has been lost
    static constexpr float FixedTargetGapPixels = 60;
    static constexpr float BubbleScreenWidthFraction = 0.5f;
    static constexpr float UprightWidthFraction = 0.9f;  // of a screen that is higher than wide: it must be read there
    static constexpr float BarsHeightFraction = 0.14f;   // of the screen's height: health and what stands beside it
    static constexpr float BubbleCameraClearance = 2;    // in front of the camera: nothing of the room may cover it
    static constexpr float BubbleWidth = 960;
    static constexpr float BubbleAspect = 0.2616279f;  // height to width
    static constexpr float InsetLeftFrac = 0.22f, InsetTopFrac = 0.11f, InsetRightFrac = 0.03f, InsetBottomFrac = 0.3f;
    static constexpr Vec2 CardSize{BubbleWidth, BubbleWidth* BubbleAspect};

    void Build();
    void BuildCard();
    void PutCardOn(RectTransform& sheet);
    void MakeWorldCanvas(SceneObject& body);
    void PlaceAboveHero();
    void PlaceAtTarget();
    CharacterMovement* Hero() const { return _heroResolver ? _heroResolver() : nullptr; }

    Ref<HowToPlayAssets> _assets;
    Ref<SceneObject> _card;
    Ref<RectTransform> _cardRect;
    Ref<Label> _text;
    Ref<ui::Canvas> _overlayCanvas;
    Ref<RectTransform> _overlayRoot;
    Ref<ui::Canvas> _worldCanvas;  // hangs on the hero
    Ref<SceneObject> _heroTransform;
    HeroResolver _heroResolver;
    Ref<RectTransform> _screenTarget;
    BubbleMode _mode = BubbleMode::Hidden;
};

}  // namespace game
