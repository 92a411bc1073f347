#include "services/local_platform.h"

#include "account/account.h"
#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "engine/application.h"
#include "engine/archive.h"
#include "engine/disk.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/record_store.h"
#include "engine/resources.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "stages/context_snapshot.h"
#include "ui/menu_data.h"

#include <cstdlib>
#include <filesystem>
#include <sys/stat.h>

DEFINE_CLASS(LocalPlatform)

namespace files = std::filesystem;

namespace {
constexpr const char* signedInKey = "local_platform_player";
constexpr const char* startsKey = "loaded_save_starts";
constexpr int mostStarts = 3; // a few may have been cut off by the player
constexpr const char* doneKey = "loaded_save_done";
constexpr const char *archiveName = "SaveData.zip", *olderName = "SaveData.before.zip", *savesName = "saves.db";

std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string CloudRoot()
{
    const std::string chosen = Variable("EMBERWALL_CLOUD");
    return chosen.empty() ? Application::DataFolder() : chosen;
}

// The copies of the player. In a data folder his save has a folder of his name, so that they lie further below.
std::string CloudFolder()
{
    const std::string root = CloudRoot();
    std::error_code error;
    const bool isDataFolder = root == Application::DataFolder() || files::exists(root + "/preferences.db", error);
    return root + (isDataFolder ? "/Cloud/" : "/") + AccountIdentity::localUserID + "/";
}

// Earlier versions kept them beside the save all the same. They would go with it, and keep that of a guest away.
void MoveCopies()
{
    const std::string beside = CloudRoot() + "/" + AccountIdentity::localUserID + "/", folder = CloudFolder();
    std::error_code error;
    for (const char* name : {olderName, archiveName}) {
        if (!files::exists(beside + name, error) || files::exists(folder + name, error)) continue;
        files::create_directories(folder, error);
        Disk::MoveDurably(beside + name, folder + name);
    }
}

// What an archive says of itself, so that nobody gets the save of somebody else.
std::string Note()
{
    return "Emberwall: " + AccountIdentity::localUserID;
}

std::string InDataFolder(const std::string& name)
{
    return Application::DataFolder() + "/" + name;
}

// Where the player's save waits until that from the cloud has started: a name that no save has.
std::string Replaced()
{
    return InDataFolder("..before-" + AccountIdentity::localUserID);
}

// What is deleted has this name meanwhile: half of it must not be taken for a save.
std::string Doomed()
{
    return InDataFolder("..done");
}

// Puts another folder in the place of the player's save, which gets another name. What fails leaves both as they are.
bool ReplaceSave(const std::string& folder, const std::string& aside)
{
    const std::string save = InDataFolder(AccountIdentity::localUserID);
    std::error_code error;
    files::rename(save, aside, error); // he may have none
    if (Disk::MoveDurably(folder, save)) return true;
    files::rename(aside, save, error);
    return false;
}

// The saves in an archive, opened in a folder of their own for as long as this lives.
class OpenCopy {
public:
    explicit OpenCopy(const std::string& archive)
    {
        std::error_code error;
        files::remove_all(InDataFolder(folder), error);
        if (!files::is_regular_file(archive, error) || files::file_size(archive, error) > Archive::largest) return;
        if (Archive::Note(archive) != Note()) {
            Log::Warning(archive + ": not a save of " + AccountIdentity::localUserID);
            return;
        }
        files::create_directories(InDataFolder(folder), error);
        if (Archive::Unpack(archive, savesName, InDataFolder(folder) + "/" + savesName))
            saves = std::make_unique<RecordStore>(std::string(folder) + "/" + savesName, SavePackage::layout);
    }
    ~OpenCopy()
    {
        saves.reset();
        std::error_code error;
        files::remove_all(InDataFolder(folder), error);
    }

