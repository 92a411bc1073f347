// The classes from which all tables derive. A table creates a definition from each row of its XML file. A table of
// things that are saved, such as the player's items, also holds their snapshots and their live instances. Each instance
// combines a snapshot with a definition.
//
// This is a table of definitions. Its rows are in resources/Database/Xml Data/CreepTable.xml.
//
//   class CreepReference : public InstanceReference {
//   public:
//       std::string model;
//       int health = 0;     // in taps
//       MinMaxInt chest;
//
//       FIELDS(model, health)                                       // read from the columns with these names
//       void SubInitializeData(const InstanceScheme& row) override  // reads other columns, see instance_scheme.h
//       {
//           chest = {row["chest_count_min"], row["chest_count_max"]};
//       }
//   };
//   class CreepTable : public ReferenceDatabase<CreepTable, CreepReference> {
//       CLASS(CreepTable, Database)
//   };
//   DEFINE_CLASS(CreepTable)                                        // in its source file
//
//   CreepReference* row = CreepTable::i->FindReference([&](auto& row) { return row.health == 3; });
//
// This is a table of things that are saved. Its base class determines the phases in which it loads (see database.h),
// and a table can add others:
//
//   class ItemTable : public DisposableDatabase<ItemTable, Item, ItemSnapshot, ItemReference> {
//       CLASS(ItemTable, Database)
//       int allocationOrder() const override { return 1; }
//       bool usePostprocessReferenceList() const override { return true; }
//       Coroutine PostprocessReferenceList() override;
//   };
//
//   for (Item* item : ItemTable::i->instanceList) ...               // only if no item is added or removed meanwhile
//
// The template parameters are D, the table itself, and the classes of its instances (I), snapshots (S) and definitions
// (R).
#pragma once

#include "data/database.h"
#include "engine/save_record.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

// Searches in lists of pointers. Conditions receive a reference to the element, not the pointer.
struct TableSearch {
    template <class List, class Condition>
    static auto First(const List& list, Condition condition)
    {
        const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return condition(*entry); });
        return found == list.end() ? nullptr : std::to_address(*found);
    }
    template <class List, class Condition>
    static auto Last(const List& list, Condition condition)
    {
        const auto found =
            std::find_if(list.rbegin(), list.rend(), [&](const auto& entry) { return condition(*entry); });
        return found == list.rend() ? nullptr : std::to_address(*found);
    }
    template <class List, class Condition>
    static List All(const List& list, Condition condition)
    {
        List matching;
        std::copy_if(list.begin(), list.end(), std::back_inserter(matching),
                     [&](const auto& entry) { return condition(*entry); });
        return matching;
    }
    static constexpr auto any = [](const auto&) { return true; };
};

// A table that only has definitions.
template <class D, class R>
class ReferenceDatabase : public Database {
public:
    static inline D* i = nullptr; // the installed table

    // The definitions, in the order of the rows.
    const std::vector<R*>& referenceList() const { return usesPrebuiltReferences() ? dataList : references; }
    // Definitions made by a tool, which owns them. DebugSettings::useReferenceData uses them instead of the XML file.
    std::vector<R*> dataList;

