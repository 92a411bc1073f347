// Checks that saved records survive restarts, disk errors and damaged files.
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/record_store.h"
#include "engine/save_package.h"
#include "files.h"
#include "power_cut.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
const std::string file = "Default/Unit.txt", database = "Default/saves.db";
using Texts = std::vector<std::string>;

std::string Path(const std::string& name)
{
    return Application::DataFolder() + "/" + name;
}

// Closes the folder, so that the next access reads it from the disk, as after a restart.
void Reopen()
{
    ASSERT_TRUE(SavePackage::CloseFolder("Default"));
}
}

TEST(SavePackage, RecordsKeepTheirOrderAfterARestart)
{
    EXPECT_FALSE(SavePackage::Exists(file));
    const std::string odd("?tag=a/../'; DROP TABLE records; --\0\xff", 37);
    for (const std::string& tag : {std::string("ID"), std::string("b"), odd, std::string("c"), std::string("d")})
        SavePackage::Save(file, tag, "first " + tag);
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
    SavePackage::StopWriting();
    SavePackage::Save(file, "e", "late");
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
    EXPECT_TRUE(SavePackage::DeleteFolder("preferences"));
    EXPECT_EQ(ReadFile(Path("preferences")), "volume");
    for (const char* name : {"", ".", "..", "a/b", "../player", "a\\b"}) {
        EXPECT_FALSE(SavePackage::DeleteFolder(name)) << name;
        EXPECT_FALSE(SavePackage::MoveFolder("player", name)) << name;
        SavePackage::Save(std::string(name) + "/Unit.txt", "a", "1");
        EXPECT_FALSE(SavePackage::Exists(std::string(name) + "/Unit.txt")) << name;
    }
    EXPECT_EQ(SavePackage::Load("player/Unit.txt", "a"), "1");
    EXPECT_TRUE(SavePackage::DeleteFolder("player"));
    EXPECT_FALSE(SavePackage::Exists("player/Unit.txt"));
    std::filesystem::remove_all(Path("Default"));
    std::filesystem::remove(Path("preferences"));
    EXPECT_TRUE(std::filesystem::is_empty(Application::DataFolder()));
}

TEST(SavePackage, KeepsTheBytesOfUnreadableFilesAndRecords)
{
    std::string noise;
    for (int i = 0; i < 20000; ++i) noise += static_cast<char>(i * 7919 >> 5);
    WriteFile(Path(database), noise);
    WriteFile(Path(database + ".unreadable-1"), "older");
    EXPECT_FALSE(SavePackage::Exists(file));
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Damaged saves are kept as"));
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-1")), "older");
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-2")), noise);

    SavePackage::Save(file, "a", "of no use");
    SavePackage::Save(file, "b", "1");
    SavePackage::ForgetDamage(file);
    Reopen();
    for (const bool isFirstTime : {true, false}) {
        RecordStore store(database);
        store.SetAside("Unit.txt", "a");
        EXPECT_EQ(store.Tags("Unit.txt"), Texts{"b"});
        EXPECT_EQ(store.wasDamaged(), isFirstTime) << "the same damage counts only once";
        store.ForgetDamage();
        store.Write();
    }
    SavePackage::SetAside(file, "a");
    SavePackage::Save(file, "a", "2");
    Reopen();
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"b", "a"}));
    EXPECT_EQ(SavePackage::Load(file, "a"), "2");
    Reopen();
    EXPECT_NE(ReadFile(Path(database)).find("of no use"), std::string::npos);
}

TEST(SavePackage, LostPagesLoseOnlyTheirOwnRecords)
{
    for (int i = 0; i < 1000; ++i) SavePackage::Save(file, std::to_string(i), std::string(100, 'r'));
    Reopen();
    std::string bytes = ReadFile(Path(database));
    constexpr std::size_t page = 4096;
    ASSERT_GT(bytes.size(), 20 * page);
    for (const int lost : {5, 18}) std::fill_n(bytes.begin() + lost * page, page, '\0');
    WriteFile(Path(database), bytes);
    const Texts tags = SavePackage::Tags(file);
    EXPECT_GT(tags.size(), 900u);
    EXPECT_LT(tags.size(), 1000u);
    EXPECT_EQ(tags.front(), "0");
    EXPECT_EQ(tags.back(), "999");
    EXPECT_TRUE(SavePackage::wasDamaged(file));
    Reopen();
    EXPECT_EQ(SavePackage::Tags(file), tags);
}

