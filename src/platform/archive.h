// A folder's files in one zip file. Folders within the folder are left out.
#pragma once

#include <optional>
#include <string>

class Archive {
public:
    // The file is there whole or, with a line in the log, as it was before. `note` says whose it is.
    static bool Pack(const std::string& folder, const std::string& file, const std::string& note);
    // None, with a line in the log, for what isn't a whole archive made by Pack.
    static std::optional<std::string> Note(const std::string& file);
    // Into a new folder, in place of one that was there. It is whole or not there at all.
    static bool Unpack(const std::string& file, const std::string& folder);
};
