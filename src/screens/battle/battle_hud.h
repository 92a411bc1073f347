// Shows what happens in a battle: bars and signs over the field, the report at its end. The rules only tell of it. It
// stands in the interface from the game's start on, so it misses nothing. The buttons of the skills are made for
// FigureSkillControl.
#pragma once

#include "ui/ui_object.h"

class SceneObject;
class Unit;

class BattleHud : public UIObject {
    CLASS(BattleHud, UIObject)

    // Over the unit's head, where its bar and numbers hang; none without a body.
    static const SceneObject* AnchorOf(const Unit* unit);

    void OnStartSubRoutine() override;
};
