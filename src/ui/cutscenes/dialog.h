// A dialog of the story, and how often the player has watched it to its end. Its cutscene is the template of the same
// name below resources/UI/Cutscenes/.
#pragma once

#include "data/tables.h"
#include "ui/cutscenes/dialog_snapshot.h"

class DialogTable;
class UIDialogCutscene;

class DialogReference : public InstanceReference {
public:
    std::string model;
    std::string prefab; // must equal `model`: a cutscene finds its dialog by this name

    FIELDS(model, prefab)
    void SubInitializeData(const InstanceScheme& row) override
    {
        row.IgnoreColumns({"icon_atlas", "icon_sprite", "key_title", "key_description"});
    }
};

class Dialog : public ReservedInstance<DialogSnapshot, DialogReference, DialogTable> {
public:
    using ReservedInstance::ReservedInstance;

    const std::string& prefabName() const { return reference->prefab; }
    int playCount() const { return snapshot->count_play; }
    bool isRead() const { return playCount() > 0; }
    // Ignores values that aren't higher than the current one.
    void SetPlayCount(int value);

    // Opens the dialog's cutscene, which replaces the cutscene of any other dialog. Returns `nullptr` if the template
    // has no UIDialogCutscene.
    UIDialogCutscene* Play() const;
    // Increases the play count and reports "DialogFinish". Called by the cutscene at its end.
    void Finish();
};

class DialogTable : public ReservedDatabase<DialogTable, Dialog, DialogSnapshot, DialogReference> {
    CLASS(DialogTable, Database)

    static Dialog* FindDialog(const std::string& prefab); // `nullptr` if there is none, or the table isn't loaded
};
