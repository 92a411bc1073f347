// For behaviours that move in the frame's motion phase, on real time: after the updates, before the
// drawing, and also while the game's time stands still.
#pragma once

class Moving {
public:
    virtual ~Moving() { StopMoving(); }

protected:
    // Called once a frame from now on; again: no effect.
    void StartMoving();
    void StopMoving();
    virtual void OnMotion(float realSeconds) = 0;

private:
    static void MoveAll();
    int slot = -1;
};
