/*
 * Lets the player choose an unlocked recipe, select heroes for its requirements in a popup and
 * craft after a confirmation. Slots, preview and craft button are all drawn from `selectedRecipe`,
 * so Refresh must follow each change to it. The popup asks the tab through Contains and
 * IsSelectable, which pass the question on to the recipe. The craft button checks recipe, fee and
 * requirements in this order before it asks, and only Craft composes the hero and consumes the
 * ingredients.
 */
#include "screens/altar/ui_alter_craft_tab.h"

#include "account/asset.h"
#include "common/translation.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/ui_asset_icon.h"
#include "screens/parts/ui_unit_sheet.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "ui/widgets/amount_label.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIAlterCraftTab)
DEFINE_CLASS(UIAlterCraftTab_List_UIUnitRecipeIcon)

static constexpr int mostShown = 1000; // from this amount on, a slot shows "*" for an amount that is enough

void UIAlterCraftTab_List_UIUnitRecipeIcon::Refresh()
{
    ListEntry::Refresh();
    const UnitRecipe* recipe = icon()->recipe;
    if (!recipe) return;
    const bool isCraftable = recipe->CheckCraftableView();
    UIIcon::Show(icon()->isCraftable, isCraftable);
    // A new recipe gets its mark only while it is craftable.
    UIIcon::Show(icon()->newMark, isCraftable && recipe->isNew());
    icon()->buttonSprite->alpha = recipe->CheckMainCraftableView() ? 1 : 0.5f;
    icon()->SetSelect(screen() && screen()->selectedRecipe == recipe);
}

void UIAlterCraftTab_List_UIUnitRecipeIcon::OnClick()
{
    if (UnitRecipe* recipe = icon()->recipe; recipe && screen()) screen()->OnClick_RecipeIcon(*recipe);
}

void UIAlterCraftTab::OnStartSubRoutine()
{
    FollowAssets(*this, Bind<&UIAlterCraftTab::Refresh>(this));
    // Another window, such as the shop, may have given the player a hero.
    Listen(Events::WindowClose, {.confirm = Bind<&UIAlterCraftTab::Refresh>(this)});
}

void UIAlterCraftTab::OnEnableSubRoutine()
{
    // Each time the tab opens it starts without a recipe, and the list is built anew because other
    // recipes may have been unlocked.
    selectedRecipe = nullptr;
    recipes.Build(recipeIconGrid,
                  UnitRecipeTable::i->FindInstances([](const UnitRecipe& recipe) { return recipe.isUnlocked(); }),
                  emptyNotice);
    recipes.Sort([](const UnitRecipe& recipe) { // most stars first
        const UnitReference* hero = recipe.unitReference();
        // The key is compared as text, so numbers are padded to three digits and stars are counted
        // down from 100. With 5 stars and rarity 4, model "A" gives "095_004_A", which comes
        // before any "099_" key of a 1-star hero. Among equal stars the lower rarity comes first,
        // then the model decides.
        return FormatText("{0:000}_{1:000}_{2}", 100 - recipe.output().star,
                          hero ? static_cast<int>(hero->attribute.rarity()) : 0, recipe.output().model);
    });
    if (Toggle* first = FindFirstFilterButton()) first->SetValue(true);
    Refresh();
}

Toggle* UIAlterCraftTab::FindFirstFilterButton() const
{
    const UnitRecipe* news =
        UnitRecipeTable::i->FindInstance([](const UnitRecipe& recipe) { return recipe.hasNewMark(); });
    const UnitReference* hero = news ? news->unitReference() : nullptr;
    // Without a new recipe, a hero for it or a filter, the list starts with the button set in the
    // template.
    if (!hero || !recipeFilter) return initialRecipeListFilterButton;
    // The button is found by the name of the hero's force, so the filter's children must carry the
    // names of the enum.
    return recipeFilter->object().Child(EnumName(hero->attribute.force()))->Get<Toggle>();
}

void UIAlterCraftTab::OnDisableSubRoutine()
{
    // An unfinished selection doesn't outlast the tab.
    if (selectedRecipe) selectedRecipe->Cancel();
    recipes.MarkAsRead();
}

bool UIAlterCraftTab::Contains(const Unit& unit) const
{
    return selectedRecipe && selectedRecipe->Contains(unit);
}

