/*
 * Turns resource paths into files, reads them, and keeps the templates, assets and atlases made
 * from them in one shared cache. A request looks in the cache first; otherwise Text() finds and
 * reads the file, a reader builds the object, and the problems it collected go to Fatal(). Objects
 * are registered while they are still being read, so that resources can refer to each other in a
 * circle. TemplateLater() only queues a request, which LoadWaiting() answers when the frame loop
 * signals input. The cache has no lock, so all of this belongs on one thread.
 */
#include "engine/resources.h"

#include "engine/atlas.h"
#include "engine/data_asset.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/template.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <unordered_map>

namespace {
namespace files = std::filesystem;

struct Cache {
    std::unordered_map<std::string, std::unique_ptr<SceneObject>> templates; // `nullptr` if loading failed
    std::unordered_map<std::string, Ref<DataAsset>> assets;
    std::unordered_map<std::string, std::unique_ptr<Atlas>> atlases; // `nullptr` if the atlas doesn't exist
    std::unordered_map<std::string, SceneObject*> unfinished;        // templates whose fields are being read
    std::vector<std::pair<std::string, std::function<void(const SceneObject*)>>> waiting;
    // Empty until Folder() searches for it or SetFolder() sets it.
    std::string folder;
};

Cache& AllOf()
{
    // Never deleted: the destructors of templates and assets may use other static objects, which could be gone by then.
    static Cache& cache = *new Cache;
    return cache;
}

// Searches for resources/ next to the program and then in each folder above, so that the game can be started from
// anywhere. Returns a path relative to the current folder, to keep log messages short.
std::string FindFolder()
{
    std::error_code error;
    const files::path program = files::read_symlink("/proc/self/exe", error);
    // For /opt/game/bin/run, this tries /opt/game/bin, /opt/game and /opt. The root has no
    // relative path and ends the loop. If the link can't be read, the path is empty and the loop
    // doesn't start.
    for (files::path place = program.parent_path(); place.has_relative_path(); place = place.parent_path())
        if (const files::path folder = place / "resources"; files::is_directory(folder, error)) {
            const files::path near = files::proximate(folder, error);
            return error ? folder : near;
        }
    return "resources";
}

// Returns the name for a template or asset whose file doesn't specify one.
std::string LastName(const std::string& path)
{
    // Without a slash, rfind() returns npos, and npos + 1 is 0: the whole path is the name.
    return path.substr(path.rfind('/') + 1);
}

void Report(const std::vector<std::string>& problems)
{
    for (const auto& problem : problems) Resources::Fatal(problem);
}

void LoadWaiting()
{
    // Takes the list out of the cache first. A callback may call TemplateLater() again, which
    // would otherwise change the list during the loop.
    for (const auto& request : std::exchange(AllOf().waiting, {}))
        RunSafely(request.first, [&] { request.second(Resources::Template(request.first)); });
}
}

void Resources::Fatal(const std::string& problem)
{
    Log::Error(problem);
    if (whenRefused) whenRefused(problem);
}

std::optional<std::string> Resources::ReadFile(const std::string& name)
{
    std::error_code error;
    const auto size = files::file_size(name, error);
    std::ifstream file(name, std::ios::binary);
    if (error || !file) return std::nullopt;
    // Reads to the real end: the file may have grown or been replaced since its size was taken.
    std::string content;
    while (file) {
        const std::size_t end = content.size();
        // One byte more than expected makes the first read meet the end. With a size of 10, an
        // unchanged file gives 10 of 11 bytes and the loop stops; one that has grown to 30 gives
        // 11, 11 and 8.
        content.resize(end + size + 1);
        file.read(content.data() + end, static_cast<std::streamsize>(size + 1));
        content.resize(end + static_cast<std::size_t>(file.gcount()));
    }
    // Reaching the end sets the fail bit too, so only bad() tells of a real read error.
    return file.bad() ? std::nullopt : std::optional(std::move(content));
}

std::string Resources::Place(const std::string& fileName, std::string_view content, std::ptrdiff_t offset)
{
    const auto before = content.substr(0, static_cast<std::size_t>(std::max<std::ptrdiff_t>(offset, 0)));
    return fileName + ":" + std::to_string(1 + std::count(before.begin(), before.end(), '\n')) + ": ";
}

std::string Resources::Folder()
{
    std::string& folder = AllOf().folder;
    if (folder.empty()) folder = FindFolder();
    return folder;
}

void Resources::SetFolder(std::string folder)
{
    // Leaves the cache as it is: what was loaded from the earlier folder stays until it is
    // released.
    AllOf().folder = std::move(folder);
}

std::string Resources::FileName(const std::string& path)
{
    std::error_code error;
    // If both files exist, the .xml file wins.
    for (const char* ending : {".xml", ".txt"})
        if (std::string name = Folder() + "/" + path + ending; files::is_regular_file(name, error)) return name;
    return {};
}

