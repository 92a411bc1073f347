/*
 * Runs the two tabs of the forge, which share one cycle. Opening a tab builds and sorts its list
 * and clears the choice; a tap on a list entry leads to Select(), which stores the choice and
 * calls Refresh() to redraw icons, costs and detail. List entries read the choice back through
 * screen() to highlight themselves. The forge buttons check the deal first, then make the change,
 * and call Consume() after that, so a refusal ends before anything is consumed. Sort buttons
 * merely ask for the next order; the list is sorted once the matching "Done" event arrives.
 */
#include "screens/inventory/ui_forge_window.h"

#include "account/asset.h"
#include "account/storages.h"
#include "common/translation.h"
#include "events/events.h"
#include "items/item_table.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/saved_order.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_asset_icon.h"
#include "screens/parts/ui_created_notices.h"
#include "screens/parts/ui_item_detail.h"
#include "ui/ui_notice.h"
#include "ui/widgets/amount_label.h"

DEFINE_CLASS(UIForgeWindow)
DEFINE_CLASS(UIForgeTab)
DEFINE_CLASS(UIForgeCraftTab)
DEFINE_CLASS(UIForgeCraftTab_List_UIItemRecipeIcon)
DEFINE_CLASS(UIForgeRediceTab)
DEFINE_CLASS(UIForgeRediceTab_List_UIItemIcon)

static constexpr SavedOrder recipeOrder{&Account::itemRecipeSortMethod, Events::ChangeItemRecipeSortMethodRequest};
static constexpr SavedOrder itemOrder{&Account::inventoryEquipSortMethod, Events::ChangeInventorySortMethodRequest};

void UIForgeWindow::OnDisableSubRoutine()
{
    // The search for the tab starts at the object of UI::i, so there is nothing to close without
    // it.
    if (!UI::i) return;
    std::vector<Ref<UIForgeTab>> tabs{UI::i->object().GetBelow<UIForgeTab>()};
    CloseTabs(tabs);
}

// --- costs, on both tabs

static void ShowAmount(Label* counter, const Asset& asset, std::int64_t needed, std::int64_t many, bool isAffordable)
{
    if (counter)
        AmountLabelExtensions::SetAvailableAmountFormat(*counter, "{0}/{1}", asset.currentAmount(), needed,
                                                        asset.format(), many, isAffordable);
}

// Redraws every frame on each call, so frames left over from an earlier choice are hidden again.
// `isAffordable` stands for the costs as a whole: each counter gets the same value, even where its
// own asset would suffice.
void UIForgeTab::ShowCosts(const ForgeReference* costs, std::int64_t manyMaterials)
{
    static constexpr std::int64_t manyFees = 1000;
    static constexpr float missingAlpha = 0.5f;
    if (header) header->SetActive(costs);
    if (hint) hint->SetActive(!costs);
    const bool isAffordable = costs && costs->IsConsumable();
    if (forgeButton) forgeButton->SetNormalSprite(UI::ButtonSprite(isAffordable));
    // Gives the i-th cost, or `nullptr` if the list is shorter or the amount is 0. With 2
    // materials and 4 frames, frames 2 and 3 get `nullptr` and are hidden. A cost of 0 in the
    // middle hides its own frame, and later costs keep their places.
    const auto cost = [](const std::vector<AssetRequirement>& list, std::size_t i) {
        return i < list.size() && list[i].amount > 0 ? &list[i] : nullptr;
    };
    for (std::size_t i = 0; i < slotFrames.size(); ++i) {
        const AssetRequirement* needed = costs ? cost(costs->requirementList, i) : nullptr;
        const Asset* asset = needed ? AssetExtension::ToAssetEntity(needed->model) : nullptr;
        slotFrames[i].widget->SetActive(asset);
        if (!asset) continue;
        UIAssetDetailButton::ShowFee(*slotFrames[i].frame, *needed);
        ShowAmount(slotFrames[i].counter, *asset, needed->amount, manyMaterials, isAffordable);
    }
    for (std::size_t i = 0; i < fee.size(); ++i) {
        const AssetRequirement* needed = costs ? cost(costs->feeList, i) : nullptr;
        const Asset* asset = needed ? AssetExtension::ToAssetEntity(needed->model) : nullptr;
        fee[i].feeObject->SetActive(asset);
        if (!asset) continue;
        if (fee[i].icon) {
            fee[i].icon->Show(asset->icon().atlasName, asset->icon().spriteName);
            // Unlike the counter below, the icon fades according to this one fee, which shows the
            // player which fee is missing.
            fee[i].icon->alpha = needed->IsConsumable() ? 1 : missingAlpha;
        }
        ShowAmount(fee[i].counter, *asset, needed->amount, manyFees, isAffordable);
    }
}

