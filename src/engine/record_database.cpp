/*
 * Keeps records as rows of an SQLite table and checks each row by its checksum when it is read
 * back. A connection comes first, from Open(), OpenReadOnly() or Create(); then ReadAll() can hand
 * the rows to a visitor, or Begin(), changes and End() can write them. Begin() also prepares the
 * statements that Replace() and Remove() use, so neither works without it. Failures pass through
 * Check() or Fail(), which keep a text and a result code, and isDamaged() and isLockedByOther()
 * judge the latest code.
 */
#include "engine/record_database.h"

#include <sqlite3.h>
#include <zlib.h>

#include <unistd.h>

// Never change this text: a database with another one counts as damaged.
static constexpr const char* tableCommand =
    "CREATE TABLE records(place INTEGER PRIMARY KEY, file TEXT NOT NULL, tag TEXT NOT NULL, record BLOB NOT NULL, "
    "sum INTEGER)";

static std::uint32_t SumOf(std::initializer_list<std::string_view> texts)
{
    uLong sum = 0;
    // The sum runs on from text to text, so their order counts. An empty text leaves it unchanged,
    // because data() of a std::string isn't null; for a null pointer, zlib would start again at 0.
    for (const auto text : texts) sum = crc32_z(sum, reinterpret_cast<const Bytef*>(text.data()), text.size());
    return static_cast<std::uint32_t>(sum);
}

// --- opening and reading

RecordDatabase::~RecordDatabase()
{
    // SQLite refuses to close a connection that still has statements, and the file would stay
    // locked. Finalizing a null statement does nothing.
    sqlite3_finalize(replace);
    sqlite3_finalize(remove);
    sqlite3_close(connection);
}

bool RecordDatabase::Open(const std::string& path)
{
    // NORMAL: transactions hardly ever wait for the disk. MoveLog() does.
    if (!Connect(path, SQLITE_OPEN_READWRITE) || !Run("PRAGMA synchronous = NORMAL; PRAGMA journal_mode = WAL"))
        return false;
    // If a damaged header asks for a later version of SQLite, this version can read the file but not write it.
    return sqlite3_db_readonly(connection, "main") != 1 || access(path.c_str(), W_OK) != 0 ||
           Fail("its header is damaged");
}

bool RecordDatabase::OpenReadOnly(const std::string& path)
{
    return Connect(path, SQLITE_OPEN_READONLY);
}

// Opens a file and reads its list of tables. Somebody could put a file with an endless list into the player's cloud
// folder, so SQLite stops after a thousand steps. The game's own list is very short.
bool RecordDatabase::Connect(const std::string& path, int flags)
{
    // Without SQLITE_OPEN_CREATE, a missing file is an error, but not one that isDamaged()
    // accepts.
    if (!Check(sqlite3_open_v2(path.c_str(), &connection, flags | SQLITE_OPEN_NOMUTEX, nullptr))) return false;
    const auto stop = [](void*) { return 1; };
    sqlite3_progress_handler(connection, 1000, stop, nullptr);
    const bool isRead = Run("PRAGMA locking_mode = EXCLUSIVE; SELECT 1 FROM sqlite_master");
    // Later commands, such as the check in ReadAll(), may need far more than a thousand steps.
    sqlite3_progress_handler(connection, 0, nullptr, nullptr);
    return isRead;
}

bool RecordDatabase::Create()
{
    return Check(sqlite3_open(":memory:", &connection)) && Run(tableCommand);
}

std::string RecordDatabase::Content() const
{
    sqlite3_int64 size = 0;
    unsigned char* bytes = sqlite3_serialize(connection, "main", &size, 0);
    const std::string content(reinterpret_cast<const char*>(bytes), bytes ? static_cast<std::size_t>(size) : 0);
    sqlite3_free(bytes);
    return content;
}

bool RecordDatabase::ReadAll(const Visitor& visit)
{
    // A manipulated file could also have views, triggers or computed columns that never end.
    std::string answer;
    // Joins the commands of all tables, indexes, views and triggers, so a single extra one makes
    // the answer differ. An empty database answers NULL, which Ask() turns into "".
    if (!Ask("SELECT group_concat(sql) FROM sqlite_master", answer)) return false;
    if (answer != tableCommand) return Fail("it isn't a table of records");
    if (!Ask("PRAGMA quick_check(1)", answer)) return false;
    if (answer != "ok") return Fail("its structure is damaged");
    sqlite3_stmt* select = nullptr;
    if (!Prepare("SELECT place, file, tag, record, sum FROM records ORDER BY place", select)) return false;
    const auto text = [select](int column) {
        // SQLite returns null for an empty blob, and its pointer lasts only until the next step,
        // hence the copy.
        const void* bytes = sqlite3_column_blob(select, column);
        return std::string(static_cast<const char*>(bytes ? bytes : ""),
                           static_cast<std::size_t>(sqlite3_column_bytes(select, column)));
    };
    bool isWhole = true;
    while (sqlite3_step(select) == SQLITE_ROW) {
        Row row{sqlite3_column_int64(select, 0), text(1), text(2), text(3)};
        if (sqlite3_column_int64(select, 4) == SumOf({row.file, row.tag, row.text}))
            visit(std::move(row));
        else
            isWhole = false;
    }
    // A step that failed also ends the loop. sqlite3_finalize() returns that error again, so it is
    // noticed here.
    return Check(sqlite3_finalize(select)) && (isWhole || Fail("records are missing"));
}