bool Resources::Exists(const std::string& path)
{
    return !FileName(path).empty();
}

std::optional<std::string> Resources::Text(const std::string& path)
{
    const std::string name = FileName(path);
    auto text = name.empty() ? std::nullopt : ReadFile(name);
    if (!text) Fatal(Folder() + "/" + path + ": there is no such resource");
    // Where Fatal() returns, the caller gets the empty text, not `nullopt`.
    if (text && text->empty()) Fatal(name + ":1: the file is empty");
    return text;
}

const SceneObject* Resources::Template(const std::string& path)
{
    auto& cache = AllOf();
    // A failed load is remembered as `nullptr`, so its problems are reported once and not at each
    // request.
    if (const auto known = cache.templates.find(path); known != cache.templates.end()) return known->second.get();
    // A template that refers back to itself, even through others, gets the incomplete object here
    // instead of being read without end.
    if (const auto known = cache.unfinished.find(path); known != cache.unfinished.end()) return known->second;
    const auto text = Text(path);
    std::unique_ptr<SceneObject> made;
    std::vector<std::string> problems;
    if (text)
        made = ReadTemplate(*text, FileName(path), problems, [&](SceneObject& object) {
            if (object.name.empty()) object.name = LastName(path);
            cache.unfinished[path] = &object;
        });
    // A pointer left here would be found again after Release() and lead to a deleted object.
    cache.unfinished.erase(path);
    Report(problems);
    return (cache.templates[path] = std::move(made)).get();
}

Atlas* Resources::LoadAtlas(const std::string& name)
{
    // The new entry starts as `nullptr` and stays so if the atlas is missing, which is therefore
    // reported only once. Release() doesn't touch atlases.
    const auto [place, isNew] = AllOf().atlases.try_emplace(name);
    if (isNew) {
        const std::string folder = Folder() + "/Atlases/" + name;
        place->second = Atlas::Load(folder);
        if (!place->second) Fatal(folder + ": there is no such atlas");
    }
    return place->second.get();
}

DataAsset* Resources::LoadAsset(const std::string& path)
{
    auto& assets = AllOf().assets;
    // An entry with an empty Ref counts as not loaded, and the file is read again.
    if (const auto known = assets.find(path); known != assets.end() && known->second) return known->second;
    const auto text = Text(path);
    if (!text) return nullptr;
    std::vector<std::string> problems;
    DataAsset* made = ReadAsset(*text, FileName(path), problems, [&](DataAsset& asset) {
        if (asset.name.empty()) asset.name = LastName(path);
        // Entered while ReadAsset() is still running, so that a reference back to this path finds
        // the asset.
        assets[path] = &asset;
    });
    Report(problems);
    return made;
}

Object* FindAssetForField(std::string_view path, FieldContext& context)
{
    // Asks first, because LoadAsset() would call Fatal() for a missing file. This way the caller
    // gets the problem through `context`.
    if (Resources::Exists(std::string(path))) return Resources::LoadAsset(std::string(path));
    context.problem = "there is no resource '" + std::string(path) + "'";
    return nullptr;
}

std::vector<std::string> Resources::List(const std::string& folder)
{
    std::vector<std::string> paths;
    std::error_code error;
    const files::path top = Folder();
    // An error ends the loop, so a missing folder gives an empty list.
    for (files::recursive_directory_iterator entry(top / folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->is_regular_file(error))
            paths.push_back(entry->path().lexically_relative(top).replace_extension().generic_string());
    std::sort(paths.begin(), paths.end());
    return paths;
}

void Resources::TemplateLater(const std::string& path, std::function<void(const SceneObject*)> loaded)
{
    // Even a cached template is passed on later: `loaded` never runs inside this call.
    FrameLoop::onInput.AddOnce(&LoadWaiting);
    AllOf().waiting.emplace_back(path, std::move(loaded));
}

void Resources::Release(const std::string& path)
{
    auto& cache = AllOf();
    if (const auto known = cache.templates.find(path); known != cache.templates.end()) {
        DeleteAtFrameEnd(std::move(known->second));
        // This also forgets a failed load, so the next request tries the file again.
        cache.templates.erase(known);
    }
    if (const auto known = cache.assets.find(path); known != cache.assets.end()) {
        if (known->second) Destroy(*known->second);
        cache.assets.erase(known);
    }
}

void Resources::ReleaseUnused()
{
    auto& cache = AllOf();
    // Release() erases from the maps, so the paths are collected before the first call. An asset
    // that only a released template used still has its second handle now and stays until a later
    // call.
    std::vector<std::string> unused;
    for (const auto& [path, object] : cache.templates)
        if (!object || object->ShareLife()->handles == 0) unused.push_back(path);
    for (const auto& [path, asset] : cache.assets)
        if (!asset || asset->ShareLife()->handles == 1) unused.push_back(path); // only the cache has a Ref
    for (const auto& path : unused) Release(path);
}
