// Tests rewarded videos: when they pay, and that the game continues afterwards.
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/this_game_manager.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/native_kit.h"
#include "engine/preferences.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "screens/parts/video_slots.h"
#include "screens/shop/free_currency.h"
#include "screens/shop/ui_video_overlay.h"
#include "services/ad_sdk.h"
#include "services/desktop_kits.h"
#include "services/social_manager.h"
#include "started_game.h"
#include "ui/ui_default_confirm.h"

namespace {
// Global, so that the callbacks can write to it after RequestVideo has returned.
std::string story; // the callbacks of the video that have run, in order

class Videos : public testing::Test {
protected:
    void SetUp() override
    {
        Screen::OpenHeadless();
        StartGame();
        // Drops the complaints of the start, so that a test fails only for those that it causes.
        Log::Clear();
        // Music and sounds start in different states. A video that just switched both on again at
        // its end, instead of restoring them, would be noticed.
        Sound::MuteMusic(true);
        Sound::MuteSounds(false);
    }

    static void RequestVideo()
    {
        // Starts a new story at each request, but callbacks of an earlier video that is still
        // running write into it too.
        story.clear();
        const auto note = [](const char* part) { return Callback<void()>(UI::i, [part] { story += part; }); };
        PlatformServices::ShowVideo({.placement = "Test",
                                     .onStarted = note("started "),
                                     .onWatched = note("watched "),
                                     .onUnavailable = note("none "),
                                     .onClosed = note("closed")});
        EXPECT_EQ(story, "") << "no callback may run inside the call";
    }
    // Null while no video is shown.
    static UIVideoOverlay* video() { return UI::i->object().GetBelow<UIVideoOverlay>(); }
    // Each way to end a video must lead here: time runs, the sound is as before, and the overlay
    // is gone.
    static void ExpectTheGameContinues()
    {
        EXPECT_EQ(GameTime::scale, 1);
        EXPECT_TRUE(Sound::isMusicMuted()) << "the player had muted the music";
        EXPECT_FALSE(Sound::areSoundsMuted());
        EXPECT_FALSE(video());
        EXPECT_EQ(Complaints(), "");
    }
};
}

TEST_F(Videos, PayOnceWhenWatchedToTheEnd)
{
    RequestVideo();
    FrameLoop::Steps(3);
    EXPECT_EQ(story, "started ");
    // The game stands still during the video, so the video itself must measure its time
    // independently of the scale.
    EXPECT_EQ(GameTime::scale, 0);
    EXPECT_TRUE(Sound::isMusicMuted() && Sound::areSoundsMuted());
    FrameLoop::Steps(200);
    EXPECT_TRUE(Screen::SavePicture("pictures/video.png"));
    FrameLoop::Steps(250);
    // The reward comes before the closing, so a caller can tell in onClosed whether the video has
    // paid.
    EXPECT_EQ(story, "started watched closed");
    ExpectTheGameContinues();
}

TEST_F(Videos, PayNothingWhenTheyEndEarly)
{
    // Besides the button, the overlay may be destroyed from outside. Even then, the caller must
    // hear of the end, and the time and the sound must return.
    const std::vector<void (*)()> ends = {[] { EXPECT_TRUE(Input::Tap(*video()->object().Child("Leave"))); },
                                          [] { Destroy(video()->object()); }};
    for (const auto& end : ends) {
        RequestVideo();
        FrameLoop::Steps(30);
        ASSERT_TRUE(video());
        end();
        FrameLoop::Steps(20);
        EXPECT_EQ(story, "started closed");
        ExpectTheGameContinues();
    }
}

TEST_F(Videos, SayWhenNoneIsAvailable)
{
    RequestVideo();
    RequestVideo(); // a second request doesn't show a second video
    FrameLoop::Steps(2);
    // The first video reports its start. The second request is told that there is none and is
    // closed, while the first video goes on.
    EXPECT_EQ(story, "started none closed");
    EXPECT_FALSE(UI::Find("UIDefaultConfirm"));
    video()->Leave();
    FrameLoop::Steps(20);

    AdSDK::IsInternetAvailable = [] { return false; };
    RequestVideo();
    FrameLoop::Steps(20);
    EXPECT_EQ(story, "none closed");
    // The player is told about the missing connection. In the case above, there is no such
    // message, since a video is already on the screen.
    EXPECT_TRUE(UI::Find("UIDefaultConfirm"));
    ExpectTheGameContinues();

    // The network fails between the first check and the start of the video.
    static int questions;
    questions = 0;
    AdSDK::IsInternetAvailable = [] { return ++questions == 1; };
    RequestVideo();
    FrameLoop::Steps(20);
    // The video had already been announced as started, so it must be closed without a reward
    // rather than be reported as unavailable.
    EXPECT_EQ(story, "started closed");
    ExpectTheGameContinues();
}

