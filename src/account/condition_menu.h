// Named lists of menus. An asset's popup shows such lists to tell the player where to get more of the asset.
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
    std::vector<Ref<MenuData>> menuData() const; // skips names in `window` that match no menu
};

class ConditionMenuTable : public ReferenceDatabase<ConditionMenuTable, ConditionMenuReference> {
    CLASS(ConditionMenuTable, Database)
};
