/*
 * Draws a unit's head with its stars, level and marks, either from a unit that the player has or
 * from given sprite names. Refresh() reads everything from `unit` and does nothing without one, so
 * it has no effect after Deinitialize().
 */
#include "screens/parts/ui_unit_icon.h"

#include "common/translation.h"
#include "core/format.h"
#include "units/unit.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UIUnitIcon)

void UIUnitIcon::Initialize(const std::string& identifier)
{
    ChangeSID(identifier);
    unit = UnitExtension::ToUnitEntity(SID);
    if (!unit) return;
    Refresh();
    object().SetActive(true);
}

void UIUnitIcon::Refresh()
{
    if (!unit) return;
    if (button) button->SetNormalSprite(unit->icon().small);
    Show(newMark, unit->isNew());
    if (level) {
        // PseudoInitialize() hides the level, so an icon that is used again for an owned unit has
        // to show it again.
        level->object().SetActive(true);
        level->text = ToText(unit->level());
    }
    ShowStars(unit->star());
    Show(roleIcon, false);
    Show(lockIcon, unit->isLocked());
    Show(fragmentIcon, false);
}

// Both ways to fill the icon end up here. The count is part of the sprite's name, so one sprite
// shows the whole row of stars.
void UIUnitIcon::ShowStars(int count)
{
    if (star) star->sprite = FormatText(SPRITE_FORMAT_HORIZONTALSTAR, count);
}

void UIUnitIcon::PseudoInitialize(const std::string& atlasName, const std::string& spriteName, int stars)
{
    SetPicture(atlasName, spriteName);
    if (button) button->SetNormalSprite(spriteName);
    ShowStars(stars);
    if (level) level->object().SetActive(false);
    Show(roleIcon, false);
}

void UIUnitIcon::Deinitialize()
{
    object().SetActive(false);
    unit = nullptr;
    SID.clear();
}

void UIUnitIcon::HideMarks()
{
    Super::HideMarks();
    Show(fragmentIcon, false);
}

void UIUnitIcon::ShowName()
{
    if (!nameLabel || !unit) return;
    nameLabel->object().SetActive(true);
    nameLabel->text = Translation::Get(unit->translation().title);
}
