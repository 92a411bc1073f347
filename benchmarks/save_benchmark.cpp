// Compares saving with SQLite writing the same bytes.
#include "../tests/loaded_tables.h"
#include "benchmark.h"
#include "data/tables.h"
#include "engine/application.h"
#include "engine/save_package.h"
#include "units/unit_snapshot.h"

#include <sqlite3.h>

namespace {
// Declared first, because the instance and its table name each other as template arguments.
class RecruitTable;

class RecruitReference : public InstanceReference {};

class Recruit : public DisposableInstance<UnitSnapshot, RecruitReference, RecruitTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnDispose() override {}
};

class RecruitTable : public DisposableDatabase<RecruitTable, Recruit, UnitSnapshot, RecruitReference> {
    CLASS(RecruitTable, Database)
    SchemeList ReadRows() override { return SchemeList("RecruitTable", "<Root><Item/></Root>"); }
};
DEFINE_CLASS(RecruitTable)

std::shared_ptr<UnitSnapshot> MakeSnapshot(int number)
{
    auto snapshot = std::make_shared<UnitSnapshot>();
    snapshot->MID = snapshot->model = "Aldra";
    // Adding the number to a twelve-digit one keeps the last group at twelve digits, so each
    // record has an id of the same length.
    snapshot->guid = "3f0c9a1e-0000-4000-8000-" + std::to_string(100000000000 + number);
    snapshot->equip.assign(6, "None");
    return snapshot;
}
}

BENCHMARK(SavingInstances)
{
    InstallTables({&CreateAsset<RecruitTable>()});
    for (int i = 0; i < 1000; ++i) CreateInstance<Recruit>(RecruitTable::i->FindFirstReference(), MakeSnapshot(i));
    // Lets the new instances be saved, because their records are read back below.
    FrameLoop::Steps(2);

    std::vector<std::pair<std::string, std::string>> records;
    // Takes the records as the game wrote them, so that both sides store the same bytes.
    for (const Recruit* recruit : RecruitTable::i->instanceList)
        records.emplace_back(recruit->SID(), *SavePackage::Load("Default/Recruit.txt", recruit->SID()));
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_open((Application::DataFolder() + "/minimal").c_str(), &connection);
    // In WAL mode with NORMAL, SQLite doesn't sync the disk at each commit, and the exclusive lock
    // is kept between transactions.
    sqlite3_exec(connection,
                 "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
                 "CREATE TABLE records(place INTEGER PRIMARY KEY, file TEXT NOT NULL, tag TEXT NOT NULL, record BLOB "
                 "NOT NULL, sum INTEGER)",
                 nullptr, nullptr, nullptr);
    // Prepared once and unmeasured, so that the rounds only bind and run it.
    sqlite3_prepare_v2(connection, "REPLACE INTO records VALUES(?, ?, ?, ?, ?)", -1, &replace, nullptr);

    Compare(
        "saving 1,000 changed instances in a frame", 2.5,
        [] {
            // This only marks the instances. The frame that follows saves them.
            for (Recruit* recruit : RecruitTable::i->instanceList) recruit->SetDirty();
            FrameLoop::Step(0.02f);
        },
        [&] {
            // One transaction for the 1,000 rows. Without it, each row would be a commit of its
            // own.
            sqlite3_exec(connection, "BEGIN", nullptr, nullptr, nullptr);
            for (std::size_t place = 0; place < records.size(); ++place) {
                const auto& [tag, record] = records[place];
                // The place is the primary key, so later rounds replace the same rows and the
                // table doesn't grow.
                sqlite3_bind_int64(replace, 1, static_cast<sqlite3_int64>(place));
                sqlite3_bind_text(replace, 2, "Default/Recruit.txt", -1, SQLITE_STATIC);
                // SQLITE_STATIC makes SQLite use the text without copying it, so `records` must
                // stay unchanged until the statement has run.
                sqlite3_bind_text(replace, 3, tag.data(), static_cast<int>(tag.size()), SQLITE_STATIC);
                sqlite3_bind_blob(replace, 4, record.data(), static_cast<int>(record.size()), SQLITE_STATIC);
                // A constant, so this side spends no time on calculating a sum.
                sqlite3_bind_int64(replace, 5, 0x89ABCDEF);
                sqlite3_step(replace);
                // A statement must be reset before new values can be bound to it.
                sqlite3_reset(replace);
            }
            sqlite3_exec(connection, "COMMIT", nullptr, nullptr, nullptr);
        });
    // Comes before closing, because sqlite3_close() refuses while a statement is still open.
    sqlite3_finalize(replace);
    sqlite3_close(connection);
}

BENCHMARK(FirstStart)
{
    CompareWithLimit("first start: 1,500 records in 35 new files", 0.5, [] {
        // Deletes what the round before wrote, so that each round starts without these files. This
        // is measured too.
        SavePackage::DeleteFolder("Default");
        for (int i = 0; i < 1500; ++i) {
            const auto snapshot = MakeSnapshot(i);
            // The records go to the 35 files in turn, so the first 30 files get 43 and the last
            // five get 42. The single commit comes after the last of them.
            SavePackage::Save("Default/Kind" + std::to_string(i % 35) + ".txt", snapshot->SID(), ToRecord(*snapshot));
        }
        SavePackage::Commit();
    });
}
