// A player who presses only what the screen and the README name, and keeps to his goal: up the tower, and whatever
// waits for him on the way. He cries when nothing changes any more, however much he presses.
//     SEED=7 PLAY=3600 build/play/test_game_app --gtest_filter=Reader.*      from another beginning, so many seconds
//     HANDS=controller ...                 with these alone: keys, controller, mouse or fingers
//     HANDS=controller,keys ...            two at one device
//     TELL=1 ...                           he tells what he does
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/storage/settings.h"
#include "engine/ui/close_key.h"
#include "engine/ui/input_field.h"
#include "game/character/player_input.h"
#include "game/progression/move_list_object.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/menu/menu_free_roam.h"
#include "game/ui/story/mode_select.h"
#include "tests/game/app/reader.h"
#include "tests/game/customgame/own_folder.h"

using namespace engine;
using tests::Hands;

namespace {

class Reader : public tests::Played {
public:
    Reader(const std::string& names, int seed)
        : Played(AreTwo(names) ? "MenuSceneQuillmoor" : "Boot", {.headless = true}, seed,
                 [=] {
                     BeginAnywhere(seed, AreTwo(names));
                     if (names == "fingers") tests::ScreenShapes[seed % std::size(tests::ScreenShapes)].Show();
                 }),
          _names(names),
          _seed(seed) {
        std::istringstream each(names);
        for (std::string name; std::getline(each, name, ',');)
            _hands.emplace_back(Hands::KindOf(name), static_cast<int>(_hands.size()));
    }

    void Play(float seconds) {
        while (_now < seconds && !testing::Test::HasFailure()) Act();
    }

private:
    static bool AreTwo(const std::string& names) { return names.find(',') != std::string::npos; }
    static bool OneIn(int count) { return Random::Range(0, count) == 0; }
    template <class List>
    static auto& AnyOf(List& list) {
        return *std::next(std::begin(list), Random::Range(0, static_cast<int>(std::size(list))));
    }
    static bool IsOneOf(const std::string& says, std::initializer_list<const char*> words) {
        return std::any_of(words.begin(), words.end(),
                           [&](const char* word) { return says.find(word) != std::string::npos; });
    }

    // ---- where he begins

    // On his first day, or somewhere up a tower. Who plays with another finds him in the menu.
    static void BeginAnywhere(int seed, bool areTwo) {
        using game::GamePrefs;
        namespace SavedKeys = game::SavedKeys;
        Settings::SetInt(SavedKeys::canPlaceMoves, seed / 2 % 2);
        if (!areTwo && seed % 2 == 1) return;
        const int chapter = Random::Range(0, 4);
        GamePrefs::SetInt(SavedKeys::keyGame, 0);
        GamePrefs::SetInt(SavedKeys::updateVersion, 1);
        GamePrefs::SetInt(SavedKeys::currentChap, chapter);
        GamePrefs::SetInt(SavedKeys::currentLevel[chapter], Random::Range(0, 34));
        GamePrefs::SetInt(SavedKeys::highestFloor, Random::Range(0, 34));
        GamePrefs::SetInt(SavedKeys::coin, OneIn(2) ? 0 : 50000);
        GamePrefs::SetInt(SavedKeys::hammer, OneIn(2) ? 0 : 500);
    }
    // He has been promoted some times already, upgrades a move next, and may have what others learn in an hour.
    void Learn() {
        game::PlayerPromotion::Instance()->promotionLevel = 2 * Random::Range(1, 10);
        const std::vector<game::CharacterMovementState*> all = Assets::All<game::CharacterMovementState>();
        for (int i = _seed % 2 ? 0 : Random::Range(0, 60); i > 0; --i)
            for (const Ref<game::MoveListObject>& list : game::MoveManager::Instance()->moveLists)
                if (game::CharacterMovementState* const move = AnyOf(all); move->combinedMove) list->AddMove(*move);
        game::MoveUIManager::Instance()->ResetMoveListUI();
    }

    // ---- what he does next

