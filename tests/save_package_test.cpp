// Checks that saved records survive restarts, disk errors and damaged files.
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/save_package.h"
#include "files.h"
#include "power_cut.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
// Both names are relative to the data folder. The part before the slash is the folder that
// SavePackage closes, moves or deletes as a whole.
const std::string file = "Default/Unit.txt", database = "Default/saves.db";
using Texts = std::vector<std::string>;

std::string Path(const std::string& name)
{
    return Application::DataFolder() + "/" + name;
}

// Closes the folder, so that the next access reads it from the disk, as after a restart.
void Reopen()
{
    // On failure ASSERT_TRUE leaves just this helper, and the calling test goes on.
    ASSERT_TRUE(SavePackage::CloseFolder("Default"));
}
}

TEST(SavePackage, RecordsKeepTheirOrderAfterARestart)
{
    EXPECT_FALSE(SavePackage::Exists(file));
    // The explicit length keeps the last two bytes: 35 characters up to the dashes, then a zero
    // byte and 0xff, which is not valid UTF-8. Without it the string would end at the zero.
    const std::string odd("?tag=a/../'; DROP TABLE records; --\0\xff", 37);
    for (const std::string& tag : {std::string("ID"), std::string("b"), odd, std::string("c"), std::string("d")})
        SavePackage::Save(file, tag, "first " + tag);
    // Commits the first values, so that the changes below meet records that are already in the
    // database. Those changes get no Commit of their own: closing the folder has to write them.
    EXPECT_TRUE(SavePackage::Commit());
    SavePackage::Save(file, "b", "second");
    SavePackage::Delete(file, "c");
    SavePackage::Save(file, "c", "again");
    SavePackage::Delete(file, "d");
    EXPECT_FALSE(SavePackage::Exists(file, "d"));
    Reopen();

    EXPECT_TRUE(SavePackage::Exists(file));
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"ID", "b", odd, "c"}));
    EXPECT_EQ(SavePackage::Load(file, "b"), "second");
    EXPECT_EQ(SavePackage::Load(file, odd), "first " + odd);
    EXPECT_EQ(SavePackage::Load(file, "c"), "again");
    EXPECT_EQ(SavePackage::Load(file, "d"), std::nullopt);

    SavePackage::Delete(file, "ID");
    // The deletion of "ID" is still uncommitted here, so it is dropped together with the later
    // "e". That is why the list at the end of the test still starts with "ID".
    SavePackage::StopWriting();
    SavePackage::Save(file, "e", "late");
    SavePackage::Sync();
    // Neither closing the folder above nor a Sync after StopWriting may make a backup.
    EXPECT_FALSE(std::filesystem::exists(Path(database + ".backup")));
    EXPECT_FALSE(SavePackage::DeleteFolder("Default"));
    Reopen();
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"ID", "b", odd, "c"}));
}

TEST(SavePackage, MovesAndDeletesFoldersButRefusesUnsafeNames)
{
    SavePackage::Save(file, "a", "1");
    EXPECT_TRUE(SavePackage::MoveFolder("Default", "player"));
    EXPECT_FALSE(SavePackage::Exists(file));
    EXPECT_FALSE(SavePackage::HoldsRecords("Default"));
    EXPECT_EQ(SavePackage::Load("player/Unit.txt", "a"), "1");

    WriteFile(Path("preferences"), "volume");
    // A plain file counts as a folder with nothing to delete: the call succeeds and the file
    // stays.
    EXPECT_TRUE(SavePackage::DeleteFolder("preferences"));
    EXPECT_EQ(ReadFile(Path("preferences")), "volume");
    // Joined to the data folder, these would lead to the folder itself, to its parent or to a
    // nested path. The backslash separates folders on Windows.
    for (const char* name : {"", ".", "..", "a/b", "../player", "a\\b"}) {
        EXPECT_FALSE(SavePackage::DeleteFolder(name)) << name;
        EXPECT_FALSE(SavePackage::MoveFolder("player", name)) << name;
        SavePackage::Save(std::string(name) + "/Unit.txt", "a", "1");
        EXPECT_FALSE(SavePackage::Exists(std::string(name) + "/Unit.txt")) << name;
    }
    EXPECT_EQ(SavePackage::Load("player/Unit.txt", "a"), "1");
    EXPECT_TRUE(SavePackage::DeleteFolder("player"));
    EXPECT_FALSE(SavePackage::Exists("player/Unit.txt"));
    // Removes what the test itself may have left, so that the check for an empty folder finds
    // anything the refused names have created in it.
    std::filesystem::remove_all(Path("Default"));
    std::filesystem::remove(Path("preferences"));
    EXPECT_TRUE(std::filesystem::is_empty(Application::DataFolder()));
}

