// The SQLite database of a RecordStore. Each row is a record with a checksum. New and changed rows first go to a log: a
// file with the ending "-wal" next to the database.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

class RecordDatabase {
public:
    struct Row {
        std::int64_t key; // the column "place". Records are numbered in the order in which they were first saved
        std::string file, tag, text;
    };
    using Visitor = std::function<void(Row)>;

    RecordDatabase() = default;
    RecordDatabase(const RecordDatabase&) = delete;
    RecordDatabase& operator=(const RecordDatabase&) = delete;
    ~RecordDatabase();

    // Opens a database and locks it, so that a second process of the game can't change it.
    bool Open(const std::string& path);
    // Opens a database that has no log, such as a backup, only to read it.
    bool OpenReadOnly(const std::string& path);
    // Creates a database in memory. Content() returns the bytes that it would have as a file.
    bool Create();
    std::string Content() const;

    // Passes the records to `visit`, in the order of their keys. Returns false if anything in the database is damaged.
    // Leaves out damaged records, or all if the structure of the file is damaged.
    bool ReadAll(const Visitor& visit);
    // Moves the records in the log to the database. Returns false if that fails, for example because the disk is full.
    bool MoveLog();

    // Begin() and End() enclose a transaction, in which Replace() and Remove() change records. All of them return false
    // on failure. If the database is closed before End(), the changes are undone.
    bool Begin();
    bool End();
    bool Replace(std::int64_t key, const std::string& file, const std::string& tag, const std::string& record);
    bool Remove(std::int64_t key);

    std::string problem; // describes the latest failure
    // Return whether the latest failure happened because the database is damaged (or isn't one of the game), or because
    // another process has locked it.
    bool isDamaged() const;
    bool isLockedByOther() const;
    // Returns whether there is another file in the place of the opened one.
    bool isReplaced() const;

private:
    bool Connect(const std::string& path, int flags);
    bool Fail(const std::string& reason);
    bool Check(int result);
    bool Run(const char* command);
    bool Ask(const char* command, std::string& answer); // `answer` is the first column of the last row
    bool Prepare(const char* command, sqlite3_stmt*& statement);
    bool Step(sqlite3_stmt* statement);

    int failure = 0;
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_stmt* remove = nullptr;
};