// --- making items

void UIForgeCraftTab::OnStartSubRoutine()
{
    Listen(Events::ChangeItemRecipeSortMethodDone, {.confirm = Bind<&UIForgeCraftTab::SortItemsByMethod>(this)});
    FollowAssets(*this, Bind<&UIForgeCraftTab::Refresh>(this));
}

// Build() must come before the sorting, which works on the new entries. Select(nullptr) comes last
// and also redraws the tab, so it opens with the hint instead of costs.
void UIForgeCraftTab::OnEnableSubRoutine()
{
    if (filter) filter->Clear();
    icons.Build(iconGrid,
                ItemRecipeTable::i->FindInstances([](const ItemRecipe& recipe) { return recipe.isUnlocked(); }),
                emptyNotice);
    SortItemsByMethod();
    Select(nullptr);
}

void UIForgeCraftTab::OnDisableSubRoutine()
{
    // `selectedRecipe` stays set here until OnEnableSubRoutine() clears it through Select(), which
    // calls Cancel() once more. Cancel() must therefore bear being called twice in a row.
    if (selectedRecipe) selectedRecipe->Cancel();
    icons.MarkAsRead();
}

void UIForgeCraftTab::SortItemsByMethod()
{
    recipeOrder.ShowOn(sortButtonLabel);
    icons.Sort(recipeOrder.Names());
}

void UIForgeCraftTab::Refresh()
{
    icons.Refresh();
    // The limit is far higher than on the other tab: an amount of 1,500 reaches the 1,000 used
    // there, but not this one.
    static constexpr std::int64_t manyMaterials = 1'000'000;
    ShowCosts(selectedRecipe ? selectedRecipe->reference : nullptr, manyMaterials);
    if (selectedRecipe) ShowIn<UIItemReferenceDetail>(*detailPivot, selectedRecipe->output().model);
}

// The old recipe is cancelled before the new one takes its place. This also happens when the
// player taps the recipe that is already chosen, so it starts afresh.
void UIForgeCraftTab::Select(ItemRecipe* recipe)
{
    if (selectedRecipe) selectedRecipe->Cancel();
    selectedRecipe = recipe;
    Refresh();
}

void UIForgeCraftTab::OnClick_SortItemsButton()
{
    recipeOrder.AskForNext();
}

void UIForgeCraftTab::OnClick_FilterItemsButton()
{
    icons.ShowOnly([this](const ItemRecipe& recipe) {
        const ItemReference* made = recipe.itemReference();
        // A recipe without an item reference has no category to compare, so it passes every
        // filter.
        return !made || filter->Includes(made->category);
    });
}

// Chooses the recipe. A new recipe stays new while the player can't pay its costs, because hasNewMark() is false then.
void UIForgeCraftTab::OnClick_RecipeIcon(ItemRecipe& recipe)
{
    if (recipe.hasNewMark()) recipe.MarkAsRead();
    Select(&recipe);
}

void UIForgeCraftTab::OnClick_CancelButton()
{
    Select(nullptr);
}

