/*
 * Creates items, answers requests to change them and applies their effects. Create builds an item
 * with its snapshot; OnCreate subscribes it to the event bus, and OnDispose takes it off again. A
 * confirmed request runs a method such as LevelUp or Redice, which changes the snapshot, reports
 * the result and calls SetDirty. ItemExtension finds the level and grade rows of an item and adds
 * its options to a unit or a faction or removes them.
 */
#include "items/item.h"

#include "account/asset.h"
#include "common/battle_settings.h"
#include "common/translation.h"
#include "engine/log.h"
#include "events/events.h"
#include "items/item_sets.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "ui/ui_notice.h"
#include "units/salvage_refund.h"
#include "units/unit.h"
#include "units/unit_faction.h"

Item::~Item() = default;

// Returns nullptr if the table has no such model. Otherwise the new item gets its own snapshot,
// made from the reference, and is counted in its set, if it belongs to one.
Item* Item::Create(const std::string& model)
{
    ItemReference* reference = ItemTable::Find(model);
    if (!reference) return nullptr;
    Item& item = CreateInstance<Item>(reference, std::make_shared<ItemSnapshot>(*reference));
    if (ItemSet* set = item.set()) set->CountFound(item.category());
    return &item;
}

Item* Item::Find(const std::string& SID)
{
    return ItemTable::i ? ItemTable::i->FindBySID(SID) : nullptr;
}

void Item::OnCreate()
{
    ListenToRequests();
    Trigger::Register(*this);
    Events::ItemCreateDone.Report(this);
    RefreshNewMark();
}

void Item::OnDispose()
{
    Trigger::Unregister(*this);
    // The factions take the item off before the event is reported, so listeners do not find it
    // still equipped.
    if (UnitFactionTable::i)
        for (UnitFaction* side : UnitFactionTable::i->instanceList) side->equip.Unequip(*this);
    Events::ItemDestroyDone.Report(this);
    RefreshNewMark();
}

void Item::RefreshNewMark()
{
    if (ItemTable::i) ItemTable::i->RefreshNewMark();
}

std::string Item::ToString() const
{
    const auto text = [](UnitEffectReference* effect) { return effect ? effect->ToString() : std::string(); };
    return FormatText(LOG_FORMAT_ENTITY_LIST, SID(), rarity(), category(), subCategory(), type(), text(&main()),
                      text(mainOption()));
}

// --- properties

ItemSet* Item::set() const
{
    // The result is null if no set has the MID that the reference names, or if there is no table.
    return ItemSetTable::i
               ? ItemSetTable::i->FindInstance([&](const ItemSet& set) { return set.MID() == reference->set; })
               : nullptr;
}

bool Item::isEquiped() const
{
    return UnitFactionTable::i &&
           UnitFactionTable::i->InstanceExists([&](const UnitFaction& side) { return side.equip.ItemExists(*this); });
}

UnitEffectReference& Item::main() const
{
    // The effect is built at the first call and then kept, so later calls return the same object.
    if (!mainData) {
        static constexpr const char* term = "Passive_Item_{0}Up_{1}";
        const UnitEffectProperty property = reference->main.property;
        mainData = std::make_unique<UnitEffectReference>();
        // The item's SID serves as MID and model, which tells the effect apart from that of
        // another item.
        mainData->MID = mainData->model = SID();
        // For a property written as X, the key is Passive_Item_XUp_Title.
        mainData->translation.title = FormatText(term, property, "Title");
        mainData->textFormat = FormatText(term, property, "Description");
        mainData->rangeTextFormat = FormatText(term, property, "Condition");
        mainData->property = property;
        mainData->data[0] = ToText(snapshot->value);
    }
    return *mainData;
}

UnitEffectReference* Item::mainOption() const
{
    return UnitEffectExtension::ToUnitEffectModel(snapshot->mainOptionModel);
}
UnitEffectReference* Item::uniqueOption() const
{
    return UnitEffectExtension::ToUnitEffectModel(snapshot->uniqueOptionModel);
}
std::vector<UnitEffectReference*> Item::subOptions() const
{
    return UnitEffectExtension::ToUnitEffectModelList(snapshot->subOptionModels);
}

