/*
 * Turns a press of the back key into the cancelling of one object. Monitor reads the key, Cancel
 * picks a target from the list that enabling and disabling maintain, and OnCancel acts on it.
 */
#include "ui/ui_cancelable.h"

#include "engine/box_collider.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UICancelable)

void UICancelable::Monitor()
{
    if (Input::isKeyPressed(UI::KEY_CANCEL) && IsKeyInUse()) Cancel();
}

void UICancelable::Cancel()
{
    if (cancelingItem) return;
    // An object that takes no touches always counts.
    const auto isReachable = [](const UICancelable* item) {
        return !item->object().Get<BoxCollider>() || Input::TapPoint(item->object());
    };
    const auto newest = std::find_if(list.rbegin(), list.rend(), isReachable);
    if (newest == list.rend()) return;
    UICancelable& item = **newest;
    // Set before OnCancel, which may hide the object at once: OnDisable must find the reference to
    // clear it.
    if (!item.isStep) cancelingItem = &item;
    item.OnCancel();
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
