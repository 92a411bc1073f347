// Clocks that make time run faster, slower or not at all for a part of the game. The global clock is that of the
// battle. A local clock changes the speed of a single object, on top of the global clock. A Timeline looks up the clock
// that applies to its object.
#pragma once

#include "engine/scene_object.h"

class ScaledClock : public Behaviour {
    CLASS(ScaledClock, Behaviour)
    FIELDS_OF(Super, localTimeScale, paused)

    float localTimeScale = 1; // 2 is twice as fast
    bool paused = false;

    // Returns the resulting speed. For a local clock, that is its own speed times the speed of the global clock. It is
    // 0 while either is paused.
    float timeScale() const;
    // Returns the duration of the current frame by this clock, in seconds.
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

// Uses the LocalClock on its own object or, without one, the global clock. If there is none either, uses plain game
// time.
class Timeline : public Behaviour {
    CLASS(Timeline, Behaviour)

    float timeScale() const;
    float deltaTime() const;
};
