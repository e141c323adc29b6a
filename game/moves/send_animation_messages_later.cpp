// Operations whose helpers are being built: they take their places one by one.
#include "game/moves/send_animation_messages.h"

namespace game {

// The bodies from here to Point and the two after it are empty: an event that reaches one changes
// nothing, and its argument is never read, so an empty record is as good as a full one.
void SendAnimationMessages::GrabWithBothHands(float) {}
void SendAnimationMessages::ShakeOffGrabbedEnemies(bool) {}
void SendAnimationMessages::ShowWeapon(WeaponType) {}
void SendAnimationMessages::FireWeapon() {}
void SendAnimationMessages::StartWeaponTargetting() {}
void SendAnimationMessages::StopWeaponTargetting() {}
void SendAnimationMessages::Talk(float) {}
void SendAnimationMessages::Shout(Record) {}
void SendAnimationMessages::SayWords(Ref<AnimationMessageSpeachData>) {}
void SendAnimationMessages::CreateSleepZ() {}
void SendAnimationMessages::SetupEarthquakeSlam() {}
void SendAnimationMessages::SetupLeftFootStamp(Record) {}
void SendAnimationMessages::RollForward(Record) {}
void SendAnimationMessages::GetSwoll(Record) {}
void SendAnimationMessages::SnortCocaine() {}
void SendAnimationMessages::ForcePush(Record) {}
void SendAnimationMessages::ForceSuction(Record) {}
void SendAnimationMessages::CauseThunderClap(float) {}
void SendAnimationMessages::MakeFart(Record) {}
void SendAnimationMessages::LevitateEverything(Record) {}
void SendAnimationMessages::Barf(Record) {}
void SendAnimationMessages::ForwardShockwave(Record) {}
void SendAnimationMessages::CauseGossip(Record) {}
void SendAnimationMessages::CauseSleepiness(Record) {}
void SendAnimationMessages::CauseMobJustice(Record) {}
void SendAnimationMessages::CauseFloorWideHeadaches() {}
void SendAnimationMessages::FireEmployee(Record) {}
void SendAnimationMessages::Point(Record) {}
void SendAnimationMessages::SpawnEnemies(Record) {}
void SendAnimationMessages::CreateClothesLine(Record) {}
// The co_await makes this a coroutine, hence the Routine it returns. It waits 0.4 s, then ends
// without touching the character.
Routine SendAnimationMessages::SnortCocainRoutine() {
    co_await Seconds(0.4f);
}

}  // namespace game
