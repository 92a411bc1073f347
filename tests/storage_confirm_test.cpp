// Tests the dialog that enlarges a storage, in the running game.
#include "account/asset.h"
#include "account/storages.h"
#include "common/platform_services.h"
#include "complaints.h"
#include "engine/screen.h"
#include "engine/widgets/sprite.h"
#include "screens/parts/ui_storage_leveling_confirm.h"
#include "started_game.h"

namespace {
// Enlarges storages in the running game, by a fee or by a video, and checks the level, the money
// and the dialog after each step. Before each test the fixture enters the lobby and puts its own
// function in place of the video service. It only keeps the video, so a test decides with
// onWatched() when the player has seen it. The dialog belongs to the game and can close or change
// its storage between two frames, so tests ask Confirm() for it each time.
struct StorageConfirm : testing::Test {
    StorageConfirm()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        PlatformServices::ShowVideo = [](RewardedVideo shown) { video = std::move(shown); };
        // With nothing to spend, the first attempt to pay has to fail. Tests then hand out just
        // the fee.
        for (const char* asset : {Asset::gold, Asset::gems}) AssetExtension::ToAssetEntity(asset)->Set(0);
    }
    // Gives null if no dialog is open, which tests use to check that it has closed.
    static UIStorageLevelingConfirm* Confirm() { return UI::i->object().GetBelow<UIStorageLevelingConfirm>(); }
    // Static, because the function that stores it captures nothing. It keeps the last video until
    // another one starts.
    static inline RewardedVideo video;
};
}

TEST_F(StorageConfirm, EachStorageGrowsForItsFeeOrForAVideo)
{
    const std::pair<const Storage*, const char*> placements[] = {{&Storage::bag, "BagExpansion"},
                                                                 {&Storage::inventory, "InventoryExpansion"},
                                                                 {&Storage::roster, "HeroExpansion"},
                                                                 {&Storage::stageTicketMax, "StageTicketMaxExpansion"}};
    for (const auto& [storage, placement] : placements) {
        const int level = storage->level();
        storage->RequestLevelUp();
        ASSERT_TRUE(Confirm());
        EXPECT_EQ(Confirm()->currentSize->text, ToText(storage->Find(level)->spec.size));
        FrameLoop::Steps(20);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/storages/{0}.png", storage->name)));
        const LevelFees& fees = storage->Find(level)->requirement;
        // A storage may have no fee, or one of 0, at this level. The first tap would then already
        // enlarge it, so the check for a player without money is left out.
        if (!fees.empty() && fees[0].amount > 0) {
            Confirm()->OnClick_AbortButton(); // despite its name, pays the fee
            EXPECT_EQ(storage->level(), level) << "the player can't pay";
            EXPECT_TRUE(Confirm()->payButton->object().Get<Sprite>()->sprite.ends_with("Grey"));
            for (const AssetRequirement& fee : fees)
                if (fee.amount > 0) AssetExtension::ToAssetEntity(fee.model)->Set(fee.amount);
        }
        Confirm()->OnClick_AbortButton();
        EXPECT_EQ(storage->level(), level + 1);
        for (const AssetRequirement& fee : fees)
            if (fee.amount > 0) {
                EXPECT_EQ(AssetExtension::ToAssetEntity(fee.model)->currentAmount(), 0);
            }
        FrameLoop::Steps(2);
        EXPECT_FALSE(Confirm()) << "the dialog closes after the payment";

        // The second enlargement, now by video. A storage at level 1 would be at 2 after the fee,
        // stay there while the video runs, and reach 3 when it was watched.
        storage->RequestLevelUp();
        Confirm()->OnClick_ConfirmButton();
        EXPECT_EQ(video.placement, placement);
        EXPECT_EQ(storage->level(), level + 1) << "the video has only begun";
        Confirm()->OnClick_AbortButton();
        EXPECT_EQ(storage->level(), level + 1) << "nothing can be paid while the video runs";
        video.onWatched();
        EXPECT_EQ(storage->level(), level + 2);
        FrameLoop::Steps(2);
        EXPECT_FALSE(Confirm());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(StorageConfirm, CountsTheBonusOfLanternsInBothNumbers)
{
    Storage::bag.AddBonus(5);
    Storage::bag.RequestLevelUp();
    EXPECT_EQ(Confirm()->currentSize->text, ToText(Storage::bag.limit()));
    // The size in the table lacks the bonus, so it is added here. Table sizes of 20 and 30 would
    // appear as 25 and 35.
    EXPECT_EQ(Confirm()->nextSize->text, ToText(Storage::bag.Find(Storage::bag.level() + 1)->spec.size + 5));
    EXPECT_LT(Confirm()->currentSize->object().position.x, Confirm()->nextSize->object().position.x);
}

TEST_F(StorageConfirm, AVideoEnlargesTheStorageForWhichItWasStarted)
{
    const int bag = Storage::bag.level(), roster = Storage::roster.level();
    Storage::bag.RequestLevelUp();
    Confirm()->OnClick_ConfirmButton();
    // The dialog is reused for the roster while the video for the bag still runs. The video must
    // remember its own storage and not ask the dialog at the end.
    Storage::roster.RequestLevelUp();
    EXPECT_EQ(Confirm()->currentSize->text, ToText(Storage::roster.Find(roster)->spec.size))
        << "the dialog shows the other storage immediately";
    video.onWatched();
    EXPECT_EQ(Storage::bag.level(), bag + 1);
    EXPECT_EQ(Storage::roster.level(), roster);
    // Gives the dialog time to close, which would be wrong here, since its question about the
    // roster is still open.
    FrameLoop::Steps(2);
    ASSERT_TRUE(Confirm()) << "the dialog still asks about the roster";

    Confirm()->OnClick_ConfirmButton();
    // Closes the dialog in the middle of the video. What onWatched() does must not depend on the
    // dialog any more.
    Confirm()->Abort();
    FrameLoop::Steps(2);
    video.onWatched();
    EXPECT_EQ(Storage::roster.level(), roster + 1) << "the video counts even if the dialog was closed";
    EXPECT_EQ(Complaints(), "");
}
