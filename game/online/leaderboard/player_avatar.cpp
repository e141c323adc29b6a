/*
 * Keeps one round picture for one address and fetches it on demand. Find returns it when the
 * address matches; otherwise it may start a download, and returns nothing. The answer goes to
 * Receive, which stores the picture or puts off the next try, and raises Arrived in both cases, so
 * that listeners ask Find again. The face that is kept and the download under way are held apart:
 * a failed try leaves an earlier face as it was.
 */
#include "game/online/leaderboard/player_avatar.h"

#include <glm/packing.hpp>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "engine/core/time.h"
#include "engine/render/received_picture.h"
#include "engine/services/web.h"

namespace game {

namespace {

constexpr float Timeout = 12, FirstPause = 2, LongestPause = 120;  // seconds; the pauses are after failures
constexpr size_t LargestFile = 4 << 20;                            // bytes
constexpr int LargestSide = 2048, ShownSide = 256;                 // pixels

struct Download {
    std::string url;  // of the last one that was tried
    bool isRunning = false;
    float pause = FirstPause;
    double nextTry = 0;
};
struct Face {
    std::string url;  // empty: there is none yet
    Ref<Picture> picture;
};
PerProgram<Download> download;
PerProgram<Face> face;

// What a circle in its middle shows of it, no larger than it need be.
engine::Image MakeRound(const engine::Image& from) {
    // A picture of 1000 by 600 gives a side of 600, a shown side of 256 and a corner at (200, 0).
    // Smaller ones are not enlarged.
    const int side = std::min(from.size.x, from.size.y), shown = std::min(side, ShownSide);
    const Vec2Int corner = (from.size - side) / 2;
    const float radius = static_cast<float>(shown) / 2;
    engine::Image round{Vec2Int(shown), {}};
    round.pixels.reserve(static_cast<size_t>(shown) * shown);
    for (int y = 0; y < shown; ++y)
        for (int x = 0; x < shown; ++x) {
            // Each shown pixel is the mean of a block of source pixels. From 600 to 256, the first
            // three blocks take columns 0-1, 2-3 and 4-6: they meet without gaps, and none is
            // empty because side is at least shown.
            const Vec2Int begin = corner + Vec2Int(x, y) * side / shown,
                          end = corner + Vec2Int(x + 1, y + 1) * side / shown;
            Vec4 sum(0);
            for (int row = begin.y; row < end.y; ++row)
                for (int column = begin.x; column < end.x; ++column)
                    sum += Vec4(glm::unpackUnorm4x8(from.pixels[static_cast<size_t>(row) * from.size.x + column]));
            Vec4 mean = sum / static_cast<float>((end.x - begin.x) * (end.y - begin.y));
            // Softens the rim over one pixel: the factor is 1 at half a pixel inside the radius,
            // 0.5 on it and 0 at half a pixel outside.
            mean.w *= Clamp01(radius - Length(Vec2(x, y) + 0.5f - radius) + 0.5f);
            round.pixels.push_back(glm::packUnorm4x8(mean));
        }
    return round;
}

void Receive(const std::string& url, const WebAnswer& answer) {
    download.isRunning = false;
    try {
        // A bad answer takes the same way out as a picture that can't be read: the catch below.
        if (!answer.failure.empty() || answer.status != 200) throw Error(answer.failure);
        const engine::Image round = MakeRound(ReadReceivedPicture(answer.body, LargestSide));
        if (!face.picture) face.picture = Assets::New<Picture>("Player's face");
        face.picture->Change(round);
        // Set last, so that an address counts as had only when nothing before it threw.
        face.url = url;
    } catch (const std::exception& error) {
        Log::Debug(std::string("The player's face can't be had: ") + error.what());
        download.nextTry = Time::UnscaledNow() + download.pause;
        // The pauses run 2, 4, 8, 16, 32, 64 and then 120 seconds for as long as the same address
        // fails.
        download.pause = std::min(download.pause * 2, LongestPause);
    }
    PlayerAvatar::Arrived().Raise();
}

}  // namespace

Event<>& PlayerAvatar::Arrived() {
    static PerProgram<Event<>> arrived;
    return arrived;
}

Ref<Picture> PlayerAvatar::Find(const std::string& url) {
    if (!url.empty() && face.url == url) return face.picture;
    // The address comes from outside, too: one that names a file of this machine, say, is no address for a face.
    if (!url.starts_with("https://") || download.isRunning) return nullptr;
    // A new address starts with the first pause and no waiting time. This also clears isRunning,
    // which is harmless only because a running download has returned above.
    if (download.url != url) static_cast<Download&>(download) = {.url = url};  // the failures were another one's
    if (Time::UnscaledNow() < download.nextTry) return nullptr;
    download.isRunning = true;
    Web::Get().Send({.address = url, .timeout = Timeout, .largestBody = LargestFile},
                    [url](const WebAnswer& answer) { Receive(url, answer); });
    return nullptr;
}

}  // namespace game
