// Tests signing in on this machine, and copying the save to the cloud folder and back.
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/application.h"
#include "engine/archive.h"
#include "engine/preferences.h"
#include "engine/record_store.h"
#include "engine/save_package.h"
#include "files.h"
#include "power_cut.h"
#include "screens/lobby/rank_controller.h"
#include "services/cloud_account.h"
#include "services/cloud_folder.h"
#include "services/local_platform.h"
#include "services/platform_manager.h"
#include "stages/context.h"
#include "started_game.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

#include <array>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <set>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

namespace {
namespace files = std::filesystem;

std::string answers;

PlatformController::Answer RecordAnswer()
{
    return {PlatformManager::i, [](bool ok, std::string message) { answers += (ok ? "yes " : "no ") + message; }};
}

// Plays a game in which mara is signed in. Many tests tell saves apart by the number "mark": they
// write one value, copy or load, write another and then look which one the game holds.
class Cloud : public testing::Test {
protected:
    // Signs in, then restarts the game, which loads the save of the signed-in player.
    void SetUp() override
    {
        setenv("USER", "mara", 1);
        StartGame();
        PlatformManager::i->OnLoginRequest(Platform::GameServices, {});
        Restart();
    }
    static void Restart()
    {
        FrameLoop::Steps(3);
        StartGame();
        FrameLoop::Steps(3);
        EnterTheLobby();
        PlatformManager::i->SaveFilePath = Fetched();
    }
    static std::string Ask(bool (PlatformManager::*request)(PlatformController::Answer))
    {
        // Cleared first, so that the result belongs to this request alone. The request must be
        // accepted at once, but its answer may only come during the four frames below.
        answers.clear();
        EXPECT_TRUE((PlatformManager::i->*request)(RecordAnswer()));
        EXPECT_EQ(answers, "") << "the answer must come after the call has returned";
        FrameLoop::Steps(4);
        return answers;
    }
    // Loads the newest copy in the cloud.
    static std::string Load()
    {
        PlatformManager::i->LastCopy(); // the game describes the copy to the player first
        return Ask(&PlatformManager::OnCloudLoadRequest);
    }
    // Returns the path at which a copy from the cloud waits for the next start.
    static std::string Fetched() { return Application::DataFolder() + "/SaveData.zip"; }
    // Returns the path of the newest copy in the cloud, or an empty text.
    static std::string InCloud()
    {
        const std::vector<std::string> copies = CloudFolder("Player-mara").FindCopies();
        return copies.empty() ? "" : copies.front();
    }
    // Replaces the newest copy by an archive whose comment names mara, so only the content can be
    // the ground for a refusal. It is used with an empty text, with a text that is no database and
    // with one byte more than Archive::largest.
    static void PackText(const std::string& text)
    {
        WriteFile(Application::DataFolder() + "/Other/saves.db", text);
        ASSERT_TRUE(Archive::Pack(Application::DataFolder() + "/Other/saves.db", InCloud(), "Emberwall: Player-mara"));
    }
    // Waits for a message to the player, closes it and returns its text.
    static std::string CloseMessage()
    {
        StepUntil([] { return UI::Find("UIDefaultConfirm"); });
        auto* message = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
        const std::string text = message->description->text;
        message->OnClick_YES();
        // Gives the window time to close. Otherwise the next call could find this message again
        // instead of the following one.
        FrameLoop::Steps(30);
        return text;
    }
    // Signs in under another $USER, or without one. Returns the identity.
    static std::string SignInAs(const char* user)
    {
        PlatformManager::i->OnLogoutRequest();
        user ? setenv("USER", user, 1) : unsetenv("USER");
        PlatformManager::i->OnLoginRequest(Platform::GameServices, {});
        FrameLoop::Steps(3);
        return AccountIdentity::localUserID;
    }
    static int Mark() { return Account::i->intData.Get("mark"); }
    static void SetMark(int value)
    {
        Account::i->intData.Set("mark", value);
        // The frames let the change reach the save, which tests copy, read or load again right
        // afterwards.
        FrameLoop::Steps(2);
    }
};
}