// Each check that fails returns before Consume(), so the costs are touched only once an item
// exists. The recipe is copied to a local because Select(nullptr) clears `selectedRecipe`.
// Consume() has to run before that call, since Select() cancels the recipe.
bool UIForgeCraftTab::Craft()
{
    const Ref<ItemRecipe> recipe = selectedRecipe;
    if (!recipe) {
        UIDefaultNotice::Play({Translation::Get("ForgeWindow_ForgeCraftTab_Notice_RECIPE_NOT_SELECTED")});
        return false;
    }
    if (!RequireDeal({.fees = recipe->reference->costs(),
                      .store = &Storage::inventory,
                      .refusal = "ForgeWindow_ForgeCraftTab_Notice_NOT_ENOUGH_REQUIREMENTS"}))
        return false;
    const Item* made = recipe->Compose();
    if (!made) return false;
    UICreateItemNotice::Play(true, {made->SID()});
    recipe->Consume();
    Select(nullptr);
    Events::ItemCraftCountUpdateRequest.Ask(1);
    return true;
}

void UIForgeCraftTab::OnClickViode_CraftButton()
{
    // After a refusal the second panel stays open, with the recipe still chosen.
    if (Craft()) ClousViodeCraft();
}

void UIForgeCraftTab::ShowPanel(bool isSecond)
{
    if (MainImage) MainImage->SetActive(!isSecond);
    if (ViodeImage) ViodeImage->SetActive(isSecond);
}

// This and IsSelectable() pass the question on to the chosen recipe. While none is chosen, both
// answer false for any item.
bool UIForgeCraftTab::Contains(const Item& item) const
{
    return selectedRecipe && selectedRecipe->Contains(item);
}

bool UIForgeCraftTab::IsSelectable(const Item& item, const ItemRequirement& requirement) const
{
    return selectedRecipe && selectedRecipe->IsSelectable(item, requirement);
}

// Two separate checks decide the look: CheckComposableView() controls both marks, while
// CheckMainComposableView() controls the fading. An icon can therefore be at full strength and
// still lack the marks. The highlight is worked out anew on each call, so Select() needs no extra
// step to move it from one icon to another.
void UIForgeCraftTab_List_UIItemRecipeIcon::Refresh()
{
    static constexpr float missingAlpha = 0.5f;
    ListEntry::Refresh();
    const ItemRecipe* recipe = icon()->thing();
    if (!recipe) return;
    const bool isComposable = recipe->CheckComposableView();
    icon()->Show(icon()->isComposable, isComposable);
    icon()->Show(icon()->newMark, isComposable && recipe->isNew());
    if (icon()->buttonSprite) icon()->buttonSprite->alpha = recipe->CheckMainComposableView() ? 1 : missingAlpha;
    icon()->SetSelect(screen() && screen()->selectedRecipe == recipe);
}

void UIForgeCraftTab_List_UIItemRecipeIcon::OnClick()
{
    if (ItemRecipe* recipe = icon()->thing(); recipe && screen()) screen()->OnClick_RecipeIcon(*recipe);
}

// --- reforging: an item gets new random options (its effects)

static std::vector<Item*> FindReforgeable()
{
    // Locked and equipped items are left out, as are those without an ItemRedice. Since these
    // states can change while the tab is open, UpdateList() runs this search again.
    return ItemTable::i->FindInstances([](const Item& item) {
        return ItemExtension::ToItemRediceEntity(item) && !item.isLocked() && !item.isEquiped();
    });
}

void UIForgeRediceTab::OnStartSubRoutine()
{
    Listen(Events::ChangeInventorySortMethodDone, {.confirm = Bind<&UIForgeRediceTab::SortItemsByMethod>(this)});
    // Items may have been locked or equipped in the window that closes, so the list is brought up
    // to date then.
    Listen(Events::WindowClose, {.confirm = Bind<&UIForgeRediceTab::UpdateList>(this)});
    ListenFor(
        Events::ItemDestroyDone, [this](const Item& gone) { return selectedItem == &gone; },
        [this](Item&) { Select(nullptr); });
    FollowAssets(*this, Bind<&UIForgeRediceTab::Refresh>(this));
}