    // Returns the definition with this MID, or `nullptr` if there is none. Some tables replace this with a Find() for
    // a key of their own, such as a level.
    static R* Find(const std::string& MID)
    {
        return i ? i->FindReference([&](const R& reference) { return reference.MID == MID; }) : nullptr;
    }
    template <class Condition>
    bool ReferenceExists(Condition condition) const
    {
        return FindReference(condition);
    }
    template <class Condition>
    R* FindReference(Condition condition) const
    {
        return TableSearch::First(referenceList(), condition);
    }
    template <class Condition>
    std::vector<R*> FindReferences(Condition condition) const
    {
        return TableSearch::All(referenceList(), condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    R* FindFirstReference(Condition condition = {}) const
    {
        return TableSearch::First(referenceList(), condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    R* FindLastReference(Condition condition = {}) const
    {
        return TableSearch::Last(referenceList(), condition);
    }

    void OnDestroy() override
    {
        if (Installed() == this) i = nullptr;
    }

private:
    Database* Installed() const final { return i; }
    void SetInstalled(Database* table) final { i = static_cast<D*>(table); }

    const InstanceReference& AddReference(const InstanceScheme& row) final
    {
        R& reference = *owned.emplace_back(std::make_unique<R>());
        reference.MID = row.Own("model");
        Read(reference, row);
        references.push_back(&reference);
        return reference;
    }
    void ReadSample(const InstanceScheme& row) const final
    {
        R reference;
        Read(reference, row);
    }
    static void Read(R& reference, const InstanceScheme& row)
    {
        row.Fill(reference);
        reference.SubInitializeData(row);
    }
    void ClearReferences() final
    {
        references.clear();
        owned.clear();
    }
    void TakePrebuiltReferences(const Database& asset) final { dataList = static_cast<const D&>(asset).dataList; }
    std::size_t ReferenceCount() const final { return referenceList().size(); }

    std::vector<std::unique_ptr<R>> owned;
    std::vector<R*> references;
};

template <class D, class R>
using ReadonlyDatabase = ReferenceDatabase<D, R>;

// A table that has definitions and live instances.
template <class D, class I, class R>
class InstanceDatabase : public ReferenceDatabase<D, R> {
public:
    std::vector<I*> instanceList; // oldest first

    // Add an instance to the list or remove it. Return whether the list has changed.
    bool RegisterInstance(I& instance)
    {
        if (std::find(instanceList.begin(), instanceList.end(), &instance) != instanceList.end()) return false;
        instanceList.push_back(&instance);
        return true;
    }
    bool UnregisterInstance(I& instance) { return std::erase(instanceList, &instance) > 0; }

    template <class Condition>
    bool InstanceExists(Condition condition) const
    {
        return FindInstance(condition);
    }
    template <class Condition>
    I* FindInstance(Condition condition) const
    {
        return TableSearch::First(instanceList, condition);
    }
    // Returns the instance with this SID, or `nullptr` if there is none.
    I* FindBySID(std::string_view SID) const
    {
        return FindInstance([&](const I& instance) { return instance.SID() == SID; });
    }
    // Returns the instance with this SID. If there is none, returns `nullptr` and logs the error `notFound`, for
    // example "Deck Not Found: {0}".
    static I* ToEntity(const std::string& SID, std::string_view notFound)
    {
        I* found = D::i ? D::i->FindBySID(SID) : nullptr;
        if (!found) Database::LogNotFound(notFound, SID);
        return found;
    }
    template <class Condition>
    std::vector<I*> FindInstances(Condition condition) const
    {
        return TableSearch::All(instanceList, condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    I* FindFirstInstance(Condition condition = {}) const
    {
        return TableSearch::First(instanceList, condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    I* FindLastInstance(Condition condition = {}) const
    {
        return TableSearch::Last(instanceList, condition);
    }

    bool AddInstance(Instance& instance) override { return RegisterInstance(static_cast<I&>(instance)); }
    bool RemoveInstance(Instance& instance) override { return UnregisterInstance(static_cast<I&>(instance)); }

private:
    void ClearInstances() final { instanceList.clear(); }
};

// A table whose instances are never saved. `instanceList` only has the instances that add themselves with
// RegisterInstance().
template <class D, class I, class R>
using ConsumableDatabase = InstanceDatabase<D, I, R>;

// A table whose instances have snapshots in the player's save file.
template <class D, class I, class S, class R>
class WritableDatabase : public InstanceDatabase<D, I, R> {
public:
    std::vector<std::shared_ptr<S>> snapshotList; // first the snapshots from the save file, then new ones

    bool RegisterSnapshot(const std::shared_ptr<S>& snapshot)
    {
        if (std::find(snapshotList.begin(), snapshotList.end(), snapshot) != snapshotList.end()) return false;
        snapshotList.push_back(snapshot);
        return true;
    }
    bool UnregisterSnapshot(const std::shared_ptr<S>& snapshot) { return std::erase(snapshotList, snapshot) > 0; }

    template <class Condition>
    bool SnapshotExists(Condition condition) const
    {
        return FindSnapshot(condition);
    }
    template <class Condition>
    S* FindSnapshot(Condition condition) const
    {
        return TableSearch::First(snapshotList, condition);
    }
    template <class Condition>
    std::vector<std::shared_ptr<S>> FindSnapshots(Condition condition) const
    {
        return TableSearch::All(snapshotList, condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    S* FindFirstSnapshot(Condition condition = {}) const
    {
        return TableSearch::First(snapshotList, condition);
    }
    template <class Condition = decltype(TableSearch::any)>
    S* FindLastSnapshot(Condition condition = {}) const
    {
        return TableSearch::Last(snapshotList, condition);
    }

    bool useLoadSnapshotList() const override { return true; }
    bool useAllocateInstanceList() const override { return this->useLoadSnapshotList(); }

    // Add or remove an instance together with its snapshot. Return false if either list remains unchanged.
    bool AddInstance(Instance& instance) override
    {
        return InstanceDatabase<D, I, R>::AddInstance(instance) && RegisterSnapshot(static_cast<I&>(instance).snapshot);
    }
    bool RemoveInstance(Instance& instance) override
    {
        return InstanceDatabase<D, I, R>::RemoveInstance(instance) &&
               UnregisterSnapshot(static_cast<I&>(instance).snapshot);
    }

protected:
    // Returns the definition of a saved snapshot. If there is none, the snapshot gets no instance, but remains saved.
    virtual R* GetReferenceToAllocate(const S& snapshot) const
    {
        return this->FindReference([&](const R& reference) { return reference.MID == snapshot.MID; });
    }
    // Creates the instance of a saved snapshot. Tables with several classes of instances override this.
    virtual I& GetInstanceToAllocate(R& reference, std::shared_ptr<S> snapshot)
    {
        if constexpr (std::is_constructible_v<I, R*, std::shared_ptr<S>>)
            return CreateInstance<I>(&reference, std::move(snapshot));
        else
            throw std::logic_error("The table doesn't say which class its instances are of");
    }

private:
    void ClearSnapshots() final { snapshotList.clear(); }
    std::size_t SnapshotCount() const final { return snapshotList.size(); }
    const InstanceSnapshot& SnapshotAt(std::size_t place) const final { return *snapshotList[place]; }
    std::shared_ptr<InstanceSnapshot> ReadSnapshot(const std::string& record) const final
    {
        auto snapshot = std::make_shared<S>();
        return FromRecord(record, *snapshot) ? snapshot : nullptr;
    }
    void AddSnapshot(std::shared_ptr<InstanceSnapshot> snapshot) final
    {
        snapshotList.push_back(std::static_pointer_cast<S>(std::move(snapshot)));
    }
    std::string ToSnapshotRecord(const InstanceSnapshot& snapshot) const final
    {
        return ToRecord(static_cast<const S&>(snapshot));
    }
    bool Allocate(std::size_t place) final
    {
        const std::shared_ptr<S> snapshot = snapshotList[place];
        R* reference = GetReferenceToAllocate(*snapshot);
        if (reference) GetInstanceToAllocate(*reference, snapshot);
        return reference;
    }
};

// A table with exactly one instance for each definition.
template <class D, class I, class S, class R>
class ReservedDatabase : public WritableDatabase<D, I, S, R> {
public:
    bool usePolyfillSnapshotList() const override { return true; }

private:
    void Polyfill(std::size_t place) final
    {
        const R& reference = *this->referenceList()[place];
        if (!this->SnapshotExists([&](const S& snapshot) { return snapshot.MID == reference.MID; }))
            this->snapshotList.push_back(std::make_shared<S>(reference));
    }
};

// A table whose instances can be created and disposed at any time.
template <class D, class I, class S, class R>
using DisposableDatabase = WritableDatabase<D, I, S, R>;
