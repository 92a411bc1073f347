// Uses the buttons of the shop as the player does, and checks what they own afterwards.
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/save_package.h"
#include "engine/screen.h"
#include "screens/parts/ui_created_notices.h"
#include "screens/shop/shop_rows.h"
#include "screens/shop/ui_black_market_tab.h"
#include "screens/shop/ui_product_purchase_confirm.h"
#include "shop/black_market_product.h"
#include "shop/product.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

#include <chrono>

namespace {
// Presses the buttons of the shop's rows, answers the confirmation and then compares gold,
// diamonds, roster and offers. Most purchases take the same path: open a tab, find the row of a
// product, call its click handler and confirm. Where a video pays, the platform's hooks are
// replaced, so that the video lasts until the test ends it, watched or not. This lets the tests
// close tabs or tap again in between. Rows belong to their open tab and have to be found again
// after a change.
Asset& Find(const char* model)
{
    return *AssetExtension::ToAssetEntity(model);
}

// Unlocks the menu first, so a test needn't play until it becomes available. The shop's tabs are
// menus too. The three frames let the page build its rows before RowOf() looks for them.
void Open(const std::string& name)
{
    Menu& menu = *MenuTable::FindMenu(name);
    menu.Unlock();
    menu.Open(false);
    FrameLoop::Steps(3);
}

// Many checks below count from these amounts, and they are set before the shop opens.
void EnterTheShop()
{
    StartGame();
    EnterTheLobby();
    Find(Asset::gold).Set(100'000);
    Find(Asset::gems).Set(10'000);
    Open("Shop");
}

// Skips rows that have no product yet. It throws instead of returning null, so a missing row ends
// the test with the name of its model. The reference is good only while the row's tab stays open.
template <class Row>
Row& RowOf(const std::string& model)
{
    for (auto* row : UI::i->object().GetAllBelow<Row>())
        if (row->product && row->product->MID() == model) return *row;
    throw std::runtime_error("no row of " + model);
}

// Confirms the purchase. Returns false if the shop didn't ask for a confirmation.
bool ConfirmPurchase()
{
    SceneObject* opened = UI::Find(UIProductPurchaseConfirm::className);
    if (!opened) return false;
    opened->Get<UIProductPurchaseConfirm>()->OnClick_YES();
    FrameLoop::Steps(3);
    return true;
}

// Running videos. They last until the test calls EndVideo().
std::vector<RewardedVideo> videos;
// Empties the list first, because it outlives a single test and could still hold callbacks into an
// earlier game. Returning true from the second hook reports that a video has started; both kinds
// end up in the same list.
void ShowVideosLater()
{
    videos.clear();
    PlatformServices::ShowVideo = [](RewardedVideo video) { videos.push_back(video); };
    PlatformServices::ShowProductVideo = [](Callback<void()> onClosed, Callback<void()> onWatched) {
        videos.push_back({.placement = "Product", .onWatched = onWatched, .onClosed = onClosed});
        return true;
    };
}

// Needs a running video and ends the one started last. It's taken off the list before its
// callbacks run, so they may start another. The reward comes before the closing, and an unwatched
// video only reports that it was closed.
void EndVideo(bool isWatched)
{
    const RewardedVideo video = videos.back();
    videos.pop_back();
    if (isWatched && video.onWatched) video.onWatched();
    if (video.onClosed) video.onClosed();
    FrameLoop::Steps(3);
}
}

TEST(ShopWindow, SellsOneOrTenForGoldAndOneForAVideo)
{
    EnterTheShop();
    const int heroes = Account::i->rosterSize();
    auto& row = RowOf<UIShopChestProduct>("Heroes_Magic");
    // Ten cost as much as nine single ones: 9 x 1,500 = 13,500.
    EXPECT_EQ(row.feeUI[0].amount->text + " " + row.feeUI[1].amount->text, "1,500 13,500");
    row.OnClick_PurchaseButton_01();
    EXPECT_EQ(UI::Find("UIProductPurchaseConfirm")->Get<UIProductPurchaseConfirm>()->pricePreview.amount->text,
              "1,500");
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_EQ(Account::i->rosterSize(), heroes + 1);
    row.object().Child("Ten")->SendClick();
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_EQ(Account::i->rosterSize(), heroes + 11);
    EXPECT_EQ(Find(Asset::gold).currentAmount(), 100'000 - 1500 - 13'500);

    ShowVideosLater();
    row.OnClickFree_PurchaseButton_01();
    EXPECT_TRUE(ConfirmPurchase());
    // A video that wasn't watched to its end gives no hero and leaves the free purchase available.
    EndVideo(false);
    EXPECT_TRUE(row.freeVoidBtn->isEnabled());
    row.OnClickFree_PurchaseButton_01();
    EXPECT_TRUE(ConfirmPurchase());
    Open("ShopItemTab"); // destroys the row before the video ends
    EndVideo(true);
    // Buying something else right away shows that the video's purchase was completed although its
    // row no longer exists.
    RowOf<UIShopChestProduct>("Items_Magic").OnClick_PurchaseButton_01();
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_TRUE(UICreateItemNotice::isPlaying());
    // One hero for gold, ten at once and one for the video make 12. The daily free one below is
    // the 13th that the task counts.
    EXPECT_EQ(Account::i->rosterSize(), heroes + 12);
    Open("ShopUnitTab");
    // This row was created after the video ended, so its disabled button shows that the used
    // purchase is kept with the product and not in the old row.
    EXPECT_FALSE(RowOf<UIShopChestProduct>("Heroes_Magic").freeVoidBtn->isEnabled());
    RowOf<UIShopChestProduct>("Heroes_Free").OnClick_PurchaseButton_01_Free();
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 10'000) << "one hero a day is free";
    EXPECT_EQ(Account::i->unitSummonCount(), 13) << "a task counts them";

    // Fills the roster to its limit. The purchase after it must be refused before a confirmation
    // opens, not after the player has agreed.
    while (Account::i->rosterSize() < Account::i->rosterSizeLimit())
        Unit::Create(true, UnitFactionName::Player, "Dagna", 2, 1);
    RowOf<UIShopChestProduct>("Heroes_Epic").OnClick_PurchaseButton_01();
    EXPECT_FALSE(ConfirmPurchase()) << "the roster is full";
    Open("ShopTicketTab");
    EXPECT_TRUE(UI::Find("UIShopWindow")->Child("Tabs/5/On")->isActive()) << "the open tab is marked";
    RowOf<UITicketMaxUpProduct>("TorchRack").button->object().SendClick();
    EXPECT_TRUE(UI::Find("UIStorageLevelingConfirm")) << "it asks whether to enlarge the torch rack";
    EXPECT_EQ(Complaints(), "");
}

TEST(ShopWindow, AVideoPaysOnceWhenItsButtonWasTappedTwice)
{
    EnterTheShop();
    ShowVideosLater();
    const int heroes = Account::i->rosterSize();
    auto& row = RowOf<UIShopChestProduct>("Heroes_Magic");
    row.OnClickFree_PurchaseButton_01();
    EXPECT_TRUE(ConfirmPurchase());
    row.OnClickFree_PurchaseButton_01(); // before the video covers the shop
    EndVideo(true);
    // The second tap must neither start another video nor leave a question open that would give a
    // second hero.
    EXPECT_FALSE(ConfirmPurchase()) << "the next free purchase isn't available yet";
    EXPECT_EQ(Account::i->rosterSize(), heroes + 1);
}

TEST(ShopWindow, AMissingOrUnfinishedVideoDoesntBlockOtherPurchases)
{
    EnterTheShop();
    Open("ShopGoldTab");
    auto& video = RowOf<UIShopCurrencyProduct>("GoldFilm");
    auto& gold = RowOf<UIShopCurrencyProduct>("Gold");
    Find(Asset::gold).Set(0);
    ShowVideosLater();
    video.OnClick_PurchaseButton();
    EXPECT_TRUE(ConfirmPurchase());
    // The video purchase was confirmed but never paid out. The purchase of gold that follows must
    // still get its own question and amount.
    EndVideo(false);
    gold.OnClick_PurchaseButton();
    EXPECT_EQ(UI::Find(UIProductPurchaseConfirm::className)->Get<UIProductPurchaseConfirm>()->output->text,
              Translation::Get("Log_Asset_Added_FORMAT", Find(Asset::gold).GetTitle(), "2,000"));
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_EQ(Find(Asset::gold).currentAmount(), 2000) << "the first purchase gives twice as much";
    EXPECT_NE(UIDefaultNotice::i()->message->text.find("2,000"), std::string::npos);

    // Returning false means that no video could be shown, and neither callback is called. The shop
    // has to end the purchase by itself, or the next one would be blocked.
    PlatformServices::ShowProductVideo = [](Callback<void()>, Callback<void()>) { return false; };
    video.OnClick_PurchaseButton();
    EXPECT_TRUE(ConfirmPurchase());
    gold.OnClick_PurchaseButton();
    EXPECT_TRUE(ConfirmPurchase());
    // Only the first purchase was doubled: 2000 + 1000 = 3000. The failed video has added nothing.
    EXPECT_EQ(Find(Asset::gold).currentAmount(), 3000);

    EXPECT_TRUE(video.videoButton->isEnabled());
    // No frame runs before the check, so the button has to react to the change of the stock
    // itself.
    video.product->SetStock(0);
    EXPECT_FALSE(video.videoButton->isEnabled());

    Find(Asset::gems).Set(0);
    // Without diamonds the shop must not ask for a confirmation. It opens the popup about the
    // missing asset instead.
    gold.OnClick_PurchaseButton();
    EXPECT_FALSE(ConfirmPurchase());
    EXPECT_TRUE(UI::Find("UIAssetDetailPopup")) << "it shows where to get diamonds";
    Find(Asset::gems).Set(1000);
    gold.OnClick_PurchaseButton();
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_EQ(Find(Asset::gold).currentAmount(), 4000)
        << "a purchase that the player couldn't pay doesn't block the next one";

    while (Account::i->accountLevel() < 20) Account::i->AddAccountExp(Account::i->GetRequireExp());
    gold.OnClick_PurchaseButton();
    EXPECT_TRUE(ConfirmPurchase());
    EXPECT_GT(Find(Asset::gold).currentAmount(), 4000 + 1000) << "higher levels get more";
}

TEST(ShopWindow, ConfirmingAnOutdatedOfferBuysNothing)
{
    EnterTheShop();
    auto& daily = RowOf<UIShopChestProduct>("Heroes_Free");
    // Without free stock, the button asks for a paid purchase. The stock then returns while that
    // question is still open, so the offer the player confirms no longer matches the product.
    daily.product->SetFreeStock(0);
    daily.OnClick_PurchaseButton_01();
    ASSERT_TRUE(UI::Find(UIProductPurchaseConfirm::className));
    daily.product->SetFreeStock(1);
    const int heroes = Account::i->rosterSize();
    EXPECT_TRUE(ConfirmPurchase()) << "the question is still open in this frame";
    EXPECT_EQ(Account::i->rosterSize(), heroes) << "the hero is free now, so nothing may be paid";
    EXPECT_TRUE(daily.product->hasFreeStock());

    Open("ShopBlackMarketTab");
    auto& market = *UI::Find("UIShopBlackMarketTab")->Get<UIShopBlackMarketTab>();
    // The question is about the first offer, but the refresh replaces the offers beneath it.
    // Confirming must buy neither the old offer nor the new one in its place.
    market.UIList[0]->OnPurchase();
    market.OnClickFreeRefresh();
    EXPECT_TRUE(ConfirmPurchase());
    for (const auto& offer : market.productList) EXPECT_FALSE(offer->IsPurchased) << offer->output_model;
    market.UIList[0]->OnPurchase();
    Open("ShopUnitTab");
    EXPECT_FALSE(ConfirmPurchase()) << "the question closes with its tab";
    EXPECT_EQ(Find(Asset::gold).currentAmount(), 100'000);
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 10'000);
    EXPECT_EQ(Complaints(), "");
}

TEST(ShopWindow, ManyQuickTapsOnAPriceOnlyOpenTheConfirmation)
{
    // Taps are matched to what lies at a point of the screen, so this test needs one with a known
    // size, though it's never shown.
    Screen::OpenHeadless(540, 960);
    EnterTheShop();
    Open("ShopBlackMarketTab");
    FrameLoop::Steps(60);
    for (const auto& offer : UI::Find("UIShopBlackMarketTab")->Get<UIShopBlackMarketTab>()->UIList) {
        // The point is found once and used for all twelve taps. After the first, the confirmation
        // lies above the shop, and the later taps must not hit its YES button by accident.
        const auto price = Input::TapPoint(*offer->object().Child("Buy"));
        if (!price) continue; // scrolled out of view
        for (int i = 0; i < 12; ++i, FrameLoop::Steps(7)) Input::Tap(*price);
        EXPECT_FALSE(offer->product->IsPurchased) << "at " << price->x << ", " << price->y;
        EXPECT_TRUE(UI::Find(UIProductPurchaseConfirm::className));
        // Otherwise the confirmation would still cover the next offer, and no point would be found
        // to tap it.
        UI::CloseUI(UIProductPurchaseConfirm::className);
        FrameLoop::Steps(20);
    }
}

TEST(ShopWindow, TheBlackMarketKeepsItsOffersUntilTheyAreRefreshed)
{
    EnterTheShop();
    Open("ShopBlackMarketTab");
    // Looks the tab up on each call, because the restart and the changes of tabs below replace it,
    // and a kept pointer would become invalid.
    const auto tab = [] { return UI::Find("UIShopBlackMarketTab")->Get<UIShopBlackMarketTab>(); };
    const auto offers = [&] {
        // The text includes whether an offer is sold, so comparing two of them also checks that a
        // purchase is kept.
        std::string text;
        for (const auto& offer : tab()->productList)
            text += FormatText("{0} {1} {2}\n", offer->output_model, offer->output_amount, offer->IsPurchased);
        return text;
    };
    ASSERT_EQ(tab()->productList.size(), 8);
    tab()->UIList[2]->OnPurchase();
    EXPECT_TRUE(ConfirmPurchase());
    tab()->UIList[2]->OnPurchase();
    EXPECT_FALSE(ConfirmPurchase()) << "it's sold already";
    const std::string before = offers();
    FrameLoop::Steps(2);
    StartGame();
    EnterTheLobby();
    Open("ShopBlackMarketTab");
    EXPECT_EQ(offers(), before);
    EXPECT_TRUE(tab()->UIList[2]->soldOutUI->isActiveSelf());

    tab()->OnClickFreeRefresh();
    EXPECT_NE(offers(), before);
    const std::string free = offers();
    tab()->OnClickFreeRefresh(); // ignored, as only one refresh in six hours is free
    EXPECT_EQ(offers(), free);
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(tab()->refreshUI->isActive()) << "the next costs a video";
    ShowVideosLater();
    // The tab is closed before the video ends. The new offers must therefore be stored without it
    // and appear when it's opened again.
    tab()->OnClickRefresh();
    Open("ShopUnitTab");
    EndVideo(true);
    Open("ShopBlackMarketTab");
    EXPECT_NE(offers(), free);

    // The open tab still shows its own list, so the test leaves it and comes back to make it load
    // the empty one.
    BlackMarket::Save({});
    Open("ShopUnitTab");
    Open("ShopBlackMarketTab");
    EXPECT_EQ(tab()->productList.size(), 8) << "saved offers are replaced if there aren't eight";
    EXPECT_EQ(Complaints(), "");
}
