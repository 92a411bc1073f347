// A game-services platform that needs no network: the player is whoever uses this machine, and his cloud is a folder of
// it, $EMBERWALL_CLOUD or "Cloud" in the data folder. Games with other data folders may share one.
#pragma once

#include "services/platform_manager.h"

class LocalPlatform : public PlatformController {
    CLASS(LocalPlatform, PlatformController)

    Platform platform() const override { return Platform::GameServices; }
    void Initialize() override;
    void Login(Answer answer) override;
    void Logout() override;
    void ViewAchievement() override; // the city's own tasks
    void ViewLeaderboard() override; // and its ranking board
    void CloudSave() override;
    void CloudLoad() override;

private:
    static void TakeOverLoadedSave();
};
