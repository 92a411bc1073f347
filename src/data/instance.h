// Instances are the live objects of the game, such as units, items, stages and buffs. Each is made from a definition,
// and belongs to a table until it is disposed.
//
// Instances with a snapshot can be saved. After changing the snapshot, call SetDirty(): it is then saved once, at the
// end of the frame.
//
//   class Item : public DisposableInstance<ItemSnapshot, ItemReference, ItemTable> {
//   public:
//       using DisposableInstance::DisposableInstance;
//       int level() const { return snapshot->level; }
//       void OnCreate() override { ... }      // the item is already in its table
//       void OnDispose() override { ... }     // the item is still in its table
//   };
//
//   Item& item = CreateInstance<Item>(reference, std::make_shared<ItemSnapshot>(*reference));
//   item.snapshot->level = 2;
//   item.SetDirty();
//   item.Dispose();                            // also deletes its saved record
#pragma once

#include "data/instance_data.h"

#include <cstddef>
#include <memory>
#include <string>
#include <utility>

class Database;

class Instance : public Object {
public:
    const std::string& MID() const { return Definition().MID; }
    virtual std::string ToString() const { return MID(); }
    virtual void OnCreate() {}

protected:
    // Marks the instance as dying, calls `beforeLeaving`, and removes the instance from its table even if
    // `beforeLeaving` throws. The object remains valid until the end of the frame.
    template <class Action>
    void Leave(Action beforeLeaving)
    {
        dying = true;
        try {
            beforeLeaving();
        } catch (...) {
            LeaveTable();
            throw;
        }
        LeaveTable();
    }

    Database* table = nullptr;

private:
    friend class Database;
    virtual const InstanceReference& Definition() const = 0;
    virtual void EnterTable() { OnCreate(); }
    void LeaveTable();

    std::size_t index = 0; // in Database::owned
};

// The base of all instances with a snapshot.
class SavedInstance : public Instance {
public:
    const std::string& SID() const { return SavedState().SID(); }
    // Returns the name of its record in the save file, for messages.
    std::string saveID() const;
    std::string ToString() const override { return SID(); }

    // Returns whether the instance may be saved at the moment.
    virtual bool isWritable() const { return true; }
    bool isNew() const { return SavedState().is_new; }
    void SetNew(bool value = true);
    void MarkAsRead() { SetNew(false); }
    virtual void OnSetNew(bool) {}

    // Call SetDirty() after changing the snapshot. It is then saved once, right after the next event "LateUpdate".
    void SetDirty() { ReserveSaving(); }
    void ReserveSaving();
    void CancelSaving();
    void Save();

protected:
    void DeleteRecord();

private:
    friend class Database;
    static void SaveReserved();
    virtual InstanceSnapshot& SavedState() const = 0;
    void EnterTable() override;

    bool isReserved = false; // will be saved after the next "LateUpdate"
};

// A saved instance. S is the class of its snapshot, R that of its definition, and D that of its table.
template <class S, class R, class D>
class WritableInstance : public SavedInstance {
public:
    WritableInstance(R* reference, std::shared_ptr<S> snapshot) : reference(reference), snapshot(std::move(snapshot)) {}

    R* reference;
    const std::shared_ptr<S> snapshot;
    static D* database() { return D::i; }

private:
    const InstanceReference& Definition() const override { return *reference; }
    InstanceSnapshot& SavedState() const override { return *snapshot; }
};

// A saved instance that exists once for each definition, and is never disposed.
template <class S, class R, class D>
class ReservedInstance : public WritableInstance<S, R, D> {
public:
    using WritableInstance<S, R, D>::WritableInstance;
};

// A saved instance that can be created and disposed at any time.
template <class S, class R, class D>
class DisposableInstance : public WritableInstance<S, R, D> {
public:
    using WritableInstance<S, R, D>::WritableInstance;

    bool isDisposed() const { return this->isDying(); }
    virtual void OnDispose() = 0;
    // Deletes the saved record and removes the instance from its table. A second call does nothing.
    virtual void Dispose()
    {
        if (isDisposed()) return;
        this->DeleteRecord();
        this->Leave([this] { OnDispose(); });
    }
};

// An instance that is never saved. It isn't in the table's `instanceList` unless it adds itself with
// RegisterInstance().
template <class R, class D>
class ConsumableInstance : public Instance {
public:
    explicit ConsumableInstance(R* reference) : reference(reference) {}

    R* const reference;
    static D* database() { return D::i; }

    virtual void OnDispose() = 0;
    virtual void Dispose()
    {
        if (!isDying()) Leave([this] { OnDispose(); });
    }

private:
    const InstanceReference& Definition() const override { return *reference; }
};

// Creates an instance of a class T, gives it to its table and calls OnCreate(). An instance with a snapshot also joins
// the table's `instanceList`, and is saved if it has no record yet.
template <class T, class... Arguments>
T& CreateInstance(Arguments&&... arguments)
{
    auto instance = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    T& made = *instance;
    T::database()->Own(std::move(instance));
    return made;
}
