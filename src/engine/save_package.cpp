/*
 * Keeps one RecordStore for each save folder in use and passes calls on to the right one. A file
 * name is split at its first slash: the folder picks the store, and the store gets the rest as the
 * name. The first use of any store also connects the frame loop's events, through which changes
 * are written after a frame, on pause and on quit. Moving or deleting a folder first takes its
 * store out of the map, because the store works on files inside that folder.
 */
#include "engine/save_package.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/record_store.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <utility>

namespace files = std::filesystem;

namespace {
// Set by StopWriting() and not reset, so it holds until the process ends.
bool writingStopped = false;

// The map is built at the first call, so it is ready even if the static initializer of another
// file needs it. A store lives until its folder is erased from here.
std::map<std::string, std::unique_ptr<RecordStore>>& OpenFolders()
{
    static std::map<std::string, std::unique_ptr<RecordStore>> open;
    return open;
}

void CommitAndSync()
{
    // Commit first, because Sync() only secures what has already been written.
    SavePackage::Commit();
    SavePackage::Sync();
}

void ConnectToFrames()
{
    static bool isConnected = false;
    // Only the first call sees false here. Without this, each access to a store would add the
    // handlers again.
    if (std::exchange(isConnected, true)) return;
    FrameLoop::onFrameEnd.Add(&SavePackage::CommitFrame);
    FrameLoop::onPause.Add(+[](bool isPaused) {
        if (isPaused) CommitAndSync(); // the system may end a paused game at any time
    });
    FrameLoop::onQuit.Add(&CommitAndSync);
}

RecordStore& StoreOf(const std::string& folder)
{
    ConnectToFrames();
    // For a new folder this inserts an empty pointer, which the next line fills. The folder
    // becomes part of a path, so callers must have checked it with isFolderName().
    auto& store = OpenFolders()[folder];
    if (!store) store = std::make_unique<RecordStore>(folder + "/saves.db", SavePackage::layout);
    return *store;
}

// Splits the name of a file such as "Default/Unit.txt". Returns the store of the folder "Default", and the rest,
// "Unit.txt". If the name is invalid, logs an error and returns `nullptr` for the store.
std::pair<RecordStore*, std::string> Find(const std::string& file)
{
    // Only the first slash separates. "Default/a/b.txt" leaves the name "a/b.txt", which
    // isFolderName() then rejects because of its slash.
    const std::size_t separator = file.find('/');
    if (separator != std::string::npos) {
        const std::string folder = file.substr(0, separator), name = file.substr(separator + 1);
        if (SavePackage::isFolderName(folder) && SavePackage::isFolderName(name)) return {&StoreOf(folder), name};
    }
    Log::Error("Not the name of a save file: \"" + file + "\"");
    return {};
}

std::string FolderPath(const std::string& folder)
{
    return Application::DataFolder() + "/" + folder;
}

bool Report(const std::string& what, const std::error_code& error)
{
    if (error) Log::Error(what + ": " + error.message());
    return !error;
}
}

void SavePackage::Save(const std::string& file, const std::string& tag, std::string record)
{
    if (writingStopped) return;
    if (const auto [store, name] = Find(file); store) store->Save(name, tag, std::move(record));
}

std::optional<std::string> SavePackage::Load(const std::string& file, const std::string& tag)
{
    const auto [store, name] = Find(file);
    // The store returns a pointer to its own bytes. They are copied below, so the caller's record
    // doesn't depend on later changes to the store.
    const std::string* record = store ? store->Load(name, tag) : nullptr;
    return record ? std::optional(*record) : std::nullopt;
}

bool SavePackage::Exists(const std::string& file)
{
    const auto [store, name] = Find(file);
    return store && (store->isInaccessible() || store->Holds(name));
}

bool SavePackage::Exists(const std::string& file, const std::string& tag)
{
    const auto [store, name] = Find(file);
    return store && store->Load(name, tag);
}

bool SavePackage::isFailing()
{
    return std::ranges::any_of(OpenFolders(), [](const auto& open) { return open.second->isFailing(); });
}

std::vector<std::string> SavePackage::Tags(const std::string& file)
{
    const auto [store, name] = Find(file);
    return store ? store->Tags(name) : std::vector<std::string>();
}

