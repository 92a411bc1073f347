/*
 * Requests the publisher's settings, merges them into one map that lasts as long as the program,
 * and tells the kits when they can start. OnWake and a resume after a pause lead to
 * RequestQarnJson, whose answer arrives later in TakeSettings. NetJsonResponse::Read checks the
 * outer form of the answer there, and its info text is then parsed as a second JSON object.
 */
#include "services/web_services.h"

#include "common/time_controller.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "services/pavo_sdk.h"

DEFINE_CLASS(WebServices)
DEFINE_CLASS(RemoteConfiguration)

const WebServices& WebServices::Find()
{
    // Stands in when the asset is missing or of another type. Being static, it stays valid behind
    // the returned reference.
    static const WebServices none;
    const auto* asset = dynamic_cast<const WebServices*>(Resources::LoadAsset("Settings/WebServices"));
    return asset ? *asset : none;
}

std::optional<NetJsonResponse> NetJsonResponse::Read(const WebRequest::Answer& answer)
{
    const auto members = answer.isSuccess ? ReadJsonObject(answer.text) : std::nullopt;
    if (!members || !members->contains("errstr")) {
        Log::Error("A web service has not answered: " + (answer.isSuccess ? "this is no answer" : answer.text));
        return std::nullopt;
    }
    // Unlike errstr, info may be missing and then reads as an empty text.
    const auto info = members->find("info");
    return NetJsonResponse{members->at("errstr"), info == members->end() ? "" : info->second};
}

// --- the configuration

static std::map<std::string, std::string>& Settings()
{
    static std::map<std::string, std::string> settings;
    return settings;
}

std::string RemoteConfiguration::getConfigJsonData(const std::string& key)
{
    const auto found = Settings().find(key);
    return found == Settings().end() ? "0" : found->second;
}

std::string RemoteConfiguration::getConfigJson()
{
    return WriteJsonObject(Settings());
}

void RemoteConfiguration::RequestQarnJson()
{
    // Set when the request is sent, not when it succeeds, so a resume without a pause before it
    // sends no second request.
    isLoaded = true;
    const std::string& host = WebServices::Find().configuration;
    // Without an address no answer will come, so the event is raised at once.
    if (host.empty()) return PavoSDK::OnJsonComplete.Raise();
    WebRequest::Get(host + "/capi/config", {{"gameid", PavoSDK::GetGameId()}, {"type", "a"}},
                    Bind<&RemoteConfiguration::TakeSettings>(this));
}

void RemoteConfiguration::TakeSettings(const WebRequest::Answer& answer)
{
    const auto response = NetJsonResponse::Read(answer);
    if (response && response->isSuccess()) {
        if (const auto info = ReadJsonObject(response->info)) {
            for (const auto& [key, value] : *info) Settings()[key] = value;
            // Passes on the merged map, so values from earlier answers are included.
            TimeController::SetDefaultLoadData(getConfigJson());
        } else {
            Log::Error("The publisher's configuration holds no settings");
        }
    }
    // Starts the publisher's kits, which need keys from the settings. Without a network, they don't start yet: the game
    // requests the settings again when it resumes after a pause.
    if (!answer.isOffline) PavoSDK::OnJsonComplete.Raise();
}

void RemoteConfiguration::OnWake()
{
    // Must come before the request, which can raise OnJsonComplete before it returns; handlers may
    // then already ask for settings.
    PavoSDK::getConfigJsonData = &getConfigJsonData;
    RequestQarnJson();
}

void RemoteConfiguration::OnApplicationPause(bool paused)
{
    if (paused)
        isLoaded = false;
    else if (!isLoaded)
        RequestQarnJson();
}
