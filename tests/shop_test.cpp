// Tests the shop and the mail, also after restarts and changes of the clock: purchases are kept, gifts come once, and
// nothing is paid twice.
#include "account/asset.h"
#include "complaints.h"
#include "engine/game_time.h"
#include "shop/black_market_product.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "shop/product.h"
#include "started_game.h"
#include "time_zone.h"
#include "ui/widgets/new_mark.h"

#include <limits>

namespace {
// Buys products and reads mail directly through the game's tables, without the shop's windows, and
// compares what the player owns before and after. Most checks depend on time, so the tests set or
// advance the wall clock and then start the game again, which shows what was saved and what
// arrives during an absence. Assets and products are looked up by model in the tables of the
// running game. Amounts are set by hand first, so that the expected sums can be worked out
// exactly.
Asset& Find(const char* model)
{
    return *AssetExtension::ToAssetEntity(model);
}

// The model must exist, because the result is used without a check. Tests call this again after a
// restart instead of keeping a reference, so they get the product of the newly started game.
Product& Offer(const std::string& model)
{
    return *ProductTable::i->FindInstance([&](const Product& product) { return product.MID() == model; });
}

// Describes what the player owns.
std::string Possessions()
{
    return FormatText("gold {0}, diamonds {1}, heroes {2}, items {3}, messages {4}", Find(Asset::gold).currentAmount(),
                      Find(Asset::gems).currentAmount(), Account::i->rosterSize(), Account::i->inventorySize(),
                      MessageTable::i->instanceList.size());
}

// The two frames come first so that work which the last calls left for the next frames still
// happens in the old game. What the tests see afterwards has gone through saving and loading.
void Restart()
{
    FrameLoop::Steps(2);
    StartGame();
    EnterTheLobby();
}

// Goes through a copy of the list, because reading a message can remove it from the table and
// would disturb a loop over the table itself. Messages that can't be delivered stay there.
void CollectMail()
{
    const std::vector<Message*> mail = MessageTable::i->instanceList;
    for (Message* message : mail) message->Read();
}
}

TEST(Shop, ShowsItsBadgeAgainAsSoonAsTheNextFreeHeroIsThere)
{
    // The mark isn't read at once: three frames give the game time to update it after a purchase
    // or a change of the clock.
    const auto hasBadge = [] {
        FrameLoop::Steps(3);
        return UINewMark::GetState(NewMarkKey::FreeSummonAvailable);
    };
    WallClock::Set(WallClock::UtcTicks());
    StartGame();
    EnterTheLobby();
    EXPECT_TRUE(hasBadge());
    Offer("Heroes_Free").RequestPurchase(1, true);
    EXPECT_FALSE(hasBadge());
    WallClock::Advance(86400);
    EXPECT_TRUE(hasBadge());
}

