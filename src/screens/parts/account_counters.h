// Labels that show a value of the account, and refresh when an event of the bus reports that it has changed.
//
//   class UIAccountLevelCounter : public UIValueCounter {
//       CLASS(UIAccountLevelCounter, UIValueCounter)
//       std::vector<std::string> refreshEventName() const override { return {Events::AccountLevelUp}; }
//       std::string labelText() const override { return ToText(Account::i->accountLevel()); }
//   };
#pragma once

#include "account/storages.h"
#include "engine/widgets/label.h"
#include "events/frame_end_task.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class UIValueCounter : public UIInstance {
    CLASS(UIValueCounter, UIInstance)
    FIELDS_OF(Super, label)

    Ref<Label> label; // by default, the label on the counter's own object

    virtual std::vector<std::string> refreshEventName() const = 0; // all events that can change the value
    virtual std::string labelText() const = 0;

    // Does nothing until an account exists.
    void Refresh();

    void Initialize(const std::string&) override {}
    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

protected:
    // Updates whatever else depends on the value.
    virtual void RefreshRoutine() {}

private:
    // Waits until the end of the frame: while the removal of an item is being reported, the item still counts.
    FrameEndTask refreshing{Bind<&UIValueCounter::Refresh>(this)};
};

// Shows how full a storage is, and a button that enlarges it. At the highest level the button is hidden.
class UIStorageLevelCounter : public UIValueCounter {
    CLASS(UIStorageLevelCounter, UIValueCounter)
    FIELDS_OF(Super, levelUpButton, exceedNotice)
    HANDLERS(OnClick_StorageLevelUpButton)

    Ref<SceneObject> levelUpButton;
    Ref<SceneObject> exceedNotice; // visible while the storage is full

    virtual bool canLevelUp() const = 0;
    virtual bool isExceeded() const = 0;
    virtual void RequestLevelUp() = 0;

    void OnClick_StorageLevelUpButton();

protected:
    void RefreshRoutine() override;
};

// The counter of one `Storage`, such as the bag.
class UIStorageSizeCounter : public UIStorageLevelCounter {
    CLASS(UIStorageSizeCounter, UIStorageLevelCounter)

    std::vector<std::string> refreshEventName() const override;
    std::string labelText() const override { return store().CounterLabel(); }
    bool canLevelUp() const override { return !store().isMaxLevel(); }
    bool isExceeded() const override { return store().size() >= store().limit(); }
    void RequestLevelUp() override { store().RequestLevelUp(); }

protected:
    virtual const Storage& store() const = 0;
    virtual std::vector<std::string> changes() const = 0; // events that report that contents were added or removed
};
