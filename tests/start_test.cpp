// Tests the start of the game up to the lobby, also with lost, damaged or foreign saves.
#include "app/ui_agreement_popup.h"
#include "common/translation.h"
#include "complaints.h"
#include "core/job.h"
#include "engine/animator.h"
#include "engine/application.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/record_store.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "figures/figure.h"
#include "files.h"
#include "screens/lobby/ui_npc_context.h"
#include "stages/context.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_default_confirm.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <SDL.h>
#include <csignal>
#include <filesystem>
#include <optional>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
// Runs the real game from its first scene and checks what the player meets when a start goes
// wrong. Each test first prepares the trouble, such as a record written into a save folder, a
// limit on file sizes or a second process, and then drives the game frame by frame. StartGame
// stops at the title; from there TapTitle lets agreements and dialogs appear, while EnterTheLobby
// accepts the agreements itself and waits for the lobby. Static variables outlive a restart inside
// the process, so tests clear what an earlier start left behind.
UIAgreementPopup* ShownAgreement()
{
    SceneObject* popup = UI::Find("UIAgreementPopup");
    return popup ? popup->Get<UIAgreementPopup>() : nullptr;
}

// Taps the title. Returns the tag of the agreement that the game then shows, or an empty text.
std::string TapTitle()
{
    UITitleCutscene::current->OnClick_Title();
    FrameLoop::Steps(3);
    return ShownAgreement() ? ShownAgreement()->agreementTag : "";
}
}

TEST(Start, AsksForEachAgreementInTurnUntilAllAreAccepted)
{
    StartGame();
    // "Accepted" stands between the other two, so the step from "Terms" straight to "Privacy"
    // shows that an accepted agreement is skipped.
    APP::i->agreementTagList = {"Terms", "Accepted", "Privacy"};
    Account::ChangeAgreementStatus("Accepted", true);
    EXPECT_EQ(TapTitle(), "Terms");
    ShownAgreement()->OnClick_CloseButton();
    FrameLoop::Steps(3);
    EXPECT_FALSE(ShownAgreement());
    // Declining leaves the game at the title. No account may be loaded before the last agreement
    // is accepted.
    EXPECT_FALSE(Account::i);
    EXPECT_EQ(TapTitle(), "Terms") << "a declined agreement is shown again";
    ShownAgreement()->OnClick_AgreeButton();
    FrameLoop::Steps(3);
    ASSERT_TRUE(ShownAgreement());
    EXPECT_EQ(ShownAgreement()->agreementTag, "Privacy");
    EXPECT_EQ(Preferences::Int("Agreement_Terms"), 1);
    // The answer to one agreement must not count for the next, which is on screen but still open.
    EXPECT_EQ(Preferences::Int("Agreement_Privacy"), 0);
    ShownAgreement()->OnClick_AgreeButton();
    StepUntil([] { return UI::Find("UILobbyContext") && !UIMask::isRunning; });
    for (const char* context : {"UINpcContext", "UIDashboardContext", "UILobbyContext"})
        EXPECT_TRUE(UI::Find(context)) << context;
    EXPECT_EQ(Sound::Playlist(), "Lobby");
    EXPECT_FALSE(UI::Find("UITitleCutscene"));
    EXPECT_EQ(Complaints(), "");
}

TEST(Start, ASaveOfAnotherPlayerEndsTheGameBeforeAnythingLoads)
{
    AccountSnapshot neighbours;
    neighbours.ID = "Neighbour";
    // The folder is "Default", but the record in it carries the ID "Neighbour". This mismatch is
    // what makes the save foreign. It must be on disk before the tap on the title starts the
    // loading.
    SavePackage::Save("Default/Account.txt", "AccountSnapshot", ToRecord(neighbours));
    StartGame();
    // Without agreements, one tap on the title goes straight on to loading the save.
    APP::i->agreementTagList.clear();
    std::string reported;
    // Text is appended, not set, so a second report of the same end would show up as "end end ".
    TriggerRegistry listener("ApplicationQuit", {.confirm = {UI::i.Get(), [&] { reported += "end "; }}});
    Trigger::Register(listener);
    TapTitle();
    StepUntil([] { return UI::Find("UIDefaultConfirm"); });
    // Without an answer the game must stand still: it neither goes on loading nor quits behind the
    // dialog.
    FrameLoop::Steps(40);
    EXPECT_FALSE(UI::Find("UIProgressMask") || Application::isQuitting());
    UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->OnClick_NO();
    StepUntil([] { return Application::isQuitting(); });
    Application::End();
    EXPECT_EQ(reported, "end ");
}

