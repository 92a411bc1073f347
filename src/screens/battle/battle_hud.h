// Opens the battle's health bars, its stage sign, and the notice of its victory or defeat when the rules report the
// event for each. Exists from the game's start, so it misses no event. It doesn't create the skill buttons:
// FigureSkillControl does, through a callback that app.cpp sets.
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
