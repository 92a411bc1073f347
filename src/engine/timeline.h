// Time that runs faster, slower or not at all for a part of the game. The global clock leads the
// battle, a local clock one object under it, and a timeline tells whoever asks the time of its object.
#pragma once

#include "engine/scene_object.h"

class ScaledClock : public Behaviour {
    CLASS(ScaledClock, Behaviour)
    FIELDS_OF(Super, localTimeScale, paused)

    float localTimeScale = 1; // 2 is twice as fast
    bool paused = false;

    // Together with the clock above; 0 while either is paused.
    float timeScale() const;
    // The frame's game time at this speed, in seconds.
    float deltaTime() const;

protected:
    virtual const ScaledClock* Above() const { return nullptr; }
};

class GlobalClock : public ScaledClock {
    CLASS(GlobalClock, ScaledClock)

    static inline Ref<GlobalClock> i;
    void OnWake() override { i = this; }
};

class LocalClock : public ScaledClock {
    CLASS(LocalClock, ScaledClock)

protected:
    const ScaledClock* Above() const override { return GlobalClock::i; }
};

// Follows the local clock of its object, else the global clock, else the game's time.
class Timeline : public Behaviour {
    CLASS(Timeline, Behaviour)

    float timeScale() const;
    float deltaTime() const;
};
