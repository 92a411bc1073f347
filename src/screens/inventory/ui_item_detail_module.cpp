#include "screens/inventory/ui_item_detail_module.h"

#include "items/item_table.h"
#include "screens/parts/show_in.h"
#include "screens/parts/ui_item_detail.h"

DEFINE_CLASS(UIItemDetailModule)

void UIItemDetailModule::OnStartSubRoutine()
{
    const auto isShown = [this](const Item& changed) { return item && item->SID() == changed.SID(); };
    const auto refresh = [this](Item&) { Refresh(); };
    ListenFor("ItemLevelUpDone", &TriggerBlackboard::levelingItem, isShown, refresh);
    ListenFor("ItemLockDone", &TriggerBlackboard::lockingItem, isShown, refresh);
    ListenFor("ItemUnlockDone", &TriggerBlackboard::unlockingItem, isShown, refresh);
    ListenFor("ItemDestroyDone", &TriggerBlackboard::destroyingItem, isShown, [this](Item&) { Close(); });
}

void UIItemDetailModule::Initialize(const std::string& SID)
{
    Item* shown = ItemExtension::ToItemEntity(SID);
    if (!shown) return;
    item = shown;
    if (item->isNew()) Ask(&TriggerBlackboard::readingItem, "ItemReadRequest");
    Refresh();
}

void UIItemDetailModule::Ask(Ref<Item> TriggerBlackboard::*field, const char* request)
{
    if (!item) return;
    Trigger::i->blackboard.*field = item;
    Trigger::i->Report(request);
}

void UIItemDetailModule::Refresh()
{
    if (!item) return;
    if (lock_Toggle) lock_Toggle->SetValueQuietly(item->isLocked());
    ShowIn<UIItemDetail>(*detailFrame, item->SID());
    RefreshLevelUp();
    if (salvage_Button)
        salvage_Button->SetNormalSprite(item->CanBeSalvaged() ? "UI_Control_Button_Red" : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIItemDetailModule::RefreshLevelUp()
{
    const bool isPossible = ItemExtension::IsLevelUpPossible(*item);
    levelUp_FeeInfo->SetActive(isPossible);
    levelUp_Button->object().SetActive(isPossible);
    levelUp_Exceed->SetActive(!isPossible);
    if (!isPossible) return;
    levelUp_Button->SetNormalSprite(ItemExtension::IsLevelUpConsumable(*item) ? UI::SPRITE_FORMAT_BUTTON_ON
                                                                              : UI::SPRITE_FORMAT_BUTTON_OFF);
    const ItemLevelReference* row = ItemExtension::ToItemLevelModel(*item);
    for (std::size_t i = 0; i < levelUp_Fee.size(); ++i)
        if (row && i < row->requirement.size() && row->requirement[i].amount > 0)
            levelUp_Fee[i].Initialize(row->requirement[i].model, row->requirement[i].amount);
        else
            levelUp_Fee[i].Deinitialize();
}

void UIItemDetailModule::OnChangeToggle_Lock()
{
    if (!Toggle::current) return;
    if (Toggle::current->Value())
        Ask(&TriggerBlackboard::lockingItem, "ItemLockRequest");
    else
        Ask(&TriggerBlackboard::unlockingItem, "ItemUnlockRequest");
}

void UIItemDetailModule::OnClick_LevelUp()
{
    Trigger::i->blackboard.itemLevelingAmount = 1;
    Ask(&TriggerBlackboard::levelingItem, "ItemLevelUpRequest");
}

void UIItemDetailModule::OnClick_Salvage()
{
    Ask(&TriggerBlackboard::salvagingItem, "ItemSalvageRequest");
}

void UIItemDetailModule::Close()
{
    UI::CloseUI(className);
}
