// Work that is done at the end of the frame in which it was asked for: once, however often that was.
//
//   FrameEndTask refreshing{Bind<&UIPostboxWindow::RefreshList>(this)};
//   Listen(Events::MessageCreate, {.confirm = refreshing.asking()});
#pragma once

#include "events/events.h"

#include <utility>

class FrameEndTask : public Object, public ITriggerEventListener {
public:
    explicit FrameEndTask(Callback<void()> work) : work(std::move(work))
    {
        Listen(Events::LateUpdate, {.confirm = Bind<&FrameEndTask::Run>(this)});
    }

    void Ask()
    {
        if (Trigger::i) Trigger::i->Register(*this);
    }
    Callback<void()> asking() { return Bind<&FrameEndTask::Ask>(this); } // for who listens

private:
    void Run()
    {
        Trigger::i->Unregister(*this);
        if (work) work();
    }

    const Callback<void()> work;
};
