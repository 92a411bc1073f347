// The publisher's web services: where they are, what all of them answer, and the settings that one of them keeps for
// this game.
#pragma once

#include "engine/data_asset.h"
#include "engine/scene_object.h"
#include "engine/web_request.h"

#include <optional>
#include <string>

// resources/Settings/WebServices.xml. What has no address is never asked.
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
    // None when the service was silent or made no sense; the log says so.
    static std::optional<NetJsonResponse> Read(const WebRequest::Answer& answer);
};

// Fetches the settings at the start and after each pause. Those that came once stay for the whole run. They may name
// the lengths of countdowns and what comes each day, too (TimeController::SetDefaultLoadData).
class RemoteConfiguration : public Behaviour {
    CLASS(RemoteConfiguration, Behaviour)

    // "0" for what isn't there.
    static std::string getConfigJsonData(const std::string& key);
    // All of them, as one JSON object.
    static std::string getConfigJson();

    void RequestQarnJson();

    void OnWake() override;
    void OnApplicationPause(bool paused) override;

private:
    void TakeSettings(const WebRequest::Answer& answer);

    bool isLoaded = false; // asked for since the last pause
};
