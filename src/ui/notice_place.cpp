/*
 * Keeps the enabled places in one list, in the order in which they were enabled, and searches it
 * from the back so that the latest match wins.
 */
#include "ui/notice_place.h"

#include <algorithm>
#include <vector>

DEFINE_CLASS(NoticePlace)

static std::vector<NoticePlace*> places; // newest last

const SceneObject* NoticePlace::Of(std::string_view notice)
{
    const auto newest = std::find_if(places.rbegin(), places.rend(), [&](const NoticePlace* place) {
        return place->notice == notice && place->object().isActive();
    });
    return newest == places.rend() ? nullptr : &(*newest)->object();
}

void NoticePlace::OnEnable()
{
    places.push_back(this);
}

void NoticePlace::OnDisable()
{
    std::erase(places, this);
}