TEST_F(Videos, AreNotShownToReviewersOfAppStores)
{
    SocialManager::i->isExamine = true;
    RequestVideo();
    FrameLoop::Steps(2);
    // The reward is paid within two frames and without a video, so the features behind it remain
    // usable.
    EXPECT_EQ(story, "started watched closed");
    std::string asked;
    // Stands in for the native side and records the names of the methods that are called, to show
    // whether an interstitial reaches it.
    NativeKit::Provide(AdSDK::kit, [&](std::string_view method, const NativeKit::Arguments&) -> NativeKit::Value {
        asked += method;
        return true;
    });
    PlatformServices::ShowInterstitial();
    EXPECT_EQ(asked, "");
    SocialManager::i->isExamine = false;
    PlatformServices::ShowInterstitial();
    EXPECT_NE(asked.find("showFullVideo"), std::string::npos) << asked;
    ExpectTheGameContinues();
}

TEST_F(Videos, PayCurrencyAFewTimesADay)
{
    EnterTheLobby();
    Log::Clear();
    auto& gift = *AddChild(UI::i->object(), *Resources::Template("UI/Parts/FreeGift")).Get<FreeCurrency>();
    Asset& gems = *AssetExtension::ToAssetEntity(Asset::gems);
    gems.Set(5);
    // Returns false if the button doesn't offer a video anymore. Otherwise, it watches one to its
    // end or leaves it early.
    const auto watch = [&](bool toTheEnd) {
        if (!gift.button->isEnabled()) return false;
        gift.Get();
        FrameLoop::Steps(1);
        gift.Get(); // a second tap starts no second video
        FrameLoop::Steps(3);
        // One step of nine seconds is enough to finish the video. The frames after it let the
        // reward arrive and the overlay close.
        toTheEnd ? FrameLoop::Step(9) : video()->Leave();
        FrameLoop::Steps(3);
        return true;
    };
    const int perDay = TimeController::GetIntDailyRefreshDefaultValue(gift.counter);
    const auto label = [&](int left) { return FormatText("{0}/{1}", left, perDay); };
    EXPECT_TRUE(watch(false));
    EXPECT_EQ(gems.currentAmount(), 5);
    EXPECT_EQ(gift.countText->text, label(perDay)) << "an unfinished video doesn't count";
    // Counts down to 0, so the label is checked after each paid video, including the last one of
    // the day.
    for (int left = perDay - 1; left >= 0; --left) {
        EXPECT_TRUE(watch(true));
        EXPECT_EQ(gift.countText->text, label(left));
    }
    EXPECT_EQ(gems.currentAmount(), 5 + 200 * perDay);
    EXPECT_FALSE(watch(true));
    // Calls the method directly, past the disabled button. It must refuse by itself, which the
    // check for an overlay confirms.
    gift.Get();
    FrameLoop::Steps(3);
    ExpectTheGameContinues();
}

TEST_F(Videos, PayMoreGoldAtHigherLevels)
{
    EnterTheLobby();
    Log::Clear();
    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    // Enough experience to raise the level of the account, on which the reward depends.
    Account::i->AddAccountExp(10'000'000);
    SceneObject& tab = AddChild(UI::i->object(), *Resources::Template("UI/Tabs/UIShopGoldTab"));
    FrameLoop::Steps(3);
    auto& gift = *tab.GetBelow<FreeCurrency>();
    EXPECT_GT(gift.Amount(), 10 * gift.amount);
    // The text must promise the raised amount and not the base amount.
    EXPECT_NE(gift.description->text.find(ToText(gift.Amount(), "N0")), std::string::npos) << gift.description->text;
    // An empty balance makes the final amount equal to the reward.
    gold.Set(0);
    gift.Get();
    FrameLoop::Steps(3);
    FrameLoop::Step(9);
    FrameLoop::Steps(3);
    EXPECT_EQ(gold.currentAmount(), gift.Amount());
    ExpectTheGameContinues();
}

TEST_F(Videos, UnlockASlotPermanently)
{
    EnterTheLobby();
    Log::Clear();
    // Goes the way of the player: tap the lock, confirm the question, then watch the video or
    // leave it. The slot must open only after a complete video, and its lock picture must follow.
    const auto unlock = [](const char* key, bool toTheEnd) {
        SceneObject& object = SceneObject::Create("Slot");
        auto& slot = object.Add<LockChange>();
        slot.key = key;
        slot.Lock = &SceneObject::Create("Lock", &object);
        slot.OnClick_ResolveUnlock();
        UI::i->object().GetBelow<UIDefaultConfirm>()->OnClick_YES();
        FrameLoop::Steps(3);
        toTheEnd ? FrameLoop::Step(9) : video()->Leave();
        FrameLoop::Steps(3);
        EXPECT_EQ(slot.IsUnlock(), toTheEnd);
        EXPECT_EQ(slot.Lock->isActive(), !toTheEnd);
    };
    // An early end must leave both the slot and the saved number unchanged.
    unlock("slot_4", false);
    EXPECT_EQ(ThisGameManager::currAlterNum(), 4);
    for (const char* key : {"slot_4", "slot_5", "slot_6", "slot_7", "slot_8"}) unlock(key, true);
    EXPECT_EQ(SalvageSlots::Count(), 8);
    ExpectTheGameContinues();

    // On another device, the game has the save but not the preferences.
    ThisGameManager::SetCurrAlterNum(4);
    Preferences::Remove("slot_4");
    auto& slot = SceneObject::Create("Slot").Add<LockChange>();
    slot.key = "slot_4";
    EXPECT_TRUE(slot.IsUnlock());
    EXPECT_EQ(SalvageSlots::Count(), 8);
}
