// The game-services platform: who has signed in, and his save in the cloud. The manager's template lists the providers;
// the one with whom the player has signed in is the current one.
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

// One provider. Each answer comes once. What its platform doesn't have it leaves out.
class PlatformController : public Behaviour {
    CLASS(PlatformController, Behaviour)

    using Answer = Callback<void(bool, std::string)>; // whether it went well, and what there is to say
    // What there is to say of a save that only a later version of the game can read: it is neither loaded nor replaced,
    // and nobody signs in to it.
    static constexpr const char* ofLaterVersion = "The save is of a later version";
    struct Copy {
        StageQuality difficulty;
        int night; // the furthest that he held there; 0: none yet
        DateTime time;
    };

    virtual Platform platform() const = 0;
    // Also makes itself the current one when the player never signed out.
    virtual void Initialize() = 0;
    virtual void Login(Answer answer) = 0;
    virtual void Logout() = 0;
    virtual void ViewAchievement() {}
    virtual void ViewLeaderboard() {}
    virtual void ProgressAchievement(const std::string&, double) {}
    virtual void IncrementAchievement(const std::string&, int) {}
    virtual void ReportLeaderboardScore(const std::string&, std::int64_t) {}
    // The player's save in the cloud; none when nothing there is of use.
    virtual std::optional<Copy> LastCopy() { return {}; }
    // They end with OnCloudProcessEnd. A loaded copy becomes the player's save at the next start.
    virtual void CloudSave() = 0;
    virtual void CloudLoad() = 0;

    bool InCloudProcess() const { return inCloudProcess; }
    void OnCloudProcessStart(Answer answer);
    void OnCloudProcessEnd(bool ok, const std::string& message);
    // For what a platform says of a failure.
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
    bool InProcess = false;   // somebody is signing in
    std::string SaveFilePath; // where a copy from the cloud is put

    // Whether the player has signed in.
    static bool LoginCheck();

    // False when nothing begins; then the answer came at once.
    bool OnLoginRequest(Platform platform, Answer answer);
    void OnLogoutRequest();
    std::optional<PlatformController::Copy> LastCopy() const
    {
        return LoginCheck() && currentPlatform ? currentPlatform->LastCopy() : std::nullopt;
    }
    // Without a player who has signed in these do nothing and answer false.
    bool OnViewAchievementRequest();
    bool OnViewLeaderboardRequest();
    bool OnAchievementRequest(Platform platform, const std::string& key, bool isIncrement, int step);
    bool OnReportLeaderboardScoreRequest(const std::string& leaderboard, std::int64_t score);
    // One at a time: a second one is never answered.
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

// Tells the platform's leaderboard how far the player has come.
class TriggerPlatformManager : public PlatformManager, public ITriggerEventListener {
    CLASS(TriggerPlatformManager, PlatformManager)
    FIELDS_OF(Super, leaderboard)

    std::string leaderboard;

    void OnStartRoutine() override;
    void OnDestroyRoutine() override;

private:
    void OnContextMaxProgressChange();
};
