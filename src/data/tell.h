// Events of one subject, which stands in its field of the blackboard meanwhile.
//
//   Tell(&TriggerBlackboard::openingChest, chest, "ChestOpen");
//   Ask(&TriggerBlackboard::lockingItem, item, "ItemLockRequest");
#pragma once

#include "data/trigger.h"

#include <type_traits>

// Says that something has happened to it. What is done is done: a listener that fails keeps neither the others from
// hearing of it nor the teller from going on.
template <class T>
void Tell(Ref<T> TriggerBlackboard::*field, std::type_identity_t<T>& subject, std::string_view eventName)
{
    if (!Trigger::i) return;
    Trigger::i->blackboard.*field = &subject;
    Trigger::i->Beat(eventName);
}

// Asks for something to happen to it, which anybody may refuse.
template <class T>
void Ask(Ref<T> TriggerBlackboard::*field, std::type_identity_t<T>& subject, std::string_view requestName)
{
    Trigger::i->blackboard.*field = &subject;
    Trigger::i->Report(requestName);
}
