// A base for behaviours that animate something in real seconds, which pass even while the game's time is stopped. Their
// update runs after all OnUpdate hooks and before the OnLateUpdate hooks. A behaviour that was destroyed earlier in the
// frame still gets this last update.
#pragma once

class RealTimeUpdate {
public:
    virtual ~RealTimeUpdate() { StopRealTimeUpdate(); }

protected:
    // Start and stop the calls of OnRealTimeUpdate. Both may be called repeatedly.
    void StartRealTimeUpdate();
    void StopRealTimeUpdate();
    virtual void OnRealTimeUpdate(float realSeconds) = 0;

private:
    static void UpdateAll();
    int slot = -1; // the index in the list of running updates, or -1
};
