/*
 * Fills labels, sprites and grids with the facts of one unit. Initialize looks the unit up by its
 * ID and calls the virtual Refresh, so a derived page can draw its own parts after those of the
 * sheet. FillGrid makes the rows of a list, and each row finds its property again by key when it
 * refreshes. Widgets that a page's template leaves out are skipped, so pages can share this code
 * and show different parts.
 */
#include "screens/units/ui_unit_sheet.h"

#include "abilities/ability.h"
#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/format.h"
#include "core/strings.h"
#include "platform/box_collider.h"
#include "ui/ui.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>

DEFINE_CLASS(UIUnitDetailText)
DEFINE_CLASS(UIUnitDetailModule_Main_UIUnitIcon)
DEFINE_CLASS(UIUnitSheet)
DEFINE_CLASS(UIUnitDetailTextModule)

void UIUnitDetailText::Initialize(float width, const std::string& SID, std::string_view key, const List& list)
{
    // Fits the row to the cell. With a width of 300.7 and a widget 260 wide, growth is 300 - 260 =
    // 40: the title gets 40 wider and the value moves by 20. A second call with the same width
    // finds growth 0 and moves nothing.
    if (widget) {
        const float growth = std::trunc(width) - widget->object().size.x;
        widget->object().size.x += growth;
        if (title) title->object().size.x += growth;
        if (value) value->object().position.x += growth / 2;
    }
    // Keeps the address of the list, not a copy, so the list must outlive the row. Both fields
    // must be set before Initialize(SID), whose Refresh returns early without a list.
    dict = &list;
    valueKey = key;
    Initialize(SID);
}

void UIUnitDetailText::Initialize(const std::string& SID)
{
    unitSID = SID;
    unit = UnitExtension::ToUnitEntity(SID);
    if (unit) Refresh();
}

void UIUnitDetailText::Refresh()
{
    if (!dict || !unit) return;
    if (title) title->text = Translation::Get(FormatText("UnitData_{0}_Key", valueKey));
    // If the list lacks the key, the title is already written, but the value keeps its old text.
    const auto property = std::ranges::find(*dict, valueKey, &UnitDisplayProperty::key);
    if (!value || property == dict->end()) return;
    // A format set on the row wins over the translated one. A key "Power" would look for
    // "UnitData_Power_Value_FORMAT".
    const std::string format = !valueFormat.empty()
                                   ? valueFormat
                                   : Translation::Get(FormatText("UnitData_{0}_Value_FORMAT", valueKey),
                                                      Translation::MessageOption::SingleLine);
    value->text = property->ToText(*unit, format);
}

void UIUnitDetailText::FillGrid(Grid* grid, const std::string& SID, const List& list)
{
    // The loop below ends only because Destroy takes the child out of Children() at once.
    if (!grid) return;
    while (!grid->object().Children().empty()) Destroy(*grid->object().Children().back());
    int place = 0;
    for (const UnitDisplayProperty& property : list) {
        auto* row = UI::AddInstance<UIUnitDetailText>(grid->object());
        if (!row) return;
        // Two digits make the order of names match the order of numbers: "02" comes before "10",
        // while "2" would come after it. This holds for up to 100 rows.
        row->object().name = ToText(place++, "D2"); // the grid keeps this order
        row->Initialize(grid->cell.x, SID, property.key, list);
    }
    UI::ResetGrid(grid, false);
}

void UIUnitDetailModule_Main_UIUnitIcon::Initialize(const std::string& SID)
{
    if (auto* box = object().Get<BoxCollider>()) box->SetEnabled(false);
    // Needs a UIUnitIcon on the same object. RefreshUnitIcon sees to that by adding this behaviour
    // to the icon that it creates.
    icon()->Initialize(SID);
    icon()->HideMarks();
}

void UIUnitSheet::Initialize(const std::string& SID)
{
    unitSID = SID;
    unit = UnitExtension::ToUnitEntity(SID);
    if (unit) Refresh();
}

// Needs a unit, because RefreshUnitInfo and the derived pages use it without a check.
void UIUnitSheet::Refresh()
{
    RefreshUnitIcon();
    RefreshUnitInfo();
}

