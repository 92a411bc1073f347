/*
 * Connects the game and native kits by name in both directions. Calls to a kit run at once through
 * the function registered for its class. Messages from a kit wait in a queue, which a listener of
 * FrameLoop::onInput empties.
 */
#include "engine/native_kit.h"

#include "engine/frame_loop.h"

#include <map>
#include <utility>

namespace {
std::map<std::string, NativeKit::Class>& Classes()
{
    static std::map<std::string, NativeKit::Class> classes;
    return classes;
}

struct Messages {
    using Receiver = std::pair<std::string, std::string>; // the names of an object and its method
    std::map<Receiver, Callback<void(std::string)>> callbacks;
    std::vector<std::pair<Receiver, std::string>> waiting;

    // Runs at the first Listen() or Send(), which create the only instance through All().
    Messages() { FrameLoop::onInput.Add(&Deliver); }
    static Messages& All()
    {
        static Messages all;
        return all;
    }
    static void Deliver()
    {
        // Takes the whole queue first, so that a callback can send further messages without
        // disturbing this loop; they wait for the next delivery. The callback is looked up only
        // now, so it may be registered after the message was sent.
        for (auto& [receiver, message] : std::exchange(All().waiting, {}))
            if (const auto callback = All().callbacks[receiver]) callback(std::move(message));
    }
};
}

void NativeKit::Provide(const std::string& className, Class methods)
{
    Classes()[className] = std::move(methods);
}

NativeKit::Value NativeKit::Call(const std::string& className, std::string_view method, const Arguments& arguments)
{
    // Works on a copy, so that the method can replace or remove its own class while it runs. An
    // unknown name yields an empty function.
    const Class methods = Classes()[className];
    return methods ? methods(method, arguments) : Value();
}

bool NativeKit::Ask(const std::string& className, std::string_view method, const Arguments& arguments)
{
    const Value answer = Call(className, method, arguments);
    // Values aren't converted: an int 1 gives false.
    return std::holds_alternative<bool>(answer) && std::get<bool>(answer);
}

std::string NativeKit::Text(const std::string& className, std::string_view method, const Arguments& arguments)
{
    const Value answer = Call(className, method, arguments);
    return std::holds_alternative<std::string>(answer) ? std::get<std::string>(answer) : std::string();
}

void NativeKit::Listen(const std::string& object, const std::string& method, Callback<void(std::string)> callback)
{
    Messages::All().callbacks[{object, method}] = std::move(callback);
}

void NativeKit::Send(const std::string& object, const std::string& method, std::string message)
{
    Messages::All().waiting.emplace_back(Messages::Receiver(object, method), std::move(message));
}
