#include "engine/record_database.h"

#include "engine/disk.h"
#include "engine/log.h"

#include <sqlite3.h>
#include <zlib.h>

#include <algorithm>
#include <bit>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <unistd.h>
#include <vector>

// --- checksums

static std::uint32_t SumOf(std::initializer_list<std::string_view> texts)
{
    uLong sum = 0;
    for (const auto text : texts) sum = crc32_z(sum, reinterpret_cast<const Bytef*>(text.data()), text.size());
    return static_cast<std::uint32_t>(sum);
}

// Repairs a text with one wrong byte. Returns false if there are more. The difference between the text's checksum and
// the right one depends on which bits are wrong, and on how many bytes come after them. The loop goes back from the end
// of the text and undoes the effect of one byte after the other. At the wrong byte, only its wrong bits are left.
static bool Repair(std::string& text, std::uint32_t sum)
{
    constexpr std::uint32_t polynomial = 0xEDB88320, highest = 0x80000000;
    std::uint32_t difference = SumOf({text}) ^ sum;
    for (int shift = 0; shift < 32; shift += 8)
        if (std::rotr(difference, shift) <= 0xFF) return true; // the text is right, but `sum` has a wrong byte
    for (std::size_t place = text.size(); place-- > 0;) {
        for (int bit = 0; bit < 8; ++bit)
            difference = difference & highest ? (difference ^ polynomial) << 1 | 1 : difference << 1;
        if (difference > 0xFF) continue;
        text[place] = static_cast<char>(text[place] ^ difference);
        Log::Warning("A wrong byte in a saved record was repaired");
        return true;
    }
    return false;
}

// --- the log. It consists of a header and of frames, each with a new version of one page. Valid frames repeat 8 bytes
// of the header. Other frames are left over from earlier, when the log was longer. The last frame of a transaction also
// has the new size of the database; in all others this number is 0.

static constexpr std::size_t logHeader = 32, frameHeader = 24, frameSize = frameHeader + RecordDatabase::pageSize;

static std::string ReadFile(const std::string& path)
{
    std::stringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return bytes.str();
}

std::string RecordDatabase::ReadPages(const std::string& path)
{
    std::string pages = ReadFile(path);
    const std::string log = ReadFile(path + "-wal");
    const auto number = [&log](std::size_t place) {
        std::size_t value = 0;
        for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(log[place + i]);
        return value;
    };
    std::vector<std::size_t> frames;
    std::size_t ended = 0; // number of frames in complete transactions
    for (std::size_t frame = logHeader; frame + frameSize <= log.size(); frame += frameSize) {
        if (log.compare(frame + 8, 8, log, 16, 8) != 0) continue;
        frames.push_back(frame);
        if (number(frame + 4) != 0) ended = frames.size();
    }
    frames.resize(ended);
    const std::size_t most = pages.size() / pageSize + frames.size();
    for (const std::size_t frame : frames) {
        const std::size_t page = number(frame);
        if (page == 0 || page > most) continue;
        pages.resize(std::max(pages.size(), page * pageSize));
        pages.replace((page - 1) * pageSize, pageSize, log, frame + frameHeader, pageSize);
    }
    return pages;
}

// Returns whether the log of a killed game is damaged. SQLite reads a log up to the first frame that isn't valid, and
// `known` is the number of frames before that. If several transactions follow, that frame must be damaged. If only one
// follows, the game may have been killed while writing it.
static bool isLogDamaged(const std::string& path, int known)
{
    std::ifstream log(path, std::ios::binary);
    const auto read = [&log](std::size_t place) {
        std::string bytes(8, '\0');
        log.seekg(static_cast<std::streamoff>(place)).read(bytes.data(), 8);
        return bytes;
    };
    const std::string headerMark = read(16);
    bool hasEnd = false;
    for (std::size_t frame = logHeader + static_cast<std::size_t>(known) * frameSize; log; frame += frameSize) {
        if (read(frame + 8) != headerMark) continue;
        if (hasEnd) return true;
        hasEnd = read(frame).substr(4) != std::string(4, '\0');
    }
    return false;
}

bool RecordDatabase::TakeLog(const std::string& path)
{
    int frames = 0;
    sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_PASSIVE, &frames, nullptr);
    if (frames >= 0 && isLogDamaged(path + "-wal", frames)) {
        sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        return Fail("its log is damaged");
    }
    if (frames > 0) MoveLog();
    return true;
}

bool RecordDatabase::MoveLog()
{
    return Check(sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr));
}

// --- opening and reading

static std::string Table(const char* sums = ", sum INTEGER") // the first versions of the game had no checksums
{
    return std::string(
               "records(place INTEGER PRIMARY KEY, file TEXT NOT NULL, tag TEXT NOT NULL, record BLOB NOT NULL") +
           sums + ")";
}

RecordDatabase::~RecordDatabase()
{
    sqlite3_finalize(replace);
    sqlite3_finalize(remove);
    sqlite3_close(connection);
}

