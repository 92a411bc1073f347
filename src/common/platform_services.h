// Functions that depend on the platform: signing in, ads and the online ranking. The classes in services/ replace these
// defaults at start-up. Without them, most functions do nothing.
#pragma once

#include "core/delegated_value.h"
#include "engine/callback.h"

#include <string>

// A video ad that the player can watch for a reward. Each callback runs at most once, never before ShowVideo() has
// returned, and only if its owner still exists. So the owner of `onWatched` should outlive the screen, or the reward
// may get lost.
struct RewardedVideo {
    std::string placement;               // the purpose of the video, for statistics: "LevelUp"
    Callback<void()> onStarted = {};     // the video begins
    Callback<void()> onWatched = {};     // the player has watched all of it: give the reward here
    Callback<void()> onUnavailable = {}; // no video is available; the player has already been informed
    Callback<void()> onClosed = {};      // always the last callback, whatever happened
};

struct PlatformServices {
    using Answer = Callback<void(bool, std::string)>; // whether it succeeded, and a message from the platform

    // Return false if the request can't be made at the moment. `answer` is then never called.
    static inline bool (*SignIn)(Answer answer) = [](Answer) { return false; };
    static inline bool (*ShowAchievements)() = [] { return false; };
    static inline bool (*ShowLeaderboard)() = [] { return false; };
    // Shows a banner ad of this height, in units of the interface, at the lower edge of the screen. With a negative
    // height, shows it at the upper edge, and with 0 hides it.
    static inline void (*ShowBanner)(int height) = [](int) {};
    // The height of the current banner: positive at the lower edge, negative at the upper edge, 0 without a banner.
    static inline DelegatedValue<float> bannerHeight{0};

    // --- the player's entry in the ranking

    // Asks for the player's name in the ranking. There is no answer if the ranking server can't be reached.
    static inline void (*AskRankUserName)(Callback<void(std::string)> answer) = [](Callback<void(std::string)>) {};
    // Changes the player's name in the ranking. If another player has the new name, the answer is false and the old
    // name stays. The answer comes as soon as the ranking server can be reached, unless a newer name replaces this one.
    // Also called at each start.
    static inline void (*ClaimRankUserName)(const std::string& name, Callback<void(bool)> answer) =
        [](const std::string&, Callback<void(bool)>) {};
    // Sends the player's account level. Called after each level-up, and at each start because another player on the
    // same device may have sent theirs.
    static inline void (*SendRankLevel)(int accountLevel) = [](int) {};
    // Sends those of the player's scores that the ranking lacks. Called at each start, when the progress has been
    // loaded.
    static inline void (*SendMissingRankScores)() = [] {};

    // --- ads and ratings
    static inline void (*ShowInterstitial)() = [] {};
    // Shows a rewarded video. The default shows none and gives the reward immediately.
    static void (*ShowVideo)(RewardedVideo video);
    // Shows a video ad that pays for a shop product. If none is available, returns false and calls neither callback.
    static inline bool (*ShowProductVideo)(Callback<void()> onClosed, Callback<void()> onWatched) =
        [](Callback<void()> onClosed, Callback<void()> onWatched) {
            ShowVideo({.placement = "Product", .onWatched = std::move(onWatched), .onClosed = std::move(onClosed)});
            return true;
        };
    static inline bool (*CanRate)() = [] { return false; };
    static inline void (*AskForRating)(Callback<void()> onReturn) = [](Callback<void()>) {};

    // --- statistics and scores
    static inline void (*Track)(std::string name, std::string key, std::string value) = [](std::string, std::string,
                                                                                           std::string) {};
    static inline void (*SendRankRecord)(std::string record, int value) = [](std::string, int) {};

    // The name of the signed-in player.
    static inline std::string userName;
};
