// An operation to call later, together with the weak owner it belongs to. Two operations made from
// the same owner and member function are equal, so a listener is removed by naming it again.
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

    // A member function of `owner`; see Bind below.
    Callback(const Object* owner, void* target, Thunk thunk)
        : life(owner), target(std::shared_ptr<void>(), target), thunk(owner ? thunk : nullptr)
    {}

    // A free function, which lives for ever.
    Callback(Result (*function)(Arguments...))
        : target(std::shared_ptr<void>(), reinterpret_cast<void*>(function)),
          thunk([](void* target, Arguments... arguments) -> Result {
              return reinterpret_cast<Result (*)(Arguments...)>(target)(std::forward<Arguments>(arguments)...);
          })
    {}

    // Any callable, for as long as `owner` lives. Copies are equal, two made apart are not.
    template <std::invocable<Arguments...> Callable>
    Callback(const Object* owner, Callable callable)
        : life(owner), target(std::make_shared<Callable>(std::move(callable))),
          thunk(owner
                ? [](void* target, Arguments... arguments)
                      -> Result { return (*static_cast<Callable*>(target))(std::forward<Arguments>(arguments)...); }
                : Thunk())
    {}

    // False when there is nothing to call: never set, or its owner is gone.
    explicit operator bool() const { return thunk && !life.isGone(); }

    // Only on an operation that reads as true.
    Result operator()(Arguments... arguments) const
    {
        return thunk(target.get(), std::forward<Arguments>(arguments)...);
    }

    bool operator==(const Callback& other) const { return target == other.target && thunk == other.thunk; }

    const Object* Owner() const { return life.Get(); }

private:
    // Small on purpose: a report on the bus walks thousands of these.
    LifeHandle life;
    std::shared_ptr<void> target; // owns nothing but a callable of its own
    Thunk thunk = nullptr;
};

// The steps of Bind.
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

// Bind<&UIWindow::Refresh>(this): the operation of a member function on `owner`.
template <auto member, class Owner>
auto Bind(Owner* owner)
{
    return BindAs<member>(owner, member);
}
