// An event calls its listeners in the order in which they were added. A listener is removed automatically when its
// owner is deleted. Listeners can be added and removed while the event is being raised, but the change only takes
// effect the next time it is raised.
#pragma once

#include "engine/callback.h"

#include <algorithm>
#include <memory>
#include <vector>

template <class... Arguments>
class Event {
public:
    using Listener = Callback<void(Arguments...)>;

    void Add(Listener listener) { Change().push_back(std::move(listener)); }
    // Adds the listener unless the event already has an equal one.
    void AddOnce(Listener listener)
    {
        if (!listeners || std::find(listeners->list.begin(), listeners->list.end(), listener) == listeners->list.end())
            Add(std::move(listener));
    }

    // Removes the listener. If there are several equal ones, removes the last one.
    void Remove(const Listener& listener)
    {
        if (!listeners) return;
        auto& list = Change();
        auto found = std::find(list.rbegin(), list.rend(), listener);
        if (found != list.rend()) list.erase(std::next(found).base());
    }

    void Clear() { listeners.reset(); }
    bool isEmpty() const { return !listeners || listeners->list.empty(); }

    void Raise(Arguments... arguments) const
    {
        if (!listeners) return;
        if (listeners->hasGone) Change();
        // A listener may delete the event, so only this copy of the pointer is used from here on.
        const auto current = listeners;
        for (const auto& listener : current->list)
            if (listener)
                listener(arguments...);
            else
                current->hasGone = true;
    }

private:
    struct Listeners {
        std::vector<Listener> list;
        bool hasGone = false; // whether Raise() found listeners whose owners have been deleted
    };

    // Returns the list in order to change it. If the event is being raised, makes a new copy, and Raise() goes on with
    // the old one.
    std::vector<Listener>& Change() const
    {
        if (!listeners)
            listeners = std::make_shared<Listeners>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<Listeners>(*listeners);
        if (std::exchange(listeners->hasGone, false))
            std::erase_if(listeners->list, [](const Listener& listener) { return !listener; });
        return listeners->list;
    }

    mutable std::shared_ptr<Listeners> listeners;
};
