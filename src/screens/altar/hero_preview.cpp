/*
 * Fills the preview from a hero's reference, or switches to the hint if there is no hero or it has
 * no figure. Show keeps the hero's `MID`, with which the detail button later opens its page. Two
 * helpers for the altar's tabs list units by name and put an icon into a slot.
 */
#include "screens/altar/hero_preview.h"

#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/ordered_map.h"
#include "engine/box_collider.h"
#include "screens/parts/actor.h"
#include "screens/parts/ui_unit_icon.h"
#include "screens/parts/ui_unit_sheet.h"
#include "ui/ui.h"
#include "units/unit.h"

DEFINE_CLASS(HeroPreview)

void HeroPreview::Show(const UnitReference* hero)
{
    const UnitFigureReference* figure = hero ? hero->figure() : nullptr;
    if (about) about->SetActive(figure);
    if (hint) hint->SetActive(!figure);
    if (actorFrame) ShowActor(*actorFrame, figure ? figure->icon.fullshot : "");
    if (!figure) return;

    MID = hero->MID;
    UIUnitSheet::ShowTitle(*hero, unitName, unitForce, unitStar);
    if (unitRarity) {
        const UISettings::ColorData& colors = ColorExtensionMethods::ToColorData(hero->attribute.rarity());
        unitRarity->text = Translation::Get(RarityExtensions::ToTranslationKey(hero->attribute.rarity()));
        unitRarity->color = colors.main;
        unitRarity->effectColor = colors.border;
    }
}

void HeroPreview::OnClick_UnitReferenceDetailButton()
{
    if (auto* page = UI::Open<UIUnitReferenceDetailModule>("Modules")) page->Initialize(MID);
}

std::string NamesOf(const std::vector<Unit*>& units)
{
    OrderedMap<std::string, int> counts;
    // Counts by translated title, so different units with the same title are merged into one
    // entry.
    for (const Unit* unit : units) ++counts[Translation::Get(unit->translation().title)];
    std::string names;
    for (const auto& [name, count] : counts) {
        if (!names.empty()) names += Translation::Get("Common_Separator");
        names += count == 1 ? name : Translation::Get("Common_Several_FORMAT", name, count);
    }
    return names;
}

UIUnitIcon* GetOrAddIcon(SceneObject& slot)
{
    if (const auto icons = slot.GetAllBelow<UIUnitIcon>(true); !icons.empty()) return icons.front();
    UIUnitIcon* icon = UI::AddInstance<UIUnitIcon>(slot);
    // Touches go to the topmost collider, so an enabled one on the icon would keep them from the
    // slot. Only a newly added icon is changed; one that was there already is returned as it is.
    if (auto* box = icon ? icon->object().Get<BoxCollider>() : nullptr) box->SetEnabled(false);
    return icon;
}
