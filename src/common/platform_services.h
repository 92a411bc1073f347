// What the device's platform does for the game. Until one connects itself here, nobody can sign in and
// nothing is shown or sent.
#pragma once

#include "core/delegated_value.h"
#include "engine/callback.h"

#include <string>

// A video that the player may watch for a reward. Each operation is called at most once, later than the
// request, and only while its owner lives: what gives the reward belongs to somebody who outlives the screen.
struct RewardedVideo {
    std::string placement;               // what it is watched for, as the makers count it: "LevelUp"
    Callback<void()> onStarted = {};     // it begins
    Callback<void()> onWatched = {};     // it was watched to its end: the reward's only place
    Callback<void()> onUnavailable = {}; // none is ready; the player has been told
    Callback<void()> onClosed = {};      // last of all, however it went
};

struct PlatformServices {
    using Answer = Callback<void(bool, std::string)>; // whether it went well, and what the platform says

    // False when the platform takes no request now; then no answer comes.
    static inline bool (*SignIn)(Answer answer) = [](Answer) { return false; };
    static inline bool (*ShowAchievements)() = [] { return false; };
    static inline bool (*ShowLeaderboard)() = [] { return false; };
    // The advertisement, of this height in units: at the lower edge, with a height below 0 at the upper
    // one. 0 hides it.
    static inline void (*ShowBanner)(int height) = [](int) {};
    // Of the banner that shows now, with the sign of its edge; whoever shows one writes it.
    static inline DelegatedValue<float> bannerHeight{0};

    // --- the ranking board's own names. No answer comes while the ranking service can't be reached.
    // The name under which the board lists the player.
    static inline void (*AskRankUserName)(Callback<void(std::string)> answer) = [](Callback<void(std::string)>) {};
    // Asks for another. Each name is one player's alone: the answer is false when somebody else has it, and the old
    // one stays on the board.
    static inline void (*ClaimRankUserName)(const std::string& name, Callback<void(bool)> answer) =
        [](const std::string&, Callback<void(bool)>) {};
    // Does the same without an answer, unless the ranking has already heard a name from this device's identity.
    static inline void (*ClaimRankUserNameOnce)(const std::string& name) = [](const std::string&) {};
    // The account's level: when it has risen, and at each start, for another player may have sent his own since. Nobody
    // waits for an answer.
    static inline void (*SendRankLevel)(int accountLevel) = [](int) {};

    // --- advertisements over the whole screen, and the store's page for a rating
    static inline void (*ShowInterstitial)() = [] {};
    // Until somebody shows videos, each counts as watched.
    static void (*ShowVideo)(RewardedVideo video);
    // One that pays for a product of the shop. False when nobody can show one now; then nothing more is heard.
    static inline bool (*ShowProductVideo)(Callback<void()> onClosed, Callback<void()> onWatched) =
        [](Callback<void()> onClosed, Callback<void()> onWatched) {
            ShowVideo({.placement = "Product", .onWatched = std::move(onWatched), .onClosed = std::move(onClosed)});
            return true;
        };
    static inline bool (*CanRate)() = [] { return false; };
    static inline void (*AskForRating)(Callback<void()> onReturn) = [](Callback<void()>) {};

    // --- what the makers count, and the board of the best
    static inline void (*Track)(std::string name, std::string key, std::string value) = [](std::string, std::string,
                                                                                           std::string) {};
    static inline void (*SendRankRecord)(std::string record, int value) = [](std::string, int) {};

    // The player who has signed in.
    static inline std::string userName;
};
