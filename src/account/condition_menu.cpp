/*
 * Looks up a list's translated title and its menus on each call.
 */
#include "account/condition_menu.h"

#include "common/translation.h"
#include "ui/menu.h"

DEFINE_CLASS(ConditionMenuTable)

std::string ConditionMenuReference::title() const
{
    return Translation::Get(key_title);
}

std::vector<Ref<MenuData>> ConditionMenuReference::menuData() const
{
    // Keeps the order of `window`. A name that fits two menus adds both.
    std::vector<Ref<MenuData>> found;
    if (!MenuTable::i) return found;
    for (const std::string& name : window)
        for (const Ref<MenuData>& data : MenuTable::i->menuDataList)
            if (data && data->name == name) found.push_back(data);
    return found;
}
