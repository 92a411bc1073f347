// Rows that a grid can sort: it orders its children by name, so each row is named by what it is sorted by.
#pragma once

#include "platform/scene_object.h"

#include <string>

class IUISortableItem {
public:
    virtual ~IUISortableItem() = default;
    virtual SceneObject& sortedObject() = 0;
    virtual std::string GetSortingName(int sortKey) const = 0;
};

struct IUISortableItemExtension {
    static void ApplySortingName(IUISortableItem& item, int sortKey)
    {
        item.sortedObject().name = item.GetSortingName(sortKey);
    }
    // Any list of pointers or handles to sortable items. Lay out the grid afterwards.
    template <class List>
    static void ApplySortingNames(const List& list, int sortKey)
    {
        for (const auto& item : list) ApplySortingName(*item, sortKey);
    }
};
