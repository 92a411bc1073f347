// The upper part of the altar's tabs, which presents the hero that the player would get. Tabs use the template
// resources/UI/Parts/HeroPreview.xml.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

#include <string>
#include <vector>

class UIUnitIcon;
class Unit;
class UnitReference;

class HeroPreview : public Behaviour {
    CLASS(HeroPreview, Behaviour)
    FIELDS_OF(Super, unitName, unitForce, unitStar, unitRarity, actorFrame, about, hint)
    HANDLERS(OnClick_UnitReferenceDetailButton)

    Ref<Label> unitName, unitRarity;
    Ref<Sprite> unitForce, unitStar;
    Ref<SceneObject> actorFrame;
    Ref<SceneObject> about; // visible while there is a hero to present
    Ref<SceneObject> hint;  // tells the player what to do, while there is no hero

    void Show(const UnitReference* hero); // `nullptr` shows the hint
    void OnClick_UnitReferenceDetailButton();

private:
    std::string MID; // the hero's row in the unit table
};

// Returns the names of these units as one text, such as "Bram ×2, Wren".
std::string NamesOf(const std::vector<Unit*>& units);
// Returns the unit icon below `slot`, created if necessary. The icon leaves taps to the slot.
UIUnitIcon* GetOrAddIcon(SceneObject& slot);