    void Act() {
        if (CanWalk() && !IsAsked()) return Walk();
        for (Hands& hands : _hands) hands.Rest();
        Wait(Random::Range(0.3f, 0.6f));  // he thinks
        if (tests::IsWritten("REWARD IN") && !OneIn(100)) return;
        Hands& hands = WhoChooses();
        const bool looksForPlace = game::MoveUIPlacement::IsAnyOpen() && !hands.CanPoint();
        if (CursorOf(hands) || looksForPlace) return ChooseByKeycaps(hands);
        if (const Ref<SceneObject> wanted = Favourite(hands)) return Take(hands, wanted);
        Answer();
    }

    static game::Unit* HeroOf(const Hands& hands) {
        if (!game::UnitManager::HasInstance()) return nullptr;
        for (const Ref<game::Unit>& hero : game::UnitManager::Instance()->AllHeroes()) {
            const game::PlayerInput* const input = hero && hero->IsAlive() ? hero->PlayerInput() : nullptr;
            const bool isGuest = input && input->isDummy;  // who has come to the job fair
            if (input && (isGuest ? 1 : input->_playerNumber) == hands.player) return hero.Get();
        }
        return nullptr;
    }
    bool CanWalk() const {
        const game::DataManager* const profile = game::DataManager::Find();
        const bool isMenu = profile && profile->currentScence == game::CurrentScence::Menu;
        return Time::Scale() >= 0.1f && (!isMenu || game::MenuFreeRoam::IsActive()) &&
               std::none_of(_hands.begin(), _hands.end(), CursorOf) &&
               std::any_of(_hands.begin(), _hands.end(), HeroOf);
    }
    // While he can walk he minds no pictures at the edge, and with keys only what they have chosen.
    bool IsAsked() const {
        const bool canPoint =
            std::any_of(_hands.begin(), _hands.end(), [](const Hands& hands) { return hands.CanPoint(); });
        return (canPoint || EventSystem::Selected()) &&
               std::any_of(_seen.begin(), _seen.end(), [](const Ref<SceneObject>& thing) {
                   const std::string says = thing ? tests::WrittenOn(*thing) : "";
                   return std::count_if(says.begin(), says.end(), ::isalpha) > 1;
               });
    }

    void Walk() {
        if (IsRun() && Time::SinceSceneLoad() > 4 && !std::exchange(_hasLearnt, true)) Learn();
        for (Hands& hands : _hands)
            if (game::Unit* const hero = HeroOf(hands)) {
                hands.Steer(!IsRun() ? Stroll(*hero) : IsHeldUp() ? ClearWay() : _ways[hands.player].Next(*hero));
                // Or he would lose some fights, and be out of them.
                game::Health& health = *hero->Health();
                const bool isCareful = static_cast<int>(_now) / 60 % 4 != 3;
                if (isCareful && health.CurrentHealth() < health.maxHealth / 3) health.ReceiveHealing(health.maxHealth);
            }
        Step();
        if (Time::Frame() % 60 == 0) Answer();
        if (OneIn(60 * 60)) TakeBreak(AnyOf(_hands));
    }
    // He sits on a chair, or a chest has come to lie on his ladder: he strikes about him for some seconds, then goes
    // on.
    bool IsHeldUp() const { return _now - _changedAt > 15 && static_cast<int>(_now) % 16 < 8; }
    tests::Steering ClearWay() const {
        const bool isWalking = Time::Frame() % 120 < 40;
        return {.side = !isWalking                  ? 0
                        : Time::Frame() % 240 < 120 ? 1
                                                    : -1,
                .strikes = !isWalking && Time::Frame() % 30 < 4};
    }
    // Where nobody fights: from one stand to the next, or on to the right, where most ways lead out.
    tests::Steering Stroll(const game::Unit& hero) const {
        const std::vector<game::ModeSelect*> stands = Scenes::FindAll<game::ModeSelect>();
        const size_t turn = static_cast<size_t>(_now) / 12;
        const float aim = stands.empty() ? hero.X() + (turn % 4 == 3 ? -5.0f : 5.0f)
                                         : stands[turn % stands.size()]->Owner().Position().x;
        tests::Steering way = tests::WayUp::WalkTo(hero, aim);
        way.strikes = Time::Frame() % 60 < 4;
        return way;
    }
    void TakeBreak(Hands& hands) {
        if (hands.kind != Hands::Fingers) return Press(hands, hands.table.pause);
        if (const SceneObject* const button = Shown("Pause")) Tap(hands, *button);
    }
    // Whoever can do what is asked does it. Who is alone asks nobody to join him.
    void Answer() {
        Hands& hands = AnyOf(_hands);
        std::vector<tests::Request> all = tests::Requests();
        std::erase_if(all, [&](const tests::Request& one) {
            const bool isForTwo = one.words->Text().find("to join") != std::string::npos;
            return (isForTwo && !AreTwo(_names)) || (one.key.empty() ? !hands.CanPoint() : !hands.Has(one.key));
        });
        if (all.empty()) return;
        const tests::Request& request = AnyOf(all);
        if (request.key.empty()) return Tap(hands, request.words->Owner());
        if (request.words->Text().starts_with("HOLD")) {
            hands.Hold(request.key, true);
            Wait(1.5f);
        }
        Press(hands, request.key);  // and lets go of it
    }