bool Item::IsApplicable(const Unit& unit) const
{
    return unit.attribute.form() == UnitFormName::Lifeform;
}

// --- requests on the event bus, and the changes that they ask for

static void SetRediceRefused(const Item& item, bool value)
{
    // ToItemRediceEntity uses the table without a check, so the table is tested first.
    if (ItemRedice* cost = ItemRediceTable::i ? ItemExtension::ToItemRediceEntity(item) : nullptr)
        cost->wasRefused = value;
}

void Item::ListenToRequests()
{
    const auto answer = [this](const auto& request, TriggerHandlers handlers) {
        // Each item hears the requests about other items too; the validator lets through those
        // about this one.
        handlers.validator = request.IsAbout(this);
        Listen(request, std::move(handlers));
    };
    answer(Events::ItemLockRequest, {.confirm = Bind<&Item::Lock>(this)});
    answer(Events::ItemUnlockRequest, {.confirm = Bind<&Item::Unlock>(this)});
    answer(Events::ItemReadRequest, {.confirm = Bind<&Item::MarkAsRead>(this)});
    answer(Events::ItemUnreadRequest, {.confirm = Bind<&Item::MarkAsNew>(this)});
    answer(Events::ItemLevelUpRequest,
           {.condition = Bind<&Item::CheckItemLevelUpCondition>(this), .confirm = Bind<&Item::LevelUp>(this)});
    // An aborted request sets wasRefused on the redice entry, and Redice clears it again.
    answer(Events::ItemRediceRequest, {.condition = Bind<&Item::CanBeRediced>(this),
                                       .confirm = Bind<&Item::Redice>(this),
                                       .abort = {this, [this] { SetRediceRefused(*this, true); }}});
    answer(Events::ItemSalvageRequest,
           {.condition = Bind<&Item::CanBeSalvaged>(this), .confirm = Bind<&Item::Salvage>(this)});
}

void Item::SetLocked(bool value)
{
    // Setting the same state again reports no event and does not mark the item as changed.
    if (snapshot->is_locked == value) return;
    snapshot->is_locked = value;
    (value ? Events::ItemLockDone : Events::ItemUnlockDone).Report(this);
    SetDirty();
}

void Item::OnSetNew(bool value)
{
    (value ? Events::ItemUnreadDone : Events::ItemReadDone).Report(this);
    RefreshNewMark();
}

void Item::LevelUp()
{
    // The amount must be on the blackboard before the request is confirmed. Level 3 with an amount
    // of 2 becomes level 5.
    SetLevel(level() + Trigger::i->blackboard.itemLevelingAmount);
}

void Item::SetLevel(int value)
{
    snapshot->level = value;
    Events::ItemLevelUpDone.Report(this);
    OnPromote();
    UIDefaultNotice::Play({Translation::Get("ItemDetailPopup_Notice_LevelUp")});
}

void Item::SetGrade(int value)
{
    snapshot->grade = value;
    Events::ItemUpgradeDone.Report(this);
    OnPromote();
}

void Item::SetStar(int value)
{
    snapshot->star = value;
    Events::ItemStarUpDone.Report(this);
    OnPromote();
}

void Item::OnPromote()
{
    Events::ItemPromote.Report(this);
    SetDirty();
}

void Item::Composite(Item& material)
{
    SetStar(star() + 1);
    Events::ItemCraftDone.Report(this, &material);
    // The material goes last, because the listeners of ItemCraftDone get a pointer to it.
    material.Dispose();
}

void Item::Enchant(UnitEffectReference&)
{
    Events::ItemEnchant.Report(this);
    SetDirty();
}

void Item::Redice()
{
    SetRediceRefused(*this, false);
    snapshot->RollOptions(*reference);
    Events::ItemRediceDone.Report(this);
    SetDirty();
}

