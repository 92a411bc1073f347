// Shows a newcomer how skills are cast: a finger drags the first one that is ready onto an enemy, again and again,
// until he has done so himself.
#pragma once

#include "engine/widgets/widget.h"

class UISkillButton;

class UISkillLesson : public Behaviour {
    CLASS(UISkillLesson, Behaviour)
    FIELDS_OF(Super, content, finger)

    Ref<SceneObject> content; // shown while there is something to cast
    Ref<Widget> finger;

    void OnUpdate() override;

private:
    void Show(const UISkillButton& button, Vector3 target);

    Ref<UISkillButton> tried; // what the player drags
    float time = 0;           // since the finger's last beginning
};
