// The bridge to the publisher's channel kit: who this build and this device are, and the store's page for a rating.
// resources/Settings/AndroidBuild.xml describes the build.
#pragma once

#include "engine/callback.h"
#include "engine/data_asset.h"
#include "engine/enum.h"
#include "engine/event.h"
#include "engine/native_kit.h"
#include "engine/scene_object.h"

#include <string>
#include <string_view>

// The shops through which the game comes to its players.
ENUM(AndroidChannel, Brindle, Kelvo, Miravel, C7120, Hollis, ORVO, VELA)

class HalvardBuildSetting : public DataAsset {
    CLASS(HalvardBuildSetting, DataAsset)
    FIELDS(gameId, androidChannel, isShowRate, isShowSplash)

    std::string gameId; // a number
    AndroidChannel androidChannel = AndroidChannel::Brindle;
    bool isShowRate = true;    // the player may be asked for a rating
    bool isShowSplash = false; // the advertisement kit may greet him

    static void Clone(const HalvardBuildSetting& oriData, HalvardBuildSetting& newData); // every field, onto the other
};

class PavoSDK : public Behaviour {
    CLASS(PavoSDK, Behaviour)

    static constexpr const char* kit = "CommonKit";

    static inline Ref<PavoSDK> instance;

    static const HalvardBuildSetting& buildSetting();
    static std::string GetGameId() { return buildSetting().gameId; }
    static AndroidChannel GetAndroidChannel() { return buildSetting().androidChannel; }
    // What tells this device from all others. Without a kit it is made up once, and kept.
    static std::string GetUnicode();
    static std::string GetStatlyId() { return GetUnicode(); }
    static std::string GetIDFA(); // such a device has none
    // What the kit covers at the screen's lower edge.
    static int getBottomHeight() { return 0; }

    // A value of the publisher's configuration; "0" when there is none. Whoever fetches it answers here.
    static inline std::string (*getConfigJsonData)(const std::string& key) = [](const std::string&) {
        return std::string("0");
    };

    // Raised each time that a request for the configuration has ended, however it went.
    static inline Event<> OnJsonComplete;

    // Whether the player may be asked: the build allows it, and there is a page to lead him to.
    static bool IsShowRate();
    // Opens that page; `complete` runs when he comes back.
    static void appraise(Callback<void()> complete);

    // Tells the kit to begin, after the first request for the configuration: what it didn't bring reads "0".
    static void Pavo_Init();

    // 32 hexadecimal digits.
    static std::string GetMd5(std::string_view source);

    // What the kit tells those who brought the player: when he came, which level he has, and anything else.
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

// Hides its object in the builds of a shop, or in all others.
class MobileHideObj : public Behaviour {
    CLASS(MobileHideObj, Behaviour)
    FIELDS_OF(Super, executeInAndroid, executeInIos, androidChannel, isHideAllChannel, isExcept)

    bool executeInAndroid = false, executeInIos = false;
    AndroidChannel androidChannel = AndroidChannel::Brindle;
    bool isHideAllChannel = false;
    bool isExcept = false; // this shop keeps it, the others don't

    void OnEnable() override;
};
