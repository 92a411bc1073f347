// Three classes hold the data of the game:
//   InstanceScheme       a row of a table, as text
//   InstanceReference    the definition made from this row, with typed fields
//   InstanceSnapshot     the saved state of one thing that the player has
// A definition is identified by its MID, and a saved thing by its SID, which is also the tag of its record.
#pragma once

#include "engine/fields.h"
#include "engine/object.h"

#include <string>

class InstanceScheme;

// A definition, made from one row of a table. Subclasses list in FIELDS the fields that have a column of the same name,
// and read all other columns in SubInitializeData(). Afterwards, definitions don't change.
class InstanceReference : public Object {
public:
    std::string MID; // the column `model`, unless SubInitializeData() sets something else

    FIELDS()
    virtual void SubInitializeData(const InstanceScheme&) {}
};

// The saved state of an instance. Subclasses list the saved fields in FIELDS. Add new fields only at the end of that
// list: any other change breaks existing saves.
class InstanceSnapshot {
public:
    std::string MID;
    mutable std::string _SID; // use SID()
    bool is_new = false;      // the player hasn't looked at it yet
    double timestamp_created = 0, timestamp_modified = 0;

    InstanceSnapshot() = default; // for snapshots that are then read from a save
    explicit InstanceSnapshot(const InstanceReference& reference);
    virtual ~InstanceSnapshot() = default;

    // Returns the identifier. It is made at the first call and never changes afterwards.
    const std::string& SID() const
    {
        if (_SID.empty()) _SID = GetSID();
        return _SID;
    }

protected:
    virtual std::string GetSID() const = 0;
};

// The saved state of something that exists once for each definition. Its SID is the model of the definition.
class ModelSnapshot : public InstanceSnapshot {
public:
    std::string model;

    ModelSnapshot() = default;
    explicit ModelSnapshot(const InstanceReference& reference) : InstanceSnapshot(reference), model(reference.MID) {}

protected:
    std::string GetSID() const override { return model; }
};