TEST(SavePackage, KeepsTheBytesOfUnreadableFilesAndRecords)
{
    std::string noise;
    // The bytes are the same in each run. The largest product, 19999 * 7919, is about 158 million
    // and fits in an int.
    for (int i = 0; i < 20000; ++i) noise += static_cast<char>(i * 7919 >> 5);
    WriteFile(Path(database), noise);
    EXPECT_FALSE(SavePackage::Exists(file));
    EXPECT_TRUE(SavePackage::Commit());
    // Compares inside EXPECT_TRUE, because EXPECT_EQ would print all 20000 bytes on a failure.
    EXPECT_TRUE(ReadFile(Path(database + ".damaged")) == noise);

    // Clears the mark left by the noise, so that wasDamaged below shows the effect of SetAside
    // alone.
    SavePackage::ForgetDamage("Default");
    SavePackage::Save(file, "a", "of no use");
    SavePackage::Save(file, "b", "1");
    SavePackage::SetAside(file, "a");
    EXPECT_TRUE(SavePackage::wasDamaged("Default"));
    SavePackage::Save(file, "a", "2");
    Reopen();
    // "a" was saved first but now comes last: setting it aside gave up its place, and the new
    // value was added at the end.
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"b", "a"}));
    EXPECT_EQ(SavePackage::Load(file, "a"), "2");
    // Load has opened the folder again. Closing it brings the database file up to date before its
    // raw bytes are searched for the value that was set aside.
    Reopen();
    EXPECT_NE(ReadFile(Path(database)).find("of no use"), std::string::npos);
}

TEST(SavePackage, ContinuesWithTheBackupIfAnythingIsDamaged)
{
    const std::string text = "Bram, level 9";
    // Goes into a first backup with a single record, which the second Sync has to replace.
    SavePackage::Save(file, "0", "in the backup before");
    ASSERT_TRUE(SavePackage::Commit() && SavePackage::Sync());
    for (int i = 0; i < 1000; ++i) SavePackage::Save(file, std::to_string(i), text);
    ASSERT_TRUE(SavePackage::Commit() && SavePackage::Sync());
    SavePackage::Save(file, "after the backup", "1");
    ASSERT_TRUE(SavePackage::Commit());
    SavePackage::Save(file, "in an unfinished frame", "1");
    // A change is uncommitted at this moment, so this Sync must leave the backup as it is.
    // Otherwise the backup would also hold "after the backup", and the rounds below would count
    // 1001 tags.
    SavePackage::Sync();
    Reopen();
    const std::string whole = ReadFile(Path(database));
    constexpr std::size_t page = 4096, formatVersion = 18; // an offset in the header of the file
    // The flipped bit lies inside a record's value, where the structure of the database stays
    // valid and SQLite itself notices nothing. The others hit the header, the sixth page, the
    // length or the whole content.
    const std::vector<std::function<void(std::string&)>> damages = {
        [&](std::string& bytes) { bytes[bytes.find(text)] ^= 1; },
        [](std::string& bytes) { bytes[formatVersion] = 3; },
        [](std::string& bytes) { bytes.replace(5 * page, page, page, '\0'); },
        [](std::string& bytes) { bytes.resize(bytes.size() / 2); },
        [](std::string& bytes) { bytes.clear(); },
        [](std::string& bytes) { bytes = "noise"; },
    };
    // Runs one round more than there are damages: in round 6 no file is written, so the database
    // is missing.
    for (std::size_t i = 0; i <= damages.size(); ++i) {
        std::filesystem::remove(Path(database)); // the last round leaves it missing
        if (i < damages.size()) {
            std::string damaged = whole;
            damages[i](damaged);
            WriteFile(Path(database), damaged);
        }
        // The count tells where the records come from: the first backup held 1, the second 1000,
        // and the undamaged database 1002.
        EXPECT_EQ(SavePackage::Tags(file).size(), 1000u) << i;
        EXPECT_TRUE(SavePackage::wasDamaged("Default")) << i;
        // A change made after the recovery has to reach the database but not the backup, as the
        // next round expects 1000 tags again.
        SavePackage::Save(file, "new", "1");
        Reopen();
        EXPECT_EQ(SavePackage::Load(file, "new"), "1") << i;
        // Load has opened the folder, and it must be closed before the next round replaces the
        // file.
        Reopen();
    }
}

