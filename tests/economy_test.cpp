// Checks that the player can't make a profit by repeating a trade: what can be bought or crafted any number of times
// must cost more than it brings when it is salvaged, at each account level.
#include "account/account.h"
#include "account/account_levels.h"
#include "account/asset.h"
#include "account/subscription.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "loaded_tables.h"
#include "shop/black_market_product.h"
#include "shop/chest.h"
#include "shop/product.h"
#include "started_game.h"
#include "units/salvage_refund.h"
#include "units/unit_recipes.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <map>

namespace {
// Calculates what things are worth in gold at one account level, for a player who only wants to salvage or exchange
// them.
class Market {
public:
    // The order of these passes matters, because each one prices things with the results of those
    // before it: first the shop's rate for gems, then the black market's, then the other assets,
    // and last the heroes, whose refunds consist of assets.
    explicit Market(int level) : tradingFactor(ContentLevelTable::TradingFactor(level))
    {
        // Finds the most gold that one gem buys in the shop. A pack of 5000 gold for 100 gems, for
        // example, makes a gem worth 50. InGold() can't be used yet, since `gem` is still 0 and
        // all prices in gems would come out as 0.
        ForEachPurchase([this](const ProductReference& product, const AssetRequirement& price, int count) {
            if (price.model == Asset::gems && product.output.model == Asset::gold)
                gemInShop = std::max(gemInShop, AmountOf(product, count) / static_cast<double>(price.amount));
        });
        gem = gemInShop;
        // Only rows of the tier that belongs to this account level count: levels 1 to 9 use tier
        // 1, level 25 uses tier 3, and from level 90 on it stays at tier 10. DealFor() scales the
        // gold with the level.
        for (const auto* row : BlackMarketProductTable::i->referenceList())
            if (row->deal.output_model == Asset::gold && row->productLevel == std::min(1 + level / 10, 10))
                gem = std::max(gem, row->DealFor(level).output_amount / static_cast<double>(row->deal.price_amount));
        // Records the price of a single unit. If 20 pieces cost 10 gems and a gem is worth 50
        // gold, one piece costs 500 / 20 = 25 gold.
        ForEachPurchase([this](const ProductReference& product, const AssetRequirement& price, int count) {
            if (IsAsset(product)) Offer(product.output.model, InGold(price) / AmountOf(product, count));
        });
        for (const auto* row : BlackMarketProductTable::i->referenceList())
            if (row->deal.output_type == BlackMarketProductType::Asset && row->deal.output_model != Asset::gold)
                Offer(row->deal.output_model, InGold(row->deal.price()) / row->deal.output_amount);
        // Counts down because ValueOfHero() looks up the value of the hero that an exchange
        // yields, and at() throws if that number of stars hasn't been filled in yet. An exchange
        // must therefore lead to more stars.
        for (int stars = 5; stars > 0; --stars) heroes[stars] = ValueOfHero(stars);
    }

    // Calls `operation` up to four times for each product: for one piece and for the pack of ten,
    // each at the standard and at the alternative price. Prices that name no asset are skipped. It
    // is static, so that tests can walk through the shop without a market.
    template <class Callback>
    static void ForEachPurchase(Callback operation)
    {
        for (const ProductReference* product : ProductTable::i->referenceList())
            for (const auto& [price, count] : {std::pair(&product->price_01, 1), std::pair(&product->price_10, 10)})
                for (const AssetRequirement& each : {price->standard, price->alternative})
                    if (StringValidationExtension::IsValid(each.model)) operation(*product, each, count);
    }

    double Price(const std::string& asset) const
    {
        // Gold and gems are answered before the map is searched, so offers that the constructor
        // records for them have no influence.
        if (asset == Asset::gold) return 1;
        if (asset == Asset::gems) return gem;
        const auto found = cheapest.find(asset);
        return found == cheapest.end() ? 1e12 : found->second; // can't be bought, so it counts as priceless
    }
    double InGold(const AssetRequirement& price) const
    {
        return static_cast<double>(price.amount) * Price(price.model);
    }

