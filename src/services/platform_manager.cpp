/*
 * Passes requests for sign-in, achievements, scores and cloud copies to a platform's controller. A
 * sign-in finds the controller by its platform and makes it `currentPlatform` on success; viewing,
 * reporting and cloud requests then need both this controller and a local user ID. Sign-ins and
 * cloud requests run as coroutines and report through an Answer. Each kind has its own busy flag:
 * the manager's InProcess for sign-ins, and inCloudProcess in each controller.
 */
#include "services/platform_manager.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "engine/log.h"
#include "events/events.h"

#include <utility>

DEFINE_CLASS(PlatformController)
DEFINE_CLASS(PlatformManager)
DEFINE_CLASS(TriggerPlatformManager)

// --- start and end of a controller's cloud requests

void PlatformController::OnCloudProcessStart(Answer answer)
{
    currentCloudProcessCallback = std::move(answer);
    inCloudProcess = true;
}

void PlatformController::OnCloudProcessEnd(bool ok, const std::string& message)
{
    if (!ok) OnProcessResult(message);
    inCloudProcess = false;
    // The flag is cleared and the stored callback emptied before the call, so the answer may
    // itself start another cloud request without its callback being overwritten.
    if (const Answer answer = std::exchange(currentCloudProcessCallback, {})) answer(ok, message);
}

void PlatformController::OnProcessResult(const std::string& message)
{
    Log::Warning(message);
}

// --- signing in

void PlatformManager::OnAwakeRoutine()
{
    // Tests InProcess before the call, so while another sign-in runs this returns false without
    // calling the answer, unlike OnLoginRequest.
    PlatformServices::SignIn = [](PlatformServices::Answer answer) {
        return i && !i->InProcess && i->OnLoginRequest(Platform::GameServices, std::move(answer));
    };
    PlatformServices::ShowAchievements = [] { return i && i->OnViewAchievementRequest(); };
    PlatformServices::ShowLeaderboard = [] { return i && i->OnViewLeaderboardRequest(); };
}

void PlatformManager::OnStartRoutine()
{
    for (const Ref<PlatformController>& controller : controllers)
        if (controller) controller->Initialize();
}

bool PlatformManager::LoginCheck()
{
    return !AccountIdentity::localUserID.empty();
}

bool PlatformManager::OnLoginRequest(Platform platform, Answer answer)
{
    if (InProcess) {
        if (answer) answer(false, "Already In Process");
        return false;
    }
    // Set before the coroutine starts, because Login waits a frame before it does anything. A
    // second request in that frame is already turned away.
    InProcess = true;
    StartCoroutine(Login(platform, std::move(answer)));
    return true;
}

Coroutine PlatformManager::Login(Platform platform, Answer answer)
{
    co_await NextFrame();
    // Each end of a sign-in has to pass through here, or InProcess stays true and blocks later
    // ones. A failure leaves currentPlatform as it was. InProcess is cleared before the answer,
    // which may therefore sign in again.
    const auto finish = [this, answer](const Ref<PlatformController>& controller, bool ok, const std::string& message) {
        if (ok) currentPlatform = controller;
        InProcess = false;
        if (answer) answer(ok, message);
    };
    for (const Ref<PlatformController>& controller : controllers)
        if (controller && controller->platform() == platform) {
            controller->Login(
                {this, [finish, controller](bool ok, std::string message) { finish(controller, ok, message); }});
            co_return;
        }
    finish({}, false, "No Such Platform");
}

void PlatformManager::OnLogoutRequest()
{
    // Clears currentPlatform before Logout() runs, so a controller that looks at the manager
    // during its logout no longer finds itself there.
    if (const Ref<PlatformController> controller = std::exchange(currentPlatform, {})) controller->Logout();
}

// --- achievements and the leaderboard

bool PlatformManager::OnViewAchievementRequest()
{
    if (LoginCheck() && currentPlatform) currentPlatform->ViewAchievement();
    // Reports only whether a player is signed in: the result is true even if there is no
    // currentPlatform and nothing was opened.
    return LoginCheck();
}

bool PlatformManager::OnViewLeaderboardRequest()
{
    if (LoginCheck() && currentPlatform) currentPlatform->ViewLeaderboard();
    return LoginCheck();
}

bool PlatformManager::OnAchievementRequest(Platform platform, const std::string& key, bool isIncrement, int step)
{
    if (!LoginCheck() || !currentPlatform || currentPlatform->platform() != platform) return false;
    // `step` counts only for an increment. Otherwise the progress is set to 100, whatever `step`
    // is.
    isIncrement ? currentPlatform->IncrementAchievement(key, step) : currentPlatform->ProgressAchievement(key, 100);
    return true;
}

bool PlatformManager::OnReportLeaderboardScoreRequest(const std::string& leaderboard, std::int64_t score)
{
    if (LoginCheck() && currentPlatform) currentPlatform->ReportLeaderboardScore(leaderboard, score);
    return LoginCheck();
}

// --- saving to and loading from the cloud

bool PlatformManager::RequestCloud(void (PlatformController::*request)(), Answer answer)
{
    if (!LoginCheck() || !currentPlatform) {
        if (answer) answer(false, "Not Logged In");
        return false;
    }
    StartCoroutine(RunCloud(request, std::move(answer)));
    return true;
}

Coroutine PlatformManager::RunCloud(void (PlatformController::*request)(), Answer answer)
{
    // Holds on to the controller of this moment, so that a sign-in or logout during the wait can't
    // send the request to another one.
    const Ref<PlatformController> controller = currentPlatform;
    if (controller->InCloudProcess()) co_return;
    // Marks the controller as busy before the wait, so that a second request in the same frame
    // finds it occupied.
    controller->OnCloudProcessStart(std::move(answer));
    co_await NextFrame();
    if (controller) ((*controller).*request)();
}

// --- reporting the player's progress to the leaderboard

void TriggerPlatformManager::OnStartRoutine()
{
    // Initializes the controllers first, since one of them may restore the player's sign-in, which
    // a score report needs.
    Super::OnStartRoutine();
    Listen(Events::ContextMaxProgressChange,
           {.confirm = Bind<&TriggerPlatformManager::OnContextMaxProgressChange>(this)});
    Trigger::Register(*this);
}

void TriggerPlatformManager::OnDestroyRoutine()
{
    Trigger::Unregister(*this);
}

void TriggerPlatformManager::OnContextMaxProgressChange()
{
    // The score is the index of the furthest stage in the scenario. Without a signed-in player the
    // request does nothing.
    if (Account::i) OnReportLeaderboardScoreRequest(leaderboard, Account::i->GetScenarioMaxStageIndex());
}
