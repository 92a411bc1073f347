#include "platform/record_store.h"

#include "platform/application.h"
#include "platform/log.h"

#include <sqlite3.h>
#include <zlib.h>

#include <algorithm>
#include <bit>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <unistd.h>

namespace files = std::filesystem;

static constexpr int pageSize = 4096;                  // of a database, in bytes
static constexpr int pauseBeforeRetry = 1000;          // milliseconds
static constexpr const char* asideFile = "Unreadable"; // holds a copy of each record that its reader has refused

namespace {
std::uint32_t SumOf(std::initializer_list<std::string_view> texts)
{
    uLong sum = 0;
    for (const auto text : texts) sum = crc32_z(sum, reinterpret_cast<const Bytef*>(text.data()), text.size());
    return static_cast<std::uint32_t>(sum);
}

// Each wrong byte changes the sum in its own way. So the difference is taken back, byte by byte from the end: at the
// wrong byte's place nothing is left of it but that byte's own error.
bool Mend(std::string& text, std::uint32_t sum)
{
    constexpr std::uint32_t polynomial = 0xEDB88320, highest = 0x80000000;
    std::uint32_t difference = SumOf({text}) ^ sum;
    for (int shift = 0; shift < 32; shift += 8)
        if (std::rotr(difference, shift) <= 0xFF) return true; // the wrong byte is one of the sum
    for (std::size_t place = text.size(); place-- > 0;) {
        for (int bit = 0; bit < 8; ++bit)
            difference = difference & highest ? (difference ^ polynomial) << 1 | 1 : difference << 1;
        if (difference > 0xFF) continue;
        text[place] = static_cast<char>(text[place] ^ difference);
        Log::Warning("A wrong byte in a saved record was mended");
        return true;
    }
    return false;
}

constexpr std::size_t logHeader = 32, frameHeader = 24;

std::string ReadFile(const std::string& path)
{
    std::stringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return bytes.str();
}

// Those of a database with all that its log has for them, also behind a damaged frame.
std::string ReadPages(const std::string& path)
{
    std::string pages = ReadFile(path);
    const std::string log = ReadFile(path + "-wal");
    const auto number = [&log](std::size_t place) {
        std::size_t value = 0;
        for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(log[place + i]);
        return value;
    };
    std::vector<std::size_t> frames;
    std::size_t ended = 0; // so many belong to transactions that were ended
    for (std::size_t frame = logHeader; frame + frameHeader + pageSize <= log.size(); frame += frameHeader + pageSize) {
        if (log.compare(frame + 8, 8, log, 16, 8) != 0) continue; // of an older log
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

// SQLite follows the log of a killed game up to the first damaged frame. Whether transactions were ended behind the
// `known` frames: the last one doesn't count, for there the kill itself may have come in between.
bool isLogCut(const std::string& path, int known)
{
    std::ifstream log(path, std::ios::binary);
    const auto read = [&log](std::streamoff place) {
        std::string bytes(8, '\0');
        log.seekg(place).read(bytes.data(), 8);
        return bytes;
    };
    const std::string mark = read(16); // each frame of this log bears it; older ones may lie behind them
    bool hasEnd = false;
    for (std::streamoff frame = logHeader + known * (frameHeader + pageSize); log; frame += frameHeader + pageSize) {
        if (read(frame + 8) != mark) continue;
        if (hasEnd) return true;
        hasEnd = read(frame).substr(4) != std::string(4, '\0');
    }
    return false;
}
}

// A connection with its two statements.
class RecordStore::Connection {
public:
    Connection() = default;
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;
    ~Connection()
    {
        sqlite3_finalize(replace);
        sqlite3_finalize(remove);
        sqlite3_close(connection);
    }

    // One process at a time: a second start of the game must not write over the first one's records.
    bool Open(const std::string& path, bool isNew = false)
    {
        return Check(sqlite3_open_v2(path.c_str(), &connection,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr)) &&
               Run("PRAGMA locking_mode = EXCLUSIVE") && SetWaiting(!isNew) && Run("PRAGMA journal_mode = WAL") &&
               Run("CREATE TABLE IF NOT EXISTS records(place INTEGER PRIMARY KEY, file TEXT NOT NULL, tag TEXT NOT "
                   "NULL, record BLOB NOT NULL, sum INTEGER)");
    }

    // The way through a damaged file ends where a page is gone. What lies behind is found by its place.
    template <class Visitor>
    bool ReadAll(Visitor&& visit)
    {
        constexpr int longestGap = 100'000;
        const std::string command = std::string("SELECT place, file, tag, record, ") + (hasSums() ? "sum" : "NULL") +
                                    " FROM records WHERE place > ? ORDER BY place";
        sqlite3_stmt* select = nullptr;
        if (!Prepare(command.c_str(), select)) return false;
        int step = SQLITE_CORRUPT;
        bool isWhole = true;
        std::int64_t place = 0;
        for (int gap = 0; step != SQLITE_DONE && gap < longestGap; ++gap, ++place) {
            sqlite3_reset(select);
            sqlite3_bind_int64(select, 1, place);
            while ((step = sqlite3_step(select)) == SQLITE_ROW) {
                const bool isTaken = Take(select, visit);
                isWhole &= isTaken;
                if (!isTaken || sqlite3_column_int64(select, 0) <= place)
                    continue; // or a damaged one could lead astray
                place = sqlite3_column_int64(select, 0);
                gap = 0;
            }
            if (!Check(step) && !isMalformed()) break;
            isWhole &= step == SQLITE_DONE;
        }
        sqlite3_finalize(select);
        return step == SQLITE_DONE && (isWhole || Fail("records are missing"));
    }

    // Whether the file's structure is sound: rows may be missing that nobody misses.
    bool isSound()
    {
        std::string answer;
        const auto take = [](void* answer, int, char** columns, char**) {
            *static_cast<std::string*>(answer) = columns[0] ? columns[0] : "";
            return 0;
        };
        if (!Check(sqlite3_exec(connection, "PRAGMA quick_check(1)", take, &answer, nullptr))) return false;
        if (answer != "ok") return Fail(answer);
        // A damaged head may claim that the file is of a later kind, which only later versions write to.
        const bool isClosed = sqlite3_db_readonly(connection, "main") == 1;
        return !isClosed || access(sqlite3_db_filename(connection, "main"), W_OK) != 0 || Fail("its head is damaged");
    }

    // Moves into the database what a killed game has left in the log beside it: a damaged log would also lose all
    // that is written to it from now on. False when it is damaged already; then it stays as it is.
    bool TakeLog(const std::string& path)
    {
        int frames = 0;
        sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_PASSIVE, &frames, nullptr);
        if (frames >= 0 && isLogCut(path + "-wal", frames)) {
            sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
            return Fail("its log is damaged");
        }
        if (frames > 0) MoveLog();
        return true;
    }
    void MoveLog() { sqlite3_wal_checkpoint_v2(connection, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr); }

    bool Begin() { return (replace || PrepareWriting()) && Run("BEGIN IMMEDIATE"); }
    bool End() { return Run("COMMIT") && (isWaiting || SetWaiting(true)); }

    bool Replace(std::int64_t place, const std::string& file, const std::string& tag, const std::string& record)
    {
        sqlite3_bind_int64(replace, 1, place);
        sqlite3_bind_text64(replace, 2, file.data(), file.size(), SQLITE_STATIC, SQLITE_UTF8);
        sqlite3_bind_text64(replace, 3, tag.data(), tag.size(), SQLITE_STATIC, SQLITE_UTF8);
        sqlite3_bind_blob64(replace, 4, record.data(), record.size(), SQLITE_STATIC);
        sqlite3_bind_int64(replace, 5, SumOf({file, tag, record}));
        return Step(replace);
    }

    bool Remove(std::int64_t place)
    {
        sqlite3_bind_int64(remove, 1, place);
        return Step(remove);
    }

    std::string problem;
    // Also when its table is another than ours.
    bool isMalformed() const
    {
        return failure == SQLITE_NOTADB || failure == SQLITE_CORRUPT || failure == SQLITE_TOOBIG ||
               failure == SQLITE_ERROR;
    }
    bool isInUse() const { return failure == SQLITE_BUSY; }

private:
    // False when the row is damaged.
    template <class Visitor>
    bool Take(sqlite3_stmt* row, Visitor&& visit)
    {
        // Where a part of the file is gone, SQLite may answer rows of nothing.
        if (sqlite3_column_type(row, 2) != SQLITE_TEXT) return false;
        const std::string file = Column(row, 1), tag = Column(row, 2);
        std::string text = file + tag + Column(row, 3);
        const bool hasSum = sqlite3_column_type(row, 4) == SQLITE_INTEGER;
        const auto sum = static_cast<std::uint32_t>(sqlite3_column_int64(row, 4));
        const bool isRight = hasSum && SumOf({text}) == sum;
        if (hasSum && !isRight && !Mend(text, sum)) return false;
        visit(sqlite3_column_int64(row, 0), text.substr(0, file.size()), text.substr(file.size(), tag.size()),
              text.substr(file.size() + tag.size()), isRight);
        return true;
    }

    static std::string Column(sqlite3_stmt* statement, int column)
    {
        const void* bytes = sqlite3_column_blob(statement, column);
        return {static_cast<const char*>(bytes ? bytes : ""),
                static_cast<std::size_t>(sqlite3_column_bytes(statement, column))};
    }

    // The first versions had none.
    bool hasSums()
    {
        return sqlite3_table_column_metadata(connection, nullptr, "records", "sum", nullptr, nullptr, nullptr, nullptr,
                                             nullptr) == SQLITE_OK;
    }

    bool PrepareWriting()
    {
        return (hasSums() || Run("ALTER TABLE records ADD COLUMN sum INTEGER")) &&
               Prepare("REPLACE INTO records VALUES(?, ?, ?, ?, ?)", replace) &&
               Prepare("DELETE FROM records WHERE place = ?", remove);
    }

    bool Fail(const std::string& reason)
    {
        problem = reason;
        failure = SQLITE_CORRUPT;
        return false;
    }

    bool Check(int result)
    {
        if (result == SQLITE_OK || result == SQLITE_DONE || result == SQLITE_ROW) return true;
        problem = connection ? sqlite3_errmsg(connection) : sqlite3_errstr(result);
        failure = result & 0xff;
        return false;
    }

    // Whether the disk must confirm what later writes rely on. For a new file that would only hold up the
    // first start: it has nothing to lose yet.
    bool SetWaiting(bool value)
    {
        isWaiting = value;
        return Run(value ? "PRAGMA synchronous = NORMAL" : "PRAGMA synchronous = OFF");
    }

    bool Run(const char* command) { return Check(sqlite3_exec(connection, command, nullptr, nullptr, nullptr)); }

    bool Prepare(const char* command, sqlite3_stmt*& statement)
    {
        return Check(sqlite3_prepare_v2(connection, command, -1, &statement, nullptr));
    }

    bool Step(sqlite3_stmt* statement)
    {
        const bool done = Check(sqlite3_step(statement));
        sqlite3_reset(statement);
        return done;
    }

    int failure = SQLITE_OK;
    bool isWaiting = true;
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_stmt* remove = nullptr;
};

RecordStore::RecordStore(std::string name) : name(std::move(name))
{
    Read();
}

RecordStore::~RecordStore() = default;

void RecordStore::Save(const std::string& file, const std::string& tag, std::string record)
{
    const auto [found, isNew] = places[file].try_emplace(tag, lastPlace + 1);
    if (isNew) records[++lastPlace] = {file, tag, {}};
    records[found->second].text = std::move(record);
    changed.push_back(found->second);
}

const std::string* RecordStore::Load(const std::string& file, const std::string& tag) const
{
    const auto tags = places.find(file);
    if (tags == places.end()) return nullptr;
    const auto place = tags->second.find(tag);
    return place == tags->second.end() ? nullptr : &records.at(place->second).text;
}

void RecordStore::Delete(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    changed.push_back(places[file][tag]);
    Forget(file, tag);
}

void RecordStore::SetAside(const std::string& file, const std::string& tag)
{
    const std::string* record = Load(file, tag);
    if (!record) return;
    const std::string name = file + "?tag=" + tag;
    const std::string* known = Load(asideFile, name);
    if (!known || *known != *record) {
        damaged = true;
        Save(asideFile, name, std::string(*record));
    }
    Forget(file, tag);
}

void RecordStore::Forget(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    Places& tags = places[file];
    records.erase(tags[tag]);
    tags.erase(tag);
    if (tags.empty()) places.erase(file);
}

std::vector<std::string> RecordStore::Tags(const std::string& file) const
{
    std::vector<std::int64_t> order;
    if (const auto tags = places.find(file); tags != places.end())
        for (const auto& [tag, place] : tags->second) order.push_back(place);
    std::sort(order.begin(), order.end());
    std::vector<std::string> list;
    for (const std::int64_t place : order) list.push_back(records.at(place).tag);
    return list;
}

bool RecordStore::Write(bool isPatient)
{
    if (changed.empty() || inaccessible) return true;
    // One that can't be written must not hold up every frame.
    if (isPatient && isFailing && sinceFailure.Milliseconds() < pauseBeforeRetry) return false;
    if ((database || Open()) && WriteChanges()) {
        if (isFailing) Log::Info("Saves written again: " + name);
        isFailing = false;
        changed.clear();
        return true;
    }
    // Closing takes back what was half written; the next try opens it anew.
    const std::string problem = database->problem;
    const bool isMalformed = database->isMalformed();
    database.reset();
    if (!isFailing) Log::Error("Saves not written, will try again: " + name + ": " + problem);
    if (isMalformed) KeepAside(problem);
    isFailing = true;
    sinceFailure.Restart();
    return false;
}

void RecordStore::Settle()
{
    if (database) database->MoveLog();
}

std::string RecordStore::Path() const
{
    return Application::DataFolder() + "/" + name;
}

void RecordStore::Read()
{
    std::error_code error;
    if (!files::exists(Path(), error)) {
        if (error) Refuse(error.message());
        return;
    }
    database = std::make_unique<Connection>();
    const bool isSound = database->Open(Path()) && ReadFrom(*database) && database->isSound();
    if (isSound && database->TakeLog(Path())) return;
    const std::string problem = database->problem;
    const bool isMalformed = database->isMalformed();
    inUse = database->isInUse();
    database.reset();
    if (isMalformed) {
        damaged = true;
        if (isSound) Clear(); // only the log is damaged, and later changes may lie behind
        ReadPageByPage();
        KeepAside(problem);
        ChangeAll(); // what could be read goes on in a new one
        return;
    }
    Clear();
    if (!inUse && ReadCopy()) return Log::Warning("Saves can only be read: " + name);
    Clear();
    Refuse(problem);
}

void RecordStore::ChangeAll()
{
    for (const auto& [place, record] : records) changed.push_back(place);
}

void RecordStore::Clear()
{
    records.clear();
    places.clear();
    changed.clear();
    lastPlace = 0;
}

bool RecordStore::ReadFrom(Connection& source)
{
    return source.ReadAll(
        [this](std::int64_t place, std::string file, std::string tag, std::string text, bool isRight) {
            if (const auto tags = places.find(file); tags != places.end())
                if (const auto known = tags->second.find(tag); known != tags->second.end() && known->second >= place)
                    return;
            Forget(file, tag);
            while (records.contains(place)) ++place; // the number of a row may be what is damaged
            if (!isRight) changed.push_back(place);
            lastPlace = std::max(lastPlace, place);
            places[file][tag] = place;
            records[place] = {std::move(file), std::move(tag), std::move(text)};
        });
}

// For what SQLite doesn't find any more. The first page holds only what all saves have in common, so that of a new one
// does. The second leads to all others: without it each is read as if it were the only one.
void RecordStore::ReadPageByPage()
{
    constexpr char pageOfRecords = 13, pageOfWays = 5;
    const std::string copy = Path() + ".copy";
    {
        Connection empty;
        if (!empty.Open(copy, true)) return;
    }
    const std::string pages = ReadPages(Path());
    const std::size_t count = pages.size() / pageSize;
    std::fstream file(copy, std::ios::binary | std::ios::in | std::ios::out);
    for (int i = 0; i < 4; ++i) file.seekp(28 + i).put(static_cast<char>(count >> (24 - 8 * i)));
    if (count > 1) file.seekp(pageSize).write(&pages[pageSize], (count - 1) * pageSize);
    const auto read = [&](std::size_t page) {
        file.seekp(pageSize).write(&pages[page * pageSize], pageSize).flush();
        Connection source;
        if (source.Open(copy)) ReadFrom(source);
    };
    if (count > 1) read(1);
    if (records.empty() || (count > 1 && pages[pageSize] != pageOfWays))
        for (std::size_t page = 2; page < count; ++page)
            if (pages[page * pageSize] == pageOfRecords) read(page);
    std::error_code error;
    for (const char* end : {"", "-wal"}) files::remove(copy + end, error);
}

// SQLite must write beside a database even to read it. In a folder that forbids this, a copy will do.
bool RecordStore::ReadCopy()
{
    std::error_code error;
    std::string folder = files::temp_directory_path(error) / "emberwall-XXXXXX";
    if (!mkdtemp(folder.data())) return false;
    const std::string copy = folder + "/copy";
    bool isRead = files::copy_file(Path(), copy, error);
    files::copy_file(Path() + "-wal", copy + "-wal", error);
    files::permissions(copy, files::perms::owner_write, files::perm_options::add, error);
    if (isRead) {
        Connection source;
        isRead = source.Open(copy) && ReadFrom(source);
    }
    files::remove_all(folder, error);
    return isRead;
}

void RecordStore::Refuse(const std::string& reason)
{
    inaccessible = true;
    Log::Error("Saves cannot be opened and are left alone: " + name + ": " + reason);
}

void RecordStore::KeepAside(const std::string& problem)
{
    std::error_code error;
    std::string aside;
    for (int i = 1; aside.empty() || files::exists(aside, error); ++i)
        aside = Path() + ".unreadable-" + std::to_string(i);
    files::rename(Path(), aside, error);
    if (error) return Refuse(problem);
    files::rename(Path() + "-wal", aside + "-wal", error);
    Log::Error("Damaged saves are kept as " + aside + ": " + problem);
}

bool RecordStore::Open()
{
    std::error_code error;
    files::create_directories(files::path(Path()).parent_path(), error);
    const bool isNew = !files::exists(Path(), error);
    database = std::make_unique<Connection>();
    if (!database->Open(Path(), isNew)) return false;
    if (isNew) ChangeAll();
    return true;
}

bool RecordStore::WriteChanges()
{
    std::sort(changed.begin(), changed.end());
    changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
    if (!database->Begin()) return false;
    for (const std::int64_t place : changed) {
        const auto found = records.find(place);
        const bool done = found == records.end()
                              ? database->Remove(place)
                              : database->Replace(place, found->second.file, found->second.tag, found->second.text);
        if (!done) return false;
    }
    return database->End();
}
