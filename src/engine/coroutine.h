// Coroutines: functions that run over many frames.
//
//   Coroutine UINotice::PlayRoutine()
//   {
//       co_await Seconds(0.5f);
//       while (!isReady) co_await NextFrame();
//       co_await FadeRoutine();               // runs another coroutine to its end
//   }
//
// Behaviour::StartCoroutine runs a coroutine up to its first wait before it returns. The coroutine is cancelled when
// the behaviour is destroyed. Objects may be deleted while a coroutine waits, so keep a Ref across a `co_await`, never
// a plain pointer or reference.
#pragma once

#include <coroutine>
#include <exception>
#include <utility>
#include <vector>

struct NextFrame {};
struct FrameEnd {}; // waits until this frame has been drawn
struct Seconds {    // waits for this much game time, but at least until the next frame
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

// A started coroutine, together with the coroutines that it awaits. The frame loop steps it.
class CoroutineRun {
public:
    enum class Wait { NextFrame, FrameEnd, Finished };

    explicit CoroutineRun(Coroutine coroutine) { stack.push_back(std::move(coroutine)); }
    CoroutineRun(CoroutineRun&&) = default;
    CoroutineRun& operator=(CoroutineRun&&) = default;
    ~CoroutineRun();

    // Runs to the next wait and returns its kind. Throws whatever the outermost coroutine doesn't catch.
    Wait Step();

private:
    friend struct Coroutine::promise_type;
    std::vector<Coroutine> stack; // each awaits the one after it
    Coroutine awaited;            // the coroutine to put on the stack next, or empty
    Wait wait = Wait::NextFrame;
    double wakeTime = 0; // in game time; until then, Step() does nothing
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

    // Passes an awaited coroutine to CoroutineRun::Step, which resumes it in a loop. If coroutines resumed each other,
    // a debug build would overflow its call stack after many awaits in one frame.
    struct Nested {
        CoroutineRun* run;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle) const noexcept {}
        void await_resume() const;
    };
    Nested await_transform(Coroutine coroutine);
};
