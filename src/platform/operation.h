// An operation to call later, together with the weak owner it belongs to. Two operations made from
// the same owner and member function are equal, so a listener is removed by naming it again.
#pragma once

#include "platform/object.h"

#include <functional>
#include <memory>
#include <utility>

template <class Signature>
class Operation;

template <class Result, class... Arguments>
class Operation<Result(Arguments...)> {
public:
    using Thunk = Result (*)(void* target, Arguments...);

    Operation() = default;

    // A member function of `owner`; see Bind below.
    Operation(const Object* owner, void* target, Thunk thunk) : life(owner), target(target), thunk(thunk), owned(true)
    {}

    // A free function, which lives for ever.
    Operation(Result (*function)(Arguments...))
        : target(reinterpret_cast<void*>(function)), thunk([](void* target, Arguments... arguments) -> Result {
              return reinterpret_cast<Result (*)(Arguments...)>(target)(std::forward<Arguments>(arguments)...);
          })
    {}

    // Any callable, for as long as `owner` lives. Copies are equal, two made apart are not.
    template <std::invocable<Arguments...> Callable>
    Operation(const Object* owner, Callable callable)
        : life(owner), closure(std::make_shared<std::function<Result(Arguments...)>>(std::move(callable))),
          target(closure.get()), thunk([](void* target, Arguments... arguments) -> Result {
              return (*static_cast<std::function<Result(Arguments...)>*>(target))(
                  std::forward<Arguments>(arguments)...);
          }),
          owned(true)
    {}

    // False when there is nothing to call: never set, or its owner is gone.
    explicit operator bool() const { return thunk && (!owned || life.Get()); }

    // Only on an operation that reads as true.
    Result operator()(Arguments... arguments) const { return thunk(target, std::forward<Arguments>(arguments)...); }

    bool operator==(const Operation& other) const { return target == other.target && thunk == other.thunk; }

    const Object* Owner() const { return life.Get(); }

private:
    Ref<const Object> life;
    std::shared_ptr<std::function<Result(Arguments...)>> closure;
    void* target = nullptr;
    Thunk thunk = nullptr;
    bool owned = false;
};

namespace operation_detail {
template <auto member, class Owner, class Result, class... Arguments>
Operation<Result(Arguments...)> BindMember(Owner* owner)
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
}

// Bind<&UIWindow::Refresh>(this): the operation of a member function on `owner`.
template <auto member, class Owner>
auto Bind(Owner* owner)
{
    return operation_detail::BindAs<member>(owner, member);
}
