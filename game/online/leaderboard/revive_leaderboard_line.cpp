/*
 * Puts the text of WeeklyLeaderboard::ReviveLineText on the game-over screen, in its "Holder"
 * child if it has one. The line is looked up by name, so later calls reuse the first copy, and an
 * empty text hides it.
 */
#include "game/online/leaderboard/revive_leaderboard_line.h"

#include "engine/assets/assets.h"
#include "engine/core/tween.h"
#include "engine/ui/label.h"
#include "game/coop/p2p_mode.h"
#include "game/online/leaderboard/weekly_leaderboard.h"

namespace game {

void ReviveLeaderboardLine::Show(SceneObject& gameoverScreen) {
    SceneObject* const inner = gameoverScreen.FindChild("Holder");
    SceneObject& holder = inner ? *inner : gameoverScreen;
    SceneObject* line = holder.FindChild(ObjectName);
    const std::string text = P2PMode::Active ? "" : WeeklyLeaderboard::ReviveLineText();
    if (text.empty()) {
        if (line) line->SetActive(false);
        return;
    }
    if (!line) {
        line = &Assets::Get<Template>("Weekly Leaderboard Line").Copy(&holder);
        line->SetName(ObjectName);
    }
    line->SetActive(true);
    line->GetComponent<Label>()->SetText(text);
    // A swelling left from an earlier call would go on changing the scale that is set next.
    Tween::Stop(*line);
    line->SetLocalScale(Vec3(0.6f));
    Tween::Scale(*line, 1, 0.45f).Ease(EasingType::BackOut).Unscaled();
}

}  // namespace game
