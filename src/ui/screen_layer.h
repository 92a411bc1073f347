// Arranges windows, popups and questions in layers, so that whatever opens covers what is open. In a template, the
// depth of a screen's panel is its position within a layer, from 0 to 99. Screens with a depth of 1000 or more, such as
// dialogs, notices and masks, lie above all layers.
//
// While a ScreenLayer exists, all screens that open go to the same layer, as a window and its tabs do.
#pragma once

#include <string_view>

class SceneObject;

class ScreenLayer {
public:
    explicit ScreenLayer(const SceneObject& first);
    ~ScreenLayer() { --nesting; }
    ScreenLayer(const ScreenLayer&) = delete;

    // Moves a new screen to this layer.
    void Take(SceneObject& screen) const;

    // Returns whether another window or a question covers the open screen of this name.
    static bool IsCovered(std::string_view name);

private:
    static inline int nesting = 0, current = 0;
};
