// The one kind of change event: listeners in order of subscription, each a weak owner and an
// operation. A raise walks the listeners as they stood when it began; dead owners are skipped.
#pragma once

#include "platform/operation.h"

#include <algorithm>
#include <memory>
#include <vector>

template <class... Arguments>
class Event {
public:
    using Listener = Operation<void(Arguments...)>;

    void Add(Listener listener) { Change().push_back(std::move(listener)); }
    // Unless an equal one listens already.
    void AddOnce(Listener listener)
    {
        if (!listeners || std::find(listeners->begin(), listeners->end(), listener) == listeners->end())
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
    bool isEmpty() const { return !listeners || listeners->empty(); }

    void Raise(Arguments... arguments) const
    {
        if (!listeners) return;
        const auto standing = listeners;
        for (const auto& listener : *standing)
            if (listener) listener(arguments...);
    }

private:
    // A raise in progress keeps the old list; only then is it copied.
    std::vector<Listener>& Change()
    {
        if (!listeners)
            listeners = std::make_shared<std::vector<Listener>>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<std::vector<Listener>>(*listeners);
        return *listeners;
    }

    std::shared_ptr<std::vector<Listener>> listeners;
};
