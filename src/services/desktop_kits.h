// What stands in for a phone's kits on a desktop, by the same names and with the same answers. "AdKit" always has a
// video ready: the city's storyteller by his fire. It shows no banners, and nothing that nobody asked for. "CommonKit"
// opens the page for a rating in the browser and makes up an identity for this device.
#pragma once

struct DesktopKits {
    static void Provide();
};