bool UIAlterCraftTab::IsSelectable(const Unit& unit, const UnitRequirement& requirement) const
{
    return selectedRecipe && selectedRecipe->IsSelectable(unit, requirement);
}

void UIAlterCraftTab::ShowFilteredRecipes()
{
    // A recipe without a hero is hidden whatever the filter says. Without a filter, all recipes
    // with a hero are shown.
    recipes.ShowOnly([this](const UnitRecipe& recipe) {
        const UnitReference* hero = recipe.unitReference();
        return hero && (!recipeFilter || recipeFilter->Includes(hero->attribute.force()));
    });
}

void UIAlterCraftTab::Refresh()
{
    recipes.Refresh();
    if (preview) preview->Show(selectedRecipe ? selectedRecipe->unitReference() : nullptr);
    if (emptySlots) emptySlots->SetActive(!selectedRecipe);
    for (std::size_t i = 0; i < slotFrames.size(); ++i)
        if (slotFrames[i].widget) {
            // Slot and requirement belong together by index. With four slots and two requirements,
            // slots 0 and 1 are used and the others hidden, as is a slot whose requirement has a
            // count of 0.
            const bool isUsed = selectedRecipe && i < selectedRecipe->requirementList().size() &&
                                selectedRecipe->requirementList()[i].count > 0;
            slotFrames[i].widget->SetActive(isUsed);
            if (isUsed) RefreshSlot(slotFrames[i], selectedRecipe->requirementList()[i]);
        }
    for (const Slot& slot : assetFrames)
        if (slot.widget) {
            slot.widget->SetActive(selectedRecipe);
            // Every asset slot shows the recipe's one asset requirement. RefreshAssetSlot may hide
            // the slot again if there is no such asset.
            if (selectedRecipe) RefreshAssetSlot(slot, selectedRecipe->reference->assetRequirement);
        }
    // Comes after the slots have been switched on or off, so that the grid arranges those that are
    // now visible.
    if (slotGrid) slotGrid->Reposition();
    if (craftButton) craftButton->SetNormalSprite(UI::ButtonSprite(selectedRecipe && selectedRecipe->CheckCraftable()));
}

// Shows one of three things: the first selected hero, else the hero that the requirement names,
// else only frame, force and stars for a requirement that any fitting hero meets. Everything is
// half transparent until the requirement can be consumed.
void UIAlterCraftTab::RefreshSlot(const Slot& slot, const UnitRequirement& requirement)
{
    const int selected = requirement.currentCount();
    const float alpha = requirement.IsConsumable() ? 1 : 0.5f;
    UIUnitIcon* icon = GetOrAddIcon(*slot.frame);
    const UnitReference* named = UnitTable::Find(requirement.model, requirement.star);
    // If several heroes are selected, shows the first.
    if (const Unit* first = requirement.GetSelection(0)) {
        icon->Initialize(first->SID());
        icon->HideMarks();
    } else if (named && named->figure()) {
        icon->object().SetActive(true);
        icon->PseudoInitialize(named->figure()->icon.atlas, named->figure()->icon.small, named->star);
        icon->HideMarks();
    } else {
        icon->Deinitialize();
    }
    icon->buttonSprite->alpha = alpha;
    // Read only after the branches above, since they decide whether the icon is active. The
    // general sprites show exactly when it isn't.
    const bool hasNoIcon = !icon->object().isActive();
    for (const Ref<Sprite>& sprite : {slot.rarityFrame, slot.forceIcon, slot.star}) {
        if (!sprite) continue;
        sprite->object().SetActive(hasNoIcon);
        sprite->alpha = alpha;
    }
    // A hero's rarity follows from the number of stars: 1 is Normal, 5 is Legendary.
    slot.rarityFrame->sprite = FormatText(UIIcon::SPRITE_FORMAT_RARITY_FRAME, static_cast<Rarity>(requirement.star));
    slot.forceIcon->sprite = FormatText(UIUnitSheet::SPRITE_FORMAT_RACE, requirement.force);
    slot.star->sprite = FormatText(UIIcon::SPRITE_FORMAT_HORIZONTALSTAR, requirement.star);
    // With 1 of 3 heroes selected the sign stays and the counter reads "1/3"; with 3 of 3 the sign
    // goes.
    if (slot.add) slot.add->SetActive(selected < requirement.count);
    AmountLabelExtensions::SetAvailableAmountFormat(*slot.counter, "{0}/{1}", selected, requirement.count, "N0",
                                                    mostShown, selectedRecipe->CheckCraftableView());
}

