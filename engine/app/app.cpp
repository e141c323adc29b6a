/*
 * Turns the command line into options, puts the engine's systems together and runs the frames
 * until somebody quits or their number is reached. What a run gets depends on whether a player
 * watches: only then are there a visible window, sound, real time and questions about saved
 * progress. A screenshot is drawn in a hidden window, and a headless run without one draws
 * nothing. ReadOptions comes first, then AddEngine fills the program, and Run makes the world from
 * it, drives it and gives the exit code.
 */
#include "engine/app/app.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <thread>

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "engine/audio/audio.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scenes.h"
#include "engine/core/tween.h"
#include "engine/input/input.h"
#include "engine/paths/path_grid.h"
#include "engine/physics/physics.h"
#include "engine/render/graphics.h"
#include "engine/services/service.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "engine/text/text.h"
#include "engine/ui/ui.h"
#include "engine/window/screen.h"
#include "engine/window/window.h"

namespace engine {

static const char* const help =
    "Options:\n"
    "  --headless         no window and no sound, as fast as it can go\n"
    "  --frames N         end after N frames\n"
    "  --seed N           the same chance each time\n"
    "  --screenshot FILE  write the last frame as a PNG\n"
    "  --scene NAME       open this scene first\n";

static bool IsNumber(const char* text, int& number) {
    if (!text) return false;
    const char* const end = text + std::strlen(text);
    const auto [rest, error] = std::from_chars(text, end, number);
    // The whole text has to be the number: "12x" leaves a rest and is refused, and so is one too
    // large for an int.
    return error == std::errc() && rest == end;
}

std::optional<int> ReadOptions(int argc, char** argv, Options& options) {
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (name == "--headless") {
            options.headless = true;
            continue;
        }
        if (name == "--help") {
            std::fputs(help, stdout);
            return 0;
        }
        // Every other option takes a value. At the end of the line there is none, and the option
        // ends up among those not understood.
        const char* const value = i + 1 < argc ? argv[++i] : nullptr;
        int number = 0;
        // 0 is refused, because in the options it stands for a run without an end.
        if (name == "--frames" && IsNumber(value, number) && number > 0)
            options.frames = number;
        else if (name == "--seed" && IsNumber(value, number))
            options.seed = number;
        else if (name == "--screenshot" && value)
            options.screenshot = value;
        else if (name == "--scene" && value)
            options.scene = value;
        else {
            std::fprintf(stderr, "Not understood: %s\n%s", name.c_str(), help);
            return 2;
        }
    }
    return std::nullopt;
}

// Most of what a scene's first pictures cost was memory that the system hands out page by page and gets back at once:
// sheets of pictures, canvases, whatever a driver makes. Taken in large pieces and kept, the first picture is there in
// six tenths of the time, for up to 100 MB more.
static void KeepMemory() {
#ifdef __GLIBC__
    constexpr int megabyte = 1 << 20;
    mallopt(M_TOP_PAD, 8 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 128 * megabyte);
    // Smaller blocks come from the heap, which is kept; larger ones get a mapping of their own
    // that goes back to the system when it is freed.
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
#endif
}

void AddEngine(Program& program, const Options& options) {
    KeepMemory();
    const bool isWatched = options.IsWatched();
    const bool isDrawn = isWatched || !options.screenshot.empty();

    program.types.insert(program.types.end(), {ListAnimationTypes, ListAudioTypes, ListPathTypes, ListPhysicsTypes,
                                               ListRenderTypes, ListTextTypes, ListUiTypes});
    program.start.push_back({Program::Step::BeforeAnyScene, Screen::Reset});
    program.start.push_back({Program::Step::BeforeAnyScene, Graphics::Reset});

    // The makers copy what they need, as they may be called after this function has returned.
    const auto add = [&](std::function<std::unique_ptr<System>()> make) { program.systems.push_back(std::move(make)); };
    add([=] { return MakeSettings(isWatched ? Files::Folder() : ""); });  // the first, so that it is the last to end
    if (isDrawn) add([=] { return MakeWindow({.hidden = !isWatched}); });
    add(MakeInput);
    add(MakeServices);
    add(MakePhysics);
    add(MakePaths);
    add(MakeTweens);
    add(MakeAnimation);
    add(MakeUi);
    add([=] { return MakeAudio({.device = isWatched}); });
    if (isDrawn) add(MakeDrawing);
}

Program::Step LoadGameData() {
    // Beside the program where it is installed; in the source tree, above build/play, where it is built.
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::filesystem::path installed = program / "assets";
    // A program in /game/build/play finds /game/assets this way; started from /game, the path
    // becomes just "assets".
    return LoadAssets(std::filesystem::proximate(is_directory(installed) ? installed : program / "../../assets"));
}

