// Flies in over the game when a hero leaves a floor that he had never reached, or that is new this week: a title, the
// floors counted up from the old record to the new one, and perhaps where that puts him among others.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/online/leaderboard/weekly_leaderboard.h"

namespace game {

class RecordBanner : public Component {
    DESIGNED(RecordBanner, _root, _band, _title, _floor, _line1)
public:
    // One that is already there begins anew. Without a line it stays for a shorter time.
    static void Show(int fromLabel, int toLabel, bool weeklyOnly = false,
                     const WeeklyLeaderboard::RecordLine* line = nullptr);
    static void MakeWay();  // for what the player has to read now
    static bool IsShown() { return _instance && _instance->_routine.IsRunning(); }

    void OnAfterFrame() override;

private:
    static constexpr float BannerWidth = 1100, BaseHeight = 210, Line1Height = 64;  // canvas units
    static constexpr float WeeklyScale = 0.7f;
    static constexpr float GapToLevelBar = 24;
    static constexpr float IntroTime = 0.45f, CountTime = 0.6f, HoldTime = 1.6f, HoldTimeWithLine = 2.8f,
                           PercentCountTime = 0.9f, OutTime = 0.4f;  // real seconds
    static constexpr Colour Gold{1, 0.82f, 0.2f, 1}, GoldLight{1, 0.96f, 0.6f, 1}, Orange{1, 0.54f, 0.24f, 1},
        Pink{1, 0.37f, 0.64f, 1};

    using RecordLine = WeeklyLeaderboard::RecordLine;
    static std::string FloorText(bool weekly, int value);
    static std::string BuildLine(const RecordLine& line);
    static std::string PercentText(int value, Colour colour);
    static Colour PercentColor(float t);  // goes round in less than two seconds
    void Layout(bool hasLine);
    Vec2 ComputePosition() const;  // in the middle, below the bar of the run, or high up
    void Place();
    Routine Run(int fromLabel, int toLabel, bool weeklyOnly, std::optional<RecordLine> line);
    Routine FlyIn();
    Routine Count(int fromLabel, int toLabel, bool weeklyOnly);
    Routine Hold(float seconds, int percent);  // 0: the line is none that counts
    Routine Out();

    inline static Ref<RecordBanner> _instance;

    Ref<RectTransform> _root, _band;
    Ref<Label> _title, _floor, _line1;
    RoutineHandle _routine;
    float _height = BaseHeight, _bannerScale = 1;
    Vec2Int _screen{0, 0};  // that it was placed on
};

}  // namespace game
