// Listens to the events of battles and shows health bars, the stage sign, and the notice of victory or defeat. It
// exists from the game's start, so it misses no event. Skill buttons are created by FigureSkillControl instead, through
// a callback that app.cpp sets.
#pragma once

#include "ui/ui_object.h"

class SceneObject;
class Unit;

class BattleHud : public UIObject {
    CLASS(BattleHud, UIObject)

    // Returns the point over a unit's head where its health bar and numbers appear, or `nullptr` if it has no figure.
    static const SceneObject* AnchorOf(const Unit* unit);

    void OnStartSubRoutine() override;
};