TEST(SavePackage, KeepsTheIntactRecordsIfThereIsNoIntactBackup)
{
    for (const char* tag : {"a", "b", "c"}) SavePackage::Save(file, tag, "Bram");
    ASSERT_TRUE(SavePackage::Commit() && SavePackage::Sync());
    Reopen();
    // Cuts the backup off shortly after its first page of 4096 bytes, so it can't be used either.
    std::filesystem::resize_file(Path(database + ".backup"), 5000);
    std::string damaged = ReadFile(Path(database));
    // SQLite stores the columns of a row one after another, so file name, tag and value of "b" are
    // adjacent. The flipped bit turns the "U" of the file name into a "T".
    damaged[damaged.find("Unit.txtbBram")] ^= 1;
    WriteFile(Path(database), damaged);
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "c"}));
    EXPECT_TRUE(SavePackage::wasDamaged("Default"));
    Reopen();
    // The recovery drops "b" from the saves, but the file it came from is kept byte for byte.
    EXPECT_TRUE(ReadFile(Path(database + ".damaged")) == damaged);
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "c"}));
    EXPECT_TRUE(SavePackage::wasDamaged("Default")) << "the player hasn't been told yet";
    SavePackage::ForgetDamage("Default");
    // ForgetDamage has to last beyond a restart, just as the mark did before.
    Reopen();
    EXPECT_FALSE(SavePackage::wasDamaged("Default"));
}

TEST(SavePackage, AKillAtAnyMomentLeavesTheSavesAndTheBackupWhole)
{
    for (int round = 0; round < 20; ++round) {
        // The folder is closed at this point in each round. An SQLite connection must not be
        // carried across a fork.
        const pid_t game = fork();
        if (game == 0)
            for (int i = 0;; ++i) {
                // Both records get the number of the frame, so two different numbers after the
                // kill would mean that half a frame was written.
                for (const char* tag : {"a", "b"}) SavePackage::Save(file, tag, std::to_string(i));
                SavePackage::Commit();
                if (i % 3 == 0) SavePackage::Sync();
            }
        // The delay grows from 20 to 67.5 milliseconds over the rounds, so the kill hits different
        // moments of the loop.
        usleep(20000 + round * 2500);
        kill(game, SIGKILL);
        // Waits until the process is gone, so that it can't write any more while the files are
        // examined.
        waitpid(game, nullptr, 0);
        // Odd rounds also destroy the database, but only if the game lived long enough to make a
        // backup.
        const bool isDamaged = round % 2 == 1 && std::filesystem::exists(Path(database + ".backup"));
        if (isDamaged) WriteFile(Path(database), "noise");
        const auto saved = SavePackage::Load(file, "a");
        EXPECT_EQ(SavePackage::Load(file, "b"), saved);
        // Without added damage there may be no record yet, if the kill came before the first
        // Commit. With a backup there has to be one.
        EXPECT_TRUE(saved || !isDamaged);
        // A kill alone must not be reported to the player as damage.
        EXPECT_TRUE(isDamaged || !SavePackage::wasDamaged("Default"));
        SavePackage::ForgetDamage("Default");
        Reopen();
    }
}