void UIAlterCraftTab::RefreshAssetSlot(const Slot& slot, const AssetRequirement& requirement)
{
    const Asset* asset = AssetExtension::ToAssetEntity(requirement.model);
    slot.widget->SetActive(asset);
    if (!asset) return;
    UIAssetDetailButton::ShowFee(*slot.frame, requirement);
    AmountLabelExtensions::SetAvailableAmountFormat(*slot.counter, "{0}/{1}", asset->currentAmount(),
                                                    requirement.amount, asset->format(), mostShown,
                                                    requirement.IsConsumable());
}

void UIAlterCraftTab::Select(UnitRecipe* recipe)
{
    // The old recipe is cancelled before it is replaced, even when the player taps the same one
    // again.
    if (selectedRecipe) selectedRecipe->Cancel();
    selectedRecipe = recipe;
    Refresh();
}

void UIAlterCraftTab::OnClick_RecipeIcon(UnitRecipe& recipe)
{
    // Marked before Select, whose Refresh redraws the list.
    if (recipe.hasNewMark()) recipe.MarkAsRead();
    Select(&recipe);
}

void UIAlterCraftTab::OnClick_IngredientSlot()
{
    if (!selectedRecipe || !Button::current) return;
    const SceneObject* tapped = &Button::current->object();
    for (std::size_t i = 0; i < slotFrames.size(); ++i)
        if (slotFrames[i].widget == tapped) return OpenSelection(selectedRecipe->requirementList()[i]);
}

void UIAlterCraftTab::OpenSelection(UnitRequirement& requirement)
{
    if (auto* popup = UI::Open<UIUnitSelectPopup>("Popups")) popup->Initialize(this, requirement);
}

void UIAlterCraftTab::OnClick_CancelButton()
{
    Select(nullptr);
}

void UIAlterCraftTab::OnClick_CraftButton()
{
    if (!selectedRecipe)
        return UIDefaultNotice::Play({Translation::Get("AlterWindow_AlterCraftTab_Notice_RECIPE_NOT_SELECTED")});
    if (!RequireDeal({.fees = {selectedRecipe->reference->assetRequirement}})) return;
    // Stops at the first requirement that isn't met and opens its popup, so the player is led
    // through the gaps one at a time.
    for (UnitRequirement& requirement : selectedRecipe->requirementList())
        if (!requirement.IsConsumable()) {
            UIDefaultNotice::Play({Translation::Get("AlterWindow_AlterCraftTab_Notice_NOT_ENOUGH_REQUIREMENTS")});
            return OpenSelection(requirement);
        }
    // Gathers the heroes of all requirements, so that the question names everyone who would be
    // lost. Nothing is consumed yet.
    std::vector<Unit*> given;
    for (const UnitRequirement& requirement : selectedRecipe->requirementList())
        for (Unit* unit : requirement.selection()) given.push_back(unit);
    UIDefaultConfirm::Ask(Translation::Get("Menu_AltarCraft"),
                          Translation::Get("Altar_Craft_Confirm", NamesOf(given), preview->unitName->text),
                          Bind<&UIAlterCraftTab::Craft>(this));
}

void UIAlterCraftTab::Craft()
{
    // Checked again because the selection or the player's belongings may have changed while the
    // question was open.
    if (!selectedRecipe || !selectedRecipe->CheckCraftable()) return;
    // Kept apart from `selectedRecipe`, so that the steps below work on one recipe even if the
    // tab's selection changes meanwhile.
    const Ref<UnitRecipe> recipe = selectedRecipe;
    const Unit* made = recipe->Compose();
    // Without a new hero it ends here, before Consume, and the selection stays.
    if (!made) return;
    UINotice::Play("UICreateUnitNotice", {made->SID()});
    recipe->Consume();
    // Set directly instead of through Select, which would call Cancel on the recipe that was just
    // consumed.
    selectedRecipe = nullptr;
    Refresh();
    Events::UnitCraftCountUpdateRequest.Ask(1);
}
