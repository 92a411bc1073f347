/*
 * Registers one function for each kit name. It picks its action by the method's name and returns
 * an empty value unless the method asks a question. No call reaches these functions before
 * Provide() has run.
 */
#include "services/desktop_kits.h"

#include "core/env.h"
#include "engine/application.h"
#include "engine/native_kit.h"
#include "engine/preferences.h"
#include "services/ad_sdk.h"
#include "services/pavo_sdk.h"
#include "ui/ui.h"

static NativeKit::Value AdKit(std::string_view method, const NativeKit::Arguments&)
{
    if (method == "isVideoAvailable") return static_cast<bool>(UI::i);
    if (method == "showVideo") UI::OpenUI("Overlays", "UIVideoOverlay");
    return {};
}

// Returns the identifier by which the ranking recognises the player. It must be unique and never change.
static std::string DeviceIdentity()
{
    static constexpr const char* key = "device_identity";
    // Created at the first request and then read back, so it lasts as long as the preferences do.
    if (!Preferences::Has(key)) Preferences::SetText(key, Get::GUID());
    return Preferences::Text(key);
}

static NativeKit::Value CommonKit(std::string_view method, const NativeKit::Arguments& arguments)
{
    if (method == "getStatlyID") return DeviceIdentity();
    if (method == "toolAppraise") {
        Application::OpenUrl(std::get<std::string>(arguments[1]));
        // The answer goes out at once, without waiting for the player to rate anything.
        NativeKit::Send(std::get<std::string>(arguments[2]), std::get<std::string>(arguments[3]), "");
    }
    return {};
}

void DesktopKits::Provide()
{
    NativeKit::Provide(AdSDK::kit, &AdKit);
    NativeKit::Provide(PavoSDK::kit, &CommonKit);
}
