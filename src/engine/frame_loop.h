// The main loop of the game. Each call of Step() runs one frame; tests call it, too.
//
// A frame runs in this order:
//   1. touches, mouse and keys (onInput)
//   2. OnStart of new behaviours
//   3. collisions (onContacts)
//   4. OnUpdate of all active behaviours
//   5. coroutines and timers
//   6. tweens, animators, navigation and whatever else is a RealTimeUpdate (onRealTimeUpdate)
//   7. OnLateUpdate
//   8. drawing (onDraw), then coroutines that wait for FrameEnd
//   9. deletion of everything that was destroyed during the frame, then onFrameEnd
#pragma once

#include "engine/event.h"

#include <functional>
#include <memory>

class Behaviour;
class Coroutine;
class SceneObject;

class FrameLoop {
public:
    // Run one frame, or several. Each lasts this many real seconds.
    static void Step(float seconds);
    static void Steps(int frames, float seconds = 0.02f);

    // Events for the rest of the engine, raised in the order that is listed at the top of this file.
    static inline Event<> onInput, onContacts, onRealTimeUpdate, onDraw, onFrameEnd;
    // Raised after all behaviours have handled the start of a pause (true), its end (false) or the quit. Listeners
    // of these events write the saves.
    static inline Event<bool> onPause;
    static inline Event<> onQuit;

    // Starts a coroutine that belongs to no behaviour: nothing cancels it.
    static void StartCoroutine(Coroutine coroutine);
    // Call the hook OnApplicationPause or OnApplicationQuit of all behaviours, even of inactive ones if they have
    // woken, then raise the event.
    static void ReportPause(bool paused);
    static void ReportQuit();

private:
    friend class Behaviour;
    friend class SceneObject;
    friend void Destroy(SceneObject& object);
    friend void Destroy(Behaviour& behaviour);
    friend void DestroyLater(SceneObject& object, float seconds);

    struct Lists;
    static Lists& AllLists();
    static void StartNewBehaviours();
    static void StartCoroutine(Coroutine coroutine, const Behaviour* host);
    static void CallLater(float seconds, const Object* host, std::function<void()> operation);
    static void Schedule(Behaviour& behaviour);   // for OnStart or, after that, for its updates
    static void Unschedule(Behaviour& behaviour); // removes it from all lists
    static void DestroyAtFrameEnd(std::unique_ptr<SceneObject> object);
    static void DestroyAtFrameEnd(Behaviour& behaviour);
    static void EndBehaviour(Behaviour& behaviour);
    static void FreeDestroyed();
};
