// Updates one of the lobby's badges for a table, such as the badge for new items. With `isInBattles`, battles show the
// badge, too.
//
//   NewMarkKeeper newMark{NewMarkKey::BagUpdated, [this] { return !instanceList.empty(); }, true};
#pragma once

#include "events/frame_end_task.h"
#include "ui/widgets/new_mark.h"

#include <functional>

class NewMarkKeeper : public Object {
public:
    NewMarkKeeper(NewMarkKey key, std::function<bool()> isOn, bool isInBattles = false)
        : key(key), isOn(std::move(isOn)), isInBattles(isInBattles)
    {}

    // Updates the badge at the end of the frame. Does nothing where the badge isn't shown, because entering the lobby
    // updates all badges.
    void Refresh();

private:
    void Update() { UINewMark::SetState(key, isOn()); }

    FrameEndTask updating{Bind<&NewMarkKeeper::Update>(this)};
    const NewMarkKey key;
    const std::function<bool()> isOn;
    const bool isInBattles;
};
