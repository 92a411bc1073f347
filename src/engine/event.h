// The one kind of change event: listeners in order of subscription, each a weak owner and an
// operation. A raise walks the listeners as they stood when it began; those whose owner is gone are skipped
// and then forgotten.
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
    // Unless an equal one listens already.
    void AddOnce(Listener listener)
    {
        if (!listeners || std::find(listeners->list.begin(), listeners->list.end(), listener) == listeners->list.end())
            Add(std::move(listener));
    }

    // Takes away the listener that was added last among equal ones; none changes nothing.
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
        // The last thing that is touched: a listener may end the event itself.
        const auto standing = listeners;
        for (const auto& listener : standing->list)
            if (listener)
                listener(arguments...);
            else
                standing->hasGone = true;
    }

private:
    struct Listeners {
        std::vector<Listener> list;
        bool hasGone = false; // a raise has met some whose owner is gone
    };

    // A raise in progress keeps the old list; only then is it copied.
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
