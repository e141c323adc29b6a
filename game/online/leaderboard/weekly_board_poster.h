// The board of the weekly race: three rows on the wall of the office entrance, once the player has built it there, and
// ten in a window over the menu. What it looks like is a template's; this fills it in.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/ui/widgets/blocked_taps.h"

namespace game {

class WeeklyBoardPoster : public Component {
    DESIGNED(WeeklyBoardPoster, _isPopup, _rows, _timer, _subtitle, _status, _motivation, _nextReward, _footer,
             _footerImage, _footerRim, _footerHammer, _footerButton, _closeButton, _dim, _help, _helpBody, _helpReset)
    OPERATIONS(WeeklyBoardPoster, Tap, Close, OnFooterClick, ShowHelp, HideHelp)
public:
    static constexpr const char* ObjectName = "Weekly Board Poster";  // on the wall, where there is only one

    static bool IsBuilt();
    static void SetIsBuilt(bool value);
    // Hangs it up below the entrance: where a place was made for it, else beside the board of the day. While it is not
    // built it is hidden, and a button stands there.
    static void Attach(SceneObject& entranceRoot, const SceneObject* dailyBoard);
    void PlayBuilt();

    static void OpenPopup();  // one at a time
    static void ClosePopup();

    void Tap();            // on the wall
    void OnFooterClick();  // in the window
    void Close() { ClosePopup(); }
    void ShowHelp();
    void HideHelp();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    static constexpr float CanvasW = 720;                    // units across the one on the wall
    static constexpr float CompactBodyH = 230, BodyH = 620;  // of the window, with a sentence and with its rows
    static constexpr Vec2 BoardSize{4, 2}, PrisonBoardSize{3.6f, 1.8f};  // in the world
    static constexpr Vec3 FallbackOffset{-4.97f, -0.41f, 0};
    static constexpr float PrisonShiftX = -0.66f;
    static constexpr Colour Gold{1, 0.82f, 0.1f, 1}, Muted{0.7f, 0.74f, 0.86f, 1};
    static constexpr Colour RowBg{1, 1, 1, 0.07f}, RowMe{0.25f, 0.75f, 1, 0.24f}, NameMe{0.5f, 0.9f, 1, 1};
    static constexpr Colour InfoFill{1, 1, 1, 0.08f}, JoinGreen{0.22f, 0.78f, 0.3f, 1},
        JoinRim{0.05f, 0.3f, 0.08f, 0.9f}, JoinPending{0.3f, 0.33f, 0.45f, 1}, Clear{0, 0, 0, 0};

    using State = WeeklyLeaderboard::State;
    struct RowView {
        Ref<ui::Image> bg;
        Ref<Label> name, floor;
    };

    void Appear();
    void FireConfetti() const;
    void Punch();
    void ShowHelpFirstTime();

    void MarkDirty() { _dirty = true; }
    void Refresh();
    void ShowRow(const RowView& row, const LeaderboardEntry* entry, State state) const;
    std::string StatusText(State state, bool hasEntries) const;
    void ShowFooter(Colour fill, Colour rim, bool canBePressed, const std::string& text, bool withHammer = false);
    void RefreshFooter(State state);
    static std::string FooterText(State state);
    static std::string HelpBody();

    inline static Ref<SceneObject> _popup;

    bool _isPopup = false;
    std::vector<Ref<SceneObject>> _rows;
    Ref<Label> _timer, _subtitle, _status, _footer;
    Ref<ui::Image> _footerImage, _footerRim, _footerHammer;
    // ---- only in the window
    Ref<Label> _motivation, _nextReward;
    Ref<Button> _footerButton, _closeButton;
    Ref<SceneObject> _dim, _help;
    Ref<Label> _helpBody, _helpReset;

    std::vector<RowView> _rowViews;
    Vec3 _targetScale = One;  // on the wall, once it is built
    double _nextTick = 0;     // in real time
    bool _dirty = true;
    BlockedTaps _blockedTaps;
};

}  // namespace game