    // ---- choosing

    static game::IndividualPlayerUIController* CursorOf(const Hands& hands) {
        for (game::IndividualPlayerUIController* const one : Scenes::FindAll<game::IndividualPlayerUIController>())
            if (one->IsChoosing() && one->PlayerNumber() == hands.player) return one;
        return nullptr;
    }
    static SceneObject* ChosenBy(const Hands& hands) {
        const game::IndividualPlayerUIController* const cursor = CursorOf(hands);
        return cursor ? &cursor->CurrentSelection()->Owner() : EventSystem::Selected();
    }

    Hands& WhoChooses() {
        std::vector<Hands*> asked;
        for (Hands& hands : _hands)
            if (CursorOf(hands)) asked.push_back(&hands);
        return asked.empty() ? AnyOf(_hands) : *AnyOf(asked);
    }

    // Of two each has a cursor, and reads which keys move it. He goes on to the right as a rule, one by one, or he
    // would hardly find the only one of many moves that can be upgraded.
    void ChooseByKeycaps(Hands& hands) {
        for (const Ref<SceneObject>& thing : _seen)
            if (thing && tests::Says(*thing) == "SWAP") return SteerTo(hands, thing);
        std::map<std::string, std::string> caps = hands.Keycaps();
        const std::string take = caps.extract("Take").mapped();
        const SceneObject* const chosen = ChosenBy(hands);
        const bool hasChosen = chosen && tests::Says(*chosen) == "SELECT" && OneIn(2);
        if (!hasChosen) Press(hands, caps.contains("Right") && !OneIn(4) ? caps["Right"] : AnyOf(caps).second);
        Press(hands, take);
    }

    // What he has pressed least since he was asked, and what leads up the tower.
    float Likes(const Ref<SceneObject>& thing) const {
        const std::string says = tests::Says(*thing);
        if (IsOneOf(says, {"QUIT", "DELETE", "P2P", "Pause", "TOUCH CONTROLS"})) return 0;
        if (AreTwo(_names) ? (says == "PLAY" && Shown("Together")) || IsOneOf(says, {"ALONE"})
                           : IsOneOf(says, {"2 PLAYERS", "TOGETHER"}))
            return 0;
        if (thing->GetComponentInParents<game::ItemSupportUnstoppable>()) return 0;  // or nobody would hurt him
        if (IsOneOf(says, {"PLAY", "SELECT"})) return 4;
        if (IsOneOf(says, {"Close", "BACK", "Leave"})) return 0.3f;
        const auto tries = std::count(_pressed.begin(), _pressed.end(), thing);
        return (IsOneOf(says, {"MAIN MENU", "HOME", "LOCKED"}) ? 0.3f : 1) / static_cast<float>(1 + tries);
    }
    Ref<SceneObject> Favourite(const Hands& hands) {
        Look();
        SceneObject* const chosen = hands.CanPoint() ? nullptr : ChosenBy(hands);
        if (chosen && OneIn(2) && Likes(chosen) > 0) return chosen;
        std::map<std::string, float> alike;  // many moves are one thing to want
        for (const Ref<SceneObject>& thing : _seen) ++alike[tests::Says(*thing)];
        std::vector<float> likes;
        float all = 0;
        for (const Ref<SceneObject>& thing : _seen) likes.push_back(all += Likes(thing) / alike[tests::Says(*thing)]);
        const auto found = std::upper_bound(likes.begin(), likes.end(), Random::Range(0.0f, all));
        return found == likes.end() ? nullptr : _seen[static_cast<size_t>(found - likes.begin())];
    }

