#include "screens/parts/ui_unit_icon.h"

#include "core/format.h"
#include "ui/ui.h"
#include "units/unit.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UIUnitIcon)

UIUnitIcon* UIUnitIcon::Create(SceneObject& parent)
{
    return UI::AddInstance<UIUnitIcon>(parent);
}

void UIUnitIcon::Show(const Ref<Sprite>& mark, bool isShown)
{
    if (mark) mark->object().SetActive(isShown);
}

void UIUnitIcon::Initialize(const std::string& SID)
{
    if (unitSID != SID) {
        Show(checkForeground, false);
        Show(selectBackground, false);
    }
    unitSID = SID;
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
        level->object().SetActive(true);
        level->text = ToText(unit->level());
    }
    ShowStars(unit->star());
    Show(roleIcon, false);
    Show(lockIcon, unit->isLocked());
    Show(fragmentIcon, false);
}

void UIUnitIcon::ShowStars(int count)
{
    if (star) star->sprite = FormatText(SPRITE_FORMAT_HORIZONTALSTAR, count);
}

void UIUnitIcon::PseudoInitialize(const std::string& atlasName, const std::string& spriteName, int stars)
{
    if (buttonSprite) {
        buttonSprite->atlas = atlasName;
        buttonSprite->sprite = spriteName;
    }
    if (button) button->SetNormalSprite(spriteName);
    ShowStars(stars);
    if (level) level->object().SetActive(false);
    Show(roleIcon, false);
}

void UIUnitIcon::Deinitialize()
{
    object().SetActive(false);
    unit = nullptr;
    unitSID.clear();
}

void UIUnitIcon::OverrideOnClickEvent(const EventList& onClick)
{
    if (button) button->onClick = onClick;
}

void UIUnitIcon::SetDepth(int depth)
{
    if (auto* widget = object().Get<Widget>()) widget->depth = depth;
}

void UIUnitIcon::HideMarks()
{
    for (const Ref<Sprite>& mark : {newMark, lockIcon, fragmentIcon, checkForeground, selectBackground})
        Show(mark, false);
}
