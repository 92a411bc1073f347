// Access to native kits: libraries of a device for ads, sign-in and the like. Their classes and methods are called by
// name. A method can return a value, and a kit can send text messages to the game later. DesktopKits registers simple
// replacements for them on a desktop. Calls to a class that nobody has registered do nothing.
//
//   NativeKit::Call("AdKit", "showBanner", {"", 1});
//   if (NativeKit::Ask("AdKit", "isVideoAvailable", {""})) …
#pragma once

#include "engine/callback.h"

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class NativeKit {
public:
    using Value = std::variant<std::monostate, bool, int, std::string>; // std::monostate means no return value
    using Arguments = std::vector<Value>;
    using Class = std::function<Value(std::string_view method, const Arguments& arguments)>;

    // Registers a class, or replaces the one of this name. An empty function removes it.
    static void Provide(const std::string& className, Class methods);

    static Value Call(const std::string& className, std::string_view method, const Arguments& arguments = {});
    // Call a method and return its value, or false and "" if it returns nothing or a value of another type.
    static bool Ask(const std::string& className, std::string_view method, const Arguments& arguments = {});
    static std::string Text(const std::string& className, std::string_view method, const Arguments& arguments = {});

    // --- messages from the kits

    // Registers the callback for messages that a kit addresses to this object and method. The two names are only an
    // address: no such object or method has to exist.
    static void Listen(const std::string& object, const std::string& method, Callback<void(std::string)> callback);
    // Sends a message to the game, which receives it at the beginning of the next frame. It's lost if there is no
    // callback for these names.
    static void Send(const std::string& object, const std::string& method, std::string message);
};
