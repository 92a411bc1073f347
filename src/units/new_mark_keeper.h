// Updates one of the lobby's badges for a table, such as the badge for new items.
//
//   NewMarkKeeper newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }};
#pragma once

#include "events/frame_end_task.h"
#include "ui/widgets/new_mark.h"

#include <functional>

class NewMarkKeeper : public Object {
public:
    NewMarkKeeper(NewMarkKey key, std::function<bool()> isOn) : key(key), isOn(std::move(isOn)) {}

    // Updates the badge at the end of the frame. Does nothing outside the lobby, because entering the lobby updates
    // all badges.
    void Refresh();

private:
    void Update() { UINewMark::SetState(key, isOn()); }

    FrameEndTask updating{Bind<&NewMarkKeeper::Update>(this)};
    const NewMarkKey key;
    const std::function<bool()> isOn;
};
