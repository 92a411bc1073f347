// Sorts a list by a method that the account saves. The list's sort button shows the current method, and each tap on the
// button requests the next method.
//
//   static constexpr SavedOrder order{&Account::rosterSortMethod, Events::ChangeUnitSortMethodRequest};
//
//   list.Sort(order.Names());                   // repeat this on Events::ChangeUnitSortMethodDone
//   order.ShowOn(sortButtonLabel);
//   order.AskForNext();
#pragma once

#include "account/account.h"
#include "account/sort_keys.h"
#include "engine/widgets/label.h"

template <class Method>
struct SavedOrder {
    Method (Account::*current)() const;
    const BusEvent<Method>& change; // requests another sort method

    Method method() const { return (Account::i->*current)(); }
    // Returns a function that returns the sort key of a thing, for IconList::Sort.
    auto Names() const
    {
        return [method = method()](const auto& thing) { return AccountExtension::ToSortingName(thing, method); };
    }
    void ShowOn(Label* label) const
    {
        if (label) label->text = AccountExtension::ToButtonLabel(method());
    }
    void AskForNext() const { change.Ask(AccountExtension::ToNextSortingMethod(method())); }
};
