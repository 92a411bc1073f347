// A window onto something larger. It shows its children within its own box and lets the player drag
// them; they swing on until a finger stops them, and spring back at the ends.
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

    // Back to the upper left end, at once.
    void ResetPosition();
    // Moves the contents, at most to their ends.
    void Scroll(Vector2 movement);
    // How far the contents are moved from their beginning.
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
    Vector2 Overshoot() const; // how far the contents are beyond their ends

    bool isDragged = false, isSwinging = false;
    Vector2 offset, velocity;
    Vector2 dragged; // in this frame
};
