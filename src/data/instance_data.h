// The three records behind every kind of game data: a row as the table's text has it (scheme), the
// typed definition made from the row (reference), and the saved state of one owned thing (snapshot).
//
// Two names tie them together. The MID names a definition; the SID names an owned thing, and is the
// tag under which it is saved.
#pragma once

#include "platform/fields.h"
#include "platform/object.h"

#include <string>

// A row; its columns are the class's FIELDS.
class InstanceScheme {
public:
    virtual ~InstanceScheme() = default;
    const std::string& MID() const
    {
        if (_MID.empty()) _MID = GetMID();
        return _MID;
    }

protected:
    virtual std::string GetMID() const = 0; // asked once

private:
    mutable std::string _MID;
};

// A row that its column `model` names.
class ModelScheme : public InstanceScheme {
public:
    std::string model;

protected:
    std::string GetMID() const override { return model; }
};

// A definition. Its class has an operation SubInitializeData(const its scheme&) that turns the row's
// columns into typed fields; after that nothing changes it. Its table owns it.
class InstanceReference : public Object {
public:
    std::string MID;

    // What its table does with it and its row.
    template <class Reference, class Scheme>
    static void InitializeData(Reference& reference, const Scheme& scheme)
    {
        reference.MID = scheme.MID();
        reference.SubInitializeData(scheme);
    }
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