void UIForgeRediceTab::OnEnableSubRoutine()
{
    if (filter) filter->Clear();
    icons.Build(iconGrid, FindReforgeable(), emptyNotice);
    SortItemsByMethod();
    Select(nullptr);
}

void UIForgeRediceTab::UpdateList()
{
    icons.Update(FindReforgeable());
    // An item that has dropped out of the list can't stay chosen. If the chosen item was just
    // equipped, for example, FindReforgeable() skips it, Find() fails and the choice is cleared.
    if (!selectedItem || !icons.Find(selectedItem->SID())) Select(nullptr);
}

void UIForgeRediceTab::SortItemsByMethod()
{
    itemOrder.ShowOn(sortButtonLabel);
    icons.Sort(itemOrder.Names());
}

void UIForgeRediceTab::Refresh()
{
    icons.Refresh();
    static constexpr std::int64_t manyMaterials = 1000;
    // Without an ItemRedice, ShowCosts() gets `nullptr` and shows the hint, just as if no item
    // were chosen.
    const ItemRedice* redice = selectedItem ? ItemExtension::ToItemRediceEntity(*selectedItem) : nullptr;
    ShowCosts(redice ? redice->reference : nullptr, manyMaterials);
    if (selectedItem) ShowIn<UIItemRediceDetail>(*detailPivot, selectedItem->SID());
}

void UIForgeRediceTab::Select(Item* item)
{
    selectedItem = item;
    Refresh();
}

void UIForgeRediceTab::OnClick_SortItemsButton()
{
    itemOrder.AskForNext();
}

void UIForgeRediceTab::OnClick_FilterItemsButton()
{
    icons.ShowOnly([this](const Item& item) { return filter->Includes(item.category()); });
}

void UIForgeRediceTab::OnClick_RediceButton()
{
    const auto refuse = [](const char* reason) { UIDefaultNotice::Play({Translation::Get(reason)}); };
    const Ref<Item> item = selectedItem;
    if (!item) return refuse("ForgeWindow_ForgeRediceTab_Notice_ITEM_NOT_SELECTED");
    ItemRedice* redice = ItemExtension::ToItemRediceEntity(*item);
    // Unlike in Craft(), no `.store` is passed: the item stays the same one, and none is added.
    if (!redice || !RequireDeal({.fees = redice->reference->costs(),
                                 .refusal = "ForgeWindow_ForgeRediceTab_Notice_NOT_ENOUGH_REQUIREMENTS"}))
        return;
    Events::ItemRediceRequest.Ask(item);
    // This is read straight after Ask(), so the request must have been handled by the time Ask()
    // returns. A refusal leaves before Consume() and keeps the item chosen.
    if (redice->wasRefused) return refuse("ForgeWindow_ForgeRediceTab_Notice_WORN");
    redice->Consume();
    UICreateItemNotice::Play(true, {item->SID()});
    Select(nullptr);
}

void UIForgeRediceTab_List_UIItemIcon::Refresh()
{
    static constexpr float missingAlpha = 0.5f;
    ListEntry::Refresh();
    const Item* item = icon()->thing();
    const ItemRedice* redice = item ? ItemExtension::ToItemRediceEntity(*item) : nullptr;
    icon()->HideMarks();
    icon()->SetSelect(item && screen() && screen()->selectedItem == item);
    // Fades the icon if the costs can't be paid, and also if there is no item or no ItemRedice.
    if (icon()->buttonSprite) icon()->buttonSprite->alpha = redice && redice->IsConsumable() ? 1 : missingAlpha;
}

void UIForgeRediceTab_List_UIItemIcon::OnClick()
{
    if (Item* item = icon()->thing(); item && screen()) screen()->OnClick_ItemIcon(*item);
}