static std::uintmax_t SizeOf(const std::string& path)
{
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    return error ? 0 : size;
}

bool RecordDatabase::Open(const std::string& path, bool isNew)
{
    // Only a power cut can leave an empty file. Its log may still have the records, but SQLite would consider the
    // database new and delete the log.
    std::error_code error;
    if (std::filesystem::file_size(path, error) == 0) return Fail("it is empty");
    if (isNew) {
        // If the player has deleted a database, its log may still be there. SQLite would apply it to the new one.
        std::filesystem::remove(path + "-wal", error);
        if (error || !Disk::WriteDurably(path, NewPages(), false)) return Check(SQLITE_CANTOPEN);
    }
    if (!Check(sqlite3_open_v2(path.c_str(), &connection,
                               SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr)))
        return false;
    LimitReading(SizeOf(path) + SizeOf(path + "-wal"));
    return Run("PRAGMA locking_mode = EXCLUSIVE") && SetWaiting(!isNew) && Run("PRAGMA journal_mode = WAL") &&
           CreateTable();
}

bool RecordDatabase::CreateTable()
{
    return Run(("CREATE TABLE IF NOT EXISTS " + Table()).c_str());
}

std::string RecordDatabase::NewPages()
{
    RecordDatabase empty;
    sqlite3_int64 size = 0;
    if (!empty.Check(sqlite3_open(":memory:", &empty.connection)) || !empty.CreateTable()) return {};
    unsigned char* bytes = sqlite3_serialize(empty.connection, "main", &size, 0);
    const std::string pages(reinterpret_cast<const char*>(bytes), bytes ? static_cast<std::size_t>(size) : 0);
    sqlite3_free(bytes);
    return pages;
}

bool RecordDatabase::OpenPages(std::string& pages)
{
    if (pages.size() < pageSize) pages = NewPages(); // less than one page has no records
    pages[18] = pages[19] = 1;                       // marks the database as one without a log
    const auto size = static_cast<sqlite3_int64>(pages.size());
    if (!Check(sqlite3_open(":memory:", &connection)) ||
        !Check(sqlite3_deserialize(connection, "main", reinterpret_cast<unsigned char*>(pages.data()), size, size,
                                   SQLITE_DESERIALIZE_READONLY)))
        return false;
    LimitReading(pages.size());
    return true;
}

std::int64_t RecordDatabase::ReadingBudget(std::uintmax_t fileSize)
{
    // Reading an intact file uses less than 2 units of the budget for each byte. The rest is for finding records behind
    // damaged pages.
    return 5'000'000 + 2 * static_cast<std::int64_t>(fileSize);
}

void RecordDatabase::LimitReading(std::uintmax_t fileSize)
{
    readingBudget = ReadingBudget(fileSize);
    constexpr int instructions = 10'000;
    const auto stopsReading = [](void* database) -> int {
        return (static_cast<RecordDatabase*>(database)->readingBudget -= instructions) <= 0;
    };
    sqlite3_progress_handler(connection, instructions, stopsReading, this);
}

// Returns whether the database has nothing but the table of records. Somebody could put a file with endless views,
// computed columns or triggers into the player's cloud folder.
bool RecordDatabase::hasOnlyRecords()
{
    const std::string command = "SELECT count(*) FROM sqlite_master WHERE sql IS NOT 'CREATE TABLE " + Table() +
                                "' AND sql IS NOT 'CREATE TABLE " + Table("") + "'";
    std::string others;
    return Ask(command.c_str(), others) && (others == "0" || Fail("it holds more than records"));
}

// SQLite stops reading at a damaged page. To find the records behind it, this function tries the following keys one
// after the other.
bool RecordDatabase::ReadAll(const Visitor& visit)
{
    if (!hasOnlyRecords()) return false;
    const std::string command = std::string("SELECT place, file, tag, record, ") + (hasSums() ? "sum" : "NULL") +
                                " FROM records WHERE place > ? ORDER BY place";
    sqlite3_stmt* select = nullptr;
    if (!Prepare(command.c_str(), select)) return false;
    int step = SQLITE_CORRUPT;
    bool isWhole = true;
    std::int64_t key = 0;
    for (int gap = 0; step != SQLITE_DONE && gap < longestGap && readingBudget > 0; ++gap, ++key) {
        sqlite3_reset(select);
        sqlite3_bind_int64(select, 1, key);
        while (readingBudget > 0 && (step = sqlite3_step(select)) == SQLITE_ROW) {
            const bool isRead = ReadRow(select, visit);
            isWhole &= isRead;
            if (!isRead || sqlite3_column_int64(select, 0) <= key) continue; // the row's key may be wrong
            key = sqlite3_column_int64(select, 0);
            gap = 0;
        }
        if (!Check(step) && !isMalformed()) break;
        isWhole &= step == SQLITE_DONE;
    }
    sqlite3_finalize(select);
    if (readingBudget <= 0) return Fail("its pages lead to each other");
    return step == SQLITE_DONE && (isWhole || Fail("records are missing"));
}

