// A value from 0 to 1, shown by a bar. With a BoxCollider on its object the player may drag it; without
// one it only shows progress.
#pragma once

#include "engine/handler_list.h"
#include "engine/input.h"
#include "engine/widgets/widget.h"

class Slider : public Behaviour, public DragReceiver {
    CLASS(Slider, Behaviour)
    FIELDS_OF(Super, value, fill, thumb, onChange)

    Ref<SceneObject> fill;  // its sprite is filled up to the value
    Ref<SceneObject> thumb; // stands at the value, along the slider's width
    HandlerList onChange;

    float Value() const { return value; }
    // Keeps it within 0 and 1, and tells the listeners when it changed.
    void SetValue(float newValue);

    // The slider whose onChange runs now; none outside of one.
    static inline Ref<Slider> current;

    void OnWake() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 movement) override;

private:
    void Show();
    void FollowFinger();
    float value = 0;
};
