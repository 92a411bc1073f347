// Work that runs once at the end of the frame, however often it was scheduled during the frame.
//
//   FrameEndTask refreshing{Bind<&UIPostboxWindow::RefreshList>(this)};
//   Listen(Events::MessageCreate, {.confirm = refreshing.scheduler()});
#pragma once

#include "events/events.h"

#include <utility>

class FrameEndTask : public Object, public ITriggerEventListener {
public:
    explicit FrameEndTask(Callback<void()> work) : work(std::move(work))
    {
        Listen(Events::LateUpdate, {.confirm = Bind<&FrameEndTask::Run>(this)});
    }

    void Schedule() { Trigger::Register(*this); }
    Callback<void()> scheduler() { return Bind<&FrameEndTask::Schedule>(this); } // a handler that calls Schedule()

private:
    void Run()
    {
        Trigger::Unregister(*this);
        if (work) work();
    }

    const Callback<void()> work;
};
