// A badge that a table keeps in the lobby, such as "there are new items".
//
//   LobbyMark newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }};
#pragma once

#include "events/once_a_frame.h"
#include "ui/widgets/new_mark.h"

#include <functional>

class LobbyMark : public Object {
public:
    LobbyMark(NewMarkKey key, std::function<bool()> isOn) : key(key), isOn(std::move(isOn)) {}

    // Elsewhere than in the lobby nothing happens: it is asked for again when the lobby is entered.
    void Refresh();

private:
    void WorkOut() { UINewMark::SetState(key, isOn()); }

    OnceAFrame working{Bind<&LobbyMark::WorkOut>(this)};
    const NewMarkKey key;
    const std::function<bool()> isOn;
};