TEST_F(Cloud, LoadsTheSavedProgressAtTheNextStart)
{
    EXPECT_EQ(Account::ID, "Player-mara");
    EXPECT_EQ(PlatformServices::userName, "mara");
    // The cloud gets mark 1, and the local save then moves on to 2. A plain restart must keep 2,
    // and only a restart after a load goes back to 1. The 3 set at the end would be lost if the
    // fetched copy were used again.
    SetMark(1);
    EXPECT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    const std::string copy = InCloud();
    EXPECT_FALSE(isAtRisk(copy));
    setenv("EMBERWALL_CLOUD", Application::DataFolder().c_str(), 1);
    EXPECT_EQ(InCloud(), copy) << "the copies must not get among the saves";
    SetMark(2);
    Restart();
    EXPECT_EQ(Mark(), 2);
    EXPECT_EQ(Load(), "yes ");
    EXPECT_FALSE(isAtRisk(Fetched()));
    EXPECT_EQ(Mark(), 2) << "the copy must only be used from the next start on";
    Restart();
    EXPECT_EQ(Mark(), 1);
    EXPECT_FALSE(isAtRisk(Application::DataFolder() + "/Player-mara/saves.db"))
        << "the old save was deleted, so the new one must be safe";
    EXPECT_FALSE(files::exists(Fetched()));
    SetMark(3);
    Restart();
    EXPECT_EQ(Mark(), 3) << "the copy must be used only once";
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Cloud, RefusesDamagedCopiesAndThoseOfOtherPlayers)
{
    SetMark(7);
    constexpr const char* refusal = "no The cloud has no copy that can be used";
    EXPECT_EQ(Load(), refusal);

    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    const std::string bytes = ReadFile(InCloud());
    // Each function spoils the copy in its own way. All must lead to the same refusal as an empty
    // cloud, and the progress with mark 7 must survive.
    const std::vector<void (*)(const std::string&)> faults = {
        [](const std::string&) { std::ofstream(InCloud()) << "no archive"; },
        [](const std::string& whole) { files::resize_file(InCloud(), whole.size() / 2); },
        [](const std::string& whole) {
            // Opening with both in and out keeps the file's content, so seven bytes in the middle
            // change while its length stays right.
            std::fstream file(InCloud(), std::ios::in | std::ios::out | std::ios::binary);
            file.seekp(static_cast<std::streamoff>(whole.size() / 2));
            file << "damaged";
        },
        [](const std::string&) { // another player's save
            // The database is mara's own and intact, and only the archive comment names odo. The
            // refusal must therefore rest on this comment.
            const std::string own = Application::DataFolder() + "/own.db";
            ASSERT_TRUE(Archive::Unpack(InCloud(), "saves.db", own));
            files::create_directories(Application::DataFolder() + "/Other");
            files::rename(own, Application::DataFolder() + "/Other/saves.db");
            ASSERT_TRUE(
                Archive::Pack(Application::DataFolder() + "/Other/saves.db", InCloud(), "Emberwall: Player-odo"));
        },
        [](const std::string&) { PackText(""); },
        [](const std::string&) { PackText("no database"); },
        [](const std::string&) { PackText(std::string(Archive::largest + 1, '0')); },
        [](const std::string&) { // an entry that would be written outside the folder
            zip_t* zip = zip_open(InCloud().c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
            // The last argument of zip_source_buffer, 0, tells libzip not to free the buffer,
            // which is a literal. The 22 below is the length of the comment in bytes.
            zip_file_add(zip, "../../evil", zip_source_buffer(zip, "x", 1, 0), 0);
            zip_set_archive_comment(zip, "Emberwall: Player-mara", 22);
            ASSERT_EQ(zip_close(zip), 0);
        }};
    for (std::size_t fault = 0; fault < faults.size(); ++fault) {
        WriteFile(InCloud(), bytes);
        faults[fault](bytes);
        EXPECT_EQ(Load(), refusal) << fault;
        EXPECT_FALSE(files::exists(Fetched()));
        // The next start must refuse such an archive, too.
        files::copy_file(InCloud(), Fetched());
        // Load has refused the archive, so the test has put it in place by hand to reach the check
        // at the start. That check must also remove it, or each start would meet it again.
        Restart();
        EXPECT_EQ(Mark(), 7) << fault;
        EXPECT_FALSE(files::exists(Fetched()));
    }
    EXPECT_FALSE(files::exists(Application::DataFolder() + "/../evil"));
}

TEST_F(Cloud, ComparesWithTheNewestUsableCopyBeforeSavingAndLoading)
{
    auto& button = CreateAsset<CloudSaveAction>();
    const auto isSaved = [] { return !CloudAccount::InProcess && !UIMask::isRunning; };
    const auto reach = [](int night) {
        ContextExtension::ToContext(ContextName::Scenario)->snapshot->stage_idx_max = night;
        ContextExtension::ToContext(ContextName::Scenario)->SetDirty();
        FrameLoop::Steps(2);
    };
    reach(400);
    button.Execute();
    StepUntil(isSaved);
    EXPECT_FALSE(UI::Find("UIDefaultConfirm")) << "there was no copy to replace";
    const std::string first = InCloud();
    ASSERT_FALSE(first.empty());
    // Another computer has saved since, but its copy can't be read at the moment.
    WriteFile(files::path(first).replace_filename("SaveData.2.1.zip"), "");

    reach(0);
    button.Execute();
    ASSERT_TRUE(UI::Find("UIDefaultConfirm"));
    auto* question = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
    // The 400 comes from the first copy, because the newer file from the other computer is empty
    // and can't be read. The local progress is back at no night, and the copy is described first.
    const std::string text = question->description->text;
    EXPECT_TRUE(text.find("第 400 关") < text.find("还没守过夜")) << text;
    CreateAsset<CloudLoadAction>().Execute();
    EXPECT_EQ(question->description->text, text) << "loading must ask with the same text";
    question->OnClick_NO();
    FrameLoop::Steps(30);
    reach(7);
    button.Execute();
    question = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
    EXPECT_NE(question->description->text.find("第 7 关"), std::string::npos);
    FrameLoop::Steps(3);
    EXPECT_TRUE(InCloud().ends_with("/SaveData.2.1.zip"));
    question->OnClick_YES();
    StepUntil(isSaved);
    // A name holds a running number and then the ID of the computer. The new copy must get 3
    // although number 2 can't be read, or it would not count as newer.
    EXPECT_TRUE(files::path(InCloud()).filename().string().starts_with("SaveData.3."));
    EXPECT_EQ(CloudFolder("Player-mara").FindCopies().size(), 3u) << "no other copy may be lost";
}

TEST_F(Cloud, LoadsNoOtherCopyThanTheDescribedOne)
{
    // Two copies, so that an older usable one remains when the newest is moved away. The player
    // was told about the newest, so the request must fail rather than fetch the older one.
    for (int copy = 0; copy < 2; ++copy) ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    const std::string newest = InCloud();
    ASSERT_TRUE(PlatformManager::i->LastCopy());
    files::rename(newest, newest + ".away"); // as if the network were away for a moment
    // Calls Ask directly, since Load would first describe the remaining copy and could then load
    // it.
    EXPECT_TRUE(Ask(&PlatformManager::OnCloudLoadRequest).starts_with("no "));
    EXPECT_FALSE(files::exists(Fetched()));
    files::rename(newest + ".away", newest);
    EXPECT_EQ(Load(), "yes ");
}

TEST_F(Cloud, FindsACopyOfAnEarlierVersionUntilThereIsANewOne)
{
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    // A name without a number ranks below the numbered ones. The file is loaded as long as it is
    // alone, and after the next save the new copy comes first while the old file stays.
    const files::path former = files::path(InCloud()).replace_filename("SaveData.zip");
    files::rename(InCloud(), former);
    EXPECT_EQ(Load(), "yes ");
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    EXPECT_NE(InCloud(), former);
    EXPECT_TRUE(files::exists(former));
}

// Several data folders play the computers.
class SharedCloud : public testing::Test {
protected:
    SharedCloud() { setenv("EMBERWALL_CLOUD", shared.c_str(), 1); }
    void UseComputer(const std::string& name) const { Application::SetDataFolder(home + "/" + name); }
    // Returns the contents of all copies, the newest first.
    static std::vector<std::string> Contents()
    {
        std::vector<std::string> contents;
        for (const std::string& copy : CloudFolder("Player-mara").FindCopies()) contents.push_back(ReadFile(copy));
        return contents;
    }

    // home keeps the first data folder, because UseComputer changes what DataFolder returns.
    // shared is built from home and must be declared after it. Both exist before the constructor's
    // body sets the variable.
    const std::string home = Application::DataFolder(), shared = home + "/shared";
};

TEST_F(SharedCloud, KeepsTheLastTwoCopiesOfEachComputer)
{
    const auto save = [this](const std::string& computer, const std::string& content) {
        UseComputer(computer);
        EXPECT_TRUE(CloudFolder("Player-mara").Save(content));
    };
    // Computer a first drops a1, leaving a2 and a3. Saving a4 later drops a2, but neither b1 nor
    // b2, since the limit of two counts for each computer by itself.
    for (const char* copy : {"a1", "a2", "a3"}) save("a", copy);
    for (const char* copy : {"b1", "b2"}) save("b", copy);
    save("a", "a4");
    EXPECT_EQ(Contents(), (std::vector<std::string>{"a4", "b2", "b1", "a3"}));
}

TEST_F(SharedCloud, KeepsBothCopiesIfTwoComputersSaveAtTheSameMoment)
{
    // A clash depends on timing, so it is tried several times. The length 10,000 + round makes
    // each round's contents new, and the letter a or b tells the computers apart.
    for (int round = 0; round < 8; ++round) {
        const auto copyOf = [round](int computer) { return std::string(10'000 + round, "ab"[computer]); };
        int start[2];
        ASSERT_EQ(pipe(start), 0);
        std::array<pid_t, 2> computers;
        for (int computer : {0, 1}) {
            computers[computer] = fork();
            if (computers[computer] != 0) continue;
            UseComputer(std::to_string(computer));
            // The read below ends only when no process holds the writing end any more, so the
            // child must close its own.
            close(start[1]);
            char sign;
            (void)!read(start[0], &sign, 1); // returns in both processes when the test closes the pipe
            // Ends the child at once, so that it doesn't run on through the rest of the tests. The
            // exit code tells the parent whether the copy was saved.
            _exit(CloudFolder("Player-mara").Save(copyOf(computer)) ? 0 : 1);
        }
        close(start[0]);
        close(start[1]);
        for (int computer : {0, 1}) {
            int status = 0;
            waitpid(computers[computer], &status, 0);
            EXPECT_EQ(status, 0) << "round " << round;
        }
        const std::vector<std::string> contents = Contents();
        ASSERT_GE(contents.size(), 2u);
        // Either computer may come first, so the two newest copies are compared as sets.
        EXPECT_EQ((std::set{contents[0], contents[1]}), (std::set{copyOf(0), copyOf(1)})) << "round " << round;
    }
}

TEST_F(SharedCloud, NeitherWaitsForUnfinishedCopiesNorDeletesThoseOfOtherComputers)
{
    const CloudFolder cloud("Player-mara");
    UseComputer("own");
    // Both files are unfinished: number 6 was left by this computer and must be removed, while
    // number 7 belongs to a computer that may still go on with it. Save must choose a number above
    // 7, or its copy would fall behind when the other one is completed.
    const std::string own = cloud.path() + "SaveData.6." + Application::DataFolderID() + ".zip.part",
                      asleep = cloud.path() + "SaveData.7.1.zip.part";
    for (const std::string& unfinished : {own, asleep}) WriteFile(unfinished, "half");
    EXPECT_TRUE(cloud.Save("ours"));
    EXPECT_FALSE(files::exists(own));
    files::rename(asleep, cloud.path() + "SaveData.7.1.zip"); // the other computer wakes up
    EXPECT_EQ(Contents(), (std::vector<std::string>{"ours", "half"})) << "the later copy must stay the newest";
}

TEST_F(SharedCloud, SavesNothingIfTheFolderCannotBeRead)
{
    WriteFile(shared + "/Player-mara", "a file instead of the folder");
    // A folder that can't be read must not be taken for an empty cloud, in which any number would
    // seem free.
    EXPECT_FALSE(CloudFolder("Player-mara").Save("copy"));
}

TEST_F(Cloud, TheLogOfTheReplacedSaveIsntUsedForTheNewOne)
{
    const std::string saves = Application::DataFolder() + "/Player-mara/saves.db";
    const auto record = [] { return SavePackage::Load("Player-mara/Account.txt", "AccountSnapshot"); };
    SetMark(1);
    const auto copied = record();
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    SetMark(2);
    // SQLite keeps recent changes in the -wal file beside the database. This log belongs to the
    // save with mark 2 and could be replayed into the new database, so putting the copy in place
    // must keep it from being used.
    const std::string log = ReadFile(saves + "-wal");
    ASSERT_EQ(Load(), "yes ");
    ASSERT_TRUE(SavePackage::CloseFolder("Player-mara"));
    WriteFile(saves + "-wal", log); // as if the game had been killed
    PlatformManager::i->currentPlatform->Initialize();
    EXPECT_TRUE(record() == copied);
}

TEST_F(Cloud, LoadsAWaitingCopyEvenIfTheDeviceForgotThePlayer)
{
    SetMark(1);
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    SetMark(2);
    ASSERT_EQ(Load(), "yes ");
    // The copy already waits in the data folder. Without these preferences and the identity nobody
    // is signed in, yet the copy must still be loaded for its owner.
    for (const char* lost : {"local_platform_player", "SocialMode"}) Preferences::Remove(lost);
    AccountIdentity::localUserID.clear();
    Destroy(*Account::i); // as in a new process
    StartGame();
    APP::i->agreementTagList.clear();
    UITitleCutscene::current->OnClick_Title();
    EXPECT_EQ(CloseMessage(), Translation::Get("Start_FORGOTTEN"));
    EXPECT_EQ(CloseMessage(), Translation::Get("Account_Notice_LOAD_SUCCESS"));
    EXPECT_EQ(Mark(), 1);
}

TEST_F(Cloud, TellsAPlayerWhoSignsInAgainWhoseProgressIsLoaded)
{
    const auto rankedNight = [] { return RankController::LocalStoreStage(); };
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(StageQuality::Normal, 30);
    SetMark(1);
    // From the restart on the guest plays, with mark 2 and no ranked night, while mara's save
    // keeps mark 1 and night 30. Each restart must bring back the values of whoever is signed in.
    PlatformManager::i->OnLogoutRequest();
    Restart();
    EXPECT_EQ(rankedNight(), 0) << "the ranking must use the progress of the current player";
    EXPECT_GT(RankController::LocalStorePower(), 0) << "a new player's first heroes must count, too";
    Account::i->SetTutorialComplete();
    SetMark(2);
    PlatformManager::i->OnLoginRequest(Platform::GameServices, {});
    Restart();
    EXPECT_EQ(Mark(), 1);
    EXPECT_EQ(rankedNight(), 30);
    EXPECT_EQ(CloseMessage(), Translation::Get("Account_Login_Again_Text"));
    Restart();
    FrameLoop::Steps(100);
    EXPECT_FALSE(UI::Find("UIDefaultConfirm")) << "the message must come only once";
    PlatformManager::i->OnLogoutRequest();
    Restart();
    EXPECT_EQ(Mark(), 2) << "the guest's progress must still be there";
}

TEST_F(Cloud, NeitherLoadsNorReplacesACopyOfALaterVersion)
{
    SetMark(7);
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    {
        RecordStore later("Other/saves.db", SavePackage::layout + 1);
        later.Save("Account.txt", "AccountSnapshot", "with more fields");
        ASSERT_TRUE(later.Write());
    }
    ASSERT_TRUE(Archive::Pack(Application::DataFolder() + "/Other/saves.db", InCloud(), "Emberwall: Player-mara"));
    const std::string copy = ReadFile(InCloud());
    for (void (*request)() : {&CloudAccount::CloudSave, &CloudAccount::CloudLoad}) {
        PlatformManager::i->LastCopy();
        request();
        StepUntil([] { return !CloudAccount::InProcess && !UIMask::isRunning; });
        EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Account_Notice_LATER"));
    }
    EXPECT_TRUE(ReadFile(InCloud()) == copy);
    Restart();
    EXPECT_EQ(Mark(), 7);
}

TEST_F(Cloud, RefusesToSignInToASaveOfALaterVersion)
{
    PlatformManager::i->OnLogoutRequest();
    Restart();
    SetMark(7);
    // Mara's own save makes way for one with a later layout, while the guest goes on with mark 7.
    // The sign-in must be refused and leave the guest's save in use.
    ASSERT_TRUE(SavePackage::DeleteFolder("Player-mara"));
    {
        RecordStore later("Player-mara/saves.db", SavePackage::layout + 1);
        later.Save("Account.txt", "AccountSnapshot", "with more fields");
        ASSERT_TRUE(later.Write());
    }
    CloudAccount::Login();
    StepUntil([] { return !CloudAccount::InProcess && !UIMask::isRunning; });
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Account_Notice_LATER"));
    EXPECT_EQ(Preferences::Int("SocialMode"), 1);
    Preferences::Remove("local_platform_player"); // as if nobody had ever signed in here
    EXPECT_EQ(LocalPlatform::ForgottenPlayer(), "");
    Restart();
    EXPECT_EQ(Mark(), 7);
}

// The data folder may have been copied from a computer on which the player has another user name.
TEST_F(Cloud, OffersTheProgressOfAnotherUserName)
{
    SetMark(1);
    // Signs out and in again. Returns whose save the game then uses.
    const auto signInAgain = [](const char* user, void (UIDefaultConfirm::*answer)()) {
        PlatformManager::i->OnLogoutRequest();
        Restart();
        EXPECT_EQ(Account::ID, Account::defaultID);
        setenv("USER", user, 1);
        CloudAccount::InProcess = false; // as in a new process
        CloudAccount::Login();
        SceneObject* question = UI::Find("UIDefaultConfirm");
        EXPECT_EQ(question != nullptr, answer != nullptr) << user;
        if (question && answer) (question->Get<UIDefaultConfirm>()->*answer)();
        StepUntil([] { return Application::isRestarting(); });
        Application::Quit(); // forgets the restart
        Restart();
        return Account::ID;
    };
    EXPECT_EQ(signInAgain("mara", nullptr), "Player-mara");
    setenv("USER", "odo", 1);
    Restart();
    EXPECT_EQ(Mark(), 1) << "whoever has copied the folder stays signed in";
    // With USER set to odo and a save of mara in the folder, the game asks. No gives odo a
    // separate save. The next sign-in asks again, and Yes leads back to mara's save, where mark is
    // 1.
    EXPECT_EQ(signInAgain("odo", &UIDefaultConfirm::OnClick_NO), "Player-odo");
    EXPECT_EQ(signInAgain("odo", &UIDefaultConfirm::OnClick_YES), "Player-mara") << "a wrong answer can be corrected";
    EXPECT_EQ(Mark(), 1);
}

TEST_F(Cloud, UsesTheLoginNameWithoutTheVariableUSER)
{
    // getpwuid returns null if the system has no entry for this user ID, and then the name Keeper
    // is expected.
    const passwd* user = getpwuid(getuid());
    EXPECT_EQ(SignInAs(nullptr), std::string("Player-") + (user ? user->pw_name : "Keeper"));
}

TEST_F(Cloud, NoticesWhenTheDiskRefusesAFile)
{
    // A copy that doesn't fit on the disk must be reported as a failure.
    SetMark(1);
    ASSERT_TRUE(SavePackage::CloseFolder("Player-mara"));
    const std::string saves = Application::DataFolder() + "/Player-mara/saves.db";
    SavePackage::Save("Player-mara/Test.txt", "large", std::string(50'000, 'r'));
    {
        // The limit, the size of saves.db at this moment, is too small for a copy that also holds
        // the 50,000 characters. It ends with the block, so the same request then succeeds.
        LimitFiles limit(files::file_size(saves));
        EXPECT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "no The save could not be packed");
    }
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");

    // Signing in must fail if the identity can't be stored, because the game restarts afterwards and would forget it.
    PlatformManager::i->OnLogoutRequest();
    FrameLoop::Steps(2);
    {
        const LimitFiles full(1);
        answers.clear();
        PlatformManager::i->OnLoginRequest(Platform::GameServices, RecordAnswer());
        FrameLoop::Steps(3);
        EXPECT_EQ(answers, "no The sign-in could not be saved");
        // A failed sign-in must leave nobody signed in, or the player would carry on under an
        // identity that is gone after the restart.
        EXPECT_FALSE(PlatformManager::LoginCheck());
    }
    EXPECT_EQ(SignInAs("mara"), "Player-mara");
}

TEST_F(Cloud, ShowsTheGamesOwnLeaderboardAndTasks)
{
    EXPECT_TRUE(PlatformServices::ShowLeaderboard());
    FrameLoop::Steps(2);
    const auto* board = UI::i->object().GetBelow<RankController>();
    ASSERT_TRUE(board);
    // Clicks the toggle as a player would, which also tests its link to rankType.
    board->LevelPassToggle->object().SendClick();
    EXPECT_EQ(board->rankType, OmbrecastRankType::LevelPass);

    EXPECT_TRUE(PlatformServices::ShowAchievements());
    FrameLoop::Steps(2);
    EXPECT_TRUE(UI::Find("UIAchievementWindow"));
}

TEST_F(Cloud, SavesNothingBetweenALoadAndTheRestart)
{
    ASSERT_EQ(Ask(&PlatformManager::OnCloudSaveRequest), "yes ");
    PlatformManager::i->LastCopy();
    // Unlike the request that Ask makes, this goes on to the restart. Anything saved before that
    // restart must be dropped, because the waiting copy is going to replace the current save.
    CloudAccount::CloudLoad();
    StepUntil([] { return Application::isRestarting(); });
    const std::string file = Account::ID + "/Test.txt";
    SavePackage::Save(file, "tag", "late");
    FrameLoop::Steps(2);
    EXPECT_FALSE(SavePackage::Exists(file));
    EXPECT_TRUE(files::exists(Fetched()));
}

TEST_F(Cloud, RefusesRequestsDuringASignInAndWithoutOne)
{
    answers.clear();
    EXPECT_TRUE(PlatformManager::i->OnLoginRequest(Platform::GameServices, RecordAnswer()));
    EXPECT_FALSE(PlatformManager::i->OnLoginRequest(Platform::GameServices, RecordAnswer()));
    // The refusal comes at once, before the first request is answered, so it stands first in the
    // text. The accepted sign-in adds its yes some frames later.
    EXPECT_EQ(answers, "no Already In Process");
    FrameLoop::Steps(3);
    EXPECT_EQ(answers, "no Already In Processyes ");
    PlatformManager::i->OnLogoutRequest();
    answers.clear();
    EXPECT_FALSE(PlatformManager::i->OnCloudSaveRequest(RecordAnswer()));
    EXPECT_EQ(answers, "no Not Logged In");
    Restart();
    EXPECT_EQ(Account::ID, Account::defaultID);
}