TEST(Start, AnAgreementCheckDoesNothingWhileTheGameLoads)
{
    StartGame();
    APP::i->agreementTagList.clear();
    APP::i->AgreementCheck();
    // The second call arrives before an account exists, so the check can't rely on Account::i
    // alone to know that loading has begun.
    APP::i->AgreementCheck();
    StepUntil([] { return Account::i != nullptr; });
    // Remembers the first account. A check that started the loading again would put another one in
    // its place.
    const Ref<Account> account = Account::i;
    for (int frame = 0; frame < 100; ++frame) { // while the tables load
        APP::i->AgreementCheck();
        FrameLoop::Step(0.02f);
        ASSERT_EQ(Account::i, account.Get());
    }
    StepUntil([] { return UI::Find("UILobbyContext") && !UIMask::isRunning; });
    EXPECT_EQ(Account::i, account.Get());
    EXPECT_EQ(Complaints(), "");
}

TEST(Start, LoadsTheAccountWhetherOrNotItsTutorialIsCompleted)
{
    // Each round starts the game twice: the first start writes the nickname and the tutorial's
    // state, and the second must read them back.
    for (const bool isCompleted : {false, true}) {
        StartGame();
        EnterTheLobby();
        Account::i->stringData.Set(Account::KEY_STRING_NICKNAME, "烬火");
        Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, isCompleted);
        // Frames must run here, so that the changes reach the save before StartGame destroys the
        // objects.
        FrameLoop::Steps(2);
        StartGame();
        EnterTheLobby();
        EXPECT_EQ(Account::i->nickname(), "烬火");
    }
    EXPECT_EQ(Complaints(), "");
}

TEST(Start, HeroesAndTheLamplighterInTheLobbyReactToATap)
{
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    FrameLoop::Step(0.02f);
    const auto tap = [](const SceneObject& person) {
        // Taps a position on the screen and not the object itself, so the test also fails if
        // something covers the person.
        Input::Tap({person.WorldPosition().x, person.WorldPosition().y});
        FrameLoop::Steps(3);
    };
    // The figures may appear later than the lobby. Tapping earlier would miss those that aren't
    // there yet.
    StepUntil([] { return Figure::list.size() == 5; });
    // Taps everyone first and checks afterwards. With three frames per tap, the first hero must
    // still be in "Skill" when the last one has been tapped.
    for (const auto* place : SceneObject::Root().GetAllBelow<HeroGreeting>()) tap(place->object());
    for (const Ref<Figure>& hero : Figure::list)
        EXPECT_EQ(hero->animator->CurrentState().name, "Skill") << hero->object().name;

    tap(*SceneObject::Find("Odo"));
    EXPECT_TRUE(SceneObject::Find("UIDialogCutscene_002")) << "the lamplighter starts a dialog";
}

TEST(Start, NamesADataFolderThatCantBeWrittenAndContinues)
{
    Application::SetDataFolder("/proc/emberwall"); // no folder can be created there
    // StartGame isn't used here, because it waits for the title, and the dialog has to be answered
    // first.
    Scenes::Load(Scenes::first);
    StepUntil([] { return UI::Find("UIDefaultConfirm"); });
    auto* message = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
    EXPECT_NE(message->description->text.find("/proc/emberwall"), std::string::npos) << message->description->text;
    message->OnClick_NO();
    StepUntil([] { return UITitleCutscene::current != nullptr; });
}

TEST(Start, WarnsThatNothingIsSavedWhileTheDiskIsFull)
{
    StartGame();
    // Set only after the title has appeared, so that the account is the first thing that meets the
    // full disk. The limit ends with this variable's scope.
    const LimitFiles limit(1000);
    EnterTheLobby();
    // The second round shows that an answered warning comes back on the next visit to the lobby.
    for (int visit = 0; visit < 2; ++visit) {
        StepUntil([] { return UI::Find("UIDefaultConfirm"); });
        FrameLoop::Steps(500);
        ASSERT_TRUE(UI::Find("UIDefaultConfirm")) << "the warning stays until it is answered";
        auto* message = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
        EXPECT_EQ(message->title->text, "进度无法保存");
        message->OnClick_YES();
        // Once answered, the warning must stay away for the rest of this visit, although the disk
        // is still full.
        FrameLoop::Steps(100);
        EXPECT_FALSE(UI::Find("UIDefaultConfirm"));
        UIMask::isRunning = true; // as if the player left the lobby and came back
        FrameLoop::Steps(2);
        UIMask::isRunning = false;
    }
}

