// Scenes: templates below resources/Scenes/ whose objects stand at the top of the tree. Their top
// element is <Scene>.
#pragma once

#include <string>

class Scenes {
public:
    static constexpr const char* first = "Start"; // the game begins with it

    // In place of everything that stands now: all objects but the permanent ones are destroyed with this
    // call, and the new scene comes with the next frame, when they are gone.
    static void Load(const std::string& name);
    // Beside what stands now, with the next frame.
    static void LoadAdditively(const std::string& name);
    // Destroys the scene's objects, but for the permanent ones. One that isn't loaded: no effect.
    static void Unload(const std::string& name);
    // From the frame in which its objects woke.
    static bool isLoaded(const std::string& name);
};
