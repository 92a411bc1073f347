// Shows a value from 0 to 1 as a bar. If its object has a BoxCollider, the player can drag it.
#pragma once

#include "engine/handler_list.h"
#include "engine/input.h"
#include "engine/widgets/widget.h"

class Slider : public Behaviour, public DragReceiver {
    CLASS(Slider, Behaviour)
    FIELDS_OF(Super, value, fill, thumb, onChange)

    Ref<SceneObject> fill;  // the object whose sprite is filled up to the value
    Ref<SceneObject> thumb; // an object that is moved to the value, along the slider's width
    HandlerList onChange;

    float Value() const { return value; }
    // Limits the value to 0..1, and runs onChange if it changed.
    void SetValue(float newValue);

    // The slider whose onChange is running, or `nullptr`.
    static inline Ref<Slider> current;

    void OnWake() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 movement) override;

private:
    void Show();
    void FollowFinger();
    float value = 0;
};
