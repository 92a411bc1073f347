// The SQLite database of a RecordStore. Each row is a record with a checksum. New and changed rows first go to a log: a
// file with the ending "-wal" next to the database. If the database is damaged, the intact records can still be read.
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
        std::int64_t key; // the column "place". Records are numbered in the order in which they were first saved
        std::string file, tag, text;
        bool isIntact; // false if the record was repaired or has no checksum yet. Then it should be written again
    };
    using Visitor = std::function<void(Row)>;

    RecordDatabase() = default;
    RecordDatabase(const RecordDatabase&) = delete;
    RecordDatabase& operator=(const RecordDatabase&) = delete;
    ~RecordDatabase();

    // Opens a database and locks it, so that a second process of the game can't change it. With `isNew`, first creates
    // the file and its table.
    bool Open(const std::string& path, bool isNew = false);
    // Passes all records to `visit`, in the order of their keys. In a damaged database, several records can have the
    // same key. Returns false if records are missing.
    bool ReadAll(const Visitor& visit);
    // Returns whether the structure of the file is intact. If it isn't, records may be missing without ReadAll()
    // noticing.
    bool CheckIntegrity();

    // Moves the records in the log of a killed game to the database. Otherwise this process would add its own records
    // to the same log, and damage in the old part would make them unreadable, too. Returns false if the log is already
    // damaged, and then doesn't change it.
    bool TakeLog(const std::string& path);
    // Moves the records in this process's own log to the database. Returns false if that fails, for example because the
    // disk is full.
    bool MoveLog();

    // Begin() and End() enclose a transaction, in which Replace() and Remove() change records. All of them return false
    // on failure. If the database is closed before End(), the changes are undone.
    bool Begin();
    bool End();
    bool Replace(std::int64_t key, const std::string& file, const std::string& tag, const std::string& record);
    bool Remove(std::int64_t key);

    std::string problem; // describes the latest failure

    // How much more may be read: the sum of the instructions that SQLite executes and of the bytes of text that it
    // returns. A manipulated file can contain links in such a way that reading it would never end.
    std::int64_t readingBudget = 0;
    static std::int64_t ReadingBudget(std::uintmax_t fileSize); // the budget for a file of this size
    // To find the records behind damage, ReadAll() tries up to this many keys in a row. With 1, it stops at the
    // damage.
    int longestGap = 100'000;

    // Return whether the latest failure happened because the database is damaged (or isn't one of the game), or because
    // another process has locked it.
    bool isMalformed() const;
    bool isLockedByOther() const;

    // Returns the content of a database file that isn't open, updated with the changes in its log. SQLite itself
    // ignores all changes behind a damaged part of the log, but this function doesn't.
    static std::string ReadPages(const std::string& path);
    // Returns the content of a new database file.
    static std::string NewPages();
    // Opens a database in memory for reading. That works even if the disk is full or read-only. `pages` is the content
    // of the file, and must outlive this object.
    bool OpenPages(std::string& pages);

private:
    bool CreateTable();
    void LimitReading(std::uintmax_t fileSize); // sets `readingBudget` and applies it to SQLite
    bool hasOnlyRecords();
    bool ReadRow(sqlite3_stmt* row, const Visitor& visit);
    bool hasSums();
    bool PrepareWriting();
    bool Fail(const std::string& reason);
    bool Check(int result);
    bool SetWaiting(bool value);
    bool Run(const char* command);
    bool Ask(const char* command, std::string& answer); // `answer` is the first column of the last row
    bool Prepare(const char* command, sqlite3_stmt*& statement);
    bool Step(sqlite3_stmt* statement);

    int failure = 0;
    bool isWaiting = true;
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_stmt* remove = nullptr;
};
