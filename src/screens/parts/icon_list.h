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
        entries.clear();
        if (!grid) return;
        DestroyChildren(grid->object());
        Add(things);
        Arrange(true);
    }
    // Adds icons for things that the list doesn't show yet, and removes the icons of things that are no longer in
    // `things`. Returns whether the list has changed; if so, sort and filter it again. Call this on
    // Events::WindowClose, since another window, such as the shop, may have given or taken things.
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
        Add(things);
        Arrange();
        return hasRemoved || !things.empty();
    }
    // Call Arrange() after the last removal.
    void Remove(Entry& entry)
    {
        Destroy(entry.object());
        std::erase(entries, &entry);
    }
    void Arrange(bool toStart = false)
    {
        const auto isShown = [](const Entry* entry) { return entry->object().isActiveSelf(); };
        if (emptyNotice) emptyNotice->SetActive(std::ranges::none_of(All(), isShown));
        UI::ResetGrid(grid, toStart);
    }
    // Sorts the icons by the keys that `nameOf` returns. Of icons with equal keys, the newest comes first. Renames the
    // icons' objects, because a grid sorts its children by name. `toStart` scrolls to the start of the list. Pass false
    // if the player hasn't asked for the change.
    template <class NameOf>
    void Sort(NameOf nameOf, bool toStart = true)
    {
        int age = std::numeric_limits<int>::max();
        for (Entry* entry : All())
            if (const Thing* thing = entry->icon()->thing())
                entry->object().name = nameOf(*thing) + "_" + ToText(--age, "D10");
        UI::ResetGrid(grid, toStart);
    }
    // Shows the icons of the things for which `passes` returns true, and hides the others.
    template <class Passes>
    void ShowOnly(Passes passes, bool toStart = true)
    {
        for (Entry* entry : All())
            if (const Thing* thing = entry->icon()->thing()) entry->object().SetActive(passes(*thing));
        Arrange(toStart);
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
            Icon* icon = Icon::Create(grid->object());
            if (!icon) return;
            icon->Initialize(thing->SID());
            auto& entry = icon->object().template Add<Entry>();
            entries.emplace_back(&entry);
            entry.Refresh();
        }
    }

    Ref<Grid> grid;
    Ref<SceneObject> emptyNotice;
    std::vector<Ref<Entry>> entries;
};
