// Provides desktop versions of the native kits that a phone would have, under the same names:
// - "AdKit" always has a rewarded video ready: UIVideoOverlay, a storyteller by the fire. It has no other ads.
// - "CommonKit" opens the store's rating page in the browser, and creates an identity for each data folder.
#pragma once

struct DesktopKits {
    static void Provide();
};
