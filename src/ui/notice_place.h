// Where short messages lie while this object shows: a screen has one in each strip that it leaves free. Without any a
// message lies where its own template puts it. The newest place counts, also for a message that shows already.
//
//   <Object at="0 top+70" size="1040 66"><NoticePlace/></Object>
#pragma once

#include "engine/scene_object.h"

#include <string>
#include <string_view>

class NoticePlace : public Behaviour {
    CLASS(NoticePlace, Behaviour)
    FIELDS_OF(Super, notice)

    std::string notice = "UIDefaultNotice"; // the kind that lies here

    // None for a kind without any.
    static const SceneObject* Of(std::string_view notice);

    void OnEnable() override;
    void OnDisable() override;
};
