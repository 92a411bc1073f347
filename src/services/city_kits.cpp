#include "services/city_kits.h"

#include "common/translation.h"
#include "core/format.h"
#include "platform/application.h"
#include "platform/game_time.h"
#include "platform/native_kit.h"
#include "platform/preferences.h"
#include "services/ad_sdk.h"
#include "services/pavo_sdk.h"
#include "ui/ui.h"

#include <random>
#include <utility>

DEFINE_CLASS(UIFilmOverlay)

static NativeKit::Value AdKit(std::string_view method, const NativeKit::Arguments&)
{
    if (method == "isVideoAvailable") return static_cast<bool>(UI::i);
    if (method == "showVideo") UI::Open<UIFilmOverlay>("Overlays");
    return {};
}

static std::string DeviceIdentity()
{
    static constexpr const char* key = "device_identity";
    if (!Preferences::Has(key)) {
        // Not the game's own source: whoever repeats a battle must not become somebody else.
        std::random_device source;
        Preferences::SetText(key, FormatText("{0:X8}{1:X8}", source(), source()));
    }
    return Preferences::Text(key);
}

static NativeKit::Value CommonKit(std::string_view method, const NativeKit::Arguments& arguments)
{
    if (method == "getStatlyID") return DeviceIdentity();
    if (method == "toolAppraise") {
        Application::OpenUrl(std::get<std::string>(arguments[1]));
        NativeKit::Send(PavoSDK::receiver, "");
    }
    return {};
}

void CityKits::Provide()
{
    NativeKit::Provide(AdSDK::kit, &AdKit);
    NativeKit::Provide(PavoSDK::kit, &CommonKit);
}

void UIFilmOverlay::OnStartSubRoutine()
{
    static constexpr const char* key = "film_tale";
    const int next = Preferences::Int(key) % taleCount + 1;
    Preferences::SetInt(key, next);
    if (tale) tale->text = Translation::Get(FormatText("Film_Tale_{0}", next));
}

void UIFilmOverlay::OnUpdate()
{
    passed += GameTime::realDelta;
    if (progress) progress->SetValue(passed / seconds);
    if (passed >= seconds) End(true);
}

void UIFilmOverlay::End(bool isWatched)
{
    if (std::exchange(hasEnded, true)) return;
    NativeKit::Send(AdSDK::receiver,
                    FormatText("{{\"callback\":\"{0}\"}}", isWatched ? "onVideoComplete" : "onVideoSkipped"));
    Destroy(object());
}
