#include "engine/coroutine.h"

#include "engine/game_time.h"

namespace {
// An exception on its way from a coroutine to the one that awaits it, or `nullptr`.
std::exception_ptr passedFailure;
}

std::suspend_always Coroutine::promise_type::await_transform(NextFrame)
{
    run->wait = CoroutineRun::Wait::NextFrame;
    return {};
}

std::suspend_always Coroutine::promise_type::await_transform(FrameEnd)
{
    run->wait = CoroutineRun::Wait::FrameEnd;
    return {};
}

std::suspend_always Coroutine::promise_type::await_transform(Seconds seconds)
{
    run->wait = CoroutineRun::Wait::NextFrame;
    run->wakeTime = GameTime::now + seconds.seconds;
    return {};
}

Coroutine::promise_type::Nested Coroutine::promise_type::await_transform(Coroutine coroutine)
{
    run->awaited = std::move(coroutine);
    return {run};
}

void Coroutine::promise_type::Nested::await_resume() const
{
    if (passedFailure) std::rethrow_exception(std::exchange(passedFailure, nullptr));
}

CoroutineRun::~CoroutineRun()
{
    // Destroys awaited coroutines before those that await them, like the locals of nested calls.
    while (!stack.empty()) stack.pop_back();
}

CoroutineRun::Wait CoroutineRun::Step()
{
    if (GameTime::now < wakeTime) return Wait::NextFrame;
    while (!stack.empty()) {
        const Coroutine::Handle innermost = stack.back().handle;
        if (!innermost) { // a default-constructed Coroutine has nothing to run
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
            awaited = Coroutine();
        } else if (wait != Wait::Finished) {
            return wait;
        }
    }
    return Wait::Finished;
}
