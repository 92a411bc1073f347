/*
 * Packs the regular files of a folder into a zip archive, reads back the archive's comment, and
 * unpacks the entries into a folder. Open gives each operation a handle that closes itself, and
 * Refuse logs why something failed. Note and Unpack both go through ReadAll, which reads the
 * entries to their ends, so a damaged one makes either of them fail; they differ only in what
 * their callback does with the pieces.
 */
#include "platform/archive.h"

#include "platform/log.h"

#include <zip.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>

namespace files = std::filesystem;

namespace {
struct Close {
    // Discarding drops unwritten changes, so an early return from Pack leaves an existing archive
    // as it was.
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using OpenArchive = std::unique_ptr<zip_t, Close>;

bool Refuse(const std::string& file, const std::string& reason)
{
    Log::Warning(file + ": " + reason);
    return false;
}

OpenArchive Open(const std::string& file, int flags)
{
    int code = 0;
    OpenArchive archive(zip_open(file.c_str(), flags, &code));
    if (archive) return archive;
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    Refuse(file, zip_error_strerror(&error));
    zip_error_fini(&error);
    return archive;
}

// Only files that lie beside each other: a name with a way in it would be written elsewhere.
bool isPlainName(const std::string& name)
{
    // A folder's entry ends in a slash, so it is refused too, as are "../x" and "C:x".
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\:") == name.npos;
}

using Write = std::function<bool(const std::string& name, const char* bytes, std::size_t size)>;

// Each file in pieces, the first of them empty.
bool ReadAll(const std::string& file, zip_t* archive, const Write& write)
{
    std::array<char, 65536> piece;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive, 0); ++i) {
        const char* entry = zip_get_name(archive, static_cast<zip_uint64_t>(i), 0);
        const std::string name = entry ? entry : "";
        if (!isPlainName(name)) return Refuse(file, "it would write elsewhere: \"" + name + "\"");
        const std::unique_ptr<zip_file_t, Close> content(zip_fopen_index(archive, static_cast<zip_uint64_t>(i), 0));
        if (!content) return Refuse(file, zip_strerror(archive));
        zip_int64_t size = 0;
        do {
            // The first write has size 0, so that an empty entry still reaches the callback and
            // becomes a file. With full reads, 70000 bytes arrive as 0, 65536 and 4464.
            if (!write(name, piece.data(), static_cast<std::size_t>(size))) return Refuse(file, "no room for " + name);
            size = zip_fread(content.get(), piece.data(), piece.size());
        } while (size > 0);
        if (size < 0) return Refuse(file, name + " is damaged");
    }
    return true;
}
}

bool Archive::Pack(const std::string& folder, const std::string& file, const std::string& note)
{
    OpenArchive archive = Open(file, ZIP_CREATE | ZIP_TRUNCATE);
    if (!archive) return false;
    std::error_code error;
    for (const auto& entry : files::directory_iterator(folder, error)) {
        if (!entry.is_regular_file()) continue;
        // The file is opened and read only in zip_close, so it must stay in place until then.
        zip_source_t* source = zip_source_file(archive.get(), entry.path().c_str(), 0, -1);
        if (source && zip_file_add(archive.get(), entry.path().filename().c_str(), source, ZIP_FL_ENC_UTF_8) >= 0)
            continue;
        // The archive takes over the source only when adding succeeds; until then it must be freed
        // here.
        zip_source_free(source);
        return Refuse(file, zip_strerror(archive.get()));
    }
    // A folder that can't be opened gives an empty walk, so the error shows only after the loop.
    if (error) return Refuse(folder, error.message());
    zip_set_archive_comment(archive.get(), note.c_str(), static_cast<zip_uint16_t>(note.size()));
    // Only now it is written, beside the file, and then takes its place.
    if (zip_close(archive.get()) != 0) return Refuse(file, zip_strerror(archive.get()));
    // A successful zip_close has already freed the handle; the deleter must not do it again.
    archive.release();
    return true;
}

std::optional<std::string> Archive::Note(const std::string& file)
{
    const OpenArchive archive = Open(file, ZIP_RDONLY | ZIP_CHECKCONS);
    if (!archive || !ReadAll(file, archive.get(), [](auto&&...) { return true; })) return std::nullopt;
    int size = 0;
    const char* note = zip_get_archive_comment(archive.get(), &size, 0);
    return std::string(note ? note : "", static_cast<std::size_t>(note ? size : 0));
}

bool Archive::Unpack(const std::string& file, const std::string& folder)
{
    const OpenArchive archive = Open(file, ZIP_RDONLY | ZIP_CHECKCONS);
    std::error_code error;
    // Old contents must go first: the pieces are appended, and create_directories returns false
    // for a folder that exists.
    files::remove_all(folder, error);
    if (!archive || !files::create_directories(folder, error)) return false;
    const auto append = [&](const std::string& name, const char* bytes, std::size_t size) {
        std::ofstream out(folder + "/" + name, std::ios::binary | std::ios::app);
        // Flushing here lets a full disk show in the result of this very piece.
        return static_cast<bool>(out.write(bytes, static_cast<std::streamsize>(size)).flush());
    };
    if (ReadAll(file, archive.get(), append)) return true;
    files::remove_all(folder, error);
    return false;
}
