#include "app/app.h"

#include "abilities/buff_scripts.h"
#include "account/account.h"
#include "account/achievement.h"
#include "app/ui_agreement_popup.h"
#include "common/app_preferences.h"
#include "common/clock.h"
#include "common/platform_services.h"
#include "common/power_settings.h"
#include "common/translation.h"
#include "core/format.h"
#include "core/job.h"
#include "core/mask_state.h"
#include "data/database.h"
#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/localisation.h"
#include "engine/preferences.h"
#include "engine/resources.h"
#include "engine/save_package.h"
#include "engine/scenes.h"
#include "engine/screen.h"
#include "events/events.h"
#include "figures/figure_skill_control.h"
#include "screens/battle/floating_labels.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/parts/ui_storage_leveling_confirm.h"
#include "services/cloud_account.h"
#include "services/local_platform.h"
#include "services/platform_manager.h"
#include "stages/stage.h"
#include "ui/menu_button.h"
#include "ui/ui.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_data.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_mask.h"
#include "ui/ui_notice.h"
#include "ui/ui_screen_saver.h"
#include "units/unit_extension.h"

#include <algorithm>
#include <limits>

DEFINE_CLASS(APP)

// Sets the function pointers through which lower folders, such as common/, call higher ones, whose headers they must
// not include. Runs before main(), so that programs without an APP, such as the tests, have them, too.
[[maybe_unused]] static const bool areFoldersConnected = [] {
    Localisation::displayOfGame = [](const std::string& term) { return Translation::Get(term); };
    // Without a window, nobody sees a slow frame. So jobs have no time limit per frame, and take the same number of
    // frames on every machine.
    Job::FrameShare = [] {
        return Screen::hasWindow() ? PowerSettings::frameShare() : std::numeric_limits<int>::max();
    };
    MaskState::Open = [](const std::string& name) -> Object* { return UI::i ? UI::OpenUI("Masks", name) : nullptr; };
    AppPreferences::ShowScreenSaver = UIScreenSaver::SetEnabled;
    CLOCK::UpdateBuffs = Buff::UpdateAll;
    CLOCK::IsStageInPlay = []() -> bool { return Stage::current() && !Stage::currentIsLobby(); };
    CLOCK::IsBoostOn = [] { return Account::i && Account::i->useBoostBattleSpeed(); };
    UICancelable::IsKeyInUse = [] { return Account::i && Account::i->TutorialCompleted(); };
    AccountIdentity::End = APP::EndBeforeForeignSave;
    UICutsceneDisplayData::Nickname = [] { return Account::i ? Account::i->nickname() : std::string(); };
    MenuButton::FindOpeningStage = AchievementTable::FindOpeningStage;
    UIHudInstance::WarmUp = UIFloatingLabel::WarmUp;
    UnitExtension::FloatDamageText = UIFloatingDamage::ShowHit;
    UnitExtension::FloatRegenerationText = UIFloatingDamage::ShowRegeneration;
    FigureSkillControl::AddSkillButton = [](Ability& skill) -> Behaviour* { return UISkillButton::Add(&skill); };
    FigureSkillControl::RemoveSkillButton = UISkillButton::Remove;
    Sentence::ShowTimer = UIBuffTimer::ShowSentence;
    Storage::AskPlayer = UIStorageLevelingConfirm::Show;
    return true;
}();

// The end of the game would lose what couldn't be saved yet. So lets the player make room on the disk first.
static void AskForRoom()
{
    const auto isSaved = [] {
        const bool isCommitted = SavePackage::Commit();
        Preferences::Flush();
        return isCommitted && !Preferences::isFailing();
    };
    while (!isSaved() && Screen::ShowAndWait(Translation::Get("Start_UNSAVED", Application::DataFolder()))) continue;
}

void APP::OnStart()
{
    FrameLoop::onQuit.AddOnce(&AskForRoom); // not in OnApplicationQuit(), because a restart destroys the APP first
    Application::KeepScreenAwake(true);
    Stage::Reset();
    StartCoroutine(ShowTitle());
    // Shows texts in Chinese until InitializePreferences() applies the player's choice.
    Translation::SetLanguage("Chinese (Simplified)");
}

Coroutine APP::ShowTitle()
{
    co_await NextFrame();
    for (const Ref<SceneObject>& manager : gameManagerAssetList)
        if (manager) Clone(*manager);
    co_await WorldSettings::Install(settingAssetList);
    InitializePreferences();
    std::vector<Ref<Database>> tables;
    for (const std::string& name : databaseAssetList)
        if (Database* table = Database::LoadAsset(name)) tables.emplace_back(table);
    // Without this check, the first screen that uses a missing table would crash and not say why.
    for (const std::string& path : Resources::List("Database/Xml Data"))
        if (const std::string name = path.substr(path.rfind('/') + 1); std::ranges::count(databaseAssetList, name) != 1)
            Resources::Fatal(
                FormatText("{0}: databaseAssetList must name {1} once", Resources::FileName("Scenes/Start"), name));
    co_await Database::Install(tables);
    if (Preferences::isLockedByOther()) {
        co_await ShowMessage(Translation::Get("Start_IN_USE_TITLE"), Translation::Get("Start_IN_USE"), {},
                             "Start_IN_USE_OK");
        Application::Quit();
        co_return;
    }
    if (!Application::isDataFolderWritable())
        co_await ShowMessage(Translation::Get("Start_NOT_WRITABLE_TITLE"),
                             Translation::Get("Start_NOT_WRITABLE", Application::DataFolder()));
    StartCoroutine(ReportAboutSaves());
    if (titleCutsceneUIData) titleCutsceneUIData->Open();
}

