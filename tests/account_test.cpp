// Tests the player's account: which save it opens, when it starts over, and when it is saved.
#include "account/account.h"

#include "complaints.h"
#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "events/events.h"
#include "managers.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {
// The key of the account's record within Account.txt. Other files of a save have keys of their
// own.
constexpr const char* record = "AccountSnapshot";

class AccountStore : public testing::Test {
protected:
    void SetUp() override { AddManagers(); }

    // Acts as one start of the game for `user`; an empty user is a guest. Calling it again stands
    // for the next start. Account::Install is a coroutine and has to finish within the four frames
    // stepped here.
    static void Install(const std::string& user = {})
    {
        AccountIdentity::localUserID = user;
        FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
        FrameLoop::Steps(4);
    }

    // Writes an earlier save to `folder`: an account with this ID and level 7, and a second file.
    static void LeaveSave(const std::string& folder, const std::string& ID, bool isTutorialCompleted)
    {
        // The ID is separate from the folder, so that a test can leave a save whose ID doesn't
        // match the place where it lies.
        AccountSnapshot snapshot;
        snapshot.ID = ID;
        snapshot.data_bool.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, isTutorialCompleted);
        snapshot.data_int.Set("LEVEL_ACCOUNT", 7);
        SavePackage::Save(folder + "/Account.txt", record, ToRecord(snapshot));
        SavePackage::Save(folder + "/Unit.txt", "ID", "units");
        SavePackage::Commit();
    }

    // Ends a frame and returns whether the account was written in it.
    static bool isWritten()
    {
        Events::LateUpdate.Report();
        const bool exists = SavePackage::Exists(Account::ID + "/Account.txt", record);
        // Without this, the record would still be there at the next call, which would then return
        // true even if nothing had been written.
        SavePackage::Delete(Account::ID + "/Account.txt", record);
        return exists;
    }
};
}

TEST_F(AccountStore, OpensTheRightSaveForEachUser)
{
    const struct {
        const char *folder, *user;
        bool isTutorialCompleted;
        const char* ID;
        int level;
        bool keepsUnits;
    } cases[] = {
        {"Default", "", true, "Default", 7, true},
        {"Default", "", false, "Default", 0, false}, // tutorial not completed: starts over and deletes all files
        {"Elsewhere", "u1", true, "u1", 0, false},   // the user's first start
        {"Default", "u2", false, "u2", 7, true},     // a guest signed in: the user gets the guest's save
        {"u3", "u3", true, "u3", 7, true},
    };
    for (const auto& row : cases) {
        // The folder doubles as the ID, so these saves are consistent. Mismatched ones follow
        // after the loop.
        LeaveSave(row.folder, row.folder, row.isTutorialCompleted);
        Install(row.user);
        ASSERT_TRUE(Account::i);
        EXPECT_EQ(Account::ID, row.ID);
        EXPECT_EQ(Account::i->snapshot.ID, row.ID);
        EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), row.level) << row.ID;
        EXPECT_EQ(SavePackage::Exists(std::string(row.ID) + "/Unit.txt", "ID"), row.keepsUnits) << row.ID;
        EXPECT_TRUE(SavePackage::Exists(std::string(row.ID) + "/Account.txt", record));
        // Otherwise the next user without a save would be given the guest's save that this row
        // left behind, and u1 wouldn't start at level 0.
        SavePackage::DeleteFolder("Default");
    }
    // The game was killed after it had moved a guest's save to the user's folder, but before it changed the ID.
    LeaveSave("u4", "Default", true);
    // The folder is already u4 but the ID is still Default. This must be repaired, not treated as
    // the save of somebody else.
    Install("u4");
    EXPECT_EQ(Account::i->snapshot.ID, "u4");
    EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), 7);
    EXPECT_EQ(Complaints(), "");

    LeaveSave("Default", "Default", true);
    std::filesystem::create_directories(Application::DataFolder() + "/u6/of somebody else");
    // The folder of u6 already holds something, so the guest's save must not be moved over it. The
    // user starts at level 0 and the guest's files stay where they are.
    Install("u6");
    EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), 0);
    EXPECT_TRUE(SavePackage::Exists("Default/Unit.txt", "ID"));
    EXPECT_TRUE(Preferences::Has("Account_Login_Again_Text")) << "the player must learn where their progress is";
    // Makes room for a folder with the name of the database.
    SavePackage::DeleteFolder("Default");

    // The database can't be opened, because a folder has its name.
    std::filesystem::create_directories(Application::DataFolder() + "/Default/saves.db");
    Install("u5");
    EXPECT_TRUE(SavePackage::isInaccessible(Account::ID)) << "the player must be told, and not start over";
}

