// The career plan: the permanent tree of passives, a column for each level on a strip that players move along. A card
// that is pressed tells about itself beside it, while the strip glides to its column.
//
//   passive_new_manager.cpp  opening it, moving along, and what is told about a card
//   passive_ui_new.cpp       a card, and the lines that lead to it
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class NumberPassive;
class PassiveUiNew;

struct PassiveUINewGroup {  // a level
    DESIGNED(PassiveUINewGroup, group, number)
    std::vector<Ref<PassiveUiNew>> group;  // in the order of its cards
    Ref<NumberPassive> number;
};

class PassiveNewManager : public Component, public Known<PassiveNewManager> {
    DESIGNED(PassiveNewManager, listUI, bgOn, bgOff, popup, timeLine, popupInfo, arrowTop, arrowBot, btUnlock,
             textTitleInfo, textContentInfo, textPriceInfo, textNoteInfo, textRefun, bgMove, lineNumber, popupDelete,
             lines, linePrefabOn, arrowPrefabOn, linePrefabOff, arrowPrefabOff, canvas)
    OPERATIONS(PassiveNewManager, Show, ShowLevel, UnlockPassive, DeleteProcess, YesDelete, NoDelete, MoveTimeLineDown,
               MoveTimeLineUp)
public:
    static constexpr int CallOrder = -10;  // it numbers its cards before they draw themselves

    // ---- as designed
    std::vector<PassiveUINewGroup> listUI;  // as many as the profile has levels, with as many cards
    Ref<Picture> bgOn, bgOff;               // behind a chosen card, and behind any other
    Ref<SceneObject> popup;                 // all of the screen
    Ref<SceneObject> timeLine;              // the strip
    Ref<SceneObject> popupInfo, arrowTop, arrowBot;
    Ref<Button> btUnlock;
    Ref<Label> textTitleInfo, textContentInfo, textPriceInfo, textNoteInfo;  // the last one: why it is locked
    Ref<Label> textRefun;
    Ref<ui::Image> bgMove;        // as far as the player has chosen
    Ref<SceneObject> lineNumber;  // where his level is
    Ref<SceneObject> popupDelete;
    Ref<SceneObject> lines;  // above all pieces of lines
    Ref<Template> linePrefabOn, arrowPrefabOn, linePrefabOff, arrowPrefabOff;
    Ref<ui::Canvas> canvas;  // that the screen is on; found when it is not given

    // ---- what happens now
    int indexL = 0, indexG = 0;              // level and card that would be bought
    int indexPressL = -1, indexPressG = -1;  // and that was pressed last
    int valueMove = 0;                       // units a frame, while a scroll button is held
    bool isMove = false;                     // the strip has glided since a card was pressed
    bool isShow = false;                     // the player reads about a card
    int IsClick() const { return isClick; }  // the level to which the strip glides; -1: none
    void SetIsClick(int level);

    void Show(bool b);
    void ShowLevel(int index);  // opens it at a level, and tells about its first card
    void SetOther();
    void SetPosTimeline(int i);
    void MoveTimeLineDown(int i);  // a scroll button is pressed: so many units a frame, towards the first level above 0
    void MoveTimeLineUp();
    void MoveScroll(Vec2 v);

    void EffectPopupInfo();  // the strip has arrived
    void EffectPopupInfo(int indexL, int indexG);
    void EffectPopupInfoShow();
    void EffectPopupInfoHide();
    void HideSomeThings();

    void UnlockPassive();
    void DeleteProcess();  // asks first
    void YesDelete();
    void NoDelete();
    void FirePassiveConfetti(int l, int g);

    float ScaleCanvas() const;
    PassiveUiNew* Card(int level, int card) const;

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr float ColumnWidth = 350;
    static constexpr int num = 35;  // units that a glide goes in a frame

    float Width() const;  // of what is behind the chosen cards
    float Missing() const;
    float PlaceOf(int level) const;  // of the strip, when that level is in the middle
    bool HasScrolled() const;
    bool IsAtEnd(float x, int direction) const;
    void MoveStrip(float x);
    void Glide();
    void HideInfo();
    void RedrawAll();
    void SetShown(bool isShown);
    static void Select(const PassiveUiNew& card);
    void SelectSomething();

    int isClick = -1;
    float _jumpedTo = 0;  // the strip was put there, which is no scrolling
    float _missing = 0;
    Ref<ScrollView> _scroll;
    Ref<SceneObject> _before;  // was selected when it opened
};

}  // namespace game
