// The player's saved records: values under a tag in a file, such as "Default/Unit" and "Aldra_1f3c".
// What a frame changes is written at its end, one transaction a file, so a kill at any moment leaves
// every record whole and none older than the last finished frame. Only this class touches the files.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SavePackage {
public:
    // The record's bytes; save_record.h writes and reads them field by field.
    static void Save(const std::string& file, const std::string& tag, std::string record);
    static std::optional<std::string> Load(const std::string& file, const std::string& tag);
    static bool Exists(const std::string& file);
    static bool Exists(const std::string& file, const std::string& tag);
    // In the order in which they were first saved; a replaced record keeps its place.
    static std::vector<std::string> Tags(const std::string& file);
    static void Delete(const std::string& file, const std::string& tag);

    // Folders below the data folder, with all files in them. A name that is empty or would lead
    // elsewhere is refused: false.
    static bool FolderExists(const std::string& folder);
    static bool MoveFolder(const std::string& from, const std::string& to);
    static bool DeleteFolder(const std::string& folder);

    // Writes what has changed; the frame loop calls it at each frame's end, and before pause and quit.
    static void Commit();
    // From now on nothing is written any more.
    static void StopWriting();
};
