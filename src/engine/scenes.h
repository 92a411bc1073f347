// Loads and unloads scenes: templates below resources/Scenes/ with <Scene> as their top element.
#pragma once

#include <string>

class Scenes {
public:
    static constexpr const char* first = "Start"; // the scene that the game starts with

    // Replaces all scenes by this one. Immediately destroys all objects except the permanent ones; the new scene
    // appears at the beginning of the next frame.
    static void Load(const std::string& name);
    // Adds a scene at the beginning of the next frame, and keeps the others.
    static void LoadAdditively(const std::string& name);
    // Starts to draw the pictures of a scene's `Texture` widgets in background threads, so that the game doesn't freeze
    // while it loads the scene.
    static void PrepareAsync(const std::string& name);
    // Destroys the scene's objects except the permanent ones. Does nothing if the scene isn't loaded.
    static void Unload(const std::string& name);
    // Returns false until the scene's objects have woken.
    static bool isLoaded(const std::string& name);
};
