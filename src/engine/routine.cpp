#include "engine/routine.h"

#include "engine/game_time.h"

namespace {
// What the awaited routine threw, on its way to the one that awaits it.
std::exception_ptr passedFailure;
}

std::suspend_always Routine::promise_type::await_transform(NextFrame)
{
    run->wait = RoutineRun::Wait::NextFrame;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(FrameEnd)
{
    run->wait = RoutineRun::Wait::FrameEnd;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Seconds seconds)
{
    run->wait = RoutineRun::Wait::NextFrame;
    run->wakeTime = GameTime::now + seconds.seconds;
    return {};
}

Routine::promise_type::Nested Routine::promise_type::await_transform(Routine routine)
{
    run->awaited = std::move(routine);
    return {run};
}

void Routine::promise_type::Nested::await_resume() const
{
    if (passedFailure) std::rethrow_exception(std::exchange(passedFailure, nullptr));
}

RoutineRun::~RoutineRun()
{
    // The innermost goes first, as if each had returned to the one that awaits it.
    while (!stack.empty()) stack.pop_back();
}

RoutineRun::Wait RoutineRun::Step()
{
    if (GameTime::now < wakeTime) return Wait::NextFrame;
    while (!stack.empty()) {
        const Routine::Handle innermost = stack.back().handle;
        if (!innermost) { // an empty routine has nothing to do
            stack.pop_back();
            continue;
        }
        innermost.promise().run = this;
        wait = Wait::Finished;
        innermost.resume();
        if (innermost.done()) {
            passedFailure = innermost.promise().failure;
            stack.pop_back();
            if (stack.empty() && passedFailure) std::rethrow_exception(std::exchange(passedFailure, nullptr));
        } else if (awaited) {
            stack.push_back(std::move(awaited));
            awaited = Routine();
        } else if (wait != Wait::Finished) {
            return wait;
        }
    }
    return Wait::Finished;
}
