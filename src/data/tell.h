// Says on the event bus that something has happened to a subject, which stands in its field of the blackboard
// meanwhile. What is done is done: a listener that fails keeps neither the others from hearing of it nor the teller
// from going on. For requests, which anybody may refuse, there is Trigger::Report.
//
//   Tell(&TriggerBlackboard::openingChest, chest, "ChestOpen");
#pragma once

#include "data/trigger.h"

#include <type_traits>

template <class T>
void Tell(Ref<T> TriggerBlackboard::*field, std::type_identity_t<T>& subject, std::string_view eventName)
{
    if (!Trigger::i) return;
    Trigger::i->blackboard.*field = &subject;
    Trigger::i->Beat(eventName);
}
