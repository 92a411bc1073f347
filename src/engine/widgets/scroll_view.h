// Shows its children within its own box and lets the player scroll them by dragging. After a drag they go on moving
// until they slow down or a finger stops them; beyond their ends they spring back.
#pragma once

#include "engine/input.h"
#include "engine/real_time_update.h"
#include "engine/widgets/widget.h"

class ScrollView : public Panel, public DragReceiver, private RealTimeUpdate {
    CLASS(ScrollView, Panel)
    FIELDS_OF(Super, horizontal, vertical)
    HANDLERS(ResetPosition)
    ScrollView() { clip = true; }

    bool horizontal = false, vertical = true;

    // Scrolls to the upper left end immediately.
    void ResetPosition();
    // Moves the contents, but not beyond their ends.
    void Scroll(Vector2 movement);
    // Returns how far the contents have moved from their first position.
    Vector2 Offset() const { return offset; }

    void OnWake() override;
    void OnEnable() override { StartRealTimeUpdate(); }
    void OnDisable() override;
    bool WantsDrag(Vector2 movement) const override;
    void OnDragStart() override;
    void OnDrag(Vector2 movement) override;
    void OnDragEnd() override;
    bool OnHold() override;
    bool OnWheel(float turns) override;

private:
    void OnRealTimeUpdate(float realSeconds) override;
    void Move(Vector2 movement);
    Vector2 Overshoot() const; // how far the contents have been dragged beyond their ends

    bool isDragged = false, isSwinging = false;
    Vector2 offset, velocity;
    Vector2 dragged; // the finger's movement in this frame
};