    void Take(Hands& hands, const Ref<SceneObject>& wanted) {
        _pressed.push_back(wanted);
        Note("wants " + tests::Says(*wanted));
        hands.CanPoint() ? Tap(hands, *wanted) : SteerTo(hands, wanted);
        for (const InputField* const field : Scenes::FindAll<InputField>())
            if (field->IsEditing() && hands.kind != Hands::Controller) {
                Input::FeedText("Ann");
                Press(hands, "RETURN");
            }
    }

    void SteerTo(Hands& hands, const Ref<SceneObject>& wanted) {
        if (wanted->GetComponent<CloseKey>()) return Press(hands, hands.table.back);
        std::map<const SceneObject*, size_t> tried;  // from there
        for (int i = 0; i < 40 && wanted && wanted->IsActiveInHierarchy(); ++i) {
            const SceneObject* const here = ChosenBy(hands);
            if (here == wanted.Get()) return Press(hands, hands.table.take);
            const Vec2 way = here ? tests::MiddleOf(*wanted) - tests::MiddleOf(*here) : Vec2(0, -1);
            if (tried[here] > 7) break;
            Press(hands, hands.KeysTowards(way)[tried[here]++ % 4]);
            if (!here) Wait(Random::Range(0.3f, 0.6f));  // and looks whether anything is chosen now
        }
        Note("did not get there");
        if (OneIn(2)) return Answer();  // other keys may be named, or a break offers it
        Press(hands, hands.table.pause);
    }

    // ---- his hands

    void Press(Hands& hands, const std::string& key) {
        const SceneObject* const chosen = ChosenBy(hands);
        Note("presses " + key + (chosen ? " on " + tests::Says(*chosen) : ""));
        PressOnceOrTwice([&](bool isDown) { hands.Hold(key, isDown); }, chosen);
    }
    void Tap(const Hands& hands, const SceneObject& thing) {
        const Vec2 place = tests::MiddleOf(thing);
        PressOnceOrTwice([&](bool isDown) { hands.Point(place, isDown); }, &thing);
    }
    // Now and then twice, as fast as hands are: the second press must cost him nothing that he has not aimed at.
    void PressOnceOrTwice(const std::function<void(bool)>& hold, const Ref<const SceneObject>& aim) {
        const auto press = [&] {
            hold(true);
            Wait(0.06f);
            hold(false);
            Wait(0.08f);
        };
        ++_presses;
        press();
        if (!OneIn(8)) return;
        Note("and once more");
        std::vector<std::pair<Ref<Button>, Event<>::Listener>> costly;
        for (Button* const button : Scenes::FindAll<Button>()) {
            const std::string says = tests::Says(button->Owner());
            if (aim == &button->Owner() || !IsOneOf(says, {"NO THANKS", "MAIN MENU", "HOME", "RESIGN"})) continue;
            costly.emplace_back(button, [=, this] { Cry("A second quick press has met " + says); });
            button->Clicked().Add(costly.back().second);
        }
        press();
        for (const auto& [button, cry] : costly)
            if (button) button->Clicked().Remove(cry);
    }

    void Wait(float seconds) {
        for (float t = 0; t < seconds; t += FrameTime) Step();
    }
    void Step() {
        Frame();
        _now += FrameTime;
        if (_names == "fingers" && OneIn(60 * 60)) AnyOf(tests::ScreenShapes).Show();  // he turns it
        if (Time::Frame() % 30 == 0) Watch();
    }

    // ---- whether anything goes on