TEST(Shop, PurchasesSurviveRestartsAndDailyGiftsComeOnce)
{
    SetTimeZoneToBerlin();
    // This is the evening before Berlin changes to summer time, on 30 March 2031. The ten hours
    // added later lead into the next morning and across the hour that local clocks skip.
    WallClock::Set(WallClock::ToTicks({2031, 3, 29, 21, 0, 0, 0, 0}));
    StartGame();
    EnterTheLobby();
    Find(Asset::gold).Set(1000);
    Find(Asset::gems).Set(10000);

    Offer("Items_Magic").RequestPurchase(1, false);
    Offer("Items_Magic").RequestPurchase(1, false); // no gold left for a second one
    EXPECT_EQ(Possessions(), "gold 0, diamonds 10000, heroes 5, items 1, messages 0");
    Offer("Gold").RequestPurchase(10, false);
    Offer("Heroes_Free").RequestPurchase(1, true);
    Offer("AutoSkillCast").RequestPurchase(1, false);
    EXPECT_FALSE(Offer("Heroes_Free").hasFreeStock());
    EXPECT_TRUE(Account::i->autoSkillCastSubscriptionSubscribed());
    const auto secondsLeft = [] { return Account::i->GetSubscriptionExpireRemainTime("AutoSkillCast").TotalSeconds(); };
    // Read right after the purchase, this is the full length of one subscription. The later checks
    // measure against it and allow a minute for the time that the test itself takes.
    const double bought = secondsLeft();
    const std::string evening = Possessions();
    EXPECT_EQ(MessageTable::i->instanceList.size(), 2) << "the subscription's gift, and its first daily mail";

    Restart();
    EXPECT_EQ(Possessions(), evening);
    WallClock::Advance(10 * 3600);
    Restart();
    EXPECT_NEAR(secondsLeft(), bought - 10 * 3600, 60) << "the change to summer time doesn't count";
    EXPECT_EQ(MessageTable::i->instanceList.size(), 3) << "the next day's mail has come";
    Restart();
    EXPECT_EQ(MessageTable::i->instanceList.size(), 3);
    EXPECT_FALSE(Offer("Heroes_Free").hasFreeStock());
    // The clock goes from the morning of the 30th back to the 28th, before the purchase. If mail
    // came only on days after the last delivery, none would arrive until the 31st; instead a
    // fourth message must come now.
    WallClock::Advance(-2 * 86400.);
    Restart();
    EXPECT_EQ(MessageTable::i->instanceList.size(), 4) << "if the clock was ahead, no mail may wait for that day";

    const std::int64_t before = Find(Asset::gems).currentAmount();
    // The waiting messages pay 1000 diamonds together. The restart below must neither bring them
    // back nor pay them again.
    CollectMail();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), before + 1000);
    EXPECT_EQ(Find("Material_Nightshard").currentAmount(), 3);
    const std::string morning = Possessions();
    Restart();
    EXPECT_EQ(Possessions(), morning);

    // Forty days outlast the subscription. As the old mail has been read and an ended subscription
    // sends none, the list must be empty.
    WallClock::Advance(40 * 86400.);
    Restart();
    EXPECT_TRUE(Offer("Heroes_Free").hasFreeStock());
    EXPECT_FALSE(Account::i->autoSkillCastSubscriptionSubscribed());
    EXPECT_EQ(MessageTable::i->instanceList.size(), 0);
    Find(Asset::gems).Set(10000);
    for (int i = 0; i < 2; ++i) Offer("AutoSkillCast").RequestPurchase(1, false);
    EXPECT_NEAR(secondsLeft(), 2 * bought, 60) << "an early renewal adds its time to the rest";
    EXPECT_EQ(Complaints(), "");
}

TEST(Shop, AJourneyToAnotherTimeZoneChangesNoWait)
{
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 12, 0, 0, 0, 0}));
    for (const char* destination : {"HST10", "NZST-12"}) {
        // In these zone names the sign is reversed: JST-9 is nine hours ahead of UTC, HST10 ten
        // hours behind it and NZST-12 twelve ahead.
        SetTimeZone("JST-9");
        // Both rounds share one saved game. Two days are enough for the free hero of the first
        // round to be available again in the second.
        WallClock::Advance(2 * 86400.);
        StartGame();
        EnterTheLobby();
        Find(Asset::gold).Set(1000);
        Find(Asset::stageTicket).Set(0);
        Offer("WatchPay").RequestPurchase(1, false);
        Offer("Heroes_Free").RequestPurchase(1, true);
        FrameLoop::Steps(2);
        const double paid = Account::i->GetSubscriptionExpireRemainTime("WatchPay").TotalSeconds();
        WallClock::Advance(3 * 3600);
        SetTimeZone(destination);
        StartGame();
        EnterTheLobby();
        // Three hours have really passed, while the local clock shows 16 hours less in the first
        // round (3 - 19) and 6 hours more in the second (3 + 3). The waits must follow the real
        // time.
        EXPECT_EQ(Find(Asset::stageTicket).currentAmount(), 18) << destination;
        // The wait is in milliseconds. Of its 24 hours, 3 have passed, so 21 are left.
        EXPECT_NEAR(Offer("Heroes_Free").FreeStockCooltime() / 1000, 21 * 3600, 60) << destination;
        EXPECT_NEAR(Account::i->GetSubscriptionExpireRemainTime("WatchPay").TotalSeconds(), paid - 3 * 3600, 60)
            << destination;
    }
}