// The tutorial isn't completed, which would normally make a guest start over and lose the other
// files. The ID must therefore be checked before that decision.
TEST_F(AccountStore, QuitsWithoutChangingTheSaveOfAnotherUser)
{
    LeaveSave("Default", "Neighbour", false);
    Install();
    EXPECT_TRUE(Application::isQuitting());
    EXPECT_EQ(Log::Lines().back().text, "Save ID Error: Default, ");
    EXPECT_TRUE(SavePackage::Exists("Default/Unit.txt", "ID"));
    AccountSnapshot kept;
    ASSERT_TRUE(FromRecord(*SavePackage::Load("Default/Account.txt", record), kept));
    EXPECT_EQ(kept.ID, "Neighbour");
}

// A user ID becomes part of a path, so one with separators or dots could lead out of the user's
// folder. Such a user is treated as a guest, and DeleteFolder refuses the same names by itself.
TEST_F(AccountStore, IgnoresUserIDsThatAreNotFolderNames)
{
    LeaveSave("Default", "Default", true);
    for (const char* user : {".", "..", "../Default", "a/b", "a\\b", "/tmp"}) {
        Install(user);
        EXPECT_EQ(Account::ID, "Default") << user;
        EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), 7) << user;
        EXPECT_FALSE(SavePackage::DeleteFolder(user)) << user;
    }
    EXPECT_TRUE(SavePackage::Exists("Default/Unit.txt", "ID"));
}

TEST_F(AccountStore, IsSavedOnceAFrameAndOnlyAfterARealChange)
{
    Install();
    EXPECT_TRUE(isWritten()) << "a new account must be saved";
    EXPECT_FALSE(isWritten());
    Account::i->intData.Set("LEVEL_BAG", 0);
    EXPECT_TRUE(isWritten()) << "the value is the default, but the key is new";
    // Setting the same value again isn't a change.
    Account::i->intData.Set("LEVEL_BAG", 0);
    EXPECT_FALSE(isWritten());
    // Two changes in different containers lead to a single write at the end of the frame.
    Account::i->stringData.Set("NICKNAME", "烬火");
    Account::i->longData.Set("EXP_ACCOUNT", 1);
    EXPECT_TRUE(isWritten());
    EXPECT_FALSE(isWritten());
}

// The new account starts at level 0 but counts its tutorial as completed. That mark is what
// protects the remaining files at the next start.
TEST_F(AccountStore, ReplacesADamagedRecordAndKeepsTheOtherFiles)
{
    for (const char* user : {"", "u1"}) { // a guest, and a user who has just signed in
        LeaveSave("Default", "Default", true);
        SavePackage::Save("Default/Account.txt", record, "rubbish");
        Install(user);
        EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), 0);
        EXPECT_TRUE(Account::i->TutorialCompleted()) << "otherwise the next start would delete the other files";
        // For u1 the guest's files have moved to the user's folder, so the path is built from the
        // current ID.
        EXPECT_TRUE(SavePackage::Exists(Account::ID + "/Unit.txt", "ID"));
    }
}

// There is nothing in this save to protect, so the player must get the tutorial, unlike when only
// the account's record is damaged.
TEST_F(AccountStore, AnEmptySaveFileDoesNotCompleteTheTutorial)
{
    std::filesystem::create_directory(Application::DataFolder() + "/Default");
    std::ofstream(Application::DataFolder() + "/Default/saves.db"); // as if the disk had been full
    Install();
    EXPECT_FALSE(Account::i->TutorialCompleted());
}

TEST_F(AccountStore, KeepsADamagedSaveUntilThePlayerHasBeenTold)
{
    std::filesystem::create_directory(Application::DataFolder() + "/Default");
    std::ofstream(Application::DataFolder() + "/Default/saves.db") << "noise";
    // The second start finds the damaged file already set aside, and must not forget the damage.
    for (int start = 0; start < 2; ++start) Install();
    EXPECT_TRUE(SavePackage::wasDamaged("Default"));
    EXPECT_TRUE(std::filesystem::exists(Application::DataFolder() + "/Default/saves.db.damaged"));
}

TEST_F(AccountStore, KeepsASaveWithHeroesEvenWithoutACompletedTutorial)
{
    LeaveSave("Default", "Default", false);
    // A hero's record makes the difference. The "ID" record that LeaveSave writes to the same file
    // isn't enough to keep a save.
    SavePackage::Save("Default/Unit.txt", "Bram_1", "a hero");
    Install();
    EXPECT_EQ(Account::i->intData.Get("LEVEL_ACCOUNT"), 7);
    EXPECT_TRUE(SavePackage::Exists("Default/Unit.txt", "Bram_1"));
}

TEST_F(AccountStore, KeepsTheOtherFilesWhenTheAccountRecordIsMissing)
{
    LeaveSave("Default", "Default", true);
    SavePackage::Delete("Default/Account.txt", record);
    // The first start creates an account and the event saves it. The second start opens that
    // account, and would delete the files if its tutorial weren't marked as completed.
    for (int start = 0; start < 2; ++start) {
        Install();
        Events::LateUpdate.Report();
        EXPECT_TRUE(SavePackage::Exists("Default/Unit.txt", "ID")) << start;
    }
}