TEST(SavePackage, LosesNoIntactRecordsIfTheDiskIsFullBeforeThereIsABackup)
{
    for (const char* tag : {"a", "b"}) SavePackage::Save(file, tag, "Bram");
    // Without a Sync there is no backup, so the damaged file holds the only copy of "a".
    Reopen();
    std::string damaged = ReadFile(Path(database));
    damaged[damaged.find("Unit.txtbBram")] ^= 1;
    WriteFile(Path(database), damaged);
    const pid_t game = fork();
    if (game == 0) {
        LimitFiles full(1);
        // The order matters: Exists makes the recovery start while nothing can be written, and
        // only then must Commit fail. _exit ends the child without running the rest of the test
        // program.
        _exit(SavePackage::Exists(file, "a") && !SavePackage::Commit() && SavePackage::isFailing() ? 0 : 1);
    }
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
    // The failed recovery in the child must have left the file as it was, so the parent can repeat
    // it with room on the disk.
    EXPECT_EQ(SavePackage::Load(file, "a"), "Bram");
    EXPECT_TRUE(SavePackage::Commit());
}

TEST(SavePackage, TheLogOfAnEmptiedDatabaseIsNotAppliedToTheBackup)
{
    const pid_t game = fork();
    if (game == 0) {
        const auto save = [](int count, std::size_t length) {
            for (int i = 0; i < count; ++i) SavePackage::Save(file, std::to_string(i), std::string(length, 'r'));
            SavePackage::Commit();
        };
        save(40, 10);
        save(40, 1000);
        SavePackage::Sync();
        // Stays in the log, because the child exits without closing the folder.
        save(10, 999);
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    WriteFile(Path(database), "");
    EXPECT_EQ(SavePackage::Tags(file).size(), 40u);
    SavePackage::ForgetDamage("Default");
    Reopen();
    // The length shows the source: 1000 is the state at the Sync, 999 would come from the log and
    // 10 from the first commit.
    EXPECT_EQ(SavePackage::Load(file, "0"), std::string(1000, 'r'));
    EXPECT_FALSE(SavePackage::wasDamaged("Default"));
}

TEST(SavePackage, LeavesADatabaseAloneThatAnotherProgramHasReplaced)
{
    SavePackage::Save(file, "1", "from the other computer");
    Reopen();
    // Copies the file while the folder is closed, so the copy is complete without a log.
    std::filesystem::copy_file(Path(database), Path("synchronised"));
    SavePackage::Save(file, "1", "from this computer");
    EXPECT_TRUE(SavePackage::Commit());
    // The open connection still refers to the file that was replaced. Anything written through it
    // would be missing from the file that now has the name.
    std::filesystem::rename(Path("synchronised"), Path(database));
    EXPECT_FALSE(SavePackage::Commit()) << "the log must be emptied before the game can be killed";
    SavePackage::Save(file, "1", "late");
    EXPECT_FALSE(SavePackage::Commit());
    EXPECT_TRUE(SavePackage::isFailing()); // the game tells the player

    // Without this, closing the folder could write the pending "late" over the other computer's
    // record.
    SavePackage::StopWriting();
    Reopen();
    EXPECT_EQ(SavePackage::Load(file, "1"), "from the other computer");
}

TEST(SavePackage, ADamagedLogLosesOnlyTheLastChanges)
{
    const auto save = [](const char* tag) {
        SavePackage::Save(file, tag, std::string(100, 'r'));
        SavePackage::Commit();
    };
    const pid_t game = fork();
    if (game == 0) {
        save("synced");
        SavePackage::Sync();
        // Each save commits on its own, so the log holds three separate transactions after the
        // Sync.
        for (const char* tag : {"a", "b", "c"}) save(tag);
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    const std::string log = Path(database + "-wal");
    // Both files have to be read before Tags opens the database, since SQLite empties or removes
    // the log once the last connection closes.
    const std::string whole = ReadFile(Path(database)), wholeLog = ReadFile(log);
    const Texts all{"synced", "a", "b", "c"};
    EXPECT_EQ(SavePackage::Tags(file), all);
    Reopen();
    for (std::size_t place = 0; place < wholeLog.size(); place += 97) {
        std::string bytes = wholeLog;
        bytes[place] ^= 1;
        // Restores both files, as the round before has changed them by opening and closing the
        // folder.
        WriteFile(Path(database), whole);
        WriteFile(log, bytes);
        const Texts tags = SavePackage::Tags(file);
        ASSERT_GE(tags.size(), 1u) << place;
        // SQLite stops reading the log at the first part whose checksum is wrong. Damage in "b"
        // may leave "synced" and "a", but not "c" without "b".
        EXPECT_EQ(tags, Texts(all.begin(), all.begin() + static_cast<std::ptrdiff_t>(tags.size()))) << place;
        Reopen();
    }
}

TEST(SavePackage, KeepsChangesInMemoryUntilTheDiskHasRoom)
{
    SavePackage::Save(file, "a", "old");
    Reopen();
    ASSERT_EQ(SavePackage::Load(file, "a"), "old");

    {
        LimitFiles limit(20000);
        // Alone this value is five times the limit, so the whole commit fails, including the small
        // record "b".
        SavePackage::Save(file, "a", std::string(100000, 'n'));
        SavePackage::Save(file, "b", "new");
        EXPECT_FALSE(SavePackage::Commit());
        // The saves of another folder fit on the disk, and are still written in every frame.
        SavePackage::Save("player/Item.txt", "c", "of the other folder");
        FrameLoop::Step(0.02f);
        EXPECT_NE(ReadFile(Path("player/saves.db")).find("of the other folder"), std::string::npos);
    }
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Saves not written: Default/saves.db"));
    // "b" isn't in the database yet, so this answer comes from memory.
    EXPECT_EQ(SavePackage::Load(file, "b"), "new");

    // If the file has been damaged meanwhile, it is written again from memory.
    WriteFile(Path(database), std::string(5000, '?'));
    // The first Commit meets the damage and fails, but must keep both records in memory for the
    // second one to write.
    EXPECT_FALSE(SavePackage::Commit());
    EXPECT_TRUE(SavePackage::Commit());
    Reopen();
    EXPECT_EQ(SavePackage::Load(file, "a"), std::string(100000, 'n'));
    EXPECT_EQ(SavePackage::Load(file, "b"), "new");
}

TEST(SavePackage, RetriesAFailedWriteAfterASecond)
{
    Stopwatch::testMilliseconds = 0;
    // A file in the place of the folder makes the first write fail at 0 milliseconds.
    WriteFile(Path("Default"), "takes the folder's name");
    SavePackage::Save(file, "a", "1");
    FrameLoop::Step(0.02f);
    std::filesystem::remove(Path("Default"));
    for (const int milliseconds : {999, 1000}) {
        Stopwatch::testMilliseconds = milliseconds;
        FrameLoop::Step(0.02f);
        // At 999 milliseconds the obstacle is gone, but there must be no new attempt yet; at 1000
        // there must be.
        EXPECT_EQ(std::filesystem::exists(Path(database)), milliseconds == 1000);
    }
}

TEST(SavePackage, AClosedFolderAndItsBackupSurviveAPowerCut)
{
    SavePackage::Save(file, "a", "1");
    ASSERT_TRUE(SavePackage::Commit());
    SavePackage::Save(file, "a", "2");
    ASSERT_TRUE(SavePackage::Commit() && SavePackage::Sync());
    Reopen();
    // The empty ending stands for the database itself.
    for (const char* end : {"", ".backup"}) EXPECT_FALSE(isAtRisk(Path(database + end)));
}

TEST(SavePackage, AnEmptyDatabaseCountsAsDamagedAndIsNeverWritten)
{
    {
        LimitFiles limit(1);
        SavePackage::Save(file, "a", "1");
        EXPECT_FALSE(SavePackage::Commit());
        // A failed first write must not leave an empty file behind, as that would count as damaged
        // at the next start.
        EXPECT_FALSE(std::filesystem::exists(Path(database)));
    }
    Reopen();
    // Removes any backup as well, so that nothing can be recovered below.
    std::filesystem::remove_all(Path("Default"));
    WriteFile(Path(database), "");
    EXPECT_EQ(SavePackage::Tags(file), Texts());
    EXPECT_TRUE(SavePackage::wasDamaged("Default"));
}

// Somebody with access to the player's cloud folder could plant a database that deletes records or fills the memory.
TEST(SavePackage, ADatabaseWithViewsTriggersOrComputedColumnsCountsAsDamaged)
{
    for (const char* change :
         {"ALTER TABLE records RENAME TO own; CREATE VIEW records AS WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL "
          "SELECT i + 1 FROM n) SELECT i place, 'Unit.txt' file, 'a' tag, x'00' record, NULL sum FROM n",
          "ALTER TABLE records RENAME TO own; CREATE TABLE records(place INTEGER PRIMARY KEY, file TEXT, tag TEXT, "
          "record BLOB AS (zeroblob(900000000)), sum INTEGER); INSERT INTO records(place, file, tag) "
          "SELECT place, file, tag FROM own",
          "CREATE TRIGGER other AFTER INSERT ON records BEGIN DELETE FROM records; END"}) {
        SavePackage::Save(file, "a", "1");
        // Writes the database with its usual table and closes it, so that the change can be made
        // through a separate connection.
        Reopen();
        sqlite3* connection = nullptr;
        ASSERT_EQ(sqlite3_open(Path(database).c_str(), &connection), SQLITE_OK);
        ASSERT_EQ(sqlite3_exec(connection, change, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(connection);
        sqlite3_close(connection);
        // With the trigger the record "a" is still intact, so the empty list shows that the whole
        // database is refused for its structure.
        EXPECT_EQ(SavePackage::Tags(file), Texts()) << change;
        EXPECT_TRUE(SavePackage::wasDamaged("Default")) << change;
        // Lets the next change start from a new database without remains of this one.
        SavePackage::DeleteFolder("Default");
    }
}

TEST(SavePackage, LeavesSavesAloneThatItMayNotOpen)
{
    SavePackage::Save(file, "a", "old");
    Reopen();
    // File permissions don't restrict root, so the test continues as the user "nobody".
    const bool isRoot = geteuid() == 0;
    if (isRoot) {
        // The empty path is the data folder itself. Only root may give files away, so this comes
        // before the change of user.
        for (const char* path : {"", "Default", "Default/saves.db"})
            ASSERT_EQ(chown(Path(path).c_str(), 65534, 65534), 0);
        // Changes just the effective user, which allows the return to root at the end.
        ASSERT_EQ(seteuid(65534), 0);
    }
    using std::filesystem::perms;
    // In the first round the folder can be read but no file can be created in it; in the second
    // the database can't even be read.
    for (const auto& [path, allowed] :
         {std::pair("Default", perms::owner_read | perms::owner_exec), std::pair("Default/saves.db", perms::none)}) {
        std::filesystem::permissions(Path(path), allowed);
        EXPECT_TRUE(SavePackage::isInaccessible("Default")) << path;
        // The records can't be read, but false would look the same as a folder without saves.
        EXPECT_TRUE(SavePackage::Exists(file)) << path;
        SavePackage::Save(file, "a", "over it");
        // Closes the folder while access is still denied, so the pending change has to be dropped
        // rather than written later.
        Reopen();
        std::filesystem::permissions(Path(path), perms::owner_all);
        EXPECT_EQ(SavePackage::Load(file, "a"), "old") << path;
        Reopen();
    }
    if (isRoot) seteuid(0);
}
