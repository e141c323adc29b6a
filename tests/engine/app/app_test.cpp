/*
 * Tests the reading of the command line and whole runs of a program without a window. Running adds
 * the engine and two scenes to a program, runs it and returns its exit code; the scenes write
 * their names into seen, which shows what was loaded.
 */
#include "engine/app/app.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"

using namespace engine;

namespace {

// Puts a program name in front, as argv has one. The result is empty when the program should go
// on, and otherwise the code to exit with: 0 after help, 2 after a mistake.
std::optional<int> Read(std::vector<const char*> words, Options& options) {
    words.insert(words.begin(), "tower");
    return ReadOptions(static_cast<int>(words.size()), const_cast<char**>(words.data()), options);
}

TEST(App, OptionsAreReadOrRefused) {
    Options options;
    // The -7 has to be taken as the value of --seed, although it begins with a dash.
    EXPECT_EQ(
        Read({"--headless", "--frames", "30", "--seed", "-7", "--screenshot", "x.png", "--scene", "A b"}, options),
        std::nullopt);
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.frames, 30);
    EXPECT_EQ(options.seed, -7);
    EXPECT_EQ(options.screenshot, "x.png");
    EXPECT_EQ(options.scene, "A b");
    // Missing values, a zero, trailing letters, a number too large for 32 bits (2 to the power of
    // 32), an empty text and unknown words.
    for (const std::vector<const char*>& wrong : {std::vector<const char*>{"--frames"},
                                                  {"--frames", "0"},
                                                  {"--frames", "3x"},
                                                  {"--frames", "4294967296"},
                                                  {"--seed", ""},
                                                  {"--scene"},
                                                  {"--fullscreen"},
                                                  {"more"}}) {
        SCOPED_TRACE(wrong[0]);
        EXPECT_EQ(Read(wrong, options), 2);
    }
    EXPECT_EQ(Read({"--help"}, options), 0);
}

// A program of its own scenes, with all of the engine in it.
struct Running : testing::Test {
    Program program;
    std::string seen;

    int Run(Options options) {
        options.headless = true;
        AddEngine(program, options);
        // The list of scenes has to exist before the first one is loaded.
        program.start.push_back(
            {Program::Step::BeforeFirstScene, [this] {
                 Scenes::SetList({{"First", [this] { seen += "first "; }}, {"Second", [this] { seen += "second "; }}});
             }});
        // The namespace is needed, because this method hides the function of the same name.
        return engine::Run(program, options);
    }
};

TEST_F(Running, TheClockIsDrivenByHand) {
    double end = 0;
    // The system notes the time at each drawing, so end holds that of the last frame.
    program.systems.push_back([&] {
        struct Clock : System {
            explicit Clock(double& e) : end(e) {}
            void Draw() override { end = Time::Now(); }
            double& end;
        };
        return std::make_unique<Clock>(end);
    });
    EXPECT_EQ(Run({.frames = 600}), 0);
    // 600 frames at 1/60 second make 10 seconds, however long the run really takes.
    EXPECT_NEAR(end, 10, 0.01);
    EXPECT_EQ(seen, "first ");
}

TEST_F(Running, AnotherSceneFirst) {
    EXPECT_EQ(Run({.frames = 1, .scene = "Second"}), 0);
    EXPECT_EQ(seen, "second ");
}

TEST_F(Running, APictureNeedsNoScreen) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "tower_app_test.png";
    // A picture left by an earlier run would otherwise satisfy the check of the size.
    std::filesystem::remove(file);
    EXPECT_EQ(Run({.frames = 2, .screenshot = file}), 0);
    EXPECT_GT(std::filesystem::file_size(file), 100u);
    std::filesystem::remove(file);
    EXPECT_EQ(Run({.frames = 2, .screenshot = "/no/such/folder/x.png"}), 1);
}

TEST_F(Running, AMissingSceneEndsIt) {
    // No number of frames is given: the missing scene itself has to end the run.
    EXPECT_EQ(Run({.scene = "Third"}), 1);
    EXPECT_EQ(seen, "");
}

TEST_F(Running, ALoggedErrorIsAFailure) {
    program.start.push_back({Program::Step::AfterFirstScene, [] { throw std::runtime_error("thrown on purpose"); }});
    EXPECT_EQ(Run({.frames = 1}), 1);
}

TEST_F(Running, TheSameSeedGivesTheSameChance) {
    std::vector<float> drawn;
    program.start.push_back({Program::Step::AfterFirstScene, [&] { drawn.push_back(Random::Unit()); }});
    Run({.frames = 1, .seed = 5});
    // The first Run has already filled the program, and a second would add the engine and the
    // scenes again. The later runs therefore call the engine directly; the start step remains and
    // draws one number in each, which needs no systems.
    program.systems.clear();
    engine::Run(program, {.headless = true, .frames = 1, .seed = 5});
    engine::Run(program, {.headless = true, .frames = 1, .seed = 6});
    EXPECT_EQ(drawn.at(0), drawn.at(1));
    EXPECT_NE(drawn.at(0), drawn.at(2));
}

}  // namespace
