// Labels that show a number of the account and follow it by events of the bus.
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

    Ref<Label> label; // that of its own object when none is given

    virtual std::vector<std::string> refreshEventName() const = 0; // the events that change the number
    virtual std::string labelText() const = 0;

    // Does nothing before there is an account.
    void Refresh();

    void Initialize(const std::string&) override {}
    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

protected:
    // Shows what else belongs to the number.
    virtual void RefreshRoutine() {}

private:
    FrameEndTask refreshing{Bind<&UIValueCounter::Refresh>(this)}; // what goes still counts while its going is reported
};

// How full a store is. Its button, which calls OnClick_StorageLevelUpButton, shows while it can be enlarged.
class UIStorageLevelCounter : public UIValueCounter {
    CLASS(UIStorageLevelCounter, UIValueCounter)
    FIELDS_OF(Super, levelUpButton, exceedNotice)
    HANDLERS(OnClick_StorageLevelUpButton)

    Ref<SceneObject> levelUpButton;
    Ref<SceneObject> exceedNotice; // shown while it is full

    virtual bool canLevelUp() const = 0;
    virtual bool isExceeded() const = 0;
    virtual void RequestLevelUp() = 0;

    void OnClick_StorageLevelUpButton();

protected:
    void RefreshRoutine() override;
};

// One of the player's stores: the events with which things come and go are all that differs.
class UIStorageSizeCounter : public UIStorageLevelCounter {
    CLASS(UIStorageSizeCounter, UIStorageLevelCounter)

    std::vector<std::string> refreshEventName() const override;
    std::string labelText() const override { return store().CounterLabel(); }
    bool canLevelUp() const override { return !store().isMaxLevel(); }
    bool isExceeded() const override { return store().size() >= store().limit(); }
    void RequestLevelUp() override { store().RequestLevelUp(); }

protected:
    virtual const Storage& store() const = 0;
    virtual std::vector<std::string> changes() const = 0;
};
