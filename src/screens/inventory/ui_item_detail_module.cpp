/*
 * Shows one item and keeps the page current. Initialize() sets the item; afterwards, events about
 * this item and changes of assets lead back to Refresh(). Locking and levelling up only send
 * requests, and the page is redrawn when the change is reported. While no item is set, Refresh()
 * and these buttons do nothing.
 */
#include "screens/inventory/ui_item_detail_module.h"

#include "events/events.h"
#include "items/item_table.h"
#include "screens/inventory/salvage_question.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_item_detail.h"

DEFINE_CLASS(UIItemDetailModule)
DEFINE_CLASS(UIItemLevelingConfirm)
DEFINE_CLASS(UIItemUpgradingConfirm)

void UIItemDetailModule::OnStartSubRoutine()
{
    const auto isShown = [this](const Item& changed) { return item && item->SID() == changed.SID(); };
    const auto refresh = [this](Item&) { Refresh(); };
    ListenFor(Events::ItemLevelUpDone, isShown, refresh);
    ListenFor(Events::ItemLockDone, isShown, refresh);
    ListenFor(Events::ItemUnlockDone, isShown, refresh);
    ListenFor(Events::ItemDestroyDone, isShown, [this](Item&) {
        // Cleared first, so that a later Refresh(), for example after a change of assets, doesn't
        // touch the destroyed item.
        item = nullptr;
        Close();
    });
    FollowAssets(*this, Bind<&UIItemDetailModule::Refresh>(this));
}

void UIItemDetailModule::Initialize(const std::string& SID)
{
    // Looked up into a local variable, so that an unknown SID leaves the current item in place.
    Item* shown = ItemExtension::ToItemEntity(SID);
    if (!shown) return;
    item = shown;
    if (item->isNew()) Events::ItemReadRequest.Ask(item);
    Refresh();
}

void UIItemDetailModule::Refresh()
{
    if (!item) return;
    if (lock_Toggle) lock_Toggle->SetValueQuietly(item->isLocked());
    ShowIn<UIItemDetail>(*detailFrame, item->SID());
    const ItemLevelReference* row = ItemExtension::ToItemLevelModel(*item);
    ShowLevelUp(row && ItemExtension::IsLevelUpPossible(*item) ? &row->requirement : nullptr,
                ItemExtension::IsLevelUpConsumable(*item));
    // Only the look changes: the button still reacts, and OnClick_Salvage() leaves the decision to
    // SalvageIfConfirmed().
    if (salvage_Button)
        salvage_Button->SetNormalSprite(item->CanBeSalvaged() ? "UI_Control_Button_Red" : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIItemDetailModule::OnChangeToggle_Lock()
{
    if (!item || !Toggle::current) return;
    (Toggle::current->Value() ? Events::ItemLockRequest : Events::ItemUnlockRequest).Ask(item);
}

void UIItemDetailModule::OnClick_LevelUp()
{
    // A missing item gives a null row too, so the one check below covers both cases.
    const ItemLevelReference* row = item ? ItemExtension::ToItemLevelModel(*item) : nullptr;
    if (row && RequireDeal(&row->requirement)) Events::ItemLevelUpRequest.Ask(item, 1);
}

void UIItemDetailModule::OnClick_Salvage()
{
    if (item) SalvageIfConfirmed(*item);
}

void UIItemDetailModule::Close()
{
    UI::CloseUI(className);
}

void UIItemUpgradingConfirm::Initialize(const std::string& SID)
{
    itemSID = SID;
    item = ItemExtension::ToItemEntity(SID);
}
