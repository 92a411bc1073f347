// The hero whom the altar would bring, at the head of its tabs: himself, his name, kind, stars and rarity. The part
// "HeroPreview" has it all in place.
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
    Ref<SceneObject> about; // shown with a hero
    Ref<SceneObject> hint;  // shown without one

    void Show(const UnitReference* hero); // may be none
    void OnClick_UnitReferenceDetailButton();

private:
    std::string MID; // whom it shows
};

// "Bram ×2, Wren", for questions about who goes.
std::string NamesOf(const std::vector<Unit*>& units);
// The icon that stands in a place, made when it is first asked for. It leaves taps to the place.
UIUnitIcon* IconIn(SceneObject& place);
