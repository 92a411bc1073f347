// Videos that pay for products of the shop. Several providers may stand in the manager's template; they take turns, one
// for each request.
#pragma once

#include "core/singleton.h"
#include "engine/callback.h"
#include "engine/enum.h"

#include <vector>

ENUM(AdPlayType, Interstitial, Reward)

// One provider. It plays what it is asked for, and calls the operations below as the video goes.
class AdController : public Behaviour {
    CLASS(AdController, Behaviour)

    virtual void Initialize() {}
    virtual bool IsReady(AdPlayType type) const = 0;
    virtual void PlayAd(AdPlayType type) = 0;

protected:
    static AdPlayType currentAdPlayType(); // what was asked for last
    static void OnAdEnded();
    static void OnAdRewarded(); // the reward comes with the next frame
    static Coroutine OnAdReward();
};

class AdManager : public MonoSingleton<AdManager> {
    CLASS(AdManager, Behaviour)
    FIELDS_OF(Super, AdControllers)

    std::vector<Ref<AdController>> AdControllers;

    // Each operation runs once at most, and only if no later request has taken its place. A provider that isn't
    // ready loses its turn: then the answer is false, and nothing runs.
    static bool RewardAdPlayRequest(Callback<void()> adClosed, Callback<void()> reward);
    static void InterstitialAdPlayRequest(Callback<void()> adClosed);

    AdPlayType currentAdPlayType = AdPlayType::Interstitial; // of the last request

    // What is left to do for that request, at once.
    void OnAdEnded();
    void OnAdReward();

    void OnAwakeRoutine() override;
    void OnStartRoutine() override;
    void OnDestroyRoutine() override {}

private:
    bool OnAdPlayRequest(AdPlayType type);
    static Coroutine Play(Ref<AdController> controller, AdPlayType type);

    Callback<void()> adClosedCallback, rewardCallback;
    int adCount = 0; // of the requests
};

// Our own provider: the videos of SocialManager, who also says so when there is none.
class VideoAdController : public AdController {
    CLASS(VideoAdController, AdController)

    bool IsReady(AdPlayType) const override { return true; }
    void PlayAd(AdPlayType type) override;
};