    bool isWhole() const { return saves && saves->Holds("Account.txt") && !saves->wasDamaged(); }
    bool isOfLaterVersion() const { return saves && saves->isOfLaterVersion(); }
    ContextSnapshot Progress() const
    {
        ContextSnapshot scenario;
        const std::string* record = saves->Load("Context.txt", std::string(EnumName(ContextName::Scenario)));
        return record && FromRecord(*record, scenario) ? scenario : ContextSnapshot();
    }
    // They become the player's saves, and his own get another name. What fails leaves these where they are.
    bool Replace(const std::string& aside)
    {
        saves.reset();
        return ReplaceSave(InDataFolder(folder), aside);
    }

private:
    static constexpr const char* folder = "..copy"; // a name that no save has
    std::unique_ptr<RecordStore> saves;
};

std::string UserName()
{
    const std::string user = Variable("USER");
    return SavePackage::isFolderName(user) ? user : "Keeper";
}

// Never that of a guest.
std::string FolderOf(const std::string& player)
{
    return "Player-" + player;
}

bool CopyFile(const std::string& source, const std::string& target)
{
    const std::optional<std::string> content = Resources::ReadFile(source);
    return content && Disk::WriteDurably(target, *content);
}

// On the disk before anything moves: this start may not reach the city.
void TellLater(const char* news)
{
    Preferences::SetInt(news, 1);
    Preferences::Sync();
}

// One that can't be deleted would take the player's place again at each start.
void DeleteLoaded(const std::string& archive)
{
    std::error_code error;
    files::remove(archive, error);
    if (!error) return Preferences::Remove(doneKey);
    Preferences::SetInt(doneKey, 1);
    Preferences::Sync();
}

void SetPlayer(const std::string& name)
{
    AccountIdentity::localUserID = name.empty() ? "" : FolderOf(name);
    PlatformServices::userName = name;
    if (!name.empty()) MoveCopies();
}
}

std::string LocalPlatform::ForgottenPlayer()
{
    // Whoever has signed out, or plays as a guest, is remembered as such.
    const int signedIn = static_cast<int>(Platform::GameServices);
    const bool isForgotten =
        !Preferences::Has(signedInKey) && Preferences::Int(AppPreferences::SocialModeTag, signedIn) == signedIn;
    // Where nothing can be read any more he must hear of it, too.
    const std::string folder = FolderOf(UserName());
    const bool isHere = SavePackage::HoldsRecords(folder) || SavePackage::wasDamaged(folder + "/Account.txt");
    return isForgotten && isHere ? UserName() : "";
}

void LocalPlatform::Initialize()
{
    const std::string name = Preferences::Text(signedInKey);
    if (name.empty()) return;
    SetPlayer(name);
    PlatformManager::i->currentPlatform = this;
    TakeOverLoadedSave();
}

void LocalPlatform::Login(Answer answer)
{
    const std::string name = UserName();
    if (SavePackage::isOfLaterVersion(FolderOf(name))) {
        // Each start would end before it, and what he has as a guest would be out of reach.
        if (answer) answer(false, ofLaterVersion);
        return;
    }
    // Before what he has played as a guest moves to where only he who has signed in finds it.
    Preferences::SetText(signedInKey, name);
    Preferences::Sync();
    SetPlayer(name);
    // A copy may wait for him since before the preferences were lost.
    if (TakeOverLoadedSave()) TellLater("Account_Notice_LOAD_SUCCESS");
    if (SavePackage::HoldsRecords(AccountIdentity::localUserID) && Account::HasGuestPlayed())
        TellLater("Account_Login_Again_Text");
    if (answer) answer(true, "");
}

void LocalPlatform::Logout()
{
    Preferences::SetText(signedInKey, "");
    SetPlayer("");
}

