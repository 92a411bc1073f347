// Lists of icons. A list fills a grid with one icon for each thing, such as a unit. Every icon gets an entry: a small
// behaviour written for the screen, which handles taps and shows marks.
//
//   class UIBarracks_List_UIUnitIcon : public ListEntry<UIUnitIcon, UIBarracks> {
//       CLASS(UIBarracks_List_UIUnitIcon, Behaviour)
//       void OnClick() override { screen()->OnClick_ListUnit(*icon()->unit); }
//   };
//   IconList<UIBarracks_List_UIUnitIcon> list;
//
//   list.Build(grid, units);
//   list.Sort([this](const Unit& unit) { return AccountExtension::ToSortingName(unit, method); });
//   list.ShowOnly([this](const Unit& unit) { return filter->Includes(unit.attribute.force()); });
//   if (auto* entry = list.Find(unit.SID())) entry->Refresh();
#pragma once

#include "core/format.h"
#include "engine/widgets/arrange.h"
#include "ui/ui.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <string>
#include <utility>
#include <vector>

template <class IconType, class Screen>
class ListEntry : public Behaviour {
public:
    using Icon = IconType;

    Icon* icon() const { return object().template Get<Icon>(); }
    Screen* screen() const { return object().template GetAbove<Screen>(); }
    // Updates the icon. An icon that a filter has hidden stays hidden. Override this to add marks.
    virtual void Refresh() { icon()->Refresh(); }
};

template <class Entry>
class IconList {
public:
    using Icon = typename Entry::Icon;
    using Thing = typename Icon::Thing;

    // Replaces everything below the grid with one icon for each thing. From now on, `notice` is visible whenever the
    // list shows no icon, for example because of a filter.
    void Build(Grid* newGrid, const std::vector<Thing*>& things, SceneObject* notice = nullptr)
    {
        grid = newGrid;
        emptyNotice = notice;
        order = nullptr;
        filter = nullptr;
        entries.clear();
        if (!grid) return;
        DestroyChildren(grid->object());
        Add(things);
        Arrange(true);
    }
    // Adds icons for things that the list doesn't show yet, and removes the icons of things that are no longer in
    // `things`. Returns whether the list has changed. Call this on Events::WindowClose, since another window, such as
    // the shop, may have given or taken things.
    bool Update(std::vector<Thing*> things)
    {
        if (!grid) return false;
        bool hasRemoved = false;
        for (Entry* entry : All()) {
            const auto found = std::ranges::find(things, entry->icon()->thing());
            if (found != things.end()) {
                things.erase(found);
            } else {
                Remove(*entry);
                hasRemoved = true;
            }
        }
        if (!hasRemoved && things.empty()) return false;
        Add(things);
        Arrange();
        return true;
    }
    // Call Arrange() after the last removal.
    void Remove(Entry& entry)
    {
        Destroy(entry.object());
        std::erase(entries, &entry);
    }
    // Sorts the icons by the keys that `nameOf` returns. Of icons with equal keys, the newest comes first. The list
    // keeps the function, so it mustn't refer to local variables. `toStart` scrolls to the start of the list.
    void Sort(std::function<std::string(const Thing&)> nameOf, bool toStart = true)
    {
        order = std::move(nameOf);
        Arrange(toStart);
    }
    // Shows only the icons of the things for which `passes` returns true. The list keeps this function, too.
    void ShowOnly(std::function<bool(const Thing&)> passes, bool toStart = true)
    {
        filter = std::move(passes);
        Arrange(toStart);
    }
    // Sorts and filters the icons again, after the things have changed.
    void Arrange(bool toStart = false)
    {
        int age = std::numeric_limits<int>::max();
        bool isEmpty = true;
        for (Entry* entry : All()) {
            const Thing* thing = entry->icon()->thing();
            if (!thing) continue;
            // A grid sorts its children by name.
            if (order) entry->object().name = order(*thing) + "_" + ToText(--age, "D10");
            const bool isShown = !filter || filter(*thing);
            entry->object().SetActive(isShown);
            isEmpty = isEmpty && !isShown;
        }
        if (emptyNotice) emptyNotice->SetActive(isEmpty);
        UI::ResetGrid(grid, toStart);
    }
    void Refresh()
    {
        for (Entry* entry : All()) entry->Refresh();
    }
    // Marks the things as read that the list has shown with a "new" mark, even if a filter hides them now. Call this
    // when the player leaves the list.
    void MarkAsRead()
    {
        for (Entry* entry : All()) {
            Icon* icon = entry->icon();
            const bool wasShown = icon->isStarted; // an icon starts when it is first shown
            if (Thing* thing = icon->thing(); thing && wasShown && icon->hasNewMark()) thing->MarkAsRead();
        }
    }
    // Returns `nullptr` if the list doesn't contain the thing.
    Entry* Find(const std::string& SID) const
    {
        for (const Ref<Entry>& entry : entries)
            if (entry && entry->icon()->SID == SID) return entry;
        return nullptr;
    }
    std::vector<Entry*> All() const // oldest first, however the grid is sorted
    {
        std::vector<Entry*> existing;
        for (const Ref<Entry>& entry : entries)
            if (entry) existing.push_back(entry);
        return existing;
    }

private:
    void Add(const std::vector<Thing*>& things)
    {
        for (const Thing* thing : things) {
            Icon* icon = UI::AddInstance<Icon>(grid->object());
            if (!icon) return;
            icon->Initialize(thing->SID());
            auto& entry = icon->object().template Add<Entry>();
            entries.emplace_back(&entry);
            entry.Refresh();
        }
    }

    Ref<Grid> grid;
    Ref<SceneObject> emptyNotice;
    std::function<std::string(const Thing&)> order;
    std::function<bool(const Thing&)> filter;
    std::vector<Ref<Entry>> entries;
};
