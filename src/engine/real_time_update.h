// For behaviours that move in the frame's motion phase, on real time: after the updates, before the
// drawing, and also while the game's time stands still.
#pragma once

class RealTimeUpdate {
public:
    virtual ~RealTimeUpdate() { StopRealTimeUpdate(); }

protected:
    // Called once a frame from now on; again: no effect.
    void StartRealTimeUpdate();
    void StopRealTimeUpdate();
    virtual void OnRealTimeUpdate(float realSeconds) = 0;

private:
    static void MoveAll();
    int slot = -1;
};
