// Everything that ships with the game, found below resources/ by a path without file ending.
// A missing or malformed resource says so in the log, with file and line, and ends the game; in tests it yields none.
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
    // "Database/Xml Data/UnitTable" is the text of UnitTable.xml there, "sensitive" that of sensitive.txt.
    static std::optional<std::string> Text(const std::string& path);
    // A template to Clone, such as "UI/Popups/UISettingsPopup". It is never active itself. Loaded once.
    static const SceneObject* Template(const std::string& path);
    // A folder of sprites, such as "Common". Loaded once; its sprites are drawn when first shown.
    static Atlas* LoadAtlas(const std::string& name);
    // A data asset, such as "Settings/PowerSettings", shared by all who ask.
    static DataAsset* LoadAsset(const std::string& path);

    // Whether the resource is there; says nothing when it is not.
    static bool Exists(const std::string& path);
    // The paths below a folder, sorted, without file endings.
    static std::vector<std::string> List(const std::string& folder);
    // The file of a resource, as the log names it; empty when there is none.
    static std::string FileName(const std::string& path);
    // Loads in the next frame and then calls.
    static void TemplateLater(const std::string& path, std::function<void(const SceneObject*)> loaded);
    // Forgets one, or all that nobody uses; the next request reads it anew.
    static void Release(const std::string& path);
    static void ReleaseUnused();

    // Says in the log that a resource is missing or broken. What follows would rely on it, so the game then ends:
    // `whenRefused` tells who plays. A test goes on.
    static void Fatal(const std::string& problem);
    static inline void (*whenRefused)(const std::string& problem) = nullptr;

    // The content of any file, by its name on the disk; none when it can't be read.
    static std::optional<std::string> ReadFile(const std::string& name);
    // How the log names a place in such a file: "resources/Palette.xml:12: ".
    static std::string Place(const std::string& fileName, std::string_view content, std::ptrdiff_t offset);

    // Where resources/ lies; a test may point it at a folder of its own.
    static std::string Folder();
    static void SetFolder(std::string folder);
};
