// Loads what ships with the game in the folder resources/: texts, templates, sprites and settings. A path is relative
// to that folder and has no file extension. If a resource is missing or malformed, an error in the log names the file
// and the line, and the game ends. Tests continue: there the function returns `nullptr` or `nullopt`.
#pragma once

#include "engine/object.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class DataAsset;
class Atlas;
class SceneObject;

class Resources {
public:
    // Returns the content of a text file: "Database/Xml Data/UnitTable" reads UnitTable.xml in that folder, and
    // "sensitive" reads sensitive.txt.
    static std::optional<std::string> Text(const std::string& path);
    // Returns a template such as "UI/Popups/UICouponPopup", for Clone() to copy. It's loaded once and isn't part of
    // the scene itself.
    static const SceneObject* Template(const std::string& path);
    // Returns an atlas such as "Common": a folder of sprites. It's loaded once, and draws each sprite when it's first
    // shown.
    static Atlas* LoadAtlas(const std::string& name);
    // Returns a data asset such as "Settings/PowerSettings". All callers share the same object.
    static DataAsset* LoadAsset(const std::string& path);

    // Returns whether there is a file for this path. If there isn't, that is no error.
    static bool Exists(const std::string& path);
    // Returns the sorted paths of all files in a folder and its subfolders.
    static std::vector<std::string> List(const std::string& folder);
    // Returns the name of the file on the disk, with folder and extension, or "" if there is no such resource.
    static std::string FileName(const std::string& path);
    // Loads a template at the beginning of the next frame, then passes it to `loaded`.
    static void TemplateLater(const std::string& path, std::function<void(const SceneObject*)> loaded);
    // Remove one template or asset from the cache, or all that no Ref points at. The next request loads it again.
    static void Release(const std::string& path);
    static void ReleaseUnused();

    // Logs that a resource is missing or malformed, then ends the game through `whenRefused`, because the code that
    // follows relies on the resource. Tests don't set `whenRefused` and continue.
    static void Fatal(const std::string& problem);
    static inline void (*whenRefused)(const std::string& problem) = nullptr;

    // Returns the content of any file on the disk, not only of resources, or `nullopt` if it can't be read.
    static std::optional<std::string> ReadFile(const std::string& name);
    // Returns the prefix of an error message about the text at `offset`, such as "resources/Palette.xml:12: ".
    static std::string Place(const std::string& fileName, std::string_view content, std::ptrdiff_t offset);

    // The path of resources/. Tests can set another folder.
    static std::string Folder();
    static void SetFolder(std::string folder);
};
