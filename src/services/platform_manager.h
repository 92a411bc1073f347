// Signing in to a game-services platform, and what it offers: achievements, a leaderboard and a copy of the player's
// save in the cloud. The manager's template lists one controller for each platform.
#pragma once

#include "core/singleton.h"
#include "core/stage_enums.h"
#include "engine/callback.h"
#include "engine/enum.h"
#include "engine/game_time.h"
#include "events/trigger.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

ENUM(Platform, None, Guest, GameServices)

// Connects one platform to the manager. Subclasses only override what their platform offers, and call each `answer`
// exactly once.
class PlatformController : public Behaviour {
    CLASS(PlatformController, Behaviour)

    using Answer = Callback<void(bool, std::string)>; // whether it succeeded, and a message for the log
    // The message if a request fails because a later version of the game has written the save. Such a save is neither
    // loaded nor replaced, and its player can't sign in.
    static constexpr const char* ofLaterVersion = "The save is of a later version";
    struct Copy {
        StageQuality difficulty;
        int night;     // number of the furthest stage that the player has won in this difficulty; 0 if none
        DateTime time; // when the copy was saved, in local time
    };

    virtual Platform platform() const = 0;
    // Runs at the start of the game. If the player is still signed in, sets the manager's currentPlatform to this
    // controller.
    virtual void Initialize() = 0;
    virtual void Login(Answer answer) = 0;
    virtual void Logout() = 0;
    virtual void ViewAchievement() {}
    virtual void ViewLeaderboard() {}
    virtual void ProgressAchievement(const std::string&, double) {}
    virtual void IncrementAchievement(const std::string&, int) {}
    virtual void ReportLeaderboardScore(const std::string&, std::int64_t) {}
    // Describes the copy in the cloud. Returns `nullopt` if there is none that can be loaded.
    virtual std::optional<Copy> LastCopy() { return {}; }
    // CloudSave() and CloudLoad() must end with a call of OnCloudProcessEnd(). A loaded copy replaces the player's save
    // at the next start.
    virtual void CloudSave() = 0;
    virtual void CloudLoad() = 0;

    bool InCloudProcess() const { return inCloudProcess; }
    void OnCloudProcessStart(Answer answer);
    void OnCloudProcessEnd(bool ok, const std::string& message);
    // Logs the message of a failed operation.
    static void OnProcessResult(const std::string& message);

private:
    Answer currentCloudProcessCallback;
    bool inCloudProcess = false;
};

class PlatformManager : public MonoSingleton<PlatformManager> {
    CLASS(PlatformManager, Behaviour)
    FIELDS_OF(Super, controllers)

    using Answer = PlatformController::Answer;

    std::vector<Ref<PlatformController>> controllers;
    Ref<PlatformController> currentPlatform;
    bool InProcess = false;   // a sign-in waits for its answer
    std::string SaveFilePath; // where a controller puts an archive that it loads from the cloud

    // Returns whether a player is signed in.
    static bool LoginCheck();

    // Returns false if another sign-in is still running. In that case the answer is called immediately.
    bool OnLoginRequest(Platform platform, Answer answer);
    void OnLogoutRequest();
    std::optional<PlatformController::Copy> LastCopy() const
    {
        return LoginCheck() && currentPlatform ? currentPlatform->LastCopy() : std::nullopt;
    }

    // --- requests to the current platform. Without a signed-in player they do nothing and return false.
    bool OnViewAchievementRequest();
    bool OnViewLeaderboardRequest();
    bool OnAchievementRequest(Platform platform, const std::string& key, bool isIncrement, int step);
    bool OnReportLeaderboardScoreRequest(const std::string& leaderboard, std::int64_t score);
    // If no player is signed in, the answer is called immediately. If another request is still running, the answer is
    // never called.
    bool OnCloudSaveRequest(Answer answer) { return RequestCloud(&PlatformController::CloudSave, std::move(answer)); }
    bool OnCloudLoadRequest(Answer answer) { return RequestCloud(&PlatformController::CloudLoad, std::move(answer)); }

    void OnAwakeRoutine() override;
    void OnStartRoutine() override;
    void OnDestroyRoutine() override {}

private:
    Coroutine Login(Platform platform, Answer answer);
    bool RequestCloud(void (PlatformController::*request)(), Answer answer);
    Coroutine RunCloud(void (PlatformController::*request)(), Answer answer);
};

// A manager that also reports the player's progress in the scenario to the platform's leaderboard.
class TriggerPlatformManager : public PlatformManager, public ITriggerEventListener {
    CLASS(TriggerPlatformManager, PlatformManager)
    FIELDS_OF(Super, leaderboard)

    std::string leaderboard; // the leaderboard's name on the platform

    void OnStartRoutine() override;
    void OnDestroyRoutine() override;

private:
    void OnContextMaxProgressChange();
};
