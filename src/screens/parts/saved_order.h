// An order of a list that the account keeps: its button says which one it is, and a tap asks for the next.
//
//   static constexpr SavedOrder order{&Account::rosterSortMethod, "ChangeUnitSortMethod",
//                                     &TriggerBlackboard::unitSortMethod};
//
//   list.Sort(order.Names());                   // and again on "ChangeUnitSortMethodDone"
//   order.ShowOn(sortButtonLabel);
//   order.AskForNext();
#pragma once

#include "account/account.h"
#include "account/sort_keys.h"
#include "platform/widgets/label.h"

template <class Method>
struct SavedOrder {
    Method (Account::*current)() const;
    const char* change; // the event, without its "Request" or "Done"
    Method TriggerBlackboard::*field;

    Method method() const { return (Account::i->*current)(); }
    // What gives each thing the name by which a grid places it.
    auto Names() const
    {
        return [method = method()](const auto& thing) { return AccountExtension::ToSortingName(thing, method); };
    }
    void ShowOn(Label* label) const
    {
        if (label) label->text = AccountExtension::ToButtonLabel(method());
    }
    void AskForNext() const
    {
        Trigger::i->blackboard.*field = AccountExtension::ToNextSortingMethod(method());
        Trigger::i->Report(std::string(change) + "Request");
    }
};