bool RecordDatabase::MoveLog()
{
    return Check(sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr));
}

// --- writing

bool RecordDatabase::Begin()
{
    // IMMEDIATE takes the write lock now, so a conflict shows up before the first change.
    return (replace || (Prepare("REPLACE INTO records VALUES(?, ?, ?, ?, ?)", replace) &&
                        Prepare("DELETE FROM records WHERE place = ?", remove))) &&
           Run("BEGIN IMMEDIATE");
}

bool RecordDatabase::End()
{
    return Run("COMMIT");
}

bool RecordDatabase::Replace(std::int64_t key, const std::string& file, const std::string& tag,
                             const std::string& record)
{
    sqlite3_bind_int64(replace, 1, key);
    // SQLITE_STATIC means that SQLite doesn't copy the bytes. They only have to last until Step()
    // returns, since the next call binds all five values again.
    sqlite3_bind_text64(replace, 2, file.data(), file.size(), SQLITE_STATIC, SQLITE_UTF8);
    sqlite3_bind_text64(replace, 3, tag.data(), tag.size(), SQLITE_STATIC, SQLITE_UTF8);
    sqlite3_bind_blob64(replace, 4, record.data(), record.size(), SQLITE_STATIC);
    sqlite3_bind_int64(replace, 5, SumOf({file, tag, record}));
    return Step(replace);
}

bool RecordDatabase::Remove(std::int64_t key)
{
    sqlite3_bind_int64(remove, 1, key);
    // A key without a row is no failure. This happens when a record is saved and deleted before
    // the next transaction.
    return Step(remove);
}

// --- calls of SQLite and their errors

bool RecordDatabase::isDamaged() const
{
    return failure == SQLITE_NOTADB || failure == SQLITE_CORRUPT || failure == SQLITE_TOOBIG ||
           failure == SQLITE_ERROR ||   // the table is missing
           failure == SQLITE_INTERRUPT; // Connect() has stopped reading
}

bool RecordDatabase::isLockedByOther() const
{
    return failure == SQLITE_BUSY;
}

bool RecordDatabase::isReplaced() const
{
    int hasMoved = 0;
    sqlite3_file_control(connection, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    // A file that was only moved or deleted doesn't count: something must exist at the old path
    // again.
    return hasMoved != 0 && access(sqlite3_db_filename(connection, "main"), F_OK) == 0;
}

bool RecordDatabase::Fail(const std::string& reason)
{
    problem = reason;
    failure = SQLITE_CORRUPT;
    return false;
}

bool RecordDatabase::Check(int result)
{
    if (result == SQLITE_OK || result == SQLITE_DONE || result == SQLITE_ROW) return true;
    problem = connection ? sqlite3_errmsg(connection) : sqlite3_errstr(result);
    // The low byte is the general code: SQLITE_BUSY_RECOVERY is 261, and 261 & 0xff is 5,
    // SQLITE_BUSY.
    failure = result & 0xff;
    return false;
}

bool RecordDatabase::Run(const char* command)
{
    return Check(sqlite3_exec(connection, command, nullptr, nullptr, nullptr));
}

bool RecordDatabase::Ask(const char* command, std::string& answer)
{
    // Called once for each row. Without a row, `answer` keeps its old value.
    const auto take = [](void* answer, int, char** columns, char**) {
        *static_cast<std::string*>(answer) = columns[0] ? columns[0] : "";
        return 0;
    };
    return Check(sqlite3_exec(connection, command, take, &answer, nullptr));
}

bool RecordDatabase::Prepare(const char* command, sqlite3_stmt*& statement)
{
    return Check(sqlite3_prepare_v2(connection, command, -1, &statement, nullptr));
}

bool RecordDatabase::Step(sqlite3_stmt* statement)
{
    const bool done = Check(sqlite3_step(statement));
    // Until it is reset, a statement accepts no new values. Check() has already fetched the error
    // message.
    sqlite3_reset(statement);
    return done;
}
