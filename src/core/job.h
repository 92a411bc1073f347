// The queue of long work: loading the tables, changing the stage, waiting for answers. It runs one
// routine after the other, usually behind a mask, and owns the share of a frame that work may take.
//
//   Job::i->Enqueue(LoadUnits());      // queue first: while a mask runs, no work is taken
//   Job::i->Enqueue(LoadItems());
//   Job::i->Run("UILoadingMask");
//
// Every long routine does one unit of work at a time and rests when the frame's share is spent:
//
//   for (...) {
//       ...
//       if (Job::CheckTimeElapsed()) co_await Job::Rest();
//   }
#pragma once

#include "core/collections.h"
#include "core/singleton.h"
#include "engine/event.h"
#include "engine/game_time.h"

#include <deque>
#include <source_location>
#include <string>
#include <vector>

class Job : public Singleton<Job> {
    CLASS(Job, Singleton<Job>)

    Stopwatch Timer;         // since the frame's share began
    bool isComplete = false; // the last run has emptied the queue; masks wait for it before they leave

    // False while a mask runs: then the work is not taken. A job that fails is logged with the place
    // that queued it, and the next one goes on.
    bool Enqueue(Coroutine routine, std::source_location from = std::source_location::current());
    // All or, while a mask runs, none.
    bool Enqueue(std::vector<Coroutine> routines, std::source_location from = std::source_location::current());
    // The oldest waiting routine; only when there is one.
    Coroutine Dequeue();
    int count() const { return static_cast<int>(queue.size()); }
    bool isRunning() const;
    bool isBusy() const; // also true from Run() until its mask starts, which takes a frame

    // Opens the mask, waits until it covers the screen and runs all that is queued. Without a name no
    // mask is opened: there may be one already. During a run this does nothing, as that run takes the work.
    void Run(std::string maskName);

    static inline Event<> onEnd; // of each run
    // How many milliseconds of a frame long work may take.
    static inline int (*FrameShare)() = [] { return 100; };

    // Whether the frame's share is spent.
    static bool CheckTimeElapsed();
    // Goes on in the next frame, with a new share.
    static Coroutine Yield();

private:
    struct Waiting {
        Coroutine routine;
        std::source_location from;
    };

    Coroutine RunRoutine(std::string maskName);

    std::deque<Waiting> queue;
    bool isInRun = false;
};

template <class T, class Action>
Coroutine ListExtension::ForEachRoutine(std::vector<T>* list, Action action)
{
    if (list->empty()) {
        co_await NextFrame();
        co_return;
    }
    for (std::size_t i = 0; i < list->size(); ++i) {
        action((*list)[i]);
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

template <class T, class Action>
Coroutine ListExtension::ForEachRoutine(std::vector<T> list, Action action)
{
    co_await ForEachRoutine(&list, std::move(action));
}
