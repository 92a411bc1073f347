// A function to call later, together with its owner: once the owner is deleted, the callback is no longer called. Two
// callbacks for the same member function of the same owner are equal. So a listener can be removed with a new callback
// that equals the one it was added with.
#pragma once

#include "engine/object.h"

#include <functional>
#include <memory>
#include <utility>

template <class Signature>
class Callback;

template <class Result, class... Arguments>
class Callback<Result(Arguments...)> {
public:
    using Thunk = Result (*)(void* target, Arguments...);

    Callback() = default;

    // For a member function. Use Bind() below instead.
    Callback(const Object* owner, void* target, Thunk thunk)
        : life(owner), target(std::shared_ptr<void>(), target), thunk(owner ? thunk : nullptr)
    {}

    // For a free function or a static one. Such a callback has no owner.
    Callback(Result (*function)(Arguments...))
        : target(std::shared_ptr<void>(), reinterpret_cast<void*>(function)),
          thunk([](void* target, Arguments... arguments) -> Result {
              return reinterpret_cast<Result (*)(Arguments...)>(target)(std::forward<Arguments>(arguments)...);
          })
    {}

    // For anything that can be called, such as a lambda. Such a callback only equals its own copies.
    template <std::invocable<Arguments...> Callable>
    Callback(const Object* owner, Callable callable)
        : life(owner), target(std::make_shared<Callable>(std::move(callable))),
          thunk(owner
                ? [](void* target, Arguments... arguments)
                      -> Result { return (*static_cast<Callable*>(target))(std::forward<Arguments>(arguments)...); }
                : Thunk())
    {}

    // Returns false if the callback is empty or its owner has been deleted.
    explicit operator bool() const { return thunk && !life.isGone(); }

    // Calls the function. Check first whether the callback converts to true.
    Result operator()(Arguments... arguments) const
    {
        return thunk(target.get(), std::forward<Arguments>(arguments)...);
    }

    bool operator==(const Callback& other) const { return target == other.target && thunk == other.thunk; }

    const Object* Owner() const { return life.Get(); }

private:
    // Keep this small: an event may go through thousands of callbacks.
    LifeHandle life;
    std::shared_ptr<void> target; // the lambda, object or free function to call; only a lambda is owned
    Thunk thunk = nullptr;
};

// Helpers for Bind().
template <auto member, class Owner, class Result, class... Arguments>
Callback<Result(Arguments...)> BindMember(Owner* owner)
{
    return {owner, const_cast<std::remove_const_t<Owner>*>(owner), [](void* target, Arguments... arguments) -> Result {
                return (static_cast<Owner*>(target)->*member)(std::forward<Arguments>(arguments)...);
            }};
}
template <auto member, class Owner, class Class, class Result, class... Arguments>
auto BindAs(Owner* owner, Result (Class::*)(Arguments...))
{
    return BindMember<member, Owner, Result, Arguments...>(owner);
}
template <auto member, class Owner, class Class, class Result, class... Arguments>
auto BindAs(Owner* owner, Result (Class::*)(Arguments...) const)
{
    return BindMember<member, Owner, Result, Arguments...>(owner);
}

// Returns a callback for a member function, as in Bind<&UIWindow::Refresh>(this).
template <auto member, class Owner>
auto Bind(Owner* owner)
{
    return BindAs<member>(owner, member);
}
