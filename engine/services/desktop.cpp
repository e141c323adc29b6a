// What a desktop answers where a phone has services.
#include <SDL_error.h>
#include <SDL_misc.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <map>
#include <stdexcept>
#include <thread>

#include "engine/assets/json.h"
#include "engine/core/log.h"
#include "engine/services/adverts.h"
#include "engine/services/analytics.h"
#include "engine/services/attribution.h"
#include "engine/services/consent.h"
#include "engine/services/crash_reports.h"
#include "engine/services/device.h"
#include "engine/services/device_access.h"
#include "engine/services/games_service.h"
#include "engine/services/notifications.h"
#include "engine/services/remote_configuration.h"
#include "engine/services/store_review.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

constexpr float Moment = 0.5f;  // seconds: nobody waits long, but callers see that answers are not immediate

// Plays the part of an advert service that has rewarded videos and nothing else. Loading or
// showing another kind fails after a moment, so that callers get to see both outcomes.
struct DesktopAdverts final : Adverts {
    bool IsReady(Advert kind) override { return kind == Advert::RewardedVideo; }
    void Load(Advert kind, std::function<void(bool)> answer) override {
        // Whether it is ready is worked out now and captured by value, so the late answer doesn't
        // need this object any more.
        AnswerAfter(Moment, [answer, isReady = IsReady(kind)] { answer(isReady); });
    }
    void Show(Advert kind, const std::string& placement, std::function<void()> done,
              std::function<void(bool)> failed) override {
        // Raised before the answer is even scheduled, thus listeners hear of the opening before
        // `done` runs. A kind that isn't ready raises nothing.
        if (IsReady(kind)) Opened().Raise(kind, placement);
        AnswerAfter(
            Moment, IsReady(kind) ? done : [failed] { failed(/*wasShown*/ false); });
    }
    void ShowBanner(bool) override {}
};

struct DesktopConsent final : Consent {
    void Request(std::function<void(bool)> answer) override {
        AnswerAfter(Moment, [=] { answer(true); });
    }
    bool HasPrivacyOptions() override { return false; }
    void ShowPrivacyOptions(std::function<void()> closed) override { AnswerAfter(0, closed); }
};

struct DesktopAnalytics final : Analytics {
    void Start(std::function<void(bool)> answer) override {
        AnswerAfter(Moment, [=] { answer(true); });
    }
    void Send(const std::string& event, const std::vector<Parameter>& parameters) override {
        std::string line = "event " + event;
        // Gives lines such as "event level_end stage=3 time=1.500000": std::to_string writes a
        // double with six decimals.
        for (const auto& [name, value] : parameters) line += " " + name + "=" + std::visit(AsText, value);
        Log::Debug(line);
    }
    // The branch must be chosen at compile time, for std::to_string doesn't take a string.
    static constexpr auto AsText = [](const auto& value) -> std::string {
        if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>)
            return std::to_string(value);
        else
            return value;
    };
};

struct DesktopAttribution final : Attribution {
    void Send(const std::string& event, const std::map<std::string, std::string>& values) override {
        std::string line = "attribution event " + event;
        // The map hands the names out sorted, whatever order the caller filled them in.
        for (const auto& [name, value] : values) line += " " + name + "=" + value;
        Log::Debug(line);
    }
};

struct DesktopCrashReports final : CrashReports {
    void SetKey(const std::string& key, const std::string& value) override { Log::Debug(key + " = " + value); }
    void AddLine(const std::string& line) override { Log::Debug(line); }
};

struct DesktopRemoteConfiguration final : RemoteConfiguration {
    void Fetch(std::function<void(bool)> answer) override {
        AnswerAfter(Moment, [=] { answer(true); });
    }
    // Fetching succeeds, yet no key has a value, so callers are left with their own defaults.
    std::optional<std::string> Find(const std::string&) override { return std::nullopt; }
};

// Says yes to every permission and drops what is scheduled, so no notification appears.
struct DesktopNotifications final : Notifications {
    bool IsAllowed() override { return true; }
    void AskPermission(std::function<void(bool)> answer) override {
        AnswerAfter(0, [=] { answer(true); });
    }
    void AddChannel(const Channel&) override {}
    void Schedule(const Message&) override {}
    void CancelAll() override {}
};

// One entry of rivals.json. The names of the fields are those in the file.
struct Rival {
    DESIGNED(Rival, id, name, score)
    std::string id, name;
    int64_t score = 0;
};
struct Rivals {
    DESIGNED(Rivals, rivals)
    std::vector<Rival> rivals;
};

