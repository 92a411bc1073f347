// Collections: lists of units, structures or items that belong together, with a count for each member. Nothing uses
// them yet: the table ships without rows, nothing raises the counts, and saves don't keep them.
#pragma once

#include "account/collection_snapshot.h"
#include "data/tables.h"

class CollectionTable;

ENUM(CollectionCategory, Unit, Structure, Item)

class CollectionReference : public InstanceReference {
public:
    std::string model;
    CollectionCategory category = CollectionCategory::Unit;
    int order = 0;
    std::vector<std::string> content; // models of the members

    FIELDS(model, category, order, content)
};

class Collection : public ReservedInstance<CollectionSnapshot, CollectionReference, CollectionTable> {
public:
    using ReservedInstance::ReservedInstance;

    int count(const std::string& model) const; // -1 if the model isn't a member
    void SetCount(const std::string& model, int value);
};

class UnitCollection : public Collection {
public:
    using Collection::Collection;
};
class StructureCollection : public Collection {
public:
    using Collection::Collection;
};
class ItemCollection : public Collection {
public:
    using Collection::Collection;
};

class CollectionTable : public ReservedDatabase<CollectionTable, Collection, CollectionSnapshot, CollectionReference> {
    CLASS(CollectionTable, Database)

protected:
    CollectionReference* GetReferenceToAllocate(const CollectionSnapshot& snapshot) const override;
    Collection& GetInstanceToAllocate(CollectionReference& row, std::shared_ptr<CollectionSnapshot> snapshot) override;
};
