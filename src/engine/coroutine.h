// Routines: work that goes on over many frames, written as plain code.
//
//   Coroutine UINotice::PlayRoutine()
//   {
//       co_await Seconds(0.5f);
//       while (!isReady) co_await NextFrame();
//       co_await FadeRoutine();               // another routine, to its end
//   }
//
// A behaviour starts one with StartCoroutine; its first step runs inside that call, and it ends with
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

class [[nodiscard]] Coroutine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Coroutine() = default;
    explicit Coroutine(Handle handle) : handle(handle) {}
    Coroutine(Coroutine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Coroutine& operator=(Coroutine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Coroutine()
    {
        if (handle) handle.destroy();
    }

    explicit operator bool() const { return static_cast<bool>(handle); }

private:
    friend class CoroutineRun;
    Handle handle;
};

// One started routine with those it awaits. The frame loop steps it; a test may do so by hand.
class CoroutineRun {
public:
    enum class Wait { NextFrame, FrameEnd, Finished };

    explicit CoroutineRun(Coroutine routine) { stack.push_back(std::move(routine)); }
    CoroutineRun(CoroutineRun&&) = default;
    CoroutineRun& operator=(CoroutineRun&&) = default;
    ~CoroutineRun();

    // Goes on until the next wait and says which. An exception of the outermost routine comes out here.
    Wait Step();

private:
    friend struct Coroutine::promise_type;
    std::vector<Coroutine> stack; // the innermost one last
    Coroutine awaited;
    Wait wait = Wait::NextFrame;
    double wakeTime = 0; // of game time
};

struct Coroutine::promise_type {
    CoroutineRun* run = nullptr;
    std::exception_ptr failure;

    Coroutine get_return_object() { return Coroutine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(FrameEnd);
    std::suspend_always await_transform(Seconds seconds);

    // Hands the awaited routine to the run, which resumes it from its own loop: no stack grows.
    struct Nested {
        CoroutineRun* run;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle) const noexcept {}
        void await_resume() const;
    };
    Nested await_transform(Coroutine routine);
};