void UIUnitSheet::RefreshUnitIcon()
{
    if (!unitIconFrame) return;
    // The first call creates the icon; later calls find it below the frame and only give it the
    // new ID.
    auto* entry = unitIconFrame->object().GetBelow<UIUnitDetailModule_Main_UIUnitIcon>();
    if (!entry)
        if (auto* icon = UIUnitIcon::Create(unitIconFrame->object()))
            entry = &icon->object().Add<UIUnitDetailModule_Main_UIUnitIcon>();
    if (entry) entry->Initialize(unitSID);
}

void UIUnitSheet::RefreshUnitInfo()
{
    const auto write = [](const Ref<Label>& label, std::string text) {
        if (label) label->text = std::move(text);
    };
    write(unitDescription, Translation::Get(unit->translation().description, Translation::MessageOption::SingleLine));
    write(mainPower, UnitExtension::ToBattleScoreLabel(*unit, "N0"));

    const Rarity rarity = unit->attribute.rarity();
    write(rarityLabel, Translation::Get(RarityExtensions::ToTranslationKey(rarity)));
    if (rarityLabel) {
        rarityLabel->color = ColorExtensionMethods::ToColorData(rarity).main;
        rarityLabel->effectColor = ColorExtensionMethods::ToColorData(rarity).border;
    }
    const UnitRoleName role = unit->attribute.role();
    // The translation key is in capitals throughout, but the sprite name keeps the case of the
    // role: a role Tank gives "#ENUM_UNIT_ROLE_TANK" and a sprite name with "Tank".
    write(roleLabel, Translation::Get(ToUpper(FormatText(TRANSLATION_FORMAT_ROLE, role))));
    if (roleIcon) roleIcon->sprite = FormatText(SPRITE_FORMAT_ROLE, role);

    const Ability* skill = unit->ability.skill;
    // Without a skill all three widgets are hidden, so that nothing of the unit shown before stays
    // visible.
    for (const Ref<Widget>& widget :
         {Ref<Widget>(abilityIcon.Get()), Ref<Widget>(abilityTitle.Get()), Ref<Widget>(abilityDescription.Get())})
        if (widget) widget->object().SetActive(skill);
    if (skill) {
        if (abilityIcon) abilityIcon->sprite = skill->icon().spriteName;
        write(abilityTitle, skill->GetTitle());
        write(abilityDescription, skill->GetDescription());
    }
    UIUnitDetailText::FillGrid(fieldGrid, unitSID, UnitDisplayData::property_short);
}

void UIUnitSheet::ShowTitle(const Unit& unit, Label* name, Sprite* force, Sprite* star)
{
    if (name) name->text = Translation::Get(unit.translation().title);
    if (force) force->sprite = FormatText(SPRITE_FORMAT_RACE, unit.attribute.force());
    // The format pads to two digits: 3 stars give "UI_Enum_Star_Horizontal_03".
    if (star) star->sprite = FormatText(SPRITE_FORMAT_STAR, unit.star());
}

void UIUnitDetailTextModule::Refresh()
{
    Super::Refresh();
    ShowTitle(*unit, unitName, unitForce, unitStar);
    UIUnitDetailText::FillGrid(detailGrid, unitSID, UnitDisplayData::property_long);
    if (!habits) return;
    habits->text.clear();
    // Puts the line break before an entry, and only if there is text already, so missing abilities
    // leave no empty lines.
    const auto tell = [this](const Ability* ability) {
        if (!ability) return;
        if (!habits->text.empty()) habits->text += "\n";
        habits->text += Translation::Get("Ability_Habit_FORMAT", ability->GetTitle(), ability->GetDescription());
    };
    // The attack comes first, then the lists in this fixed order. The skill isn't among them,
    // because the base sheet shows it in labels of its own.
    const UnitAbilityData& own = unit->ability;
    tell(own.attack);
    for (const auto* list : {&own.auraLive, &own.counterSelfDamaged, &own.hookAllyDamaged, &own.hookEnemyRetired})
        for (const Ref<Ability>& ability : *list) tell(ability);
}
