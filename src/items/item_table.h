// The table of the items that the player owns, and the costs of their levels and grades.
#pragma once

#include "data/tables.h"
#include "items/item.h"
#include "units/level_tables.h"
#include "units/new_mark_keeper.h"

class ItemTable : public DisposableDatabase<ItemTable, Item, ItemSnapshot, ItemReference> {
    CLASS(ItemTable, Database)
    // Items load after the assets, and so receive events after them. When a request is reported, the assets pay its fee
    // before the item changes.
    int allocationOrder() const override { return 1; }
    bool usePostprocessReferenceList() const override { return true; }
    Coroutine PostprocessReferenceList() override;

    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::ItemUpdated,
                          [this] { return InstanceExists([](const Item& item) { return item.isNew(); }); }};
};

class ItemLevelReference : public LevelReference {};

class ItemLevelTable : public LevelTable<ItemLevelTable, ItemLevelReference> {
    CLASS(ItemLevelTable, Database)
};

class ItemGradeReference : public LevelReference {
public:
    int level_capacity = 0; // the level that an item needs for the next grade
    int star = 0;           // despite its name, the highest grade that items can reach

    FIELDS_OF(LevelReference, level_capacity, star)
    void SubInitializeData(const InstanceScheme& row) override
    {
        LevelReference::SubInitializeData(row);
        MID = FormatText("{0}_{1}_{2}", idx, level_capacity, star);
    }
};

class ItemGradeTable : public LevelTable<ItemGradeTable, ItemGradeReference> {
    CLASS(ItemGradeTable, Database)
};
