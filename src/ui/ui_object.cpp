#include "ui/ui_object.h"

DEFINE_CLASS(UIObject)

void UIObject::OnShown()
{
    if (Trigger::i) Trigger::i->Register(*this);
    OnEnableRoutine();
}

void UIObject::OnHidden()
{
    OnDisableRoutine();
    if (Trigger::i) Trigger::i->Unregister(*this);
}
