// A story scene of the table of dialogs, which counts how often the player has seen it through. Its
// cutscene is the template of the same name below resources/UI/Cutscenes/.
#pragma once

#include "data/tables.h"
#include "ui/cutscenes/dialog_snapshot.h"

class DialogTable;
class UIDialogCutscene;

class DialogReference : public InstanceReference {
public:
    std::string model;
    std::string prefab; // equal to the model: the cutscene finds its dialog by it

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
    // Only upward.
    void SetPlayCount(int value);

    // Opens its cutscene, in place of another dialog's; none when there is no such template.
    UIDialogCutscene* Play() const;
    // Counts one more play and reports "DialogFinish". The cutscene calls it at its end.
    void Finish();
};

class DialogTable : public ReservedDatabase<DialogTable, Dialog, DialogSnapshot, DialogReference> {
    CLASS(DialogTable, Database)
};
