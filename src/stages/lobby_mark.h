// A badge that a table keeps in the lobby, such as "there are new items". However often it is asked for within a
// frame, it is worked out once, in the next.
//
//   LobbyMark newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }};
#pragma once

#include "data/events.h"
#include "stages/stage.h"
#include "ui/widgets/new_mark.h"

#include <functional>

class LobbyMark : public Object, public ITriggerEventListener {
public:
    LobbyMark(NewMarkKey key, std::function<bool()> isOn) : key(key), isOn(std::move(isOn))
    {
        Listen(Events::Update, {.confirm = Bind<&LobbyMark::WorkOut>(this)});
    }

    // Elsewhere than in the lobby nothing happens: it is asked for again when the lobby is entered.
    void Refresh()
    {
        if (Trigger::i && Stage::currentIsLobby()) Trigger::i->Register(*this);
    }

private:
    void WorkOut()
    {
        UINewMark::SetState(key, isOn());
        Trigger::i->Unregister(*this);
    }

    const NewMarkKey key;
    const std::function<bool()> isOn;
};
