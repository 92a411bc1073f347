#include "services/cloud_account.h"

#include "account/account.h"
#include "common/translation.h"
#include "core/dates.h"
#include "core/job.h"
#include "engine/application.h"
#include "engine/save_package.h"
#include "engine/scenes.h"
#include "events/events.h"
#include "services/cloud_folder.h"
#include "services/local_platform.h"
#include "services/platform_manager.h"
#include "stages/difficulty.h"
#include "ui/ui.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

#include <filesystem>

DEFINE_CLASS(AccountLoginAction)
DEFINE_CLASS(AccountLogoutAction)
DEFINE_CLASS(CloudSaveAction)
DEFINE_CLASS(CloudLoadAction)

namespace {
void Reboot(const char* reason)
{
    CloudAccount::InProcess = true; // refuses further requests until the process has ended
    CloudAccount::restartReason = reason;
    Scenes::Load("Reboot");
}

Coroutine WaitCallbackRoutine()
{
    while (CloudAccount::InProcess) co_await NextFrame();
}

void StartWaitCallback()
{
    CloudAccount::InProcess = true;
    Job::i->Enqueue(WaitCallbackRoutine());
    Job::i->Run("UILoadingMask");
}

// Returns the ending for the terms of texts about the copies. If the copies are in the data folder, nobody else has
// them, and texts whose terms end with "_Here" say so.
std::string PlaceEnding()
{
    return CloudFolder(AccountIdentity::localUserID).isInDataFolder() ? "_Here" : "";
}

std::string zipPath()
{
    return Application::DataFolder() + "/SaveData.zip";
}

// Returns whether a request to the cloud can be made now. If nobody has signed in, shows a notice; if the save in use
// belongs to another player, ends the game.
bool CanAskCloud()
{
    if (CloudAccount::InProcess) return false;
    if (!PlatformManager::LoginCheck()) {
        UIDefaultNotice::Play({"Account_Notice_LOGIN_REQUIRED"});
        return false;
    }
    if (AccountIdentity::localUserID == AccountIdentity::ID) return true;
    AccountIdentity::OnSaveFileError();
    return false;
}

std::string Describe(const PlatformController::Copy& copy)
{
    const std::string progress =
        copy.night == 0
            ? Translation::Get("Account_CloudSave_Beginning")
            : InDifficulty(copy.difficulty, Translation::Get("Context_Scenario_StageIndexSign_FORMAT", copy.night));
    return Translation::Get("Account_CloudSave_Copy", progress, FormatValue(copy.time, "yyyy-MM-dd HH:mm"));
}

// Returns a text that compares the copy in the cloud with the save on this device.
std::string Compare(const PlatformController::Copy& copy)
{
    return Translation::Get(
        "Account_CloudSave_Text", Describe(copy),
        Describe({Account::i->GetScenarioMaxStageQuality(), Account::i->GetScenarioMaxStageIndex(), WallClock::Now()}));
}

using Answer = PlatformController::Answer;

// Returns a callback that ends the wait, shows a notice about the result and, after a success, calls `goOn`.
Answer Finish(std::string success, std::string failure, void (*goOn)() = nullptr)
{
    return {PlatformManager::i, [=](bool isSuccess, const std::string& message) {
                CloudAccount::InProcess = false;
                const bool isLater = message == PlatformController::ofLaterVersion;
                UIDefaultNotice::Play({isSuccess ? success : isLater ? "Account_Notice_LATER" : failure});
                if (isSuccess && goOn) goOn();
            }};
}
}

static void SignIn()
{
    Account::ChangeSocialMode(static_cast<int>(Platform::GameServices)); // usually stays even if signing in fails
    StartWaitCallback();
    PlatformManager::i->OnLoginRequest(Platform::GameServices,
                                       Finish("Account_Notice_LOGIN_SUCCESS", "Account_Notice_LOGIN_FAILED", [] {
                                           Events::AccountLogin.Report();
                                           Reboot("Account_Notice_LOGIN_SUCCESS");
                                       }));
}

// Signs in. If the data folder has saves of other players, first asks whether one of them is the player's.
static Coroutine AskAndSignIn()
{
    for (const std::string& player : LocalPlatform::OtherPlayers()) {
        UIDefaultConfirm::Ask(Translation::Get("Start_FORGOTTEN_TITLE", player),
                              Translation::Get("Account_Login_OtherName", player),
                              {PlatformManager::i, [player] { LocalPlatform::chosenPlayer = player; }});
        const Ref<SceneObject> question = UI::Find(UIDefaultConfirm::className);
        while (question) co_await NextFrame();
        if (!LocalPlatform::chosenPlayer.empty()) break;
    }
    SignIn();
}

void CloudAccount::Login()
{
    if (InProcess || PlatformManager::LoginCheck()) return;
    InProcess = true;
    PlatformManager::i->StartCoroutine(AskAndSignIn());
}

void CloudAccount::Logout()
{
    if (InProcess || !PlatformManager::LoginCheck()) return;
    Account::ChangeSocialMode(static_cast<int>(Platform::None));
    PlatformManager::i->OnLogoutRequest();
    Events::AccountLogout.Report();
    Reboot("Account_Notice_LOGOUT");
}

void CloudAccount::CloudSave()
{
    if (!CanAskCloud()) return;
    StartWaitCallback();
    PlatformManager::i->SaveFilePath = zipPath();
    std::error_code error;
    std::filesystem::remove(zipPath(), error);
    const std::string place = PlaceEnding();
    PlatformManager::i->OnCloudSaveRequest(
        Finish("Account_Notice_SAVE_SUCCESS" + place, "Account_Notice_SAVE_FAILED" + place));
}

void CloudAccount::CloudLoad()
{
    if (!CanAskCloud()) return;
    StartWaitCallback();
    PlatformManager::i->SaveFilePath = zipPath();
    PlatformManager::i->OnCloudLoadRequest(Finish("Account_Notice_LOAD_SUCCESS", "Account_Notice_LOAD_FAILED", [] {
        // The next start replaces this save with the loaded one, so what is written now would be lost.
        SavePackage::StopWriting();
        Reboot("Account_Notice_LOAD_SUCCESS");
    }));
}

std::string CloudAccount::DescribeCloud()
{
    std::string folder = CloudFolder(AccountIdentity::localUserID).path();
    while (folder.ends_with('/')) folder.pop_back();
    return Translation::Get("Account_Cloud_Place" + PlaceEnding(), folder);
}

void AccountLogoutAction::Execute()
{
    UIDefaultConfirm::Ask(Translation::Get("Account_Logout_Title"), Translation::Get("Account_Logout_Text"),
                          {this, [] { CloudAccount::Logout(); }});
}

void CloudSaveAction::Execute()
{
    const auto copy = PlatformManager::i ? PlatformManager::i->LastCopy() : std::nullopt;
    if (!copy) return CloudAccount::CloudSave();
    UIDefaultConfirm::Ask(Translation::Get("Account_CloudSave_Title"), Compare(*copy),
                          {this, [] { CloudAccount::CloudSave(); }});
}

void CloudLoadAction::Execute()
{
    const auto copy = PlatformManager::i ? PlatformManager::i->LastCopy() : std::nullopt;
    if (!copy) return CloudAccount::CloudLoad(); // tells the player that no copy can be loaded
    UIDefaultConfirm::Ask(Translation::Get("Account_CloudLoad_Title"), Compare(*copy),
                          {this, [] { CloudAccount::CloudLoad(); }});
}