    // The refund depends on the item's rarity alone. The model must exist in the table, because
    // the result of Find() is used unchecked.
    double ValueOfItem(const std::string& model) const
    {
        return Refund(SalvageRefundType::Item, ToText(ItemTable::Find(model)->rarity));
    }
    // Returns the average value of a chest. `group` names its possible contents.
    double ValueOfChest(const std::string& group) const
    {
        // The chances are weights and needn't add up to 1: a row with chance 30 and value 100 and
        // one with chance 10 and value 500 give 8000 / 40 = 200. A group without rows gives 0 / 0,
        // which is not a number and fails each comparison in the test.
        double sum = 0, chances = 0;
        for (const ChestContentReference* row : ChestContentTable::i->referenceList()) {
            if (row->model != group) continue;
            double value = 0;
            // Takes the upper end of the amount, which is the best case for the player. For units
            // this number isn't a quantity but the stars of the hero.
            for (const std::string& each : row->content)
                value += row->type == ChestContentType::Item   ? ValueOfItem(each)
                         : row->type == ChestContentType::Unit ? heroes.at(row->amount.max)
                                                               : Price(each) * row->amount.max;
            sum += row->chance * value / static_cast<double>(row->content.size());
            chances += row->chance;
        }
        return sum / chances;
    }
    double ValueOf(const ProductReference& product, int count) const
    {
        const auto& output = product.output;
        switch (output.type) {
        case ProductOutputType::UnitChest:
        case ProductOutputType::ItemChest:
        case ProductOutputType::AssetChest: return count * ValueOfChest(ChestTable::Find(output.model)->content);
        case ProductOutputType::Unit: return count * heroes.at(output.grade);
        case ProductOutputType::Subscription: {
            // Only the reward that is paid at once counts here.
            // SubscriptionsPayBackLessThanTheirPrice also adds the repeated one.
            const SubscriptionRewardReference* gift = SubscriptionRewardTable::Find(output.model);
            return gift ? Price(gift->instant_reward_model) * gift->instant_reward_amount : 0;
        }
        default: return 0; // assets are valued at their lowest price, so buying them makes no profit
        }
    }

    std::map<int, double> heroes;  // value of a hero for each number of stars
    // `gem` starts at the shop's rate and can only rise from there, so it is never below
    // `gemInShop`.
    double gem = 0, gemInShop = 0; // value of a diamond: the highest one, and that in the shop

private:
    static bool IsAsset(const ProductReference& product)
    {
        return product.output.type == ProductOutputType::FixedAsset ||
               product.output.type == ProductOutputType::LeveledAsset;
    }
    // Leveled products grow with the account: 100 pieces in a pack of ten at a trading factor of
    // 1.5 are 1500, while a fixed product stays at 1000.
    double AmountOf(const ProductReference& product, int count) const
    {
        const bool isLeveled = product.output.type == ProductOutputType::LeveledAsset;
        return product.output.standard * count * (isLeveled ? tradingFactor : 1.0);
    }
    void Offer(const std::string& asset, double price)
    {
        // try_emplace() leaves an existing entry alone and returns it, so the next line keeps the
        // lower of both prices.
        double& known = cheapest.try_emplace(asset, price).first->second;
        known = std::min(known, price);
    }
    // An asset that nobody sells counts with 1e12, so a refund that contains it becomes enormous
    // instead of being overlooked.
    double Refund(SalvageRefundType type, const std::string& quality) const
    {
        double sum = 0;
        for (const AssetReward& each : SalvageRefundTable::Find(type, quality)->asset)
            sum += Price(each.model) * static_cast<double>(each.amount);
        return sum;
    }
    // Returns what the hero brings when salvaged or, if that is more, when exchanged for one with more stars.
    double ValueOfHero(int stars) const
    {
        double value = Refund(SalvageRefundType::Unit, ToText(stars));
        // Spreads the gain of an exchange over the heroes it uses up. If three heroes and 500 gold
        // give a hero worth 2000, each is worth (2000 - 500) / 3 = 500, provided that salvaging
        // brings less.
        for (const UnitRecipeReference* recipe : UnitRecipeTable::i->referenceList())
            if (const UnitRequirement& needed = recipe->requirementList.front(); needed.star == stars)
                value =
                    std::max(value, (heroes.at(recipe->output.star) - InGold(recipe->assetRequirement)) / needed.count);
        return value;
    }

