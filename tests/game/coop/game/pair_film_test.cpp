// Pictures of two players who fight, climb, ride, fall and are helped up, as one of them sees it. They land in the
// folder that FILM names.
//     FILM=/tmp/pair DRAWN=guest build/play/test_game_fight --gtest_filter=PairFilm.*
//     FILM_STEP=0.5       seconds from one to the next
//     FILM_CHAPTER=2      from 0 to 3, and
//     FILM_LEVEL=10       where in it
#include <filesystem>

#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/props/ladder.h"
#include "tests/game/app/pictures.h"
#include "tests/game/coop/game/climber_of_two.h"

using namespace game;

namespace {

// Goes along through all scenes. What nobody looks at is not drawn, but for as long as lamps take to go on.
class Photographer : public engine::Component {
    DESIGNED(Photographer)
public:
    std::string folder, scene;
    int every = 60;

    void OnAfterFrame() override {
        ++_frame;
        Camera* const eye = CameraManager::HasInstance() ? CameraManager::Instance()->MainCamera().Get() : nullptr;
        // The eye is open for the 30 frames before a picture and for the picture itself. With 60
        // frames from one to the next it is closed for frames 1 to 29; with 30 or fewer it never
        // closes.
        if (eye) eye->SetEnabled(_frame % every == 0 || _frame % every >= every - 30);
        if (_frame % every != 0) return;
        char name[80];
        // Numbers the pictures from 001 in the order of time, through all scenes, so that sorting
        // by name gives the film.
        std::snprintf(name, sizeof name, "/%03d_%s.png", _frame / every, scene.c_str());
        Graphics::SaveCapture(folder + name);
    }

private:
    int _frame = 0;
};

struct Pair {
    tests::PlayedTogether& own;
    tests::Climber climber{own};
    Photographer* eye = nullptr;

    // Only the process that is drawn has an eye. In the other one this does nothing, so both can
    // run the same script.
    void Scene(const char* name) {
        if (eye) eye->scene = name;
        if (eye) std::printf("%s\n", name);
    }
    void Fight(float seconds) {
        for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
            if (UpgradeManager::IsChoosing()) own.AnswerScreen();
            own.KeepHeroAlive();
            own.FightOn();
        }
        // FightOn may end with keys still held down, and they would carry over into the next
        // scene.
        for (const Key key : {Key::A, Key::D, Key::W, Key::S, Key::Space}) own.Hold(key, false);
    }
    void ClimbLadder(int storey) {
        // Storeys are 4 high: for storey 3 the ladder has to stand between 10 and 14. If several
        // do, the last one found is taken, and if none does, he stays where he is.
        const Ladder* way = nullptr;
        for (const Ladder* const ladder : Scenes::FindAll<Ladder>())
            if (std::fabs(ladder->Owner().Position().y - 4 * static_cast<float>(storey)) < 2) way = ladder;
        if (!way) return;
        climber.GoTo(storey, way->Owner().Position().x);
        own.Hold(Key::W, true);
        own.Run(1.8f);
        own.Hold(Key::W, false);
    }
};

}  // namespace

TEST(PairFilm, OfARun) {
    if (!tests::IsAsked("FILM")) GTEST_SKIP() << "set FILM to a folder";
    const std::string folder = tests::Asked("FILM");
    std::filesystem::create_directories(folder);
    const auto play = [&](tests::PlayedTogether& own) {
        const bool isHost = P2PMode::IsHost;
        Pair pair{own};
        if (own.IsDrawn(isHost)) {
            Graphics::GetSwitches().samples = 0;
            tests::ShapeOfFilm().Show();
            SceneObject& object = SceneObject::Create("Photographer");
            // StartAt, further down, leads into a new tower, and the photographer with his count
            // of frames must outlive the old one.
            object.SurviveSceneSwitch();
            pair.eye = &object.AddComponent<Photographer>();
            pair.eye->folder = folder;
            pair.eye->every = static_cast<int>(tests::Asked("FILM_STEP", 1.0f) / tests::Played::FrameTime);
        }
        pair.Scene("arrive");
        const int level = tests::Asked("FILM_LEVEL", 0);
        if (tests::IsAsked("FILM_CHAPTER")) own.StartAt(tests::Asked("FILM_CHAPTER", 0), level);
        DataManager::Instance()->SetCoin(1000);
        own.Run(3);
        pair.Scene("fight");
        pair.Fight(16);
        pair.Scene("ladder");
        // They take turns: the host climbs while the guest fights on, then the other way round.
        isHost ? pair.ClimbLadder(3 * level) : pair.Fight(2.3f);
        isHost ? pair.Fight(2.3f) : pair.ClimbLadder(3 * level);
        pair.Fight(10);
        pair.Scene("fall");
        if (!isHost) pair.climber.Fall();
        for (int i = 0; i < 180; ++i) own.Frame();
        pair.Scene("rescue");
        // The host walks to a place 1 beside the fallen guest, as help is given only from near by.
        // The guest just lets time pass meanwhile.
        if (isHost) pair.climber.GoTo(own.Game().PeerHero()->Unit()->Floor(), own.Game().PeerHero()->Unit()->X() + 1);
        if (!isHost) own.Run(0.5f);
        own.Run(1.5f);
        if (isHost) P2PGame::RequestRescuePeer();
        own.Run(3);
        // If the rescue did not succeed, he pays for himself out of the 1000 coins given at the
        // start, so that the ride can begin with both on their feet.
        if (own.Game().LocalDead()) P2PGame::RequestSelfRevive();
        pair.Scene("ride");
        pair.climber.standsUp = true;
        pair.climber.ClimbLevel();
        pair.Scene("above");
        pair.Fight(10);
        // Problems are printed here and do not fail the test, which is there for its pictures.
        for (const std::string& problem : own.problems)
            std::printf("%s: %s\n", isHost ? "host" : "guest", problem.c_str());
    };
    tests::PlayTwoGames(play, play);
}
