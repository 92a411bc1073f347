// An order of a list that the account keeps: its button says which one it is, and a tap asks for the next.
//
//   static constexpr SavedOrder order{&Account::rosterSortMethod, Events::ChangeUnitSortMethodRequest};
//
//   list.Sort(order.Names());                   // and again on Events::ChangeUnitSortMethodDone
//   order.ShowOn(sortButtonLabel);
//   order.AskForNext();
#pragma once

#include "account/account.h"
#include "account/sort_keys.h"
#include "engine/widgets/label.h"

template <class Method>
struct SavedOrder {
    Method (Account::*current)() const;
    const BusEvent<Method>& change; // the request for another one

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
    void AskForNext() const { change.Ask(AccountExtension::ToNextSortingMethod(method())); }
};
