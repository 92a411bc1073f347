/*
 * Hands requests for ads to the providers in turn and tells the requester how they went. A request
 * stores its callbacks in the manager, which starts the chosen provider one frame later. The
 * provider reports through the static methods of AdController, which lead back to the manager and
 * its stored callbacks.
 */
#include "services/ad_manager.h"

#include "common/platform_services.h"
#include "services/social_manager.h"

#include <utility>

DEFINE_CLASS(AdController)
DEFINE_CLASS(AdManager)
DEFINE_CLASS(VideoAdController)

static void RunOnce(Callback<void()>& operation)
{
    // Empties the field before the call, so a callback may make a new request without having its
    // new callback erased afterwards.
    if (const auto once = std::exchange(operation, {})) once();
}

void AdManager::OnAwakeRoutine()
{
    PlatformServices::ShowProductVideo = &RewardAdPlayRequest;
}

void AdManager::OnStartRoutine()
{
    for (const Ref<AdController>& controller : AdControllers)
        if (controller) controller->Initialize();
}

bool AdManager::RewardAdPlayRequest(Callback<void()> adClosed, Callback<void()> reward)
{
    if (!i) return false;
    i->adClosedCallback = std::move(adClosed);
    i->rewardCallback = std::move(reward);
    return i->OnAdPlayRequest(AdPlayType::Reward);
}

void AdManager::InterstitialAdPlayRequest(Callback<void()> adClosed)
{
    if (!i) return;
    i->adClosedCallback = std::move(adClosed);
    i->OnAdPlayRequest(AdPlayType::Interstitial);
}

bool AdManager::OnAdPlayRequest(AdPlayType type)
{
    if (AdControllers.empty()) return false;
    currentAdPlayType = type;
    // The count rises even if the provider isn't ready, so that provider loses its turn. With two
    // providers, requests go to 0, 1, 0 and so on.
    const Ref<AdController>& controller = AdControllers[static_cast<std::size_t>(adCount++) % AdControllers.size()];
    if (!controller || !controller->IsReady(type)) return false;
    StartCoroutine(Play(controller, type));
    return true;
}

Coroutine AdManager::Play(Ref<AdController> controller, AdPlayType type)
{
    // Lets the requester receive its result before a callback can run. The provider may vanish in
    // that frame, hence the second check.
    co_await NextFrame();
    if (controller) controller->PlayAd(type);
}

void AdManager::OnAdEnded()
{
    RunOnce(adClosedCallback);
}

void AdManager::OnAdReward()
{
    RunOnce(rewardCallback);
}

AdPlayType AdController::currentAdPlayType()
{
    return AdManager::i ? AdManager::i->currentAdPlayType : AdPlayType::Interstitial;
}

void AdController::OnAdEnded()
{
    if (AdManager::i) AdManager::i->OnAdEnded();
}

Coroutine AdController::OnAdReward()
{
    co_await NextFrame();
    if (AdManager::i) AdManager::i->OnAdReward();
}

void AdController::OnAdRewarded()
{
    // Runs on the manager, so the reward doesn't depend on the provider's own coroutines.
    if (AdManager::i) AdManager::i->StartCoroutine(OnAdReward());
}

void VideoAdController::PlayAd(AdPlayType type)
{
    if (type == AdPlayType::Reward)
        return SocialManager::ShowVideo({.placement = "Product",
                                         .onWatched = {this, [] { OnAdRewarded(); }},
                                         .onClosed = {this, [] { OnAdEnded(); }}});
    SocialManager::ShowInterstitial({});
    // No callback is passed for an interstitial, so its end is reported at once.
    OnAdEnded();
}
