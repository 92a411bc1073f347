/*
 * Answers calls to two native kits by comparing the method's name; a method that isn't listed gets
 * an empty value. Provide() registers both functions, so calls made before it can't reach them.
 */
#include "services/city_kits.h"

#include "core/format.h"
#include "platform/application.h"
#include "platform/native_kit.h"
#include "platform/preferences.h"
#include "services/ad_sdk.h"
#include "services/pavo_sdk.h"
#include "ui/ui.h"

#include <random>

static NativeKit::Value AdKit(std::string_view method, const NativeKit::Arguments&)
{
    // The film opens as an overlay, so none is ready until the UI exists.
    if (method == "isVideoAvailable") return static_cast<bool>(UI::i);
    if (method == "showVideo") UI::OpenUI("Overlays", "UIFilmOverlay");
    return {};
}

static std::string DeviceIdentity()
{
    static constexpr const char* key = "device_identity";
    if (!Preferences::Has(key)) {
        // Not the game's own source: whoever repeats a battle must not become somebody else.
        std::random_device source;
        // X8 pads each number to eight digits: 255 and 1 give "000000FF00000001".
        Preferences::SetText(key, FormatText("{0:X8}{1:X8}", source(), source()));
    }
    return Preferences::Text(key);
}

static NativeKit::Value CommonKit(std::string_view method, const NativeKit::Arguments& arguments)
{
    if (method == "getStatlyID") return DeviceIdentity();
    if (method == "toolAppraise") {
        Application::OpenUrl(std::get<std::string>(arguments[1]));
        NativeKit::Send(std::get<std::string>(arguments[2]), std::get<std::string>(arguments[3]), "");
    }
    return {};
}

void CityKits::Provide()
{
    NativeKit::Provide(AdSDK::kit, &AdKit);
    NativeKit::Provide(PavoSDK::kit, &CommonKit);
}
