#include "services/local_platform.h"

#include "common/platform_services.h"
#include "data/account_identity.h"
#include "platform/application.h"
#include "platform/archive.h"
#include "platform/log.h"
#include "platform/preferences.h"
#include "platform/resources.h"
#include "platform/save_package.h"
#include "screens/lobby/ui_lobby_context.h"
#include "ui/menu_data.h"
#include "ui/ui.h"

#include <cstdlib>
#include <filesystem>

DEFINE_CLASS(LocalPlatform)

namespace files = std::filesystem;

namespace {
constexpr const char* signedInKey = "local_platform_player";
constexpr const char* archiveName = "/SaveData.zip";

std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string CloudFolder()
{
    const std::string own = Variable("EMBERWALL_CLOUD");
    return (own.empty() ? Application::DataFolder() + "/Cloud" : own) + "/" + AccountIdentity::localUserID;
}

// What an archive says of itself, so that nobody gets the save of somebody else.
std::string Note()
{
    return "Emberwall: " + AccountIdentity::localUserID;
}

bool isOurs(const std::string& archive)
{
    const auto note = Archive::Note(archive);
    if (note && *note != Note()) Log::Warning(archive + ": not a save of " + AccountIdentity::localUserID);
    return note == Note();
}

void SetPlayer(const std::string& name)
{
    AccountIdentity::localUserID = name.empty() ? "" : "Player-" + name; // never the folder of a guest
    PlatformServices::userName = name;
}
}

void LocalPlatform::Initialize()
{
    if (!Preferences::Has(signedInKey)) return;
    SetPlayer(Preferences::Text(signedInKey));
    PlatformManager::i->currentPlatform = this;
    TakeOverLoadedSave();
}

void LocalPlatform::Login(Answer answer)
{
    const std::string user = Variable("USER");
    const std::string name = SavePackage::isFolderName(user) ? user : "Keeper";
    Preferences::SetText(signedInKey, name);
    SetPlayer(name);
    if (answer) answer(true, "");
}

void LocalPlatform::Logout()
{
    Preferences::Remove(signedInKey);
    SetPlayer("");
}

void LocalPlatform::ViewAchievement()
{
    if (auto* tasks = dynamic_cast<MenuData*>(Resources::FindAsset("Menus/Quest"))) tasks->Open();
}

void LocalPlatform::ViewLeaderboard()
{
    if (auto* lobby = UI::i->object().GetBelow<UILobbyContext>()) lobby->OpenRank();
}

void LocalPlatform::CloudSave()
{
    std::error_code error;
    files::create_directories(CloudFolder(), error);
    const bool isSaved =
        SavePackage::CloseFolder(AccountIdentity::ID) &&
        Archive::Pack(Application::DataFolder() + "/" + AccountIdentity::ID, CloudFolder() + archiveName, Note());
    OnCloudProcessEnd(isSaved, isSaved ? "" : "The save could not be packed");
}

// It only puts the archive where the next start looks for it: until then the old save stays whole.
void LocalPlatform::CloudLoad()
{
    const std::string& target = PlatformManager::i->SaveFilePath;
    const std::string unfinished = target + ".part";
    std::error_code error;
    files::copy_file(CloudFolder() + archiveName, unfinished, files::copy_options::overwrite_existing, error);
    if (error) return OnCloudProcessEnd(false, "Nothing in the cloud: " + error.message());
    const bool isLoaded = isOurs(unfinished) && (files::rename(unfinished, target, error), !error);
    if (!isLoaded) files::remove(unfinished, error);
    OnCloudProcessEnd(isLoaded, isLoaded ? "" : "The archive in the cloud can't be used");
}

// Before the account looks for its record. The archive goes last, so whatever interrupts this is done again.
void LocalPlatform::TakeOverLoadedSave()
{
    const std::string archive = Application::DataFolder() + archiveName;
    std::error_code error;
    if (!files::exists(archive, error)) return;
    const std::string& player = AccountIdentity::localUserID;
    const std::string unpacked = Application::DataFolder() + "/..loaded"; // a name that no save has
    if (isOurs(archive) && Archive::Unpack(archive, unpacked)) {
        if (!SavePackage::DeleteFolder(player)) return;
        files::rename(unpacked, Application::DataFolder() + "/" + player, error);
        if (error) return Log::Error("The save from the cloud was not taken over: " + error.message());
    }
    files::remove(archive, error);
}