    void Look() {
        _seen.clear();
        for (SceneObject* const thing : tests::WithinReach<Control>()) _seen.emplace_back(thing);
    }
    // What counts: where he is, what he owns, who is left to fight, and what he can press.
    std::string Picture() const {
        std::ostringstream picture;
        picture << Scenes::Active()->Name();
        if (const game::DataManager* const profile = game::DataManager::Find())
            picture << ", " << profile->Coin() << " coins, " << profile->NumHammer() << " hammers";
        if (game::UnitManager::HasInstance())
            for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
                if (unit && unit->IsAlive()) {
                    picture << ", " << unit->Owner().GetName() << " on floor " << unit->Floor() + 1;
                    if (unit->Faction() != game::FactionType::Hero)
                        picture << " with " << unit->Health()->CurrentHealth();
                }
        for (const Ref<SceneObject>& thing : _seen) picture << "\n  " << tests::Says(*thing);
        return picture.str();
    }
    void Watch() {
        Look();
        if (IsRun() && game::DataManager::Find())  // each promotion is as near as the first, so that he gets many
            game::DataManager::Instance()->SetMaxXpPoint(game::DataManager::FirstMaxXpPoint);
        for (const std::string& problem : TakeProblems()) Cry(problem);
        if (std::string picture = Picture(); picture != _picture) {
            _picture = std::move(picture);
            _changedAt = _now;
            _presses = 0;
        }
        const bool isElsewhere = std::exchange(_isInRun, IsRun()) != IsRun();  // what he did in the menu is no waiting
        if (CanWalk() || isElsewhere) {
            _walkedAt = _now;
            _pressed.clear();
        }
        // Somebody whom he may be, or who of two has a move that can be upgraded, may take long to find.
        const bool isSimple = IsRun() && !CanWalk() && !AreTwo(_names) && _presses > 10;
        const float patience = (isSimple ? 20.0f : 90.0f) + static_cast<float>(_seen.size());
        if (_now - _changedAt > patience) Cry("Nothing changes any more");
        if (_now - _walkedAt > (IsRun() ? 240 : 1800)) Cry("Nothing that he presses lets him go on");
    }
    void Note(const std::string& did) {
        _story.push_back("\n  " + std::to_string(static_cast<int>(_now)) + " " + did);
        if (_story.size() > 14) _story.pop_front();
        if (tests::IsAsked("TELL")) std::printf("%s", _story.back().c_str());
    }
    void Cry(const std::string& what) const {
        if (testing::Test::HasFailure()) return;
        std::string story = "\nHe reads";
        for (const Label* const label : Scenes::FindAll<Label>())
            if (label->Owner().IsActiveInHierarchy() && !label->Text().empty()) story += " | " + label->Text();
        story += "\nand did";
        for (const std::string& did : _story) story += did;
        for (const Hands& hands : _hands)
            if (const game::Unit* const hero = HeroOf(hands))
                story += "\nHe stands at " + std::to_string(hero->X()) + " " + std::to_string(hero->Position().y);
        ADD_FAILURE() << what << ", after " << _now << " seconds. He sees " << _picture << story
                      << "\nAgain: SEED=" << _seed << " HANDS=" << _names << " PLAY=" << _now + 1
                      << " build/play/test_game_app --gtest_filter=Reader.*";
    }

    const std::string _names;
    const int _seed;
    std::vector<Hands> _hands;
    std::array<tests::WayUp, 2> _ways;
    std::vector<Ref<SceneObject>> _seen;     // what he could press
    std::vector<Ref<SceneObject>> _pressed;  // since he walked last
    std::deque<std::string> _story;
    std::string _picture;
    bool _hasLearnt = false, _isInRun = false;
    float _now = 0, _changedAt = 0, _walkedAt = 0;
    int _presses = 0;  // since then
};

}  // namespace

TEST(Reader, GetsOn) {
    std::vector<std::string> all{"keys", "controller", "mouse", "fingers", "keys,keys", "controller,keys"};
    if (tests::IsAsked("HANDS")) all = {tests::Asked("HANDS")};
    const OwnFolder files;
    for (const std::string& hands : all) Reader(hands, tests::Asked("SEED", 1)).Play(tests::Asked("PLAY", 70.0f));
}
