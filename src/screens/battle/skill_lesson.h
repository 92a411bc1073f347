// Teaches a new player to cast skills: an animated finger drags the first skill that is ready onto an enemy, again and
// again, until the player has cast one.
#pragma once

#include "engine/widgets/widget.h"

class UISkillButton;

class UISkillLesson : public Behaviour {
    CLASS(UISkillLesson, Behaviour)
    FIELDS_OF(Super, content, finger)

    Ref<SceneObject> content; // shown while a skill is ready and has a target
    Ref<Widget> finger;

    void OnUpdate() override;

private:
    void Show(const UISkillButton& button, Vector3 target);

    Ref<UISkillButton> tried; // the button that the player dragged last
    float time = 0;           // seconds since the finger began its current drag
};