// Keeps the player's best score of each board in memory, and ranks it among the rivals from the
// file when a page is asked for. Nothing is written to disk.
struct DesktopGamesService final : GamesService {
    explicit DesktopGamesService(std::function<std::chrono::system_clock::time_point()> c) : clock(std::move(c)) {}

    bool Activate() override { return true; }
    std::optional<Player> SignedIn() override { return *isSignedIn ? std::optional(player) : std::nullopt; }
    void SignIn(bool, std::function<void(bool)> answer) override {
        // Holds the shared flag and not `this`, for the service may be gone when the moment is
        // over.
        AnswerAfter(Moment, [answer, isSignedIn = isSignedIn] {
            *isSignedIn = true;
            answer(true);
        });
    }
    void ReportScore(const std::string& board, int64_t score) override {
        // Must come before the comparison, or a better score of last week would win over the new
        // one.
        ForgetLastWeek();
        // Without a sign-in the score is dropped. A new board starts at 0, so a first score of -5
        // is kept as 0.
        if (*isSignedIn) best[board] = std::max(best[board], score);
    }
    void LoadWeek(const std::string& board, Part part, int rows,
                  std::function<void(std::optional<Page>)> answer) override {
        // The page is cut now, but the sign-in is looked at when the answer is due: one that
        // completes in between still counts, while a score reported in between is missing from the
        // page.
        AnswerAfter(Moment, [answer, page = Cut(Everybody(board), part, rows), isSignedIn = isSignedIn] {
            answer(*isSignedIn ? std::optional(page) : std::nullopt);
        });
    }

    void ForgetLastWeek() {
        // Whole weeks since the first one: 13 days and 23 hours after it gives 1, 14 days give 2.
        // Rounding down instead of towards zero keeps this right for times before it too.
        const auto now = std::chrono::floor<std::chrono::weeks>(clock() - FirstWeek);
        // Stores the new week and compares it with the old in one step. Any difference clears the
        // boards, also when the clock goes back.
        if (std::exchange(week, now) != now) best.clear();
    }

    // The best first. Of equals, the player is the last.
    std::vector<Row> Everybody(const std::string& board) {
        std::vector<Row> all;
        // Read anew at each load, so changes to the file show without a restart. If it can't be
        // parsed, the exception comes before the first rival is added, and the player stands
        // alone.
        if (const std::optional<std::string> file = Files::Read("rivals.json")) try {
                Rivals list;
                FromJson(*file, list);
                for (const Rival& rival : list.rivals)
                    all.push_back({.player = {.id = rival.id, .name = rival.name}, .score = rival.score});
            } catch (const std::exception& error) {
                Log::Warning(std::string("Nobody is taken from rivals.json: ") + error.what());
            }
        ForgetLastWeek();
        if (const auto own = best.find(board); own != best.end())
            all.push_back({.player = player, .score = own->second});
        // The player was added last, and a stable sort leaves equals in their order.
        std::stable_sort(all.begin(), all.end(), [](const Row& a, const Row& b) { return a.score > b.score; });
        // Ranks are places, so equals don't share one: scores of 90, 90 and 50 get 1, 2 and 3.
        for (size_t i = 0; i < all.size(); ++i) all[i].rank = static_cast<int64_t>(i) + 1;
        return all;
    }

    // Takes a window of `rows` and pushes it back inside the list. Of 10 players with ours at
    // index 6, 5 rows begin at 6 - 2 = 4. At index 9 they would begin at 7, but are held at 5, so
    // the page stays full. The top begins at 0 - 2, held at 0. A player who isn't on the board
    // counts as behind the last, which gives the end of the list.
    Page Cut(std::vector<Row> all, Part part, int rows) const {
        const int64_t total = std::ssize(all);
        const auto own =
            std::find_if(all.begin(), all.end(), [&](const Row& row) { return row.player.id == player.id; });
        const int64_t middle = part == Part::Top ? 0 : own - all.begin();
        const int64_t begin = std::clamp<int64_t>(middle - rows / 2, 0, std::max<int64_t>(total - rows, 0));
        const auto first = all.begin() + begin;
        return {.rows = {first, first + std::min<int64_t>(rows, total - begin)}, .total = total};
    }

    const std::function<std::chrono::system_clock::time_point()> clock;
    // The id is what `Cut` finds the player by, so a rival in the file with the same id would be
    // taken for him if he stands higher.
    const Player player = {.id = "desktop", .name = std::getenv("USER") ? std::getenv("USER") : "Player"};
    const std::shared_ptr<bool> isSignedIn = std::make_shared<bool>(false);  // answers may outlive the service
    std::map<std::string, int64_t> best;                                     // of this week, by board
    std::chrono::weeks week{};
};

