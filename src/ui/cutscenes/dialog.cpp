/*
 * Finds dialogs by the name of their prefab, opens their cutscenes and keeps a play count that
 * SetPlayCount() only lets grow.
 */
#include "ui/cutscenes/dialog.h"

#include "events/events.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"
#include "ui/ui.h"

DEFINE_CLASS(DialogTable)

void Dialog::SetPlayCount(int value)
{
    if (value <= playCount()) return;
    snapshot->count_play = value;
    SetDirty();
}

UIDialogCutscene* Dialog::Play() const
{
    SceneObject* opened = UI::OpenUI("Cutscenes", MID());
    return opened ? opened->GetBelow<UIDialogCutscene>() : nullptr;
}

void Dialog::Finish()
{
    // Counted before the report, so that listeners such as UntoldMark already find the dialog
    // read.
    SetPlayCount(playCount() + 1);
    Events::DialogFinish.Report(this);
}

Dialog* DialogTable::FindDialog(const std::string& prefab)
{
    return i ? i->FindInstance([&](const Dialog& dialog) { return dialog.prefabName() == prefab; }) : nullptr;
}
