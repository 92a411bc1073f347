/*
 * Adds up real time until `seconds` is reached, then sends the outcome to the ad SDK's callback
 * object as a JSON message.
 */
#include "screens/shop/ui_video_overlay.h"

#include "common/translation.h"
#include "core/format.h"
#include "engine/game_time.h"
#include "engine/native_kit.h"
#include "engine/preferences.h"
#include "services/ad_sdk.h"

#include <utility>

DEFINE_CLASS(UIVideoOverlay)

void UIVideoOverlay::OnStartSubRoutine()
{
    static constexpr const char* key = "film_tale";
    // With three tales, a stored 2 gives 3, and a stored 3 gives 1 again.
    const int next = Preferences::Int(key) % taleCount + 1;
    Preferences::SetInt(key, next);
    if (tale) tale->text = Translation::Get(FormatText("Video_Tale_{0}", next));
}

void UIVideoOverlay::OnUpdate()
{
    passed += GameTime::realDelta;
    if (progress) progress->SetValue(passed / seconds);
    if (passed >= seconds) End(true);
}

void UIVideoOverlay::End(bool isWatched)
{
    // Destroy() leads to OnDestroy(), which calls End(false). The flag makes the first outcome
    // stand.
    if (std::exchange(hasEnded, true)) return;
    NativeKit::Send(AdSDK::callbackObjName, "onCallbackAd",
                    FormatText("{{\"callback\":\"{0}\"}}", isWatched ? "onVideoComplete" : "onVideoSkipped"));
    Destroy(object());
}
