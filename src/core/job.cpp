/*
 * Collects coroutines and runs them one by one, oldest first. Run() starts RunRoutine(), which
 * opens the mask, waits for it and empties the queue, then sets isComplete and raises onEnd. The
 * running work shares Timer: CheckTimeElapsed() compares it with FrameShare(), and Yield()
 * restarts it in the next frame.
 */
#include "core/job.h"

#include "core/mask_state.h"
#include "engine/log.h"

#include <cstring>

DEFINE_CLASS(Job)

bool Job::isRunning() const
{
    return MaskState::isRunning;
}

bool Job::isBusy() const
{
    return isInRun || isRunning();
}

bool Job::Enqueue(Coroutine routine, std::source_location from)
{
    if (isRunning()) return false;
    queue.push_back({std::move(routine), from});
    return true;
}

bool Job::Enqueue(std::vector<Coroutine> routines, std::source_location from)
{
    for (Coroutine& routine : routines)
        if (!Enqueue(std::move(routine), from)) return false;
    return true;
}

Coroutine Job::Dequeue()
{
    Coroutine routine = std::move(queue.front().routine);
    queue.pop_front();
    return routine;
}

void Job::Run(std::string maskName)
{
    if (isInRun) return;
    isInRun = true;
    StartCoroutine(RunRoutine(std::move(maskName)));
}

Coroutine Job::RunRoutine(std::string maskName)
{
    Timer.Restart();
    isComplete = false;
    if (!maskName.empty()) {
        const Ref<Object> mask = MaskState::Open(maskName);
        if (!mask) Log::Error(FormatText("Mask Not Found: {0}", maskName));
        // If the mask is destroyed before it covers the screen, the work starts anyway.
        while (mask && !MaskState::isEntered) co_await NextFrame();
    }
    while (!queue.empty()) {
        // Copied before Dequeue() removes the entry, because the handler below still needs it.
        const std::source_location from = queue.front().from;
        try {
            co_await Dequeue();
        } catch (const std::exception& failure) {
            const char* folder = std::strstr(from.file_name(), "src/");
            Log::Error(FormatText("Job Failed: {0}:{1}: {2}", folder ? folder : from.file_name(), from.line(),
                                  failure.what()));
        }
    }
    isComplete = true;
    // Work that is added from now on needs another call of Run().
    isInRun = false;
    // Comes after isInRun is cleared, so that a listener can call Run() again.
    onEnd.Raise();
    co_await NextFrame();
}

bool Job::CheckTimeElapsed()
{
    return i && i->Timer.Milliseconds() > FrameShare();
}

Coroutine Job::Yield()
{
    // Waits first, so that the restarted timer measures only the new frame.
    co_await NextFrame();
    if (i) i->Timer.Restart();
}
