#include "ui/ui_cancelable.h"

#include "ui/ui.h"

#include <utility>

DEFINE_CLASS(UICancelable)

void UICancelable::Monitor()
{
    if (Input::isKeyPressed(UI::KEY_CANCEL) && IsKeyInUse()) Cancel();
}

void UICancelable::Cancel()
{
    if (list.empty() || cancelingItem) return;
    cancelingItem = list.back();
    list.pop_back();
    cancelingItem->OnCancel();
    if (cancelingItem && cancelingItem->isStep) list.push_back(std::exchange(cancelingItem, nullptr));
}

void UICancelable::OnCancel()
{
    if (onCancel.isEmpty())
        object().SendClick();
    else
        onCancel.Execute();
}

void UICancelable::OnDisable()
{
    std::erase(list, this);
    if (cancelingItem == this) cancelingItem = nullptr;
}
