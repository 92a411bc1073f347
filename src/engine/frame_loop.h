// The one loop of the game. Each step is a frame; a test drives the same steps by hand.
//
// Order of a frame: touches and keys · new behaviours start · contacts · updates · routines and
// timers · motion (tweens, animators, navigation) · late updates · drawing · the frame's end.
#pragma once

#include "engine/event.h"

#include <functional>
#include <memory>

class Behaviour;
class Coroutine;
class SceneObject;

class FrameLoop {
public:
    // One frame of so many real seconds.
    static void Step(float seconds);
    static void Steps(int frames, float seconds = 0.02f);

    // What other parts of the run time do at their place in the frame.
    static inline Event<> onInput, onContacts, onRealTimeUpdate, onDraw, onFrameEnd;
    // After every behaviour has heard of a pause, of going on, or of the end: what must be kept is written here.
    static inline Event<bool> onPause;
    static inline Event<> onQuit;

    // A routine that belongs to nobody and ends by itself.
    static void StartCoroutine(Coroutine routine);
    // To every behaviour that is awake.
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
    static void Start(Coroutine routine, const Behaviour* host);
    static void Later(float seconds, const Object* host, std::function<void()> operation);
    static void Run(Behaviour& behaviour);  // from now on it starts and updates
    static void Rest(Behaviour& behaviour); // until it is enabled again
    static void EndOfLife(std::unique_ptr<SceneObject> object);
    static void EndOfLife(Behaviour& behaviour);
    static void EndBehaviour(Behaviour& behaviour);
    static void FreeDestroyed();
};