TEST(SavePackage, ReadsAllRecordsWhenTheHeaderOrRootPageIsDamaged)
{
    for (int i = 0; i < 1000; ++i) SavePackage::Save(file, std::to_string(i), std::string(100, 'r'));
    Reopen();
    const std::string whole = ReadFile(Path(database));
    constexpr std::size_t writeVersion = 18, readVersion = 19; // offsets in SQLite's header
    for (const auto& [from, length] :
         {std::pair(std::size_t{0}, std::size_t{4096}), {4096, 4096}, {0, 8192}, {writeVersion, 1}, {readVersion, 1}}) {
        std::string bytes = whole;
        std::fill_n(bytes.begin() + from, length, '\x77');
        WriteFile(Path(database), bytes);
        EXPECT_EQ(SavePackage::Tags(file).size(), 1000u) << from;
        SavePackage::Save(file, "new", "1");
        EXPECT_TRUE(SavePackage::Commit()) << from;
        Reopen();
        EXPECT_EQ(SavePackage::Load(file, "new"), "1") << from;
        Reopen();
    }
}

TEST(SavePackage, ReadsTheIntactPagesBehindManyDamagedOnes)
{
    for (int i = 0; i < 1000; ++i) SavePackage::Save(file, std::to_string(i), std::string(100, 'r'));
    Reopen();
    std::string bytes = ReadFile(Path(database));
    // The length of a page, and the offset at which each page stores its number of records.
    constexpr std::size_t page = 4096, numberOfRecords = 3;
    bytes[page] = 0; // damages the root page, which leads to the others
    for (int damaged = 2; damaged < 20; ++damaged) bytes[damaged * page + numberOfRecords] = '\x7f';
    WriteFile(Path(database), bytes);
    const Texts tags = SavePackage::Tags(file);
    EXPECT_GT(tags.size(), 300u);
    EXPECT_EQ(tags.back(), "999");
}

TEST(SavePackage, SwappedPagesLoseNoRecords)
{
    for (int i = 0; i < 1000; ++i) SavePackage::Save(file, std::to_string(i), std::string(100, 'r'));
    Reopen();
    constexpr std::ptrdiff_t page = 4096;
    std::string bytes = ReadFile(Path(database));
    std::swap_ranges(bytes.begin() + page, bytes.begin() + 2 * page, bytes.begin() + 10 * page);
    WriteFile(Path(database), bytes);
    EXPECT_EQ(SavePackage::Tags(file).size(), 1000u);
}

TEST(SavePackage, ARecordWithAHugeLengthDoesntLoseOthers)
{
    for (const char* tag : {"a", "b", "c"}) SavePackage::Save(file, tag, std::string(200, *tag));
    Reopen();
    std::string bytes = ReadFile(Path(database));
    const std::size_t place = bytes.find("Unit.txtbbb");
    ASSERT_NE(place, bytes.npos);
    // Overwrites the record's header, which holds its length, its row number and the lengths of its columns.
    bytes.replace(place - 10, 15, std::string("\xff\xff\xff\xff\x7f\2\x9\0\x8b\xff\xff\xff\x7f\0\0", 15));
    WriteFile(Path(database), bytes);
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "c"}));
    EXPECT_TRUE(SavePackage::wasDamaged(file));
}

TEST(SavePackage, TwoRecordsWithTheSameRowNumberAreBothRead)
{
    for (const char* tag : {"a", "b", "c"}) SavePackage::Save(file, tag, tag);
    Reopen();
    std::string bytes = ReadFile(Path(database));
    const std::size_t number = bytes.find("Unit.txtbb") - 7; // the place of the row number
    ASSERT_EQ(bytes[number], 2);
    bytes[number] = 3;
    WriteFile(Path(database), bytes);
    for (const char* tag : {"a", "b", "c"}) EXPECT_EQ(SavePackage::Load(file, tag), tag);
}

