// The queue for long work, such as loading tables or changing the stage. It runs one coroutine after the other, usually
// behind a mask that covers the screen.
//
//   Job::i->Enqueue(LoadUnits());      // before Run(), because Enqueue() refuses work while a mask is shown
//   Job::i->Enqueue(LoadItems());
//   Job::i->Run("UILoadingMask");
//
// Long coroutines have to keep the frames short. After each small step, they check whether to wait for the next frame:
//
//   for (...) {
//       ...
//       if (Job::CheckTimeElapsed()) co_await Job::Yield();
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

    Stopwatch Timer;         // measures the work in the current frame
    bool isComplete = false; // the last run has finished; masks wait for this before they close

    // Adds work to the queue. Returns false and drops the work while a mask is shown. If the coroutine throws, the log
    // names the line that called Enqueue(), and the next one starts.
    bool Enqueue(Coroutine routine, std::source_location from = std::source_location::current());
    bool Enqueue(std::vector<Coroutine> routines, std::source_location from = std::source_location::current());
    // Removes the oldest coroutine and returns it. The queue must not be empty.
    Coroutine Dequeue();
    int count() const { return static_cast<int>(queue.size()); }
    bool isRunning() const; // a mask is shown
    bool isBusy() const;    // a mask is shown, or Run() was called and its work hasn't ended

    // Opens the mask, waits until it covers the screen, and then runs everything in the queue. If `maskName` is empty,
    // opens no mask. Does nothing during a run, which also does the work that is added meanwhile.
    void Run(std::string maskName);

    static inline Event<> onEnd; // raised at the end of each run
    // Returns how many milliseconds per frame may be spent on long work. Replaced at start-up by APP.
    static inline int (*FrameShare)() = [] { return 100; };

    // Returns whether the time for work in this frame is used up.
    static bool CheckTimeElapsed();
    // Waits for the next frame.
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
