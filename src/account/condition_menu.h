// Named lists of screens, such as those where more of an asset can be got.
#pragma once

#include "data/tables.h"
#include "ui/menu_data.h"

class ConditionMenuReference : public InstanceReference {
public:
    std::string model;
    std::string key_title;
    std::vector<std::string> window;

    FIELDS(model, key_title, window)
    std::string title() const;
    std::vector<Ref<MenuData>> menuData() const; // those that there are
};

class ConditionMenuTable : public ReferenceDatabase<ConditionMenuTable, ConditionMenuReference> {
    CLASS(ConditionMenuTable, Database)
};
