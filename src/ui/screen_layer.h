// Windows, popups and questions lie in storeys, so that whatever opens covers all that is open. In a template the depth
// of a screen's panel is its place within a storey; a greater one lies above them all, as dialogs, short messages and
// masks do.
//
// While a ScreenLayer lives, all that opens shares that of its first screen, as a window does with its tabs.
#pragma once

#include <string_view>

class SceneObject;

class ScreenLayer {
public:
    explicit ScreenLayer(const SceneObject& first);
    ~ScreenLayer() { --nesting; }
    ScreenLayer(const ScreenLayer&) = delete;

    // Lifts a new screen to where it belongs.
    void Take(SceneObject& screen) const;

    // Whether another window has opened above the open screen of this name.
    static bool IsCovered(std::string_view name);

private:
    static inline int nesting = 0, current = 0;
};
