#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui.h"
#include "game/progression/move_ui_manager.h"
#include "game/save/data_manager.h"

namespace game {

static constexpr float distance = 150;  // between the two pictures
static constexpr float stepLength = 30;
static constexpr float stepTime = 1 / 60.0f;  // real seconds, however fast the screen is

static const PlayMoveRandom* ReelOf(int place) {
    if (!DataManager::Find()) return nullptr;
    const auto& reels = DataManager::Instance()->listMoveRandom;
    return place >= 0 && place < static_cast<int>(reels.size()) ? &reels[static_cast<size_t>(place)] : nullptr;
}

void MoveUI::SetUpCard() {
    listIcon.clear();
    if (const PlayMoveRandom* const reel = ReelOf(moveIndex))
        for (const std::string& name : reel->move)
            if (CharacterMovementState* const state = GameProgressManager::FindMove(name))
                listIcon.emplace_back(state->iconNew());
}

CharacterMovementState* MoveUI::move() const {
    const MoveObject* const own = Shown();
    if (index < 0 && own) return own->characterMovementState.Get();  // whoever doesn't roll keeps what he has
    const PlayMoveRandom* const reel = ReelOf(moveIndex);
    if (!reel || reel->move.empty()) return nullptr;
    return GameProgressManager::FindMove(reel->move[static_cast<size_t>(index + 1) % reel->move.size()]);
}

void MoveUI::SetBeginAnimationCard() {
    if (listIcon.empty() || iconPlaceHolder.size() != 2) return;
    random = Random::Range(0, static_cast<int>(listIcon.size()));
    const size_t shown = isDoneAnim == 1 ? 1 : 0;  // it goes on from the picture that has stopped
    SetBeginAnimationCardNew(shown, 1 - shown);
}

void MoveUI::SetBeginAnimationCardNew(size_t shown, size_t next) {
    isDoneAnim = -1;
    isAnimation = true;
    ++index;
    timeAnimation = 0;
    const size_t count = listIcon.size(), first = static_cast<size_t>(index);
    iconPlaceHolder[shown]->SetPicture(listIcon[first % count]);
    iconPlaceHolder[next]->SetPicture(listIcon[(first + 1) % count]);
    iconPlaceHolder[next]->Owner().SetLocalPosition({0, distance, 0});
}

void MoveUI::UpdateCardNew() {
    for (_stepTime += Time::UnscaledDelta(); isAnimation && _stepTime >= stepTime; _stepTime -= stepTime)
        AnimationCard();
    if (!isAnimation) _stepTime = 0;
}

void MoveUI::AnimationCard() {
    timeAnimation += 0.02f;
    for (size_t i = 0; i < 2; ++i) {
        SceneObject& picture = iconPlaceHolder[i]->Owner();
        picture.SetLocalPosition(picture.LocalPosition() - Vec3(0, stepLength, 0));
        if (picture.LocalPosition().y >= -distance) continue;
        ++index;
        picture.SetLocalPosition(picture.LocalPosition() + Vec3(0, 2 * distance, 0));
        SetCardAnimation(i, true);
    }
    if (isDoneAnim < 0) return;
    SceneObject& stopping = iconPlaceHolder[static_cast<size_t>(isDoneAnim)]->Owner();
    if (stopping.LocalPosition().y > 0) return;
    stopping.SetLocalPosition(Zero);
    isAnimation = false;
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ReelHasStopped();
}

void MoveUI::SetCardAnimation(size_t image, bool isNext) {
    const int icon = (isNext ? index + 1 : index) % static_cast<int>(listIcon.size());
    iconPlaceHolder[image]->SetPicture(listIcon[static_cast<size_t>(icon)]);
    const float longEnough = Random::Range(0.0f, 0.2f) + static_cast<float>(moveIndex + 3);
    if (timeAnimation >= longEnough && icon == random) isDoneAnim = static_cast<int>(image);
}

}  // namespace game
