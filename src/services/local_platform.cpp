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
#include "engine/screen.h"
#include "stages/context_snapshot.h"
#include "ui/menu_data.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

DEFINE_CLASS(LocalPlatform)

namespace files = std::filesystem;

namespace {
constexpr const char* signedInKey = "local_platform_player";
constexpr const char* savesName = "saves.db";

// Returns the identity of a signed-in player, which is also the name of their save folder. Guests never have such an
// identity.
std::string IdentityOf(const std::string& player)
{
    return "Player-" + player;
}

// --- the player's folders and files

CloudFolder Cloud()
{
    return CloudFolder(AccountIdentity::localUserID);
}

// Returns the text that marks an archive as this player's. Other players can't load the archive.
std::string Note()
{
    return "Emberwall: " + AccountIdentity::localUserID;
}

std::string InDataFolder(const std::string& name)
{
    return Application::DataFolder() + "/" + name;
}

// --- copies of the save

// Unpacks an archive's saves into a temporary folder, which the destructor deletes.
class OpenCopy {
public:
    explicit OpenCopy(const std::string& source) : source(source)
    {
        Clear();
        struct stat state;
        if (stat(source.c_str(), &state) != 0 || !S_ISREG(state.st_mode) ||
            static_cast<std::size_t>(state.st_size) > Archive::largest)
            return;
        time = state.st_mtime;
        // In a folder that several computers share, each access can take long. So the archive is unpacked from a copy.
        std::error_code error;
        const std::string archive = InDataFolder(archiveName);
        if (!files::copy_file(source, archive, error)) return;
        if (Archive::Note(archive) != Note()) {
            Log::Warning(source + ": not a save of " + AccountIdentity::localUserID);
            return;
        }
        files::create_directories(InDataFolder(folder), error);
        if (Archive::Unpack(archive, savesName, InDataFolder(folder) + "/" + savesName))
            saves = std::make_unique<RecordStore>(std::string(folder) + "/" + savesName, SavePackage::layout);
    }
    ~OpenCopy()
    {
        saves.reset();
        Clear();
    }

    const std::string source; // path of the archive

    bool isWhole() const { return saves && saves->Holds("Account.txt") && !saves->wasDamaged(); }
    bool isOfLaterVersion() const { return saves && saves->isOfLaterVersion(); }
    std::time_t written() const { return time; }
    ContextSnapshot Progress() const
    {
        ContextSnapshot scenario;
        const std::string* record = saves->Load("Context.txt", std::string(EnumName(ContextName::Scenario)));
        return record && FromRecord(*record, scenario) ? scenario : ContextSnapshot();
    }
    // Moves the archive itself to `target`.
    bool MoveArchive(const std::string& target) { return Disk::MoveDurably(InDataFolder(archiveName), target); }
    // Replaces the player's save with the unpacked one.
    bool Install()
    {
        saves.reset();
        std::error_code error;
        const std::string own = InDataFolder(AccountIdentity::localUserID + "/" + savesName);
        files::create_directories(files::path(own).parent_path(), error);
        files::remove(own + "-wal", error); // SQLite would apply the log of the old save to the new one
        return !error && Disk::MoveDurably(InDataFolder(folder) + "/" + savesName, own);
    }

private:
    static void Clear()
    {
        std::error_code error;
        for (const char* name : {folder, archiveName}) files::remove_all(InDataFolder(name), error);
    }

    static constexpr const char *folder = "..copy", *archiveName = "..copy.zip"; // no save can have such names
    std::time_t time = 0;
    std::unique_ptr<RecordStore> saves;
};

// Opens the first of these archives that can be used or that a later version of the game has saved. Skips the others,
// which may be damaged or out of reach at the moment. Returns `nullptr` if no archive is left.
std::unique_ptr<OpenCopy> OpenFirstCopy(const std::vector<std::string>& archives)
{
    for (const std::string& archive : archives) {
        auto copy = std::make_unique<OpenCopy>(archive);
        if (copy->isWhole() || copy->isOfLaterVersion()) return copy;
    }
    return nullptr;
}

// Packs the player's save and returns the archive. Returns `nullopt` if there is no room for it.
std::optional<std::string> PackSave()
{
    const std::string folder = InDataFolder("..packed") + "/"; // no save can have such a name
    std::error_code error;
    files::create_directories(folder, error);
    std::optional<std::string> content;
    if (SavePackage::Copy(AccountIdentity::ID, folder + savesName) &&
        Archive::Pack(folder + savesName, folder + "SaveData.zip", Note()))
        content = Resources::ReadFile(folder + "SaveData.zip");
    files::remove_all(folder, error);
    return content;
}

// --- the names of players

std::string UserName()
{
    const char* user = std::getenv("USER");
    if (user && SavePackage::isFolderName(user)) return user;
    const passwd* account = getpwuid(getuid());
    return account && SavePackage::isFolderName(account->pw_name) ? account->pw_name : "Keeper";
}

void SetPlayer(const std::string& name)
{
    AccountIdentity::localUserID = name.empty() ? "" : IdentityOf(name);
    PlatformServices::userName = name;
}

// Makes APP show one of LocalPlatform::messages in the lobby. Waits until the preference is on the disk, because the
// game may end before it reaches the lobby.
void ShowMessageLater(const char* text)
{
    Preferences::SetInt(text, 1);
    Preferences::Sync();
}
}

