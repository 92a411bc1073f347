// Lists of icons: a grid of copies of one icon, each with a small entry of the screen's own beside it, which hands a
// tap to the screen.
//
//   class UIBarracks_List_UIUnitIcon : public ListEntry<UIUnitIcon, UIBarracks> {
//       CLASS(UIBarracks_List_UIUnitIcon, Behaviour)
//       void OnClick() override { screen()->OnClick_ListUnit(*icon()->unit); }
//   };
//   IconList<UIBarracks_List_UIUnitIcon> list;
//
//   list.Build(grid, units);                                                        // as they come
//   list.Sort([&](const Unit& unit) { return AccountExtension::ToSortingName(unit, method); });
//   list.ShowOnly([&](const Unit& unit) { return filter->Includes(unit.attribute.force()); });
//   if (auto* entry = list.Find(unit.SID())) entry->Refresh();
#pragma once

#include "core/format.h"
#include "engine/widgets/arrange.h"
#include "ui/ui.h"

#include <algorithm>
#include <limits>
#include <string>
#include <vector>

template <class IconType, class Screen>
class ListEntry : public Behaviour {
public:
    using Icon = IconType;

    Icon* icon() const { return object().template Get<Icon>(); }
    Screen* screen() const { return object().template GetAbove<Screen>(); }
    // Shows the thing as it is now, but no icon that a filter has hidden; an entry adds its own marks.
    virtual void Refresh() { icon()->Refresh(); }
};

template <class Entry>
class IconList {
public:
    using Icon = typename Entry::Icon;
    using Thing = typename Icon::Thing;

    // One icon for each thing, in place of all that was below the grid.
    void Build(Grid* shownIn, const std::vector<Thing*>& things)
    {
        grid = shownIn;
        entries.clear();
        if (!grid) return;
        DestroyChildren(grid->object());
        Add(things);
        UI::ResetGrid(grid, true);
    }
    // Windows that lie above, such as the shop, may bring things or take them: for Events::WindowClose. Whatever stayed
    // keeps its icon as it is. False when nothing came or went; else sort and filter again.
    bool Update(std::vector<Thing*> things)
    {
        if (!grid) return false;
        bool hasLost = false;
        for (Entry* entry : All()) {
            const auto found = std::ranges::find(things, entry->icon()->thing());
            if (found != things.end()) {
                things.erase(found);
            } else {
                Remove(*entry);
                hasLost = true;
            }
        }
        Add(things);
        return hasLost || !things.empty();
    }
    void Remove(Entry& entry)
    {
        Destroy(entry.object());
        std::erase(entries, &entry);
    }
    // A grid lays its children out by their names. Of equal things the newest comes first. Who has asked for
    // another order, or for other things, sees them from the first; what only keeps a list up to date leaves it in
    // place.
    template <class NameOf>
    void Sort(NameOf nameOf, bool toStart = true)
    {
        int age = std::numeric_limits<int>::max();
        for (Entry* entry : All())
            if (const Thing* thing = entry->icon()->thing())
                entry->object().name = nameOf(*thing) + "_" + ToText(--age, "D10");
        UI::ResetGrid(grid, toStart);
    }
    template <class Passes>
    void ShowOnly(Passes passes, bool toStart = true)
    {
        for (Entry* entry : All())
            if (const Thing* thing = entry->icon()->thing()) entry->object().SetActive(passes(*thing));
        UI::ResetGrid(grid, toStart);
    }
    void Refresh()
    {
        for (Entry* entry : All()) entry->Refresh();
    }
    // Whoever has looked through the list knows what was new in it, unless a filter has hidden it.
    void MarkAsRead()
    {
        for (Entry* entry : All())
            if (Thing* thing = entry->icon()->thing(); thing && thing->isNew() && entry->object().isActiveSelf())
                thing->MarkAsRead();
    }
    // None for what isn't in the list.
    Entry* Find(const std::string& SID) const
    {
        for (const Ref<Entry>& entry : entries)
            if (entry && entry->icon()->SID == SID) return entry;
        return nullptr;
    }
    std::vector<Entry*> All() const // that are still there, in the order of Build
    {
        std::vector<Entry*> there;
        for (const Ref<Entry>& entry : entries)
            if (entry) there.push_back(entry);
        return there;
    }

private:
    void Add(const std::vector<Thing*>& things)
    {
        for (const Thing* thing : things) {
            Icon* icon = Icon::Create(grid->object());
            if (!icon) return;
            icon->Initialize(thing->SID());
            auto& entry = icon->object().template Add<Entry>();
            entries.emplace_back(&entry);
            entry.Refresh();
        }
    }

    Ref<Grid> grid;
    std::vector<Ref<Entry>> entries;
};