struct DesktopDevice final : Device {
    std::string Model() override {
        std::string model;
        // Linux tells the name of the machine here. Where the file is missing, `model` stays empty
        // and the general name is used.
        std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), model);
        return model.empty() ? "Desktop" : model;
    }
    int MemoryMegabytes() override {
        std::ifstream file("/proc/meminfo");
        std::string name;
        int kilobytes = 0;
        file >> name >> kilobytes;  // the first line: "MemTotal: 16314652 kB"
        // The example gives 15932. A file that can't be read leaves 0.
        return kilobytes / 1024;
    }
    // The standard library gives 0 when it doesn't know.
    int ProcessorCount() override { return static_cast<int>(std::thread::hardware_concurrency()); }
    int64_t MillisecondsSinceBoot() override {
        timespec time{};
        // Unlike CLOCK_MONOTONIC, this clock goes on while the system sleeps, as `Device`
        // promises.
        if (clock_gettime(CLOCK_BOOTTIME, &time) != 0) throw std::runtime_error("the system doesn't tell");
        // 12 s and 345678901 ns give 12345. The seconds are widened before they are multiplied, so
        // that the product has 64 bits wherever time_t is smaller.
        return int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1000000;
    }
    bool IsOnline() override { return true; }  // adverts need the network, and there are none here
};

// Grants whatever is asked, and has no settings pages: both ways to open one throw, as they may on
// a phone that refuses.
struct DesktopAccess final : DeviceAccess {
    int SystemLevel() override { return 34; }
    bool IsGranted(const std::string&) override { return true; }
    bool IsDeclared(const std::string&) override { return true; }
    void Ask(const std::vector<std::string>& permissions, std::function<void(Answer)> answerToEach) override {
        // One answer for each permission, in a row. Only their number is kept, since all answers
        // are the same.
        AnswerAfter(0, [count = permissions.size(), answerToEach] {
            for (size_t i = 0; i < count; ++i) answerToEach(Answer::Granted);
        });
    }
    bool IsOn(Switch) override { return true; }
    void OpenSettings(const std::string& page) override { throw std::runtime_error("a desktop has no page " + page); }
    void OpenAppSettings() override { OpenSettings("about this program"); }
};

// Has no form for a review, so both flows end with the same answer, but the page of the store does
// open in the browser.
struct DesktopStoreReview final : StoreReview {
    bool HasForm() const override { return false; }
    void RequestFlow(Answer answer) override {
        AnswerAfter(0, [answer] { answer("NotAvailable"); });
    }
    void LaunchFlow(Answer answer) override { RequestFlow(answer); }
    void OpenPage(const std::string& link) override {
        // A failure is only logged; the caller doesn't learn of it.
        if (SDL_OpenURL(link.c_str()) != 0) Log::Warning("Cannot open " + link + ": " + SDL_GetError());
    }
};

}  // namespace

Event<Advert, Adverts::Placement>& Adverts::Opened() {
    // Belongs to no service object, so listeners can sign up whether or not a service has been
    // made.
    static PerProgram<Event<Advert, Placement>> opened;
    return opened;
}

std::unique_ptr<Adverts> Adverts::ForDesktop() {
    return std::make_unique<DesktopAdverts>();
}
std::unique_ptr<Consent> Consent::ForDesktop() {
    return std::make_unique<DesktopConsent>();
}
std::unique_ptr<Analytics> Analytics::ForDesktop() {
    return std::make_unique<DesktopAnalytics>();
}
std::unique_ptr<Attribution> Attribution::ForDesktop() {
    return std::make_unique<DesktopAttribution>();
}
std::unique_ptr<CrashReports> CrashReports::ForDesktop() {
    return std::make_unique<DesktopCrashReports>();
}
std::unique_ptr<RemoteConfiguration> RemoteConfiguration::ForDesktop() {
    return std::make_unique<DesktopRemoteConfiguration>();
}
std::unique_ptr<Notifications> Notifications::ForDesktop() {
    return std::make_unique<DesktopNotifications>();
}
// Whoever passes the clock decides what week it is: moving it past a Sunday at 7:00 UTC empties
// the boards at the next report or load.
std::unique_ptr<GamesService> GamesService::ForDesktop(std::function<std::chrono::system_clock::time_point()> clock) {
    return std::make_unique<DesktopGamesService>(std::move(clock));
}
std::unique_ptr<Device> Device::ForDesktop() {
    return std::make_unique<DesktopDevice>();
}
std::unique_ptr<DeviceAccess> DeviceAccess::ForDesktop() {
    return std::make_unique<DesktopAccess>();
}
std::unique_ptr<StoreReview> StoreReview::ForDesktop() {
    return std::make_unique<DesktopStoreReview>();
}

}  // namespace engine