namespace {

// The step of every frame that nobody watches, so that such a run does not depend on the speed of
// the machine.
constexpr float UsualFrame = 1 / 60.0f;

// The time from frame to frame, which is at least what the screen's limit asks for.
class Pace {
public:
    float NextFrame() {
        if (const int limit = Screen::FrameRate(); limit > 0) {
            // Counted from the last due time and not from the waking, so that sleeping a little
            // too long does not add up. At 50 frames, due at 100 ms, the next is due at 120; if it
            // is 130 by then, it begins at once and the lost time is not caught up.
            _due = std::max(Clock::now(), _due + Ticks(1.0 / limit));
            std::this_thread::sleep_until(_due);
        }
        const Clock::time_point before = std::exchange(_began, Clock::now());
        const double pausedBefore = std::exchange(_paused, Screen::PausedSeconds());
        // Time spent paused is no part of a frame: 5 seconds since the last one, 4.98 of them
        // paused, give 0.02.
        return static_cast<float>(std::max(Seconds(_began - before).count() - (_paused - pausedBefore), 0.0));
    }

private:
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    static Clock::duration Ticks(double seconds) {
        return std::chrono::duration_cast<Clock::duration>(Seconds(seconds));
    }

    // Has to stand before _began, which is worked out from it.
    Clock::time_point _due = Clock::now();
    Clock::time_point _began = _due - Ticks(UsualFrame);  // the first frame has a length too
    // Pauses from before the first frame are not taken off its length.
    double _paused = Screen::PausedSeconds();
};

// Opens the scene of that name, without a name the first of the list, and nothing when the list is
// empty too. An unknown name ends the program, with the names that would have worked.
void OpenFirstScene(const std::string& name) {
    if (Scenes::IndexOf(name) >= 0) return Scenes::Load(name);
    if (name.empty() && !Scenes::List().empty()) return Scenes::Load(0);
    if (name.empty()) return;
    std::string message = "There is no scene \"" + name + "\", only";
    for (const SceneSource& scene : Scenes::List()) message += "\n  " + scene.name;
    Log::Error(message);
    World::Quit();
}

// Nobody shall play for an evening that is not kept.
bool MayPlay() {
    // Ask gives the index of the chosen button: only 1, "Quit", keeps the player from going on.
    switch (Settings::GetState()) {
        case Settings::State::Kept:
            return true;
        case Settings::State::KeptAnew:
            return Window::Ask("Your saved progress is damaged. It can be set aside, so that the game begins anew.",
                               {"Begin anew", "Quit"}) != 1;
        case Settings::State::HeldByAnotherProgram:
            Window::Ask("The game is already running.", {"OK"});
            return false;
        case Settings::State::Unreadable:
            return Window::Ask("Your saved progress cannot be read. It stays as it is, but nothing new will be saved.",
                               {"Play without saving", "Quit"}) != 1;
        case Settings::State::Unwritable:
            return Window::Ask("Your progress cannot be saved: there is no place to write to.",
                               {"Play without saving", "Quit"}) != 1;
    }
    return true;
}

// A disk that filled up meanwhile: there is still time to make room.
void AskUntilSaved() {
    // Saves first and asks only when that failed; "Try again" is button 0 and goes round once
    // more.
    while (!Settings::Save() && Settings::GetState() != Settings::State::Unreadable &&  // he knows that from the start
           Window::Ask("Your latest progress could not be saved. Is the disk full?", {"Try again", "Quit anyway"}) == 0)
        continue;
}

}  // namespace

int Run(Program program, const Options& options) {
    // A screenshot alone ends after 60 frames; 0 means that there is no limit.
    const int frames = options.frames == 0 && !options.screenshot.empty() ? 60 : options.frames;
    // Errors from before this run do not count towards its exit code.
    const int errorsBefore = Log::ErrorCount();

    Random::Seed(options.seed != 0 ? options.seed : static_cast<int>(std::time(nullptr)));
    // Holds the options by reference, which is why the world must not outlive this function.
    program.start.push_back({Program::Step::BeforeFirstScene, [&] { OpenFirstScene(options.scene); }});
    try {
        // Made before the question, because the state of the settings is known only once their
        // system exists.
        World world(program);
        if (options.IsWatched() && !MayPlay()) {
            Settings::DropChanges();  // and is asked the same at the next start
            return 1;
        }
        world.Start();
        // Begins after the start, so that the time for loading is not part of the first frame.
        Pace pace;
        int frame = 0;
        for (; (frames == 0 || frame < frames) && !World::IsQuitting(); ++frame) {
            world.Frame(options.IsWatched() ? pace.NextFrame() : UsualFrame);
            Screen::Present();
        }
        // Has to happen while the world and its drawing still exist. Without a single frame there
        // is no picture to write.
        if (frame > 0 && !options.screenshot.empty()) Graphics::SaveCapture(options.screenshot);
        if (options.IsWatched()) AskUntilSaved();
    } catch (const std::exception& error) {  // no screen, for one
        Log::Error(error.what());
    }
    return Log::ErrorCount() > errorsBefore ? 1 : 0;
}

}  // namespace engine
