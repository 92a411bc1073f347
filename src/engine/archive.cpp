/*
 * Packs one file into a zip archive, reads the archive's comment, and extracts a file by name,
 * using libzip. Each function opens the archive through Open(), whose owner discards the handle on
 * every early return, and sends its failures through Fail().
 */
#include "engine/archive.h"

#include "engine/log.h"

#include <zip.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <memory>

namespace {
struct Close {
    // Drops changes that weren't written. Only a successful zip_close() in Pack() changes the
    // archive on disk.
    void operator()(zip_t* zip) const { zip_discard(zip); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using OpenArchive = std::unique_ptr<zip_t, Close>;

bool Fail(const std::string& file, const std::string& reason)
{
    Log::Warning(file + ": " + reason);
    return false;
}

OpenArchive Open(const std::string& file, int flags)
{
    int code = 0;
    OpenArchive archive(zip_open(file.c_str(), flags, &code));
    if (archive) return archive;
    // There is no archive to ask for the error here, so make the text from the code.
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    Fail(file, zip_error_strerror(&error));
    zip_error_fini(&error);
    return archive;
}
}

bool Archive::Pack(const std::string& file, const std::string& archive, const std::string& note)
{
    OpenArchive zip = Open(archive, ZIP_CREATE | ZIP_TRUNCATE);
    if (!zip) return false;
    zip_source_t* source = zip_source_file(zip.get(), file.c_str(), 0, -1);
    const std::string name = std::filesystem::path(file).filename();
    if (!source || zip_file_add(zip.get(), name.c_str(), source, ZIP_FL_ENC_UTF_8) < 0) {
        // The archive owns the source only once it has been added, so free it here.
        zip_source_free(source);
        return Fail(archive, zip_strerror(zip.get()));
    }
    zip_set_archive_comment(zip.get(), note.c_str(), static_cast<zip_uint16_t>(note.size()));
    // zip_close() writes a temporary file next to the archive, then renames it.
    if (zip_close(zip.get()) != 0) return Fail(archive, zip_strerror(zip.get()));
    // A successful zip_close() has already freed the handle. After a failure it still exists, and
    // its owner discards it.
    zip.release();
    return true;
}

std::optional<std::string> Archive::Note(const std::string& archive)
{
    const OpenArchive zip = Open(archive, ZIP_RDONLY);
    if (!zip) return std::nullopt;
    int size = 0;
    const char* note = zip_get_archive_comment(zip.get(), &size, 0);
    // An archive without a comment gives an empty text, not `nullopt`.
    return std::string(note ? note : "", static_cast<std::size_t>(note ? size : 0));
}

bool Archive::Unpack(const std::string& archive, const std::string& name, const std::string& target)
{
    const OpenArchive zip = Open(archive, ZIP_RDONLY | ZIP_CHECKCONS);
    if (!zip) return false;
    const std::unique_ptr<zip_file_t, Close> content(zip_fopen(zip.get(), name.c_str(), 0));
    if (!content) return Fail(archive, name + ": " + zip_strerror(zip.get()));
    std::ofstream out(target, std::ios::binary | std::ios::trunc);
    std::array<char, 65536> piece;
    std::size_t total = 0;
    zip_int64_t size = 0;
    // Count the bytes really extracted. Exactly `largest` bytes still pass, because one more read
    // then returns 0.
    while (out && total <= largest && (size = zip_fread(content.get(), piece.data(), piece.size())) > 0) {
        out.write(piece.data(), size);
        total += static_cast<std::size_t>(size);
    }
    // Close before checking `out`, because writing the last buffered bytes can fail too.
    out.close();
    if (out && size == 0) return true;
    std::error_code error;
    std::filesystem::remove(target, error);
    return Fail(archive, name + (size < 0 ? " is damaged" : total > largest ? " is too large" : ": no room"));
}