static std::string Column(sqlite3_stmt* row, int column)
{
    const void* bytes = sqlite3_column_blob(row, column);
    return {static_cast<const char*>(bytes ? bytes : ""), static_cast<std::size_t>(sqlite3_column_bytes(row, column))};
}

// Passes the record of a row to `visit`. Returns false if it's damaged and can't be repaired.
bool RecordDatabase::ReadRow(sqlite3_stmt* row, const Visitor& visit)
{
    // If a part of the file is missing, SQLite may return rows without values.
    if (sqlite3_column_type(row, 2) != SQLITE_TEXT) return false;
    const std::string file = Column(row, 1), tag = Column(row, 2);
    std::string text = file + tag + Column(row, 3);
    readingBudget -= static_cast<std::int64_t>(text.size());
    const bool hasSum = sqlite3_column_type(row, 4) == SQLITE_INTEGER;
    const auto sum = static_cast<std::uint32_t>(sqlite3_column_int64(row, 4));
    const bool isIntact = hasSum && SumOf({text}) == sum;
    if (hasSum && !isIntact && !Repair(text, sum)) return false;
    visit({sqlite3_column_int64(row, 0), text.substr(0, file.size()), text.substr(file.size(), tag.size()),
           text.substr(file.size() + tag.size()), isIntact});
    return true;
}

bool RecordDatabase::CheckIntegrity()
{
    std::string answer;
    if (!Ask("PRAGMA quick_check(1)", answer)) return false;
    if (answer != "ok") return Fail(answer);
    // A damaged header can say that the file has a newer format, which this version of SQLite can read but not write.
    const bool isReadOnly = sqlite3_db_readonly(connection, "main") == 1;
    return !isReadOnly || access(sqlite3_db_filename(connection, "main"), W_OK) != 0 || Fail("its header is damaged");
}

bool RecordDatabase::hasSums()
{
    return sqlite3_table_column_metadata(connection, nullptr, "records", "sum", nullptr, nullptr, nullptr, nullptr,
                                         nullptr) == SQLITE_OK;
}

// --- writing

bool RecordDatabase::Begin()
{
    return (replace || PrepareWriting()) && Run("BEGIN IMMEDIATE");
}

bool RecordDatabase::End()
{
    return Run("COMMIT") && (isWaiting || SetWaiting(true));
}

bool RecordDatabase::PrepareWriting()
{
    sqlite3_progress_handler(connection, 0, nullptr, nullptr); // removes the limit that LimitReading() has set
    return (hasSums() || Run("ALTER TABLE records ADD COLUMN sum INTEGER")) &&
           Prepare("REPLACE INTO records VALUES(?, ?, ?, ?, ?)", replace) &&
           Prepare("DELETE FROM records WHERE place = ?", remove);
}

bool RecordDatabase::Replace(std::int64_t key, const std::string& file, const std::string& tag,
                             const std::string& record)
{
    sqlite3_bind_int64(replace, 1, key);
    sqlite3_bind_text64(replace, 2, file.data(), file.size(), SQLITE_STATIC, SQLITE_UTF8);
    sqlite3_bind_text64(replace, 3, tag.data(), tag.size(), SQLITE_STATIC, SQLITE_UTF8);
    sqlite3_bind_blob64(replace, 4, record.data(), record.size(), SQLITE_STATIC);
    sqlite3_bind_int64(replace, 5, SumOf({file, tag, record}));
    return Step(replace);
}

bool RecordDatabase::Remove(std::int64_t key)
{
    sqlite3_bind_int64(remove, 1, key);
    return Step(remove);
}

// Sets whether SQLite waits for the disk to store important changes, so that a power cut can't damage the database. A
// new file has nothing to lose yet, and waiting would slow down the first start of the game.
bool RecordDatabase::SetWaiting(bool value)
{
    isWaiting = value;
    return Run(value ? "PRAGMA synchronous = NORMAL" : "PRAGMA synchronous = OFF");
}

// --- calls of SQLite and their errors

bool RecordDatabase::isMalformed() const
{
    return failure == SQLITE_NOTADB || failure == SQLITE_CORRUPT || failure == SQLITE_TOOBIG ||
           failure == SQLITE_ERROR || failure == SQLITE_INTERRUPT;
}

bool RecordDatabase::isLockedByOther() const
{
    return failure == SQLITE_BUSY;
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
    failure = result & 0xff;
    return false;
}

bool RecordDatabase::Run(const char* command)
{
    return Check(sqlite3_exec(connection, command, nullptr, nullptr, nullptr));
}

bool RecordDatabase::Ask(const char* command, std::string& answer)
{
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
    sqlite3_reset(statement);
    return done;
}
