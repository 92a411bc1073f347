// The database of a RecordStore, in SQLite: a row for each record, with a check sum. What is written goes to a log
// beside it first. It is read as far as it can be, however damaged it is, and says what it met.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

class RecordDatabase {
public:
    static constexpr int pageSize = 4096; // in bytes

    struct Row {
        std::int64_t place;
        std::string file, tag, text;
        bool isRight; // its check sum says so; one that was mended, or has none yet, is to be written again
    };
    using Visitor = std::function<void(Row)>;

    RecordDatabase() = default;
    RecordDatabase(const RecordDatabase&) = delete;
    RecordDatabase& operator=(const RecordDatabase&) = delete;
    ~RecordDatabase();

    // One process at a time: a second start of the game must not write over the first one's records. One that `isNew`
    // begins here, and is never empty.
    bool Open(const std::string& path, bool isNew = false);
    // False when something is missing. Rows come in the order of their places, of one place perhaps more than one.
    bool ReadAll(const Visitor& visit);
    // Whether the file's structure is sound: rows may be missing that nobody misses.
    bool CheckIntegrity();

    // Moves into the database what a killed game has left in the log beside it: a damaged log would also lose all
    // that is written to it from now on. False when it is damaged already; then it stays as it is.
    bool TakeLog(const std::string& path);
    // The same for what this one has written. False when there is no room for it.
    bool MoveLog();

    // Between these two lies a transaction. What fails says so, and closing takes back what was half written.
    bool Begin();
    bool End();
    bool Replace(std::int64_t place, const std::string& file, const std::string& tag, const std::string& record);
    bool Remove(std::int64_t place);

    std::string problem; // the last one
    // Also when its table is another than ours.
    bool isMalformed() const;
    bool isLockedByOther() const;

    // The pages of a database that isn't open, with all that its log has for them, also behind a damaged part.
    static std::string ReadPages(const std::string& path);
    // Those of a new one.
    static std::string NewPages();
    // Reads pages where they lie in memory, which needs neither room nor leave to write. They must outlive this.
    bool OpenPages(std::string& pages);

private:
    bool CreateTable();
    bool hasOnlyRecords();
    bool Take(sqlite3_stmt* row, const Visitor& visit);
    bool hasSums();
    bool PrepareWriting();
    bool Fail(const std::string& reason);
    bool Check(int result);
    bool SetWaiting(bool value);
    bool Run(const char* command);
    bool Ask(const char* command, std::string& answer); // the first column of its last row
    bool Prepare(const char* command, sqlite3_stmt*& statement);
    bool Step(sqlite3_stmt* statement);

    int failure = 0;
    bool isWaiting = true;
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_stmt* remove = nullptr;
};