TEST(SavePackage, RepairsOneWrongByteAndDropsRecordsWithMore)
{
    const std::string text = "Bram, level 9";
    SavePackage::Save(file, "a", text);
    SavePackage::Save(file, "b", "whole");
    Reopen();
    const std::string bytes = ReadFile(Path(database));
    const std::size_t place = bytes.find("Unit.txta" + text);
    ASSERT_NE(place, bytes.npos);
    // Damages each byte in turn, also in the names of the file and the record.
    for (std::size_t at = 0; at < 9 + text.size(); ++at) {
        std::string damaged = bytes;
        damaged[place + at] ^= static_cast<char>(1 + at * 37 % 255);
        WriteFile(Path(database), damaged);
        EXPECT_EQ(SavePackage::Load(file, "a"), text) << at;
        EXPECT_FALSE(SavePackage::wasDamaged(file)) << at;
        Reopen();
        EXPECT_EQ(ReadFile(Path(database)).find("Unit.txta" + text), place) << at;
    }
    std::string damaged = bytes;
    damaged[place + 10] = damaged[place + 15] = '?';
    WriteFile(Path(database), damaged);
    EXPECT_EQ(SavePackage::Tags(file), Texts{"b"});
    EXPECT_TRUE(SavePackage::wasDamaged(file));
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-1")), damaged);
}

TEST(SavePackage, RecordsRecoveredFromADamagedFileSurviveKillsAndAFullDisk)
{
    SavePackage::Save(file, "a", "Bram, level 9");
    SavePackage::Save(file, "b", "whole");
    Reopen();
    std::string damaged = ReadFile(Path(database));
    const std::size_t place = damaged.find("Bram");
    damaged[place] = damaged[place + 5] = '?';
    WriteFile(Path(database), damaged);
    {
        LimitFiles limit(1);
        EXPECT_TRUE(SavePackage::isInaccessible("Default"));
    }
    Reopen();
    EXPECT_EQ(ReadFile(Path(database)), damaged) << "a damaged file stays as it is until there is room to repair it";
    EXPECT_FALSE(std::filesystem::exists(Path(database + ".new"))) << "an unfinished copy would take up space";

    const pid_t game = fork();
    if (game == 0) _exit(SavePackage::Exists(file, "b") ? 0 : 1); // ends before it saves anything
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(SavePackage::Tags(file), Texts{"b"});
    EXPECT_TRUE(SavePackage::wasDamaged(file)) << "the player hasn't been told yet";
    SavePackage::ForgetDamage(file);
    Reopen();
    EXPECT_FALSE(SavePackage::wasDamaged(file));

    // A game that was killed during a repair can leave the repaired database as ".new" beside the old log.
    Reopen();
    std::filesystem::rename(Path(database), Path(database + ".new"));
    WriteFile(Path(database + "-wal"), "of the damaged one");
    EXPECT_EQ(SavePackage::Tags(file), Texts{"b"});
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-1-wal")), "of the damaged one");
}

TEST(SavePackage, ReadsTheLogOfAKilledGameAndReportsDamageInIt)
{
    const auto playAndDie = [] {
        const pid_t game = fork();
        if (game == 0) {
            for (int i = 0; i < 20; ++i) {
                SavePackage::Save(file, std::to_string(i), std::string(100, 'r'));
                SavePackage::Commit();
            }
            _exit(0);
        }
        waitpid(game, nullptr, 0);
    };
    const std::string log = Path(database + "-wal");
    playAndDie();
    ASSERT_GT(std::filesystem::file_size(log), 4096u);
    EXPECT_EQ(SavePackage::Tags(file).size(), 20u);
    EXPECT_FALSE(SavePackage::wasDamaged(file));
    EXPECT_EQ(std::filesystem::file_size(log), 0u) << "the log must be empty, or damage to it could lose later changes";
    Reopen();

    playAndDie();
    std::string bytes = ReadFile(log);
    bytes[bytes.size() / 2] ^= 1;
    WriteFile(log, bytes);
    EXPECT_EQ(SavePackage::Tags(file).size(), 20u);
    EXPECT_TRUE(SavePackage::wasDamaged(file));
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-1-wal")), bytes);
}

TEST(SavePackage, ADeletedDatabaseStaysDeletedEvenIfItsLogRemains)
{
    const pid_t game = fork();
    if (game == 0) {
        for (int i = 0; i < 20; ++i) SavePackage::Save(file, std::to_string(i), std::string(1000, 'r'));
        _exit(SavePackage::Commit() ? 0 : 1);
    }
    waitpid(game, nullptr, 0);
    std::filesystem::remove(Path(database));
    ASSERT_TRUE(std::filesystem::exists(Path(database + "-wal")));
    SavePackage::Save(file, "new", "1");
    Reopen();
    EXPECT_EQ(SavePackage::Tags(file), Texts{"new"});
    EXPECT_FALSE(SavePackage::wasDamaged(file));
}