TEST(Shop, SpendingDiamondsLightsLanternsOnce)
{
    StartGame();
    EnterTheLobby();
    Find(Asset::gold).Set(100000);
    // The purchases below share this amount in the order of their rows. The last one is refused
    // because too little is left by then, so moving a row can change the results.
    Find(Asset::gems).Set(13000);
    const struct {
        const char* product;
        int count;
        bool isFree;
        int oil;
        const char* why;
    } purchases[] = {
        {"Heroes_Free", 1, true, 0, "free once a day"},
        {"ShopItem_ItemChest_Epic_01", 1, true, 0, "paid with a video"},
        {"Items_Magic", 1, false, 0, "paid with gold"},
        {"Torches", 1, false, 10, "paid with diamonds"},
        {"GoldChest", 10, false, 900, "ten for the price of nine"},
        {"AutoSkillCast", 1, false, 200, "a third of its diamonds is given back"},
        {"Heroes_Epic", 1, false, 0, "too expensive"},
    };
    for (const auto& [product, count, isFree, oil, why] : purchases) {
        // Comparing with the value before the purchase checks each row by itself. Together the
        // rows add 10 + 900 + 200 = 1110.
        const int before = Account::i->vipExp();
        Offer(product).RequestPurchase(count, isFree);
        EXPECT_EQ(Account::i->vipExp() - before, oil) << product << ": " << why;
    }
    EXPECT_EQ(Account::i->vipLevel(), 4) << "a large purchase lights several lanterns";
    const auto gifts = [] {
        return FormatText("leather {0}, iron {1}, {2} torches, room for {3} more chests",
                          Find("Material_Leather").currentAmount(), Find("Material_Iron").currentAmount(),
                          Find(Asset::stageTicket).currentAmount(), Storage::bag.bonus());
    };
    const std::string given = "leather 40, iron 40, 60 torches, room for 5 more chests";
    EXPECT_EQ(gifts(), given);
    // Loading the game with its levels already reached must not hand out their gifts again.
    Restart();
    EXPECT_EQ(gifts(), given);
    EXPECT_EQ(Complaints(), "");
}

TEST(Shop, MailIsDeliveredOnceOrStaysUnread)
{
    StartGame();
    EnterTheLobby();
    const ChestReference& row = *ChestTable::i->FindFirstReference();
    Find(Asset::gems).Set(0);
    Message::CreateContent({ChestContentType::Asset, Asset::gems, 5});
    Message::CreateContent({ChestContentType::Unit, "Dagna", 2});
    Message::CreateChest({ChestContentType::Asset, Asset::gems, 30}, row);
    Message::CreateNotice();
    // The models are changed after creation, like saved mail that names something the tables no
    // longer have. A missing chest model doesn't stop the 700 diamonds, but a missing unit gives
    // no hero, and its message still goes away.
    Message::CreateContent({ChestContentType::Asset, Asset::gems, 700})->snapshot->chest_model = "NoLongerThere";
    Message::CreateContent({ChestContentType::Unit, "Dagna", 2})->snapshot->content.model = "NoLongerThere";
    Asset& torches = Find(Asset::stageTicket);
    // With the torches at their upper limit, ten more don't fit. The message has to stay until
    // Consume(10) makes room for exactly that many.
    torches.Set(torches.reference->range.to);
    Message& tooMuch = *Message::CreateContent({ChestContentType::Asset, Asset::stageTicket, 10});
    const int heroes = Account::i->rosterSize();
    CollectMail();
    // The second round must add nothing: 5 + 700 = 705 diamonds. The other 30 lie in the chest,
    // which went into the bag, and make 735 when it's opened.
    CollectMail();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 705);
    EXPECT_EQ(Account::i->rosterSize(), heroes + 1);
    EXPECT_EQ(Account::i->bagSize(), 1);
    EXPECT_EQ(MessageTable::i->instanceList.size(), 2) << "the notice, and the torches that exceed the limit";
    torches.Consume(10);
    EXPECT_TRUE(tooMuch.Read());
    ChestTable::i->FindFirstInstance()->Open();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 735);
}

