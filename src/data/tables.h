// The kinds of tables. A table reads the rows of its text, makes a definition of each, and, if it is of
// a saved kind, keeps the player's snapshots and the live instances made from both.
//
// A table of definitions, with its text at resources/Database/Xml Data/CreepTable.xml:
//
//   class CreepReference : public InstanceReference {
//   public:
//       std::string model;
//       int health = 0;     // in taps
//       MinMaxInt chest;
//
//       FIELDS(model, health)                                       // from the columns of these names
//       void SubInitializeData(const InstanceScheme& row) override  // all others; see instance_scheme.h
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
// A table of saved things. It loads in the phases of its kind; further ones are switched on:
//
//   class ItemTable : public DisposableDatabase<ItemTable, Item, ItemSnapshot, ItemReference> {
//       CLASS(ItemTable, Database)
//       int allocationOrder() const override { return 1; }
//       bool usePostprocessReferenceList() const override { return true; }
//       Routine PostprocessReferenceList() override;
//   };
//
//   for (Item* item : ItemTable::i->instanceList) ...               // walk by index where items may come or go
//
// Parameters: D the table itself, I its instance, S the snapshot, R the definition.
#pragma once

#include "data/database.h"
#include "engine/save_record.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

// The look-ups over a list of pointers, in its order. A condition takes an element by reference.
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

// Definitions only.
template <class D, class R>
class ReferenceDatabase : public Database {
public:
    static inline D* i = nullptr; // the installed table

    // In the order of the rows.
    const std::vector<R*>& referenceList() const { return usesPrebuiltReferences() ? dataList : references; }
    // Prebuilt definitions from a tool, which owns them. DebugSettings::useReferenceData has them take the
    // place of the table's text.
    std::vector<R*> dataList;

    // The definition of this name; none when there is no such row. Tables whose rows have no names of
    // their own have a Find that takes what tells them apart.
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
    std::size_t ReferenceCount() const final { return referenceList().size(); }

    std::vector<std::unique_ptr<R>> owned;
    std::vector<R*> references;
};

template <class D, class R>
using ReadonlyDatabase = ReferenceDatabase<D, R>;

// Definitions and live instances.
template <class D, class I, class R>
class InstanceDatabase : public ReferenceDatabase<D, R> {
public:
    std::vector<I*> instanceList; // in the order in which they came

    // Each answers whether the list has changed.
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
    // The one of this identity; none when it isn't there any more.
    I* FindBySID(std::string_view SID) const
    {
        return FindInstance([&](const I& instance) { return instance.SID() == SID; });
    }
    // The same. When it is gone, a line in the log says so, such as "Deck Not Found: {0}".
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

// Instances that are never saved. They add and remove themselves.
template <class D, class I, class R>
using ConsumableDatabase = InstanceDatabase<D, I, R>;

// Instances with snapshots, which the player's save file keeps.
template <class D, class I, class S, class R>
class WritableDatabase : public InstanceDatabase<D, I, R> {
public:
    std::vector<std::shared_ptr<S>> snapshotList; // read from the save, then made, in this order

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

    // Each answers whether the snapshot too was added or removed.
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
    // The definition that a saved snapshot belongs to; without one its record is left alone.
    virtual R* GetReferenceToAllocate(const S& snapshot) const
    {
        return this->FindReference([&](const R& reference) { return reference.MID == snapshot.MID; });
    }
    // A table whose instances are of several classes chooses here.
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

// Exactly one instance for each definition.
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

// Instances that come and go while the game runs.
template <class D, class I, class S, class R>
using DisposableDatabase = WritableDatabase<D, I, S, R>;
