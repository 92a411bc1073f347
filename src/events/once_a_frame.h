// Work that is done at the end of the frame in which it was asked for: once, however often that was.
//
//   OnceAFrame refreshing{Bind<&UIPostboxWindow::RefreshList>(this)};
//   Listen(Events::MessageCreate, {.confirm = refreshing.asking()});
#pragma once

#include "events/events.h"

#include <utility>

class OnceAFrame : public Object, public ITriggerEventListener {
public:
    explicit OnceAFrame(Operation<void()> work) : work(std::move(work))
    {
        Listen(Events::LateUpdate, {.confirm = Bind<&OnceAFrame::Run>(this)});
    }

    void Ask()
    {
        if (Trigger::i) Trigger::i->Register(*this);
    }
    Operation<void()> asking() { return Bind<&OnceAFrame::Ask>(this); } // for who listens

private:
    void Run()
    {
        Trigger::i->Unregister(*this);
        if (work) work();
    }

    const Operation<void()> work;
};
