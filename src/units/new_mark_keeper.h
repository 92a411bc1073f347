// A badge that a table keeps in the lobby, such as "there are new items".
//
//   NewMarkKeeper newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }};
#pragma once

#include "events/frame_end_task.h"
#include "ui/widgets/new_mark.h"

#include <functional>

class NewMarkKeeper : public Object {
public:
    NewMarkKeeper(NewMarkKey key, std::function<bool()> isOn) : key(key), isOn(std::move(isOn)) {}

    // Elsewhere than in the lobby nothing happens: it is asked for again when the lobby is entered.
    void Refresh();

private:
    void WorkOut() { UINewMark::SetState(key, isOn()); }

    FrameEndTask working{Bind<&NewMarkKeeper::WorkOut>(this)};
    const NewMarkKey key;
    const std::function<bool()> isOn;
};
