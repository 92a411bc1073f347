// The three records behind every kind of game data: a row as the table's text has it (scheme), the
// typed definition made from the row (reference), and the saved state of one owned thing (snapshot).
//
// Two names tie them together. The MID names a definition; the SID names an owned thing, and is the
// tag under which it is saved.
#pragma once

#include "engine/fields.h"
#include "engine/object.h"

#include <string>

class InstanceScheme;

// A definition, made of one row. Its class lists in FIELDS what stands in a column of the same name, and takes the
// other columns in SubInitializeData; after that nothing changes it. Its table owns it.
class InstanceReference : public Object {
public:
    std::string MID; // its model, unless SubInitializeData says otherwise

    FIELDS()
    virtual void SubInitializeData(const InstanceScheme&) {}
};

// A saved state. Its class lists what is saved in FIELDS; the order is the save format.
class InstanceSnapshot {
public:
    std::string MID;
    mutable std::string _SID;
    bool is_new = false; // until the player has looked at it
    double timestamp_created = 0, timestamp_modified = 0;

    InstanceSnapshot() = default; // to be read from a save
    explicit InstanceSnapshot(const InstanceReference& reference);
    virtual ~InstanceSnapshot() = default;

    // Stays what it was when first asked, whatever changes later.
    const std::string& SID() const
    {
        if (_SID.empty()) _SID = GetSID();
        return _SID;
    }

protected:
    virtual std::string GetSID() const = 0;
};

// The saved state of something of which there is one for each definition, so that one name serves both.
class ModelSnapshot : public InstanceSnapshot {
public:
    std::string model;

    ModelSnapshot() = default;
    explicit ModelSnapshot(const InstanceReference& reference) : InstanceSnapshot(reference), model(reference.MID) {}

protected:
    std::string GetSID() const override { return model; }
};
