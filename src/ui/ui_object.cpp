#include "ui/ui_object.h"

DEFINE_CLASS(UIObject)

void UIObject::OnStart()
{
    isStarted = true;
    OnStartRoutine();
    OnEnableRoutine();
}

void UIObject::OnEnable()
{
    if (isStarted) OnEnableRoutine();
}

void UIObject::OnDisable()
{
    if (isStarted) OnDisableRoutine();
}
