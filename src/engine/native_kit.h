// Kits of the device and its shops, reached by the names of their classes and methods. Whoever brings a kit
// provides its classes; a call to one that isn't there does nothing. What a kit has to say comes as a text.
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
    using Value = std::variant<std::monostate, bool, int, std::string>; // the first is no answer
    using Arguments = std::vector<Value>;
    using Class = std::function<Value(std::string_view method, const Arguments& arguments)>;

    // In place of an earlier one of this name; an empty one takes it away.
    static void Provide(const std::string& className, Class methods);

    static Value Call(const std::string& className, std::string_view method, const Arguments& arguments = {});
    // False without an answer.
    static bool Ask(const std::string& className, std::string_view method, const Arguments& arguments = {});
    static std::string Text(const std::string& className, std::string_view method, const Arguments& arguments = {});

    // --- messages back: to a scene object by its name, and the method that hears it there. Kits are told both.
    static void Listen(const std::string& object, const std::string& method, Callback<void(std::string)> hear);
    // Arrives at the beginning of the next frame. Nobody listens: it is lost.
    static void Send(const std::string& object, const std::string& method, std::string message);
};