// Shows a message and waits until it is closed, whatever the answer. `whenAgreed` only runs after a "yes".
Coroutine APP::ShowMessage(std::string title, std::string text, Callback<void()> whenAgreed, std::string okTerm)
{
    while (UI::Find(UIDefaultConfirm::className)) co_await NextFrame(); // only one message can show at a time
    UIDefaultConfirm::Ask(title, text, std::move(whenAgreed), okTerm);
    while (UI::Find(UIDefaultConfirm::className)) co_await NextFrame();
}

// Shows messages about the player's saves, as long as the game runs. Reports once what has happened to them, such as
// damage. While saving fails, warns the player at each visit to the lobby. Only shows messages in the lobby, because
// elsewhere a change of screens could close them unread.
Coroutine APP::ReportAboutSaves()
{
    const auto isInLobby = [] { return UI::Find("UILobbyContext") && !UIMask::isRunning; };
    const auto isFailing = [] { return SavePackage::isFailing() || Preferences::isFailing(); };
    while (!isInLobby()) co_await NextFrame();
    for (const auto& [title, text] : LocalPlatform::messages) {
        if (!Preferences::Has(text)) continue;
        co_await ShowMessage(Translation::Get(title), Translation::Get(text));
        Preferences::Remove(text);
    }
    if (SavePackage::wasDamaged(Account::ID)) {
        co_await ShowMessage(Translation::Get("Start_DAMAGED_TITLE"), Translation::Get("Start_DAMAGED"));
        SavePackage::ForgetDamage(Account::ID);
    }
    for (;;) {
        while (!isInLobby() || !isFailing()) co_await NextFrame();
        co_await ShowMessage(Translation::Get("Start_NOT_WRITABLE_TITLE"),
                             Translation::Get("Start_NOT_SAVED", Application::DataFolder()));
        while (isInLobby() && isFailing()) co_await NextFrame();
    }
}

// A signed-in player whose preferences are lost would begin a new game as a guest. Offers to sign in again first.
Coroutine APP::AskForgottenPlayer()
{
    const std::string player = LocalPlatform::ForgottenPlayer();
    if (player.empty()) co_return;
    co_await ShowMessage(Translation::Get("Start_FORGOTTEN_TITLE", player), Translation::Get("Start_FORGOTTEN"),
                         Bind<&APP::SetLogin>(this));
    if (!PlatformManager::i->InProcess && !PlatformManager::LoginCheck())
        Account::ChangeSocialMode(static_cast<int>(Platform::Guest));
    while (PlatformManager::i->InProcess) co_await NextFrame();
}

void APP::EndBeforeForeignSave()
{
    if (!i) return Application::Quit();
    i->StartCoroutine(i->EndWithoutSave("Start_FOREIGN_TITLE", "Start_FOREIGN"));
}

Coroutine APP::EndWithoutSave(const char* title, const char* text)
{
    isEnding = true;
    while (UIMask::isRunning) co_await NextFrame();
    co_await ShowMessage(Translation::Get(title), Translation::Get(text, Application::DataFolder()));
    Application::Quit();
}

void APP::AgreementCheck()
{
    if (isChecking || dataLoadStarted) return;
    isChecking = true;
    StartCoroutine(AgreementCheckRoutine());
}

Coroutine APP::AgreementCheckRoutine()
{
    co_await NextFrame();
    for (const std::string& tag : agreementTagList) {
        if (Account::CheckAgreementStatus(tag)) continue;
        isChecking = false;
        if (auto* popup = UI::Open<UIAgreementPopup>("Popups")) popup->Initialize(tag, true);
        co_return;
    }
    co_await AskForgottenPlayer();
    co_await Account::Install(accountAsset);
    if (SavePackage::isOfLaterVersion(Account::ID))
        co_await EndWithoutSave("Start_LATER_TITLE", "Start_LATER");
    else if (SavePackage::isInaccessible(Account::ID))
        co_await EndWithoutSave("Start_NOT_READABLE_TITLE", "Start_NOT_READABLE");
    isChecking = false;
    if (!isEnding) DatabaseLoadStart();
}

void APP::DatabaseLoadStart()
{
    if (std::exchange(dataLoadStarted, true)) return;
    StartCoroutine(DatabaseLoadRoutine());
}

Coroutine APP::DatabaseLoadRoutine()
{
    Database::EnqueueJobs();
    Account::EnqueueJobs();
    Job::i->Enqueue(Stage::TranslateRoutine(ContextName::Lobby, StageQuality::Normal, -1));
    // Open the mask last: it counts the queued jobs, and while a mask is shown, the queue accepts no new ones.
    if (progressMaskUIData) progressMaskUIData->Open();
    co_await Seconds(0.5f);
    Job::i->Run("");
}

void APP::SetLogin()
{
    // Once an account is loaded, another save can only be used after a restart, which CloudAccount::Login() does.
    if (Account::i) return CloudAccount::Login();
    if (PlatformServices::SignIn(Bind<&APP::LoginCheckCallback>(this))) return;
    UIDefaultNotice::Play({"Account_Notice_LOGIN_UNAVAILABLE"});
    LoginCheckCallback(false, "");
}

void APP::LoginCheckCallback(bool success, std::string message)
{
    Account::ChangeSocialMode(static_cast<int>(success ? Platform::GameServices : Platform::Guest));
    if (message == PlatformController::ofLaterVersion) UIDefaultNotice::Play({"Account_Notice_LATER"});
}

void APP::Reboot()
{
    Scenes::Load(rebootSceneName);
}

void APP::OnApplicationQuit()
{
    Events::ApplicationQuit.Report();
}
