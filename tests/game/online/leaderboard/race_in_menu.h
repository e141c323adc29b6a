// The menu of somebody who may take part in the race of the week. The games service answers as a test wants.
#pragma once

#include "engine/services/games_service.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/office/objects_building.h"
#include "game/online/leaderboard/weekly_leaderboard.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_popup_coordinator.h"
#include "tests/game/app/played.h"

namespace tests {

// The fake service is in place before the caller's prepare runs, so prepare may already set up
// Games() and the saved values. The helpers that ask the service for something also run the game
// long enough for its answer to come in.
class RaceInMenu : public Played {
public:
    // Questions are answered a tenth of a second after they are asked, from the fields below, so a
    // test changes a field and then runs the game. A silent service drops the question for good:
    // clearing isSilent later does not bring the answer.
    struct Service final : engine::GamesService {
        bool Activate() override { return true; }
        std::optional<Player> SignedIn() override { return isSignedIn ? std::optional(player) : std::nullopt; }
        void SignIn(bool, std::function<void(bool)> answer) override {
            if (isSilent) return;
            // letsIn is read when the answer is due, not when the question is asked. isSignedIn
            // changes before the callback, which may look at it at once.
            engine::AnswerAfter(0.1f, [this, answer] {
                isSignedIn = letsIn;
                answer(letsIn);
            });
        }
        void ReportScore(const std::string&, int64_t) override {}
        void LoadWeek(const std::string&, Part, int, std::function<void(std::optional<Page>)> answer) override {
            ++loads;
            // Unlike letsIn, the page is copied when it is asked for, so a later change leaves an
            // answer on its way as it was. The part is ignored: both questions of a load get the
            // same rows.
            if (!isSilent) engine::AnswerAfter(0.1f, [answer, page = page] { answer(page); });
        }

        Player player{.id = "me", .name = "Me"};
        bool isSignedIn = false;
        bool letsIn = true;
        bool isSilent = false;                        // asked, it says nothing
        int loads = 0;                                // two for each board
        std::optional<Page> page = Page{.total = 0};  // none: it can't be had
    };

    explicit RaceInMenu(
        engine::Options options = {.headless = true}, const std::function<void()>& prepare = [] {})
        : Played("MenuSceneQuillmoor", options, 5, [=] {
              engine::GamesService::Use(std::make_unique<Service>());
              game::MenuPopupCoordinator::SuppressNextMenu = true;
              prepare();
          }) {
        Frame();
    }

    static std::string Selected() {
        const engine::SceneObject* const selected = engine::EventSystem::Selected();
        return selected ? selected->GetName() : "nothing";
    }
    // Holds only while the Service put in by the constructor is in use, as the cast is not
    // checked.
    static Service& Games() { return static_cast<Service&>(engine::GamesService::Get()); }

    struct Climber {
        std::string id, name;
        int floors;
    };
    // From the best one down.
    static engine::GamesService::Page Board(const std::vector<Climber>& climbers, int64_t total) {
        engine::GamesService::Page page{.total = total};
        // A rank is the number of rows before it plus one, so the order given is the order of the
        // board, and equal floors still get different ranks.
        for (const Climber& each : climbers)
            page.rows.push_back({.player = {.id = each.id, .name = each.name},
                                 .rank = std::ssize(page.rows) + 1,
                                 .score = each.floors});
        return page;
    }
    static void SetWeekBest(int floors) {
        // The week is stored beside the best, to say which week it counts for.
        game::GamePrefs::SetInt(game::SavedKeys::boardWeek, game::WeeklyLeaderboard::CurrentWeek());
        game::GamePrefs::SetInt(game::SavedKeys::boardWeekBest, floors);
    }
    // The place for the board is offered to whoever has these.
    static void BuildDeskAndComputer() {
        for (size_t i = 0; i < 2; ++i) {
            const game::BuildingData& room = game::DataManager::Instance()->listBuildingData[i];
            room.SetValue(room.max);
            room.ShowRoom();
        }
        game::EventDispatcherExtension::PostEvent(game::ObjectsBuilding::Find(), game::EventID::SetupBuilding);
    }
    void SignIn() {
        game::WeeklyLeaderboard::SignIn();
        Run(0.5f);
    }
    // What the service has now.
    void LoadBoard() {
        game::WeeklyLeaderboard::Refresh(/*force*/ true);
        Run(0.3f);
    }
};

}  // namespace tests
