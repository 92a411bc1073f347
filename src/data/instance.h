// Live things made from a definition: units, items, stages, buffs. Each belongs to the table of its
// kind, which owns it until it is disposed. Those with a snapshot save themselves: whoever changes the
// snapshot calls SetDirty, and at the frame's end it is written once.
//
//   class Item : public DisposableInstance<ItemSnapshot, ItemReference, ItemTable> {
//   public:
//       using DisposableInstance::DisposableInstance;
//       int level() const { return snapshot->level; }
//       void OnCreate() override { ... }      // it stands in its table: register, report "ItemCreateDone"
//       void OnDispose() override { ... }     // it still does
//   };
//
//   Item& item = CreateInstance<Item>(reference, std::make_shared<ItemSnapshot>(*reference));
//   item.snapshot->level = 2;
//   item.SetDirty();
//   item.Dispose();                            // its record goes at once, its memory at the frame's end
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
    // Marks it as dying, lets it say so and takes it out of its table, even when `farewell` throws. It stays
    // whole until the frame ends.
    template <class Farewell>
    void Leave(Farewell farewell)
    {
        dying = true;
        try {
            farewell();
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

    std::size_t place = 0; // among all that the table owns
};

// What all instances with a snapshot share.
class SavedInstance : public Instance {
public:
    const std::string& SID() const { return SavedState().SID(); }
    // Where it is saved, for messages.
    std::string saveID() const;
    std::string ToString() const override { return SID(); }

    // Only what is writable is ever saved; the answer may change.
    virtual bool isWritable() const { return true; }
    bool isNew() const { return SavedState().is_new; }
    void SetNew(bool value = true);
    void MarkAsRead() { SetNew(false); }
    virtual void OnSetNew(bool) {}

    // The snapshot has changed: it is saved once, right after the next "LateUpdate".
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

    bool isReserved = false;
};

// S: its snapshot, R: its definition, D: its table.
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

// One for each definition, for the whole run.
template <class S, class R, class D>
class ReservedInstance : public WritableInstance<S, R, D> {
public:
    using WritableInstance<S, R, D>::WritableInstance;
};

// Comes and goes while the game runs.
template <class S, class R, class D>
class DisposableInstance : public WritableInstance<S, R, D> {
public:
    using WritableInstance<S, R, D>::WritableInstance;

    bool isDisposed() const { return this->isDying(); }
    virtual void OnDispose() = 0;
    // A second call does nothing.
    virtual void Dispose()
    {
        if (isDisposed()) return;
        this->DeleteRecord();
        this->Leave([this] { OnDispose(); });
    }
};

// Comes and goes, and is never saved. It adds itself to its table's list when it is ready.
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

// Makes an instance of any of these kinds. One with a snapshot enters its table, hears OnCreate, and
// is saved when it is new.
template <class T, class... Arguments>
T& CreateInstance(Arguments&&... arguments)
{
    auto instance = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    T& made = *instance;
    T::database()->Own(std::move(instance));
    return made;
}