TEST(Start, LetsThePlayerMakeRoomOnTheDiskBeforeTheGameEnds)
{
    StartGame();
    // Optional, so that the timer's callback can lift the limit early with reset(), while the test
    // is held up inside ReportQuit.
    std::optional<LimitFiles> limit(1000);
    EnterTheLobby();
    // SDL's dummy driver opens a window without a display. It must be chosen before the screen
    // opens.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Screen::Open("Test"));
    const auto makeRoomAndTap = [](Uint32 interval, void* limit) {
        // The room is made before the tap is sent, so the attempt that the tap causes already
        // finds it. The timer repeats, but a further reset() of an empty optional does nothing.
        static_cast<std::optional<LimitFiles>*>(limit)->reset();
        SDL_Event tap{.type = SDL_MOUSEBUTTONDOWN};
        SDL_PushEvent(&tap);
        return interval;
    };
    const SDL_TimerID timer = SDL_AddTimer(1200, makeRoomAndTap, &limit);
    APP::Reboot(); // removes all objects of the game
    FrameLoop::Steps(2);
    EXPECT_TRUE(SavePackage::isFailing());
    SDL_Event close{.type = SDL_QUIT};
    SDL_PushEvent(&close); // the second click of a double click on the window's cross
    // Must wait for the tap. If it took the waiting SDL_QUIT for an answer, it would return before
    // the timer's 1.2 seconds are over, and saving would still fail.
    FrameLoop::ReportQuit();
    // The callback holds the address of `limit`, so the timer has to go before that variable does.
    SDL_RemoveTimer(timer);
    EXPECT_FALSE(SavePackage::isFailing());
}

TEST(Start, EndsTheGameIfTheWindowIsClosedDuringTheQuestionBeforeARestart)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Screen::Open("Test"));
    const auto close = [](Uint32 interval, void*) {
        SDL_Event event{.type = SDL_QUIT};
        SDL_PushEvent(&event);
        return interval;
    };
    Application::Restart();
    // ShowAndWait blocks this thread, so the event has to come from a timer. The delay of 1.2
    // seconds lets the question appear first.
    const SDL_TimerID timer = SDL_AddTimer(1200, close, nullptr);
    EXPECT_FALSE(Screen::ShowAndWait("Unsaved"));
    SDL_RemoveTimer(timer);
    // Closing the window withdraws the restart requested above, so the game ends and doesn't come
    // back.
    EXPECT_FALSE(Application::isRestarting());
}

TEST(Start, OffersThePlayersSaveWhenThePreferencesAreLost)
{
    setenv("USER", "mara", 1);
    for (const bool agrees : {true, false}) {
        // This static variable still holds the player of the previous round or test. With it, the
        // game would have no reason to ask.
        AccountIdentity::localUserID.clear();
        // The folder's name is "Player-" and the user's name from the environment. One record in
        // it is enough for the game to find a save to offer.
        SavePackage::Save("Player-mara/Unit.txt", "ID", ToRecord(std::string("Player-mara")));
        StartGame();
        APP::i->agreementTagList.clear();
        TapTitle();
        StepUntil([] { return UI::Find("UIDefaultConfirm"); });
        auto* question = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
        EXPECT_NE(question->title->text.find("mara"), std::string::npos);
        agrees ? question->OnClick_YES() : question->OnClick_NO();
        StepUntil([] { return UI::Find("UILobbyContext") && !UIMask::isRunning; });
        EXPECT_EQ(Account::ID, agrees ? "Player-mara" : "Default");
        // Removes what the answer left in the preferences, so that the second round is asked
        // again.
        Preferences::Remove("SocialMode");
        Preferences::Remove("local_platform_player");
    }
}

TEST(Start, EndsTheGameIfTheSavesCantBeRead)
{
    // A folder in the place of the database file can't be opened as a database, whatever rights
    // the user has.
    std::filesystem::create_directories(Application::DataFolder() + "/Default/saves.db");
    StartGame();
    APP::i->agreementTagList.clear();
    TapTitle();
    StepUntil([] { return UI::Find("UIDefaultConfirm"); });
    EXPECT_FALSE(Application::isQuitting());
    UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->OnClick_NO();
    StepUntil([] { return Application::isQuitting(); });
}

