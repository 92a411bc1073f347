// Marks where notices appear on a screen, in a strip that the screen leaves free for them. A notice moves there
// immediately, even if it's already visible. If several places are active, the newest counts; if none is, notices stay
// where their template puts them.
//
//   <Object at="0 top+70" size="1040 66"><NoticePlace/></Object>
#pragma once

#include "engine/scene_object.h"

#include <string>
#include <string_view>

class NoticePlace : public Behaviour {
    CLASS(NoticePlace, Behaviour)
    FIELDS_OF(Super, notice)

    std::string notice = "UIDefaultNotice"; // the class of the notices that this place is for

    // Returns the place for notices of this class, or `nullptr`.
    static const SceneObject* Of(std::string_view notice);

    void OnEnable() override;
    void OnDisable() override;
};
