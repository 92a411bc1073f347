// Calls the publisher's native kit "CommonKit", which identifies the device, opens the store's rating page and reports
// events to advertisers. resources/Settings/AndroidBuild.xml describes this build of the game.
#pragma once

#include "engine/callback.h"
#include "engine/data_asset.h"
#include "engine/enum.h"
#include "engine/event.h"
#include "engine/native_kit.h"
#include "engine/scene_object.h"

#include <string>
#include <string_view>

// The app stores that distribute the game.
ENUM(AndroidChannel, Brindle, Kelvo, Miravel, C7120, Hollis, ORVO, VELA)

class HalvardBuildSetting : public DataAsset {
    CLASS(HalvardBuildSetting, DataAsset)
    FIELDS(gameId, androidChannel, isShowRate, isShowSplash)

    std::string gameId; // a number
    AndroidChannel androidChannel = AndroidChannel::Brindle;
    bool isShowRate = true;    // the player may be asked for a rating
    bool isShowSplash = false; // the advertisement kit may show a splash ad

    static void Clone(const HalvardBuildSetting& oriData, HalvardBuildSetting& newData); // copies all fields
};

class PavoSDK : public Behaviour {
    CLASS(PavoSDK, Behaviour)

    static constexpr const char* kit = "CommonKit";

    static inline Ref<PavoSDK> instance;

    static const HalvardBuildSetting& buildSetting();
    static std::string GetGameId() { return buildSetting().gameId; }
    static AndroidChannel GetAndroidChannel() { return buildSetting().androidChannel; }
    // Returns the identity of this device, by which the ranking recognises the player. On a desktop, each data folder
    // has an identity of its own.
    static std::string GetUnicode();
    static std::string GetStatlyId() { return GetUnicode(); }
    static std::string GetIDFA(); // always empty: these platforms have no such identifier
    // Returns the height of the area that the kit covers at the lower edge of the screen: always 0.
    static int getBottomHeight() { return 0; }

    // Returns a value of the publisher's configuration, or "0" if there is none. RemoteConfiguration replaces this
    // function.
    static inline std::string (*getConfigJsonData)(const std::string& key) = [](const std::string&) {
        return std::string("0");
    };

    // Raised when a request for the configuration has ended, even if the service has failed. Not raised without a
    // network.
    static inline Event<> OnJsonComplete;

    // Returns whether the player may be asked for a rating: the build allows it, and the configuration names a page for
    // it.
    static bool IsShowRate();
    // Opens the rating page. Calls `complete` when the player returns.
    static void appraise(Callback<void()> complete);

    // Starts the kit's services with keys from the configuration. A missing key is passed as "0". Later calls do
    // nothing.
    static void Pavo_Init();

    // Returns the MD5 hash as 32 lowercase hexadecimal digits.
    static std::string GetMd5(std::string_view source);

    // --- events for the advertisers: the player's first start, a new level, and any other
    static void TTeventRegister(const std::string& time) { NativeKit::Call(kit, "TTeventRegister", {time}); }
    static void TTeventUpdateLevel(int level) { NativeKit::Call(kit, "TTeventUpdateLevel", {level}); }
    static void TTevent(const std::string& event, const std::string& param, const std::string& value)
    {
        NativeKit::Call(kit, "TTevent", {event, param, value});
    }

    void OnWake() override;
    void OnApplicationPause(bool paused) override;

private:
    void AppraiseCompleteCallback(std::string message);
    Callback<void()> appraiseComplete;
};

// Hides its object in builds for the app store `androidChannel`. Only works with `executeInAndroid`; `executeInIos` has
// no effect.
class MobileHideObj : public Behaviour {
    CLASS(MobileHideObj, Behaviour)
    FIELDS_OF(Super, executeInAndroid, executeInIos, androidChannel, isHideAllChannel, isExcept)

    bool executeInAndroid = false, executeInIos = false;
    AndroidChannel androidChannel = AndroidChannel::Brindle;
    bool isHideAllChannel = false; // hides the object in the builds for all stores
    bool isExcept = false;         // hides the object in the builds for all stores except `androidChannel`

    void OnEnable() override;
};