TEST(SavePackage, ADamagedLogLosesNothingAndALostLogOnlyWhatWasNotSynced)
{
    const auto save = [](const char* tag) {
        SavePackage::Save(file, tag, std::string(100, 'r'));
        SavePackage::Commit();
    };
    const pid_t game = fork();
    if (game == 0) {
        save("synced");
        SavePackage::Sync();
        for (const char* tag : {"a", "b", "c"}) save(tag);
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    const std::string log = Path(database + "-wal");
    const std::string whole = ReadFile(Path(database)), wholeLog = ReadFile(log);
    for (std::size_t place = 32; place < wholeLog.size() / 2; place += 97) {
        std::string bytes = wholeLog;
        bytes[place] ^= 1;
        WriteFile(Path(database), whole);
        WriteFile(log, bytes);
        EXPECT_EQ(SavePackage::Tags(file), (Texts{"synced", "a", "b", "c"})) << place;
        EXPECT_TRUE(SavePackage::wasDamaged(file));
        Reopen();
    }
    WriteFile(Path(database), whole);
    WriteFile(log, "");
    EXPECT_EQ(SavePackage::Tags(file), Texts{"synced"});
}

TEST(SavePackage, KeepsChangesInMemoryUntilTheDiskHasRoom)
{
    SavePackage::Save(file, "a", "old");
    Reopen();
    ASSERT_EQ(SavePackage::Load(file, "a"), "old");

    {
        LimitFiles limit(20000);
        SavePackage::Save(file, "a", std::string(100000, 'n'));
        SavePackage::Save(file, "b", "new");
        EXPECT_FALSE(SavePackage::Commit());
        // The saves of another folder fit on the disk, and are still written in every frame.
        SavePackage::Save("player/Item.txt", "c", "of the other folder");
        FrameLoop::Step(0.02f);
        EXPECT_NE(ReadFile(Path("player/saves.db-wal")).find("of the other folder"), std::string::npos);
    }
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Saves not written, will try again: Default/saves.db"));
    EXPECT_EQ(SavePackage::Load(file, "b"), "new");

    // If the file has been damaged meanwhile, it is written again from memory.
    WriteFile(Path(database), std::string(5000, '?'));
    EXPECT_TRUE(SavePackage::Commit());
    EXPECT_EQ(ReadFile(Path(database + ".unreadable-1")), std::string(5000, '?'));
    Reopen();
    EXPECT_EQ(SavePackage::Load(file, "a"), std::string(100000, 'n'));
    EXPECT_EQ(SavePackage::Load(file, "b"), "new");
}

TEST(SavePackage, RetriesAFailedWriteAfterASecond)
{
    Stopwatch::testMilliseconds = 0;
    WriteFile(Path("Default"), "takes the folder's name");
    SavePackage::Save(file, "a", "1");
    FrameLoop::Step(0.02f);
    std::filesystem::remove(Path("Default"));
    for (const int milliseconds : {999, 1000}) {
        Stopwatch::testMilliseconds = milliseconds;
        FrameLoop::Step(0.02f);
        EXPECT_EQ(std::filesystem::exists(Path(database)), milliseconds == 1000);
    }
}

TEST(SavePackage, AClosedFolderSurvivesAPowerCut)
{
    SavePackage::Save(file, "a", "1");
    ASSERT_TRUE(SavePackage::Commit());
    SavePackage::Save(file, "a", "2");
    Reopen();
    EXPECT_FALSE(isAtRisk(Path(database)));
}

TEST(SavePackage, AnEmptyDatabaseCountsAsDamagedAndIsNeverWritten)
{
    {
        LimitFiles limit(1);
        SavePackage::Save(file, "a", "1");
        EXPECT_FALSE(SavePackage::Commit());
        EXPECT_FALSE(std::filesystem::exists(Path(database)));
    }
    Reopen();
    const pid_t game = fork();
    if (game == 0) {
        for (const char* tag : {"a", "b", "c"}) {
            SavePackage::Save(file, tag, "1");
            SavePackage::Commit();
        }
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    std::filesystem::resize_file(Path(database), 0);
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "b", "c"})) << "the log still has the records";
    EXPECT_TRUE(SavePackage::wasDamaged(file));
    Reopen();
    WriteFile(Path(database), "");
    EXPECT_EQ(SavePackage::Tags(file), Texts());
    EXPECT_TRUE(SavePackage::wasDamaged(file));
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
        Reopen();
        sqlite3* connection = nullptr;
        ASSERT_EQ(sqlite3_open(Path(database).c_str(), &connection), SQLITE_OK);
        ASSERT_EQ(sqlite3_exec(connection, change, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(connection);
        sqlite3_close(connection);
        EXPECT_EQ(SavePackage::Load(file, "a"), "1") << change;
        EXPECT_TRUE(SavePackage::wasDamaged(file)) << change;
        SavePackage::DeleteFolder("Default");
    }
}

