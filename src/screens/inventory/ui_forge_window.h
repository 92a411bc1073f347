// The window of the forge. On the first tab, the player makes items from materials. On the second tab, they pay to
// replace an item's options with new random ones ("redice" in the code). Both tabs show a list, and above it the chosen
// recipe or item with its costs.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "items/item.h"
#include "items/recipes.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/recipe_icons.h"
#include "screens/parts/select_popup.h"
#include "screens/parts/ui_item_icon.h"
#include "ui/ui_division.h"
#include "ui/widgets/filter.h"

#include <vector>

class UIForgeWindow : public UIWindow {
    CLASS(UIForgeWindow, UIWindow)
    void OnDisableSubRoutine() override;
};

class UIForgeTab : public UIModule {
    CLASS(UIForgeTab, UIModule)
    FIELDS_OF(Super, header, hint, detailPivot, slotFrames, fee, forgeButton, iconGrid, emptyNotice, sortButtonLabel,
              filter)

    struct Slot {
        Ref<SceneObject> widget, frame; // `frame` contains the asset's icon
        Ref<Label> counter;
        FIELDS(widget, frame, counter)
    };
    struct FeeUI {
        Ref<SceneObject> feeObject;
        Ref<Sprite> icon;
        Ref<Label> counter;
        FIELDS(feeObject, icon, counter)
    };

    Ref<SceneObject> header, hint; // shown while a recipe or an item is chosen, and while none is
    Ref<SceneObject> detailPivot;
    std::vector<Slot> slotFrames; // one for each material
    std::vector<FeeUI> fee;
    Ref<Button> forgeButton; // green while the player can pay all costs
    Ref<Grid> iconGrid;
    Ref<SceneObject> emptyNotice; // shown while the list is empty
    Ref<Label> sortButtonLabel;
    Ref<Filter> filter;

protected:
    // Shows the costs of the chosen recipe or item. Pass `nullptr` if none is chosen. If the player has enough
    // of a material, and at least `manyMaterials`, a "*" replaces that number.
    void ShowCosts(const ForgeReference* costs, std::int64_t manyMaterials);
};

// --- making items

class UIForgeCraftTab_List_UIItemRecipeIcon : public ListEntry<UIItemRecipeIcon, class UIForgeCraftTab> {
    CLASS(UIForgeCraftTab_List_UIItemRecipeIcon, Behaviour)
    void Refresh() override;
    void OnClick() override;
};

class UIForgeCraftTab : public UIForgeTab, public IItemSelectAgent {
    CLASS(UIForgeCraftTab, UIForgeTab)
    FIELDS_OF(Super, MainImage, ViodeImage)
    HANDLERS(OnClick_SortItemsButton, OnClick_FilterItemsButton, OnClick_CraftButton, OnClick_CancelButton)

    Ref<ItemRecipe> selectedRecipe;
    Ref<SceneObject> MainImage, ViodeImage; // two panels that replace each other; the shipped template has neither

    void OnClick_SortItemsButton();
    void OnClick_FilterItemsButton();
    void OnClick_RecipeIcon(ItemRecipe& recipe);
    void OnClick_CraftButton() { Craft(); }
    void OnClickViode_CraftButton(); // like OnClick_CraftButton, for the second panel, which then closes
    void OnClick_CancelButton();
    void OpenViodeCraft() { ShowPanel(true); }
    void ClousViodeCraft() { ShowPanel(false); }

    bool Contains(const Item& item) const override;
    bool IsSelectable(const Item& item, const ItemRequirement& requirement) const override;
    void Refresh() override;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

private:
    void SortItemsByMethod();
    void Select(ItemRecipe* recipe);
    bool Craft(); // returns whether it has made an item
    void ShowPanel(bool isSecond);

    IconList<UIForgeCraftTab_List_UIItemRecipeIcon> icons;
};

// --- reforging: an item gets new random options (its effects)

class UIForgeRediceTab_List_UIItemIcon : public ListEntry<UIItemIcon, class UIForgeRediceTab> {
    CLASS(UIForgeRediceTab_List_UIItemIcon, Behaviour)
    void Refresh() override;
    void OnClick() override;
};

class UIForgeRediceTab : public UIForgeTab {
    CLASS(UIForgeRediceTab, UIForgeTab)
    HANDLERS(OnClick_SortItemsButton, OnClick_FilterItemsButton, OnClick_RediceButton, OnClick_CancelButton)

    Ref<Item> selectedItem;

    void OnClick_SortItemsButton();
    void OnClick_FilterItemsButton();
    void OnClick_ItemIcon(Item& item) { Select(&item); }
    void OnClick_RediceButton();
    void OnClick_CancelButton() { Select(nullptr); }
    void Refresh();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void UpdateList();
    void SortItemsByMethod();
    void Select(Item* item);

    IconList<UIForgeRediceTab_List_UIItemIcon> icons;
};
