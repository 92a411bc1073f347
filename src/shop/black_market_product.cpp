/*
 * Turns table rows into the player's black market offers, keeps them in the account's file and
 * carries out purchases. Offers reads the saved list and falls back to Draw, which picks rows for
 * the market's level, fits them to the account's level and saves them. A deal holds a copy of its
 * row's data, so a purchase needs no row. Purchase changes only the deal it is called on and
 * doesn't write the list; that is the task of BlackMarket::Save.
 */
#include "shop/black_market_product.h"

#include "account/account.h"
#include "account/account_levels.h"
#include "account/asset.h"
#include "account/asset_fees.h"
#include "common/translation.h"
#include "core/dice.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "events/events.h"
#include "ui/ui_notice.h"
#include "units/unit_table.h"

DEFINE_CLASS(BlackMarketProductTable)

void BlackMarketProductReference::SubInitializeData(const InstanceScheme& row)
{
    productLevel = row["product_level"];
    const AssetRequirement price(row["price_model"], row["price_amount"]);
    deal = {row["output_type"], row["output_model"], row["output_amount"], price.model, price.amount};
}

BlackMarketProduct BlackMarketProductReference::DealFor(int accountLevel) const
{
    // Works on a copy, because the row must keep the first level's amount for later calls.
    BlackMarketProduct offer = deal;
    if (offer.output_model == Asset::gold)
        offer.output_amount = static_cast<int>(ContentLevelTable::TradedGold(offer.output_amount, accountLevel));
    return offer;
}

std::vector<BlackMarketProductReference*> BlackMarketProductTable::GetBlackMarketProductList(int productLevel,
                                                                                             int count)
{
    const auto rows =
        i->FindReferences([&](const BlackMarketProductReference& row) { return row.productLevel == productLevel; });
    std::vector<BlackMarketProductReference*> offers;
    // Without this return, the loop below would subtract 0 forever.
    if (rows.empty()) return offers;
    // With 3 rows and a count of 8, this adds the whole level twice (8, 5, 2) and leaves 2 to
    // draw. A count equal to the number of rows skips the loop, so those rows are drawn, and rows
    // with a chance of 0 are left out.
    for (; count > std::ssize(rows); count -= static_cast<int>(rows.size()))
        offers.insert(offers.end(), rows.begin(), rows.end());
    OrderedMap<BlackMarketProductReference*, float> chances;
    for (BlackMarketProductReference* row : rows) chances[row] = static_cast<float>(row->chance);
    Dice<BlackMarketProductReference*> dice(chances);
    for (; count > 0; --count) {
        BlackMarketProductReference* drawn = dice.Throw();
        if (!drawn) break; // the remaining rows have a chance of 0
        offers.push_back(drawn);
        // A drawn row leaves the dice, so this part of the list holds no row twice.
        dice.RemoveKey(drawn);
    }
    return offers;
}

bool BlackMarketProduct::Purchase()
{
    if (IsPurchased) return false;
    Asset* paying = AssetExtension::ToAssetEntity(price_model);
    if (!price().IsConsumable()) {
        if (paying) paying->PlayNotEnoughNotice();
        return false;
    }
    // For a hero, output_amount is the number of stars, so the hero must exist with exactly that
    // many.
    const bool isHero = output_type == Type::Unit && UnitTable::Find(output_model, output_amount);
    Asset* bought = output_type == Type::Asset ? AssetExtension::ToAssetEntity(output_model) : nullptr;
    if (!isHero && !bought) {
        Log::Error(FormatText("The black market offers what doesn't exist: {0} {1}", output_model, output_amount));
        return false;
    }
    // Counts the new hero in: with a limit of 50, the 50th hero still fits and the 51st is
    // refused.
    if (isHero && Account::i->rosterSize() + 1 > Account::i->rosterSizeLimit()) {
        UIDefaultNotice::Play({Translation::Get("Account_Roster_ExceedNotice")});
        return false;
    }
    if (bought && !RequireRoomFor(*bought, output_amount)) return false;

    // Payment comes after the checks for existence and room, so a refused deal costs nothing.
    paying->Consume(price_amount);
    if (bought) {
        bought->Add(output_amount);
        bought->PlayAddedNotice(output_amount);
    } else {
        const Unit* unit = Unit::Create(true, UnitFactionName::Player, output_model, output_amount, 1);
        UINotice::Play("UICreateUnitNotice", {unit->SID()});
    }
    // Set before the event, so its handlers already see the deal as bought.
    IsPurchased = true;
    Events::BlackMarketProductPurchase.Report();
    return true;
}

// --- the player's offers, saved in the account's file

static constexpr const char* recordTag = "BlackMarketProduct";

static std::string File()
{
    return FormatText("{0}/{1}.txt", Account::ID, Account::className);
}

std::vector<BlackMarketProduct> BlackMarket::Offers(int count)
{
    std::vector<BlackMarketProduct> saved;
    const auto record = SavePackage::Load(File(), recordTag);
    // A missing or unreadable record, or a list of another length, is replaced as a whole;
    // purchase marks in it are lost.
    if (!record || !FromRecord(*record, saved) || std::ssize(saved) != count) return Draw(count);
    // Since these offers were drawn, the account's level may have risen, and with it the gold that the shop sells.
    for (BlackMarketProduct& offer : saved) {
        if (offer.output_model != Asset::gold) continue;
        // Saved offers don't name their row, but each amount of gold has its own price.
        const auto* row = BlackMarketProductTable::i->FindReference([&](const BlackMarketProductReference& gold) {
            return gold.deal.output_model == Asset::gold && gold.deal.price_model == offer.price_model &&
                   gold.deal.price_amount == offer.price_amount;
        });
        // If the table no longer has a row with this price, the saved amount stays. New amounts
        // aren't written back, as each call works them out again.
        if (row) offer.output_amount = row->DealFor(Account::i->accountLevel()).output_amount;
    }
    return saved;
}

std::vector<BlackMarketProduct> BlackMarket::Draw(int count)
{
    int highest = 1;
    for (const auto* row : BlackMarketProductTable::i->referenceList()) highest = std::max(highest, row->productLevel);
    // Rows match one level exactly, so a market above the highest level in the table would find
    // none. With rows up to level 5, a market of level 7 draws from level 5.
    const int level = std::min(Account::i->blackMarketLevel(), highest);
    std::vector<BlackMarketProduct> drawn;
    for (const auto* row : BlackMarketProductTable::GetBlackMarketProductList(level, count))
        drawn.push_back(row->DealFor(Account::i->accountLevel()));
    // Saved at once, so the next call of Offers returns this list instead of drawing another.
    Save(drawn);
    return drawn;
}

void BlackMarket::Save(const std::vector<BlackMarketProduct>& offers)
{
    SavePackage::Save(File(), recordTag, ToRecord(offers));
}