TEST(Start, EndsTheGameAndKeepsTheSavesIfALaterVersionWroteThem)
{
    const std::string saves = "Default/saves.db";
    {
        // A layout one above the game's own stands for a later version. The block closes this
        // store before the game opens the same file.
        RecordStore later(saves, SavePackage::layout + 1);
        later.Save("Account.txt", "AccountSnapshot", "with more fields");
        ASSERT_TRUE(later.Write());
    }
    StartGame();
    APP::i->agreementTagList.clear();
    TapTitle();
    StepUntil([] { return UI::Find("UIDefaultConfirm"); });
    auto* message = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
    // The title tells this dialog apart from the others that can appear at this point of the
    // start.
    EXPECT_EQ(message->title->text, Translation::Get("Start_LATER_TITLE"));
    message->OnClick_NO();
    StepUntil([] { return Application::isQuitting(); });
    Application::End();
    // The game must let go of the file before the test opens it again.
    SavePackage::CloseFolder("Default");
    // Reads with the later layout again. The unchanged text shows that the game neither converted
    // nor replaced the record.
    EXPECT_EQ(*RecordStore(saves, SavePackage::layout + 1).Load("Account.txt", "AccountSnapshot"), "with more fields");
}

TEST(Start, GivesTheFirstHeroesOnceAndAgainIfAllAreLost)
{
    const auto restart = [] {
        FrameLoop::Steps(2);
        StartGame();
        EnterTheLobby();
    };
    restart();
    Account::i->SetTutorialComplete();
    const std::size_t first = UnitTable::i->instanceList.size();
    FrameLoop::Steps(2);
    // Only the account's record is damaged, and the units stay. A game that took the account for a
    // new one would give the heroes a second time, and the count would exceed `first`.
    SavePackage::Save("Default/Account.txt", "AccountSnapshot", "unreadable");
    restart();
    EXPECT_EQ(UnitTable::i->instanceList.size(), first);

    // A copy, so that the loop doesn't depend on a list that disposing of units may change.
    const std::vector<Unit*> all = UnitTable::i->instanceList;
    for (Unit* unit : all) unit->Dispose();
    // A level far from that of a new account, so the Hearth given after the restart can only have
    // it from here.
    Account::i->intData.Set(Account::KEY_INT_LEVEL_ACCOUNT, 60);
    restart();
    EXPECT_EQ(UnitTable::i->instanceList.size(), first);
    const Unit* hearth = UnitTable::i->FindInstance([](const Unit& unit) { return unit.isCore(); });
    EXPECT_EQ(hearth->level(), 60) << "the Hearth has the account's level";
}

TEST(Start, UnlocksMenusAgainIfTheirRecordsAreLost)
{
    StartGame();
    EnterTheLobby();
    const auto isOpen = [](const std::string& name) { return MenuTable::FindMenu(name)->isUnlocked(); };
    // The highest index 30 opens the menu ending in 31, while the one ending in 32 stays closed.
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(StageQuality::Nightmare, 30);
    FrameLoop::Steps(2);
    for (const std::string& tag : SavePackage::Tags("Default/Menu.txt"))
        if (tag != "ID") SavePackage::Delete("Default/Menu.txt", tag);
    // Writes the deletions, so that the next start doesn't find the old records.
    SavePackage::Commit();
    StartGame();
    EnterTheLobby();
    EXPECT_TRUE(isOpen("Quest")) << "an achievement had unlocked it";
    EXPECT_TRUE(isOpen("Scenario_Normal_150"));
    EXPECT_TRUE(isOpen("Scenario_Nightmare_31"));
    EXPECT_FALSE(isOpen("Scenario_Nightmare_32"));
}

TEST(Start, ASecondRunningCopySaysSoAndEndsEvenIfTheFirstHasNotSavedAnythingYet)
{
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t first = fork();
    if (first == 0) {
        // The kernel kills the child when its parent dies, so a failed ASSERT can't leave it
        // behind for longer than the test program runs.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        Preferences::Load();
        (void)!write(ready[1], "!", 1);
        // The child must never return from here, or it would run the remaining tests a second
        // time.
        for (;;) pause();
    }
    char sign = 0;
    // Blocks until the child has loaded its preferences. Without this, either process could become
    // the first copy.
    ASSERT_EQ(read(ready[0], &sign, 1), 1);
    Preferences::Load();
    Scenes::Load(Scenes::first);
    StepUntil([] { return UI::Find("UIDefaultConfirm"); });
    auto* message = UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>();
    EXPECT_EQ(message->description->text, "游戏已经在运行。\nThe game is running already.");
    message->OnClick_NO();
    StepUntil([] { return Application::isQuitting(); });
    EXPECT_FALSE(UITitleCutscene::current);
    // The child hasn't saved anything either, so the folder has to be completely empty.
    EXPECT_TRUE(std::filesystem::is_empty(Application::DataFolder())) << "the second game must not write anything";
    kill(first, SIGKILL);
    // Waits for the end of the child, so that it can't count as a running copy in a later test.
    waitpid(first, nullptr, 0);
}
