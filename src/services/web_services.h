// The publisher's web services: their addresses, the form of their answers, and the configuration that one of them
// holds for this game.
#pragma once

#include "engine/data_asset.h"
#include "engine/scene_object.h"
#include "engine/web_request.h"

#include <optional>
#include <string>

// The addresses of the services, from resources/Settings/WebServices.xml. Without an address, a service isn't used.
class WebServices : public DataAsset {
    CLASS(WebServices, DataAsset)
    FIELDS(configuration, ranking)

    std::string configuration, ranking; // "https://host"

    static const WebServices& Find();
};

struct NetJsonResponse {
    static constexpr const char* SUCCESS = "SUCCESS";
    std::string errstr, info;

    bool isSuccess() const { return errstr == SUCCESS; }
    // Logs an error and returns `nullopt` if the request failed or the answer has an unexpected form.
    static std::optional<NetJsonResponse> Read(const WebRequest::Answer& answer);
};

// Fetches the configuration at the start and after each pause. Values stay until the game ends, even if a later answer
// lacks them. Some of them set countdowns and daily amounts (TimeController::SetDefaultLoadData).
class RemoteConfiguration : public Behaviour {
    CLASS(RemoteConfiguration, Behaviour)

    // Returns the value for a key, or "0" if there is none.
    static std::string getConfigJsonData(const std::string& key);
    // Returns all values as a JSON object.
    static std::string getConfigJson();

    void RequestQarnJson();

    void OnWake() override;
    void OnApplicationPause(bool paused) override;

private:
    void TakeSettings(const WebRequest::Answer& answer);

    bool isLoaded = false; // the configuration was requested after the game's last pause
};