// While "ItemSalvageDone" is reported, the item is still in the table. Lists that refresh at that moment skip items
// with `isSalvaging`.
void Item::Salvage()
{
    SalvageTotal refund;
    // If Add fails, the item stays as it was: nothing is paid and isSalvaging is not set.
    if (!refund.Add(SalvageRefundType::Item, ToText(rarity())))
        return UIDefaultNotice::Play({Translation::Get("InventoryWindow_EquipTab_Salvage_FAIL")});
    isSalvaging = true;
    refund.Pay();
    Events::ItemSalvageDone.Report(this);
    Dispose();
    // This comes after Dispose and so must not use a member of the item.
    Events::ItemSalvageCountUpdateRequest.Ask(1);
}

// --- ItemExtension

Item* ItemExtension::ToItemEntity(const std::string& itemSID)
{
    return ItemTable::ToEntity(itemSID, Item::LOG_FORMAT_ENTITY_NOT_FOUND);
}

ItemRecipe* ItemExtension::ToItemRecipeEntity(const std::string& recipeSID)
{
    return ItemRecipeTable::ToEntity(recipeSID, Item::LOG_FORMAT_ENTITY_NOT_FOUND);
}

ItemRedice* ItemExtension::ToItemRediceEntity(const Item& item)
{
    return ItemRediceTable::i->FindInstance([&](const ItemRedice& redice) { return redice.MID() == item.model(); });
}

ItemLevelReference* ItemExtension::ToItemLevelModel(const Item& item)
{
    return ItemLevelTable::Find(item.level());
}

bool ItemExtension::IsLevelUpConsumable(const Item& item)
{
    const ItemLevelReference* row = ToItemLevelModel(item);
    return row && RequirementExtension::IsConsumable(row->requirement);
}

ItemGradeReference* ItemExtension::ToItemGradeModel(const Item& item)
{
    return ItemGradeTable::Find(item.grade());
}

bool ItemExtension::IsGradeUpPossible(const Item& item)
{
    const ItemGradeReference* row = ToItemGradeModel(item);
    // The level must equal the row's capacity, and the grade must be below the row's star. With a
    // capacity of 20 and a star of 4, an item of grade 2 passes at level 20 but not at level 19.
    return row && row->level_capacity == item.level() && item.grade() < row->star;
}

bool ItemExtension::IsGradeMax(const Item& item)
{
    const ItemGradeReference* row = ToItemGradeModel(item);
    return row && item.grade() == row->star;
}

bool ItemExtension::IsGradeUpConsumable(const Item& item)
{
    const ItemGradeReference* row = ToItemGradeModel(item);
    return row && RequirementExtension::IsConsumable(row->requirement);
}

static std::vector<UnitEffectReference*> OptionsOf(const Item& item)
{
    std::vector<UnitEffectReference*> options = item.subOptions();
    // Each option goes to the front, so the main option, added last, leads: main, unique, then the
    // sub options. Missing ones are skipped.
    for (UnitEffectReference* option : {item.uniqueOption(), item.mainOption()})
        if (option) options.insert(options.begin(), option);
    return options;
}

void ItemExtension::ApplyTo(const Item& item, Unit& unit)
{
    // An item that does not suit the unit adds nothing. RemoveFrom makes the same test, so the two
    // match.
    if (item.IsApplicable(unit)) UnitEffectExtension::AddTo(OptionsOf(item), unit.data.managed);
}
void ItemExtension::RemoveFrom(const Item& item, Unit& unit)
{
    if (item.IsApplicable(unit)) UnitEffectExtension::RemoveFrom(OptionsOf(item), unit.data.managed);
}
void ItemExtension::ApplyTo(const Item& item, UnitFaction& faction)
{
    UnitEffectExtension::AddTo(OptionsOf(item), faction);
}
void ItemExtension::RemoveFrom(const Item& item, UnitFaction& faction)
{
    UnitEffectExtension::RemoveFrom(OptionsOf(item), faction);
}

ItemCategory ItemExtension::ToItemSlotCategory(int index)
{
    const auto& categories = BattleSettings::i->equipItemCategory;
    // With three categories, indexes 0 to 2 are valid; -1 and 3 give None.
    return index >= 0 && index < std::ssize(categories) ? categories[index] : ItemCategory::None;
}