std::string LocalPlatform::ForgottenPlayer()
{
    // Signing out and choosing to play as a guest leave a trace in the preferences. Without one, the preferences were
    // lost.
    const int signedIn = static_cast<int>(Platform::GameServices);
    const bool isForgotten =
        !Preferences::Has(signedInKey) && Preferences::Int(AppPreferences::SocialModeTag, signedIn) == signedIn;
    const std::string name = UserName();
    return isForgotten && SavePackage::HoldsRecords(IdentityOf(name)) ? name : "";
}

std::vector<std::string> LocalPlatform::OtherPlayers()
{
    const std::string prefix = IdentityOf("");
    std::vector<std::string> players;
    std::error_code error;
    for (files::directory_iterator entry(Application::DataFolder(), error), end; !error && entry != end;
         entry.increment(error)) {
        const std::string folder = entry->path().filename();
        const std::string player = folder.starts_with(prefix) ? folder.substr(prefix.size()) : "";
        if (!player.empty() && player != UserName() && SavePackage::HoldsRecords(folder)) players.push_back(player);
    }
    std::ranges::sort(players);
    return players;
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
    const std::string chosen = std::exchange(chosenPlayer, {});
    const std::string name = chosen.empty() ? UserName() : chosen;
    if (SavePackage::isOfLaterVersion(IdentityOf(name))) {
        // Signing in would end every start before the lobby. Note that the player stays a guest. Otherwise
        // ForgottenPlayer() would ask them at the next start.
        Account::ChangeSocialMode(static_cast<int>(Platform::Guest));
        if (answer) answer(false, ofLaterVersion);
        return;
    }
    // Writes the name to the disk before the guest's save moves to the player's folder. Without the name, the next
    // start wouldn't find the save there.
    Preferences::SetText(signedInKey, name);
    Preferences::Sync();
    if (Account::i && Preferences::isFailing()) {
        // The game must restart to use the player's save, and would then have forgotten who has signed in.
        Preferences::SetText(signedInKey, "");
        if (answer) answer(false, "The sign-in could not be saved");
        return;
    }
    SetPlayer(name);
    // Initialize() normally installs a save that was loaded from the cloud. But if no player was signed in at that
    // start, for example because the preferences were lost, the archive is still waiting.
    if (TakeOverLoadedSave()) ShowMessageLater("Account_Notice_LOAD_SUCCESS");
    if (SavePackage::HoldsRecords(AccountIdentity::localUserID) && Account::HasGuestPlayed())
        ShowMessageLater("Account_Login_Again_Text");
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
    const std::unique_ptr<OpenCopy> copy = OpenFirstCopy(Cloud().FindCopies());
    described = copy ? copy->source : "";
    if (!copy || copy->isOfLaterVersion()) return std::nullopt;
    const std::int64_t written = WallClock::ticksAt1970 + copy->written() * WallClock::ticksPerSecond;
    const ContextSnapshot progress = copy->Progress();
    return Copy{progress.stage_quality_max, progress.stage_idx_max, WallClock::FromTicks(WallClock::ToLocal(written))};
}

void LocalPlatform::CloudSave()
{
    const CloudFolder cloud = Cloud();
    if (const auto copy = OpenFirstCopy(cloud.FindCopies()); copy && copy->isOfLaterVersion())
        return OnCloudProcessEnd(false, ofLaterVersion);
    const std::optional<std::string> save = PackSave();
    if (!save) return OnCloudProcessEnd(false, "The save could not be packed");
    StartCoroutine(WriteCopy(cloud, *save));
}

// Writes the copy in another thread, because the window would freeze while a slow folder stores it. Without a window,
// waits for the thread, because tests and tours must not depend on its speed.
Coroutine LocalPlatform::WriteCopy(CloudFolder cloud, std::string save)
{
    auto writing = std::async(std::launch::async, [&] { return cloud.Save(save); });
    while (Screen::hasWindow() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        co_await NextFrame();
    const bool isSaved = writing.get();
    OnCloudProcessEnd(isSaved, isSaved ? "" : "The copy could not be written to " + cloud.path());
}

// Only copies the archive to where the next start looks for it. Until then, the player's save stays in use.
void LocalPlatform::CloudLoad()
{
    // The player has agreed to the copy that was described. If it is out of reach now, no other may replace their save.
    const auto copy = OpenFirstCopy({std::exchange(described, {})});
    if (copy && copy->isOfLaterVersion()) return OnCloudProcessEnd(false, ofLaterVersion);
    const bool isLoaded = copy && copy->MoveArchive(PlatformManager::i->SaveFilePath);
    OnCloudProcessEnd(isLoaded, isLoaded ? "" : "The cloud has no copy that can be used");
}

bool LocalPlatform::TakeOverLoadedSave()
{
    const std::string archive = InDataFolder("SaveData.zip");
    std::error_code error;
    if (!files::exists(archive, error) || !SavePackage::CloseFolder(AccountIdentity::localUserID)) return false;
    OpenCopy copy(archive);
    const bool isInstalled = copy.isWhole() && copy.Install();
    if (!isInstalled) ShowMessageLater("Account_CloudLoad_Lost");
    files::remove(archive, error); // last, so that the next start repeats whatever was interrupted
    return isInstalled;
}