void SavePackage::Delete(const std::string& file, const std::string& tag)
{
    if (writingStopped) return;
    if (const auto [store, name] = Find(file); store) store->Delete(name, tag);
}

void SavePackage::SetAside(const std::string& file, const std::string& tag)
{
    Log::Error("Saved record cannot be read, a copy is kept: " + file + "?tag=" + tag);
    if (const auto [store, name] = Find(file); store) store->SetAside(name, tag);
}

bool SavePackage::isFolderName(std::string_view name)
{
    // Rejecting ".." anywhere also keeps save folders apart from "..deleted", which DeleteFolder()
    // uses. The length 3 is needed because the text contains a null character, where the view
    // would otherwise end.
    return !name.empty() && name != "." && name.find("..") == name.npos &&
           name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

bool SavePackage::HoldsRecords(const std::string& folder)
{
    if (!isFolderName(folder)) return false;
    const RecordStore& store = StoreOf(folder);
    return store.isInaccessible() || !store.isEmpty();
}

bool SavePackage::isInaccessible(const std::string& folder)
{
    return isFolderName(folder) && StoreOf(folder).isInaccessible();
}

bool SavePackage::isOfLaterVersion(const std::string& folder)
{
    return isFolderName(folder) && StoreOf(folder).isOfLaterVersion();
}

bool SavePackage::wasDamaged(const std::string& folder)
{
    return isFolderName(folder) && StoreOf(folder).wasDamaged();
}

void SavePackage::ForgetDamage(const std::string& folder)
{
    if (isFolderName(folder)) StoreOf(folder).ForgetDamage();
}

bool SavePackage::MoveFolder(const std::string& from, const std::string& to)
{
    // If closing fails, nothing is moved, and the unwritten changes stay in their open store.
    if (writingStopped || !isFolderName(from) || !isFolderName(to) || !CloseFolder(from) || !CloseFolder(to))
        return false;
    std::error_code error;
    files::rename(FolderPath(from), FolderPath(to), error);
    return Report("Save folder not moved from " + from + " to " + to, error);
}

bool SavePackage::DeleteFolder(const std::string& folder)
{
    if (writingStopped || !isFolderName(folder)) return false;
    // Unlike CloseFolder(), this doesn't ask for a write first, since the records are about to be
    // deleted.
    OpenFolders().erase(folder);
    // Rename the folder first. Otherwise, if the game is killed during the deletion, the remaining files would look
    // like a save.
    const std::string doomed = FolderPath("..deleted");
    std::error_code error;
    // Clears what an interrupted deletion has left. A folder can't be renamed to one that still
    // has files.
    files::remove_all(doomed, error);
    if (!files::is_directory(FolderPath(folder), error)) return true;
    files::rename(FolderPath(folder), doomed, error);
    if (!Report("Save folder not deleted: " + folder, error)) return false;
    // The save is already gone under its own name, so the result doesn't depend on this step. The
    // next deletion removes any leftovers.
    files::remove_all(doomed, error);
    return true;
}

bool SavePackage::Copy(const std::string& folder, const std::string& path)
{
    return isFolderName(folder) && StoreOf(folder).WriteTo(path);
}

bool SavePackage::CloseFolder(const std::string& folder)
{
    const auto open = OpenFolders().find(folder);
    if (open == OpenFolders().end()) return true;
    // After a failed write the store stays open, because it holds the only copy of the changes.
    if (!writingStopped && !open->second->Write()) return false;
    OpenFolders().erase(open);
    return true;
}

bool SavePackage::Commit()
{
    if (writingStopped) return true;
    bool isWritten = true;
    // With &= every store gets its turn, even after another has failed.
    for (const auto& [folder, store] : OpenFolders()) isWritten &= store->Write();
    return isWritten;
}

void SavePackage::CommitFrame()
{
    if (writingStopped) return;
    // The result isn't needed: failed changes stay in memory, and the end of a later frame tries
    // again.
    for (const auto& [folder, store] : OpenFolders()) store->Write(true);
}

bool SavePackage::Sync()
{
    if (writingStopped) return true;
    bool isSynced = true;
    for (const auto& [folder, store] : OpenFolders()) isSynced &= store->Sync();
    return isSynced;
}

void SavePackage::StopWriting()
{
    writingStopped = true;
}
