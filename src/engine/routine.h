// Routines: work that goes on over many frames, written as plain code.
//
//   Routine UINotice::PlayRoutine()
//   {
//       co_await Seconds(0.5f);
//       while (!isReady) co_await NextFrame();
//       co_await FadeRoutine();               // another routine, to its end
//   }
//
// A behaviour starts one with StartRoutine; its first step runs inside that call, and it ends with
// its behaviour. Across a wait hold Refs and values, never plain pointers or references.
#pragma once

#include <coroutine>
#include <exception>
#include <utility>
#include <vector>

struct NextFrame {};
struct FrameEnd {}; // after the frame is drawn
struct Seconds {    // of game time
    explicit Seconds(float seconds) : seconds(seconds) {}
    float seconds;
};

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine()
    {
        if (handle) handle.destroy();
    }

    explicit operator bool() const { return static_cast<bool>(handle); }

private:
    friend class RoutineRun;
    Handle handle;
};

// One started routine with those it awaits. The frame loop steps it; a test may do so by hand.
class RoutineRun {
public:
    enum class Wait { NextFrame, FrameEnd, Finished };

    explicit RoutineRun(Routine routine) { stack.push_back(std::move(routine)); }
    RoutineRun(RoutineRun&&) = default;
    RoutineRun& operator=(RoutineRun&&) = default;
    ~RoutineRun();

    // Goes on until the next wait and says which. An exception of the outermost routine comes out here.
    Wait Step();

private:
    friend struct Routine::promise_type;
    std::vector<Routine> stack; // the innermost one last
    Routine awaited;
    Wait wait = Wait::NextFrame;
    double wakeTime = 0; // of game time
};

struct Routine::promise_type {
    RoutineRun* run = nullptr;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(FrameEnd);
    std::suspend_always await_transform(Seconds seconds);

    // Hands the awaited routine to the run, which resumes it from its own loop: no stack grows.
    struct Nested {
        RoutineRun* run;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle) const noexcept {}
        void await_resume() const;
    };
    Nested await_transform(Routine routine);
};