// Every page refers 580 times to the same next page, on six levels. Following all references would take forever.
TEST(SavePackage, RecoversRecordsFromADatabaseThatTakesForeverToRead)
{
    constexpr std::size_t page = 4096, levels = 6, references = 580;
    const auto put = [](std::string& bytes, std::size_t place, std::size_t number, int length) {
        for (int i = length - 1; i >= 0; --i, number >>= 8) bytes[place + i] = static_cast<char>(number);
    };
    // Returns a page that refers to page `child` many times. On the first page of a file, it begins after the header.
    const auto branch = [&](std::size_t child, std::size_t start) {
        std::string bytes(page, '\0');
        const std::size_t count = references - start;
        bytes[start] = 5;
        put(bytes, start + 3, count, 2);
        put(bytes, start + 5, page - 5 * count, 2);
        put(bytes, start + 8, child, 4);
        for (std::size_t i = 0; i < count; ++i) {
            const std::size_t cell = page - 5 * (i + 1);
            put(bytes, start + 12 + 2 * i, cell, 2);
            put(bytes, cell, child, 4);
            bytes[cell + 4] = 127;
        }
        return bytes;
    };
    SavePackage::Save(file, "a", "1");
    Reopen();
    const std::string whole = ReadFile(Path(database));
    ASSERT_EQ(whole.size(), 2 * page);
    for (const bool isTableList : {false, true}) {
        std::string bytes = whole;
        constexpr std::size_t header = 100;
        if (isTableList)
            bytes.replace(header, page - header, branch(3, header), header);
        else
            bytes.resize(page);
        const std::size_t first = bytes.size() / page + 1;
        for (std::size_t i = 0; i < levels; ++i) bytes += branch(first + i + 1, 0);
        std::string last = whole.substr(isTableList ? 0 : page, page);
        if (isTableList) last.replace(0, 30, last, header, 30); // moves the header of the page; its cells stay in place
        bytes += last;
        put(bytes, 28, bytes.size() / page, 4);
        WriteFile(Path(database), bytes);
        EXPECT_EQ(SavePackage::Load(file, "a"), "1");
        EXPECT_TRUE(SavePackage::wasDamaged(file));
        Reopen();
    }
}

TEST(SavePackage, ReadsAReadOnlyFolderAndWritesOnceThatIsAllowed)
{
    SavePackage::Save(file, "a", "old");
    Reopen();
    // File permissions don't restrict root, so the test continues as the user "nobody".
    const bool isRoot = geteuid() == 0;
    if (isRoot) {
        for (const char* path : {"", "Default", "Default/saves.db"})
            ASSERT_EQ(chown(Path(path).c_str(), 65534, 65534), 0);
        ASSERT_EQ(seteuid(65534), 0);
    }
    using std::filesystem::perms;
    std::filesystem::permissions(Path("Default"), perms::owner_read | perms::owner_exec);

    EXPECT_EQ(SavePackage::Load(file, "a"), "old");
    SavePackage::Save(file, "b", "new");
    EXPECT_FALSE(SavePackage::Commit());
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Saves not written, will try again"));
    std::filesystem::permissions(Path("Default"), perms::owner_all);
    EXPECT_TRUE(SavePackage::Commit());
    Reopen();
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "b"}));

    // A file that the game isn't allowed to read must not be overwritten.
    Reopen();
    std::filesystem::permissions(Path(database), perms::none);
    EXPECT_TRUE(SavePackage::Exists(file));
    SavePackage::Save(file, "a", "over it");
    Reopen();
    std::filesystem::permissions(Path(database), perms::owner_all);
    EXPECT_EQ(SavePackage::Load(file, "a"), "old");

    // A repaired database, still named ".new", can't replace the damaged one while its folder is read-only.
    Reopen();
    std::filesystem::rename(Path(database), Path(database + ".new"));
    std::filesystem::permissions(Path("Default"), perms::owner_read | perms::owner_exec);
    EXPECT_TRUE(SavePackage::isInaccessible("Default")) << "starting a new game would hide the repaired saves";
    std::filesystem::permissions(Path("Default"), perms::owner_all);
    Reopen();
    EXPECT_EQ(SavePackage::Load(file, "a"), "old");
    if (isRoot) seteuid(0);
}