TEST(Shop, VideosPayFiveTimesADay)
{
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 21, 0, 0, 0, 0}));
    StartGame();
    EnterTheLobby();
    Find(Asset::gems).Set(0);
    const int pay = Offer("Gems").outputValue();
    const auto watchAll = [] {
        for (int video = 0; video < 10; ++video) {
            // Clears the flag so that what an earlier purchase left in it can't affect this round.
            Trigger::i->blackboard.isFreePurchasing = false;
            // Ten rounds are more than a day allows. After the fifth video the check refuses, and
            // the remaining rounds only let time pass.
            if (Offer("Gems").CheckPurchasingProductPurchasable()) Offer("Gems").RequestPurchase(1, false);
            FrameLoop::Steps(6);
            FrameLoop::Step(9); // the whole video
            FrameLoop::Steps(3);
        }
    };
    watchAll();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 5 * pay);
    WallClock::Advance(86400);
    Restart();
    watchAll();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 10 * pay);
}

TEST(Shop, LargeAmountsDontOverflow)
{
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 21, 0, 0, 0, 0}));
    StartGame();
    EnterTheLobby();
    constexpr int most = std::numeric_limits<int>::max();
    Product& gems = Offer("Gems");
    auto& output = gems.reference->output;
    output.standard = output.firstTime = output.bonus = most;
    // All three parts are at the largest int, but the result is twice that, 4,294,967,294, so it
    // needs 64 bits. LL makes the multiplication here use them too.
    EXPECT_EQ(gems.outputValue(), 2LL * most);
    auto& stock = gems.reference->stock;
    // The limit and a single restock are both the largest int, so adding a restock to a stock that
    // isn't empty would exceed the range. The stock must end exactly at the limit.
    stock.max = stock.restockAmount = most;
    WallClock::Advance(10 * 86400.);
    FrameLoop::Steps(2);
    EXPECT_EQ(gems.snapshot->stock_current, most);
}

TEST(Shop, RefusedBlackMarketPurchasesCostNothing)
{
    StartGame();
    EnterTheLobby();
    Find(Asset::gold).Set(1000);
    using enum BlackMarketProductType;
    // The using enum line makes Asset an enumerator in this test, so the class of that name has to
    // be written as ::Asset.
    const struct {
        BlackMarketProduct deal;
        bool isBought;
    } deals[] = {
        {{Asset, ::Asset::gems, 5, ::Asset::gold, 300}, true},  {{Unit, "Dagna", 2, ::Asset::gold, 300}, true},
        {{Unit, "Nobody", 2, ::Asset::gold, 300}, false},       {{Asset, "Nothing", 2, ::Asset::gold, 300}, false},
        {{Asset, ::Asset::gems, 5, ::Asset::gold, 401}, false},
    };
    for (auto [deal, isBought] : deals) EXPECT_EQ(deal.Purchase(), isBought) << deal.output_model;
    // Two deals succeed, so 1000 - 300 - 300 = 400 gold remain, and the last deal fails because it
    // costs one more. The unknown models must be refused before their price is taken.
    EXPECT_EQ(Possessions(), "gold 400, diamonds 505, heroes 6, items 0, messages 0");
    EXPECT_EQ(BlackMarketProductTable::GetBlackMarketProductList(Account::i->blackMarketLevel(), 8).size(), 8);
}
