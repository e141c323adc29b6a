// Strips of pictures of single moves, against somebody who only stands there: whether a blow lands where it seems to is
// in no number. A strip shows one move, first towards the right, then towards the left; they land in the folder that
// MOVES names.
//     MOVES=/tmp/moves MOVES_ONLY="Uppercut,Spin Kick" build/play/test_game_app --gtest_filter=MoveFilm.*
//     MOVES_OF=Boss                  what this enemy does to the hero, in place of what the hero does to a worker
//     MOVES_APART=1 MOVES_STEP=0.05 MOVES_COLUMNS=7    how far they stand apart, seconds between two pictures
//     MOVES_STUN=1                   seconds that the fighter stays stunned, to see how he takes a hit
//     MOVES_TURN=1                   the hero has to turn round to strike
//     MOVES_TRACE=1                  tells in numbers where both are in each picture
//     MOVES_KEYS="D 0.6,A 0.3,DW 0.2,- 0.5"    the hero alone, steered: keys and how long they are held
//     MOVES_SCENE="Try Climbing"     there, in place of the office; MOVES_WHO=Worker looks at this one in place of him
#include <gtest/gtest.h>

#include <filesystem>
#include <optional>
#include <sstream>

#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "game/progression/move_list_object.h"
#include "tests/asked.h"
#include "tests/game/app/duel.h"

using namespace engine;

namespace {
// What the camera sees around a place, put into a cell of a larger picture.
class Strip {
public:
    Strip(int columns, int rows) : _columns(columns) {
        _image.size = {Cell.x * columns, Cell.y * rows};
        _image.pixels.resize(static_cast<size_t>(_image.size.x) * static_cast<size_t>(_image.size.y));
    }
    void Add(Vec3 hips) {
        const Image screen = Graphics::Capture();
        const Vec3 middle = Camera::Main()->WorldToScreen({hips.x, std::max(1.15f, hips.y), 0});
        const int left = Clamp(static_cast<int>(middle.x) - Cell.x / 2, 0, screen.size.x - Cell.x);
        const int top = Clamp(screen.size.y - static_cast<int>(middle.y) - Cell.y / 2, 0, screen.size.y - Cell.y);
        const int column = _count % _columns * Cell.x, row = _count / _columns * Cell.y;
        for (int y = 0; y < Cell.y; ++y)
            std::copy_n(screen.pixels.begin() + screen.size.x * (top + y) + left, Cell.x,
                        _image.pixels.begin() + _image.size.x * (row + y) + column);
        ++_count;
    }
    void Write(const std::filesystem::path& file) const { WritePng(file.string(), _image); }

private:
    static constexpr Vec2Int Cell{360, 236};
    Image _image;
    int _columns, _count = 0;
};

// What nobody looks at is not drawn.
void RunUnseen(tests::Duel& duel, float seconds) {
    Camera& eye = *Camera::Main();
    eye.SetEnabled(false);
    duel.Run(seconds - 2 * tests::Played::FrameTime);
    eye.SetEnabled(true);
    duel.Run(2 * tests::Played::FrameTime);
}

std::string StateOf(const game::Unit& fighter) {
    const Ref<game::CharacterMovementState>& state = fighter.Movement()->CurrentMovementState();
    return state ? state->prefab->GetName() : "nothing";
}

void Trace(const char* who, const game::Unit& fighter) {
    static const bool isWanted = tests::IsAsked("MOVES_TRACE");
    if (!isWanted) return;
    const Vec3 at = fighter.Movement()->Torso()->Owner().Position(), v = fighter.Movement()->Torso()->Velocity();
    std::printf("  %s (%.2f, %.2f) speed (%.1f, %.1f) %s", who, at.x, at.y, v.x, v.y, StateOf(fighter).c_str());
}

std::vector<std::string> MovesOf(const game::Unit& fighter) {
    std::vector<std::string> moves;
    std::istringstream wanted(tests::Asked("MOVES_ONLY"));
    for (std::string move; std::getline(wanted, move, ',');) moves.push_back(move);
    if (!moves.empty()) return moves;
    if (const auto* const list = fighter.GetComponent<game::MoveListObject>()) {
        for (const auto& move : list->moves) moves.push_back(move->characterMovementState->Name());
        return moves;
    }
    for (int i = 0; i < 8; ++i) {  // they come in turn, some of them twice
        const Ref<game::CharacterMovementState> move = fighter.AI()->GetOverriddenAttackState();
        if (move && std::find(moves.begin(), moves.end(), move->Name()) == moves.end()) moves.push_back(move->Name());
    }
    return moves;
}
}  // namespace