void LocalPlatform::ViewAchievement()
{
    if (auto* tasks = dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Quest"))) tasks->Open();
}

void LocalPlatform::ViewLeaderboard()
{
    if (OpenBoard) OpenBoard();
}

std::optional<PlatformController::Copy> LocalPlatform::LastCopy()
{
    const std::string archive = CloudFolder() + archiveName;
    const OpenCopy copy(archive);
    struct stat state;
    if (!copy.isWhole() || stat(archive.c_str(), &state) != 0) return std::nullopt;
    const std::int64_t written = WallClock::ticksAt1970 + state.st_mtime * WallClock::ticksPerSecond;
    const ContextSnapshot progress = copy.Progress();
    return Copy{progress.stage_quality_max, progress.stage_idx_max, WallClock::FromTicks(WallClock::ToLocal(written))};
}

// The new archive is opened before it takes the place of the last one.
void LocalPlatform::CloudSave()
{
    const std::string archive = CloudFolder() + archiveName, fresh = archive + ".new";
    std::error_code error;
    if (OpenCopy(archive).isOfLaterVersion()) return OnCloudProcessEnd(false, ofLaterVersion);
    files::create_directories(CloudFolder(), error);
    for (const auto& entry : files::directory_iterator(CloudFolder(), error)) // what was cut off
        if (entry.path().string().starts_with(fresh)) files::remove(entry, error);
    bool isSaved = SavePackage::Commit() && SavePackage::Sync() && SavePackage::CloseFolder(AccountIdentity::ID) &&
                   Archive::Pack(InDataFolder(AccountIdentity::ID) + "/" + savesName, fresh, Note()) &&
                   OpenCopy(fresh).isWhole();
    if (isSaved && files::exists(archive, error) && OpenCopy(archive).isWhole())
        isSaved = CopyFile(archive, CloudFolder() + olderName);
    isSaved = isSaved && Disk::MoveDurably(fresh, archive);
    if (!isSaved) files::remove(fresh, error);
    OnCloudProcessEnd(isSaved, isSaved ? "" : "The save could not be packed");
}

// It only puts the archive where the next start looks for it: until then the old save stays whole.
void LocalPlatform::CloudLoad()
{
    const std::string source = CloudFolder() + archiveName;
    std::error_code error;
    if (!files::exists(source, error)) return OnCloudProcessEnd(false, "Nothing in the cloud");
    if (OpenCopy(source).isOfLaterVersion()) return OnCloudProcessEnd(false, ofLaterVersion);
    const bool isLoaded = OpenCopy(source).isWhole() && CopyFile(source, PlatformManager::i->SaveFilePath);
    if (isLoaded) Preferences::Remove(doneKey);
    OnCloudProcessEnd(isLoaded, isLoaded ? "" : "The archive in the cloud can't be used");
}

// Before the account looks for its record. The archive goes last, so whatever interrupts this is done again. Whether
// the save is now that from the cloud.
bool LocalPlatform::TakeOverLoadedSave()
{
    const std::string archive = InDataFolder(archiveName);
    std::error_code error;
    if (!SavePackage::CloseFolder(AccountIdentity::localUserID)) return false;
    if (Preferences::Has(doneKey)) DeleteLoaded(archive);
    const bool isWaiting = files::exists(archive, error) && !Preferences::Has(doneKey);
    const bool isOldThere = files::exists(Replaced(), error); // the last one hasn't reached the city yet
    if (!isWaiting && (!isOldThere || Preferences::Int(startsKey) < mostStarts)) return false;
    files::remove_all(Doomed(), error);
    OpenCopy copy(archive);
    const bool isTaken = isWaiting && copy.isWhole() && copy.Replace(isOldThere ? Doomed() : Replaced());
    // With no save to play on with, as on a full disk, this start ends before the city, and the next one tries again.
    if (!isTaken && !isOldThere && SavePackage::isInaccessible(AccountIdentity::localUserID)) return false;
    if (!isTaken) TellLater("Account_CloudLoad_Lost");
    if (!isTaken && isOldThere) ReplaceSave(Replaced(), Doomed());
    files::remove_all(Doomed(), error);
    Preferences::Remove(startsKey);
    if (isWaiting) DeleteLoaded(archive);
    return isTaken;
}

void LocalPlatform::CountLoadedSaveStart()
{
    std::error_code error;
    if (!files::exists(Replaced(), error)) return;
    Preferences::SetInt(startsKey, Preferences::Int(startsKey) + 1);
    Preferences::Flush();
}

void LocalPlatform::DropReplacedSave()
{
    Preferences::Remove(startsKey);
    std::error_code error;
    files::remove_all(Doomed(), error);
    files::rename(Replaced(), Doomed(), error);
    files::remove_all(Doomed(), error);
}
