/*
 * Keeps an object registered for bus events throughout its enable and disable routines.
 */
#include "ui/ui_object.h"

DEFINE_CLASS(UIObject)

void UIObject::OnShown()
{
    Trigger::Register(*this);
    OnEnableRoutine();
}

void UIObject::OnHidden()
{
    OnDisableRoutine();
    Trigger::Unregister(*this);
}