TEST(MoveFilm, OneAfterTheOther) {
    const std::filesystem::path folder = tests::Asked("MOVES");
    if (folder.empty()) GTEST_SKIP() << "set MOVES to a folder";
    std::filesystem::create_directories(folder);
    tests::Duel duel({.screenshot = "hidden"});
    Graphics::SetLevel(Graphics::Level::Low);  // many pictures, and none for its beauty
    const std::string striker = tests::Asked("MOVES_OF", "Hero");
    const bool isHero = striker == "Hero";
    const std::string enemy = isHero ? "Office Worker" : striker;
    const int columns = tests::Asked("MOVES_COLUMNS", 7);
    const float apart = tests::Asked("MOVES_APART", 1.0f), step = tests::Asked("MOVES_STEP", 0.05f);

    duel.Meet(enemy, 1, apart);
    for (const std::string& move : MovesOf(isHero ? duel.Hero() : duel.Enemy())) {
        Strip strip(columns, 4);  // two rows for each side
        for (const int side : {1, -1}) {
            duel.Meet(enemy, isHero ? side : -side, apart);
            game::Unit& fighter = isHero ? duel.Hero() : duel.Enemy();
            if (tests::IsAsked("MOVES_TURN")) duel.TurnRound();
            duel.Play(fighter, move);
            fighter.Movement()->SetStunTime(tests::Asked("MOVES_STUN", 0.0f));
            for (int i = 0; i < 2 * columns; ++i) {
                RunUnseen(duel, step);
                strip.Add(fighter.Position() + Right * (0.6f * static_cast<float>(side)));
                Trace("hero", duel.Hero());
                Trace("enemy", duel.Enemy());
                if (tests::IsAsked("MOVES_TRACE"))
                    std::printf("  %s %.2f\n", move.c_str(), step * static_cast<float>(i + 1));
            }
        }
        strip.Write(folder / (move + ".png"));
    }
    EXPECT_EQ(duel.problems, std::vector<std::string>());
}

TEST(MoveFilm, Steered) {
    const std::filesystem::path folder = tests::Asked("MOVES");
    std::istringstream course(tests::Asked("MOVES_KEYS"));
    if (folder.empty() || course.str().empty()) GTEST_SKIP() << "set MOVES to a folder and MOVES_KEYS";
    std::filesystem::create_directories(folder);
    const std::string scene = tests::Asked("MOVES_SCENE");
    std::optional<tests::Duel> office;
    std::optional<tests::Played> elsewhere;
    if (scene.empty())
        office.emplace(Options{.screenshot = "hidden"}).Meet("Office Worker", 1, tests::Asked("MOVES_APART", 12.0f));
    else
        elsewhere.emplace(scene, Options{.screenshot = "hidden"}).Frame();
    tests::Played& game = office ? *office : *elsewhere;
    Graphics::SetLevel(Graphics::Level::Low);
    const int columns = tests::Asked("MOVES_COLUMNS", 7);
    const float step = tests::Asked("MOVES_STEP", 0.05f);
    const Ref<game::Unit> hero = game.Hero();
    Ref<game::Unit> seen = hero;
    for (const Ref<game::Unit>& unit : game::UnitManager::Instance()->allUnits)
        if (unit->Owner().GetName() == tests::Asked("MOVES_WHO")) seen = unit;

    std::vector<std::pair<std::string, int>> held;
    int frames = 0;
    for (std::string part; std::getline(course, part, ',');) {
        const size_t gap = part.find(' ');
        held.emplace_back(part.substr(0, gap), frames += static_cast<int>(std::stof(part.substr(gap)) * 60));
    }
    const int apart = std::max(1, static_cast<int>(step * 60 + 0.5f));
    Strip strip(columns, (frames / apart + columns - 1) / columns);
    for (int frame = 0; frame < frames / apart * apart; ++frame) {
        const auto now = std::find_if(held.begin(), held.end(), [&](const auto& part) { return frame < part.second; });
        for (const auto& [letter, key] :
             {std::pair('A', Key::A), {'D', Key::D}, {'W', Key::W}, {'S', Key::S}, {'x', Key::Space}, {'e', Key::E}})
            game.Hold(key, now->first.find(letter) != std::string::npos);
        game.Frame();
        Trace("hero", *hero);
        if (seen != hero) Trace("other", *seen);
        if (tests::IsAsked("MOVES_TRACE"))
            std::printf("  %s %.3f\n", now->first.c_str(), static_cast<float>(frame + 1) / 60);
        if (frame % apart == apart - 1) strip.Add(seen->Position());
    }
    strip.Write(folder / "Steered.png");
}