    double tradingFactor;
    // The lowest known price of one unit of each asset, in gold.
    std::map<std::string, double> cheapest;
};
}

TEST(Economy, NoRepeatedTradeMakesAProfit)
{
    InstallSettings();
    LoadAllTables();
    for (const ContentLevelReference* level : ContentLevelTable::i->referenceList()) {
        const Market market(level->idx);
        // With a worthless gem, all prices in gems would be 0 and the comparisons below would mean
        // nothing.
        ASSERT_GT(market.gem, 0);
        // The comparison is strict: a trade that returns exactly its price fails too.
        const auto expectLoss = [&](const std::string& what, double takes, double gives) {
            EXPECT_GT(takes, gives) << what << " at account level " << level->idx << ", where a diamond buys "
                                    << market.gem << " gold";
        };
        Market::ForEachPurchase([&](const ProductReference& product, const AssetRequirement& price, int count) {
            expectLoss(product.model, market.InGold(price), market.ValueOf(product, count));
        });
        // For units, `output_amount` holds the number of stars. Assets need no check here, because
        // the constructor has already used their black market prices to value them.
        for (const auto* row : BlackMarketProductTable::i->referenceList())
            if (row->deal.output_type == BlackMarketProductType::Unit)
                expectLoss("black market " + row->model, market.InGold(row->deal.price()),
                           market.heroes.at(row->deal.output_amount));
        for (const ItemRecipeReference* recipe : ItemRecipeTable::i->referenceList()) {
            double takes = 0;
            // Both what the recipe uses up and its fee are part of the cost.
            for (const auto* list : {&recipe->requirementList, &recipe->feeList})
                for (const AssetRequirement& each : *list) takes += market.InGold(each);
            expectLoss("making " + recipe->model, takes, market.ValueOfItem(recipe->output.model));
        }
        if (HasFailure()) break; // the first level with a profit is enough
    }
}

TEST(Economy, TheBlackMarketSellsGoldForLessThanTheShop)
{
    InstallSettings();
    LoadAllTables();
    for (const ContentLevelReference* level : ContentLevelTable::i->referenceList()) {
        const Market market(level->idx);
        // Since `gem` begins as `gemInShop`, it is only greater if a black market row of this
        // level's tier offers more gold for a gem.
        EXPECT_GT(market.gem, market.gemInShop) << "at account level " << level->idx;
    }
}

TEST(Economy, SavedOffersOfGoldFollowTheAccountsLevel)
{
    StartGame();
    EnterTheLobby();
    const BlackMarketProductReference* gold =
        BlackMarketProductTable::i->FindReference([](const auto& row) { return row.deal.output_model == Asset::gold; });
    // The offer is saved with the amount of level 1. After the account rises to level 20, reading
    // it back must give the amount of level 20.
    BlackMarket::Save({gold->DealFor(1)});
    Account::i->intData.Set(Account::KEY_INT_LEVEL_ACCOUNT, 20);
    EXPECT_EQ(BlackMarket::Offers(1).front().output_amount, gold->DealFor(20).output_amount);
    // Makes sure that the level changes the amount at all, as otherwise the check above would
    // prove little.
    EXPECT_GT(gold->DealFor(20).output_amount, gold->deal.output_amount);
}

TEST(Economy, SubscriptionsPayBackLessThanTheirPrice)
{
    InstallSettings();
    LoadAllTables();
    Market::ForEachPurchase([](const ProductReference& product, const AssetRequirement& price, int) {
        if (product.output.type != ProductOutputType::Subscription) return;
        const SubscriptionRewardReference& gift = *SubscriptionRewardTable::Find(product.output.model);
        // Counts only rewards in the currency of the price. With 100 gems at once, 5 gems each
        // time and a duration of 30, a subscription gives 100 + 150 = 250 and must cost more than
        // that.
        double gives = gift.instant_reward_model == price.model ? gift.instant_reward_amount : 0;
        if (gift.repeat_reward_model == price.model) gives += gift.repeat_reward_amount * product.output.duration;
        EXPECT_LT(gives, price.amount) << product.model;
    });
}
