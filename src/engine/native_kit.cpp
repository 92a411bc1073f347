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

struct Post {
    using Receiver = std::pair<std::string, std::string>; // an object and its method
    std::map<Receiver, Callback<void(std::string)>> receivers;
    std::vector<std::pair<Receiver, std::string>> messages;

    Post() { FrameLoop::onInput.Add(&Deliver); }
    static Post& Office()
    {
        static Post office;
        return office;
    }
    static void Deliver()
    {
        for (auto& [receiver, message] : std::exchange(Office().messages, {}))
            if (const auto hear = Office().receivers[receiver]) hear(std::move(message));
    }
};
}

void NativeKit::Provide(const std::string& className, Class methods)
{
    Classes()[className] = std::move(methods);
}

NativeKit::Value NativeKit::Call(const std::string& className, std::string_view method, const Arguments& arguments)
{
    const Class methods = Classes()[className];
    return methods ? methods(method, arguments) : Value();
}

bool NativeKit::Ask(const std::string& className, std::string_view method, const Arguments& arguments)
{
    const Value answer = Call(className, method, arguments);
    return std::holds_alternative<bool>(answer) && std::get<bool>(answer);
}

std::string NativeKit::Text(const std::string& className, std::string_view method, const Arguments& arguments)
{
    const Value answer = Call(className, method, arguments);
    return std::holds_alternative<std::string>(answer) ? std::get<std::string>(answer) : std::string();
}

void NativeKit::Listen(const std::string& object, const std::string& method, Callback<void(std::string)> hear)
{
    Post::Office().receivers[{object, method}] = std::move(hear);
}

void NativeKit::Send(const std::string& object, const std::string& method, std::string message)
{
    Post::Office().messages.emplace_back(Post::Receiver(object, method), std::move(message));
}
