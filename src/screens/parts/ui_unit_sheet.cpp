/*
 * Fills a page about one hero from a unit or from a row of the unit table. Both Initialize()
 * overloads of UIUnitSheet set `reference`, and `unit` tells the cases apart: where it is null,
 * the values come from `reference`. Refresh() uses `reference` without a check, so an Initialize()
 * that found its hero has to come first. Stats travel as a list of functions, and FillGrid() makes
 * a row for each, which calls its function with the format text.
 */
#include "screens/parts/ui_unit_sheet.h"

#include "abilities/ability.h"
#include "abilities/ability_table.h"
#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/box_collider.h"
#include "ui/ui.h"
#include "units/unit.h"
#include "units/unit_display_data.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <cmath>

DEFINE_CLASS(UIUnitDetailText)
DEFINE_CLASS(UIUnitDetailModule_Main_UIUnitIcon)
DEFINE_CLASS(UIUnitSheet)
DEFINE_CLASS(UIUnitDetailTextModule)
DEFINE_CLASS(UIUnitReferenceDetailModule)

void UIUnitDetailText::Initialize(const std::string& key)
{
    if (title) title->text = Translation::Get(FormatText("UnitData_{0}_Key", key));
}

void UIUnitDetailText::Initialize(float width, const std::string& key, const Value& ToText)
{
    if (widget) {
        // With a row 200 wide and a cell of 260.7, the growth is 260 - 200 = 60: the row and the
        // title get 60 wider, and the value moves by 30. A second call with the same width gives a
        // growth of 0, so nothing shifts twice.
        const float growth = std::trunc(width) - widget->object().size.x;
        widget->object().size.x += growth;
        if (title) title->object().size.x += growth;
        if (value) value->object().position.x += growth / 2;
    }
    Initialize(key);
    // `ToText` is the parameter here and hides the function of the same name that FillGrid()
    // calls. The row's own format goes before the translated one.
    if (value)
        value->text = ToText(!valueFormat.empty() ? valueFormat
                                                  : Translation::Get(FormatText("UnitData_{0}_Value_FORMAT", key),
                                                                     Translation::MessageOption::SingleLine));
}

void UIUnitDetailText::FillGrid(Grid* grid, const List& list)
{
    if (!grid) return;
    // Old rows go first, so filling a grid again replaces its rows instead of adding to them.
    DestroyChildren(grid->object());
    int place = 0;
    for (const auto& [key, value] : list) {
        auto* row = UI::AddInstance<UIUnitDetailText>(grid->object());
        if (!row) return;
        // Two digits keep the order of the list: "02" sorts before "10", but "2" would sort after
        // it. This works for up to 100 rows, 00 to 99.
        row->object().name = ToText(place++, "D2"); // the grid sorts by name
        row->Initialize(grid->cell.x, key, value);
    }
    UI::ResetGrid(grid, false);
}

// The functions hold references to the unit and its properties and make their text only when
// called. Use the list while both still exist, as the callers here do by passing it straight to
// FillGrid().
static UIUnitDetailText::List ValuesOf(const Unit& unit, const std::vector<UnitDisplayProperty>& properties)
{
    UIUnitDetailText::List values;
    for (const UnitDisplayProperty& property : properties)
        values.Add(std::string(property.key),
                   [&unit, &property](std::string_view format) { return property.ToText(unit, format); });
    return values;
}

void UIUnitDetailModule_Main_UIUnitIcon::Initialize(const std::string& SID)
{
    if (auto* box = object().Get<BoxCollider>()) box->SetEnabled(false);
    icon()->Initialize(SID);
    // Has to follow Initialize(), which shows the marks for new and locked units again.
    icon()->HideMarks();
}

void UIUnitDetailModule_Main_UIUnitIcon::Initialize(const UnitReference& hero)
{
    if (auto* box = object().Get<BoxCollider>()) box->SetEnabled(false);
    // Without a figure there are no sprite names, so the icon keeps its picture.
    if (hero.figure()) icon()->PseudoInitialize(hero.figure()->icon.atlas, hero.figure()->icon.small, hero.star);
    icon()->HideMarks();
}

void UIUnitSheet::Initialize(const std::string& SID)
{
    unitSID = SID;
    unit = UnitExtension::ToUnitEntity(SID);
    if (!unit) return;
    reference = unit->reference;
    Refresh();
}

void UIUnitSheet::Initialize(const UnitReference& hero)
{
    unitSID.clear();
    unit = nullptr;
    // The page keeps the address and reads it at every Refresh(), so `hero` must exist for as long
    // as the page shows it.
    reference = &hero;
    Refresh();
}

void UIUnitSheet::Refresh()
{
    ShowTitle(*reference, unitName, unitForce, unitStar);
    RefreshUnitIcon();
    RefreshUnitInfo();
}

void UIUnitSheet::RefreshUnitIcon()
{
    if (!unitIconFrame) return;
    // The first call adds an icon and attaches the module to it. Later calls find that module and
    // fill the same icon again, so icons don't pile up in the frame.
    auto* entry = unitIconFrame->object().GetBelow<UIUnitDetailModule_Main_UIUnitIcon>();
    if (!entry)
        if (auto* icon = UI::AddInstance<UIUnitIcon>(unitIconFrame->object()))
            entry = &icon->object().Add<UIUnitDetailModule_Main_UIUnitIcon>();
    if (entry) unit ? entry->Initialize(unitSID) : entry->Initialize(*reference);
}

static void Write(const Ref<Label>& label, const std::string& text)
{
    if (label) label->text = text;
}

void UIUnitSheet::RefreshUnitInfo()
{
    if (reference->figure())
        Write(unitDescription,
              Translation::Get(reference->figure()->translation.description, Translation::MessageOption::SingleLine));
    // The power is calculated from a unit, so a row of the table gets an empty text, which also
    // removes the power of a hero shown before.
    Write(mainPower, unit ? UnitExtension::ToBattleScoreLabel(*unit, "N0") : "");

    const Rarity rarity = reference->attribute.rarity();
    Write(rarityLabel, Translation::Get(RarityExtensions::ToTranslationKey(rarity)));
    if (rarityLabel) {
        rarityLabel->color = ColorExtensionMethods::ToColorData(rarity).main;
        rarityLabel->effectColor = ColorExtensionMethods::ToColorData(rarity).border;
    }
    const UnitRoleName role = reference->attribute.role();
    // ToUpper() runs after the role is filled in, so the whole key is in upper case, while the
    // sprite name below keeps the role's spelling.
    Write(roleLabel, Translation::Get(ToUpper(FormatText(TRANSLATION_FORMAT_ROLE, role))));
    if (roleIcon) roleIcon->sprite = FormatText(SPRITE_FORMAT_ROLE, role);

    UIUnitDetailText::FillGrid(fieldGrid,
                               unit ? ValuesOf(*unit, UnitDisplayData::property_short) : reference->display().property);
    ShowAbilities();
}

// Describes the unit's abilities with their current values. Without a unit, describes the abilities of the hero's
// definition with their initial values.
void UIUnitSheet::ShowAbilities()
{
    bool hasSkill = false;
    // `skill` is generic because it is an Ability for a unit but a row of the ability table
    // otherwise. Both have GetTitle() and GetDescription().
    const auto showSkill = [this, &hasSkill](const IconData& icon, const auto& skill) {
        hasSkill = true;
        if (abilityIcon) abilityIcon->sprite = icon.spriteName;
        Write(abilityTitle, skill.GetTitle());
        Write(abilityDescription, skill.GetDescription());
    };
    std::string habitText;
    // Accepts null, so an ability that the hero lacks or the table doesn't contain adds no line.
    // The order of the calls is the order of the lines: the attack first, then the lists.
    const auto addHabit = [&habitText](const auto* ability) {
        if (!ability) return;
        if (!habitText.empty()) habitText += "\n";
        habitText += Translation::Get("Ability_Habit_FORMAT", ability->GetTitle(), ability->GetDescription());
    };
    if (unit) {
        const UnitAbilityData& own = unit->ability;
        if (own.skill) showSkill(own.skill->icon(), *own.skill);
        addHabit(own.attack.Get());
        for (const auto* list : {&own.auraLive, &own.counterSelfDamaged, &own.hookAllyDamaged, &own.hookEnemyRetired})
            for (const Ref<Ability>& ability : *list) addHabit(ability.Get());
    } else {
        if (const auto* skill = AbilityTable::Find(reference->abilitySkill)) showSkill(skill->icon, *skill);
        addHabit(AbilityTable::Find(reference->abilityAttack));
        for (const auto* list : {&reference->abilityAuraLive, &reference->abilityCounterSelfDamaged,
                                 &reference->abilityHookAllyDamaged, &reference->abilityHookEnemyRetired})
            for (const std::string& model : *list) addHabit(AbilityTable::Find(model));
    }
    // Written even when empty, so that the text of a hero shown before doesn't stay. For the same
    // reason the skill's widgets are hidden below if there is no skill.
    Write(habits, habitText);
    for (const Widget* part : std::initializer_list<const Widget*>{abilityIcon, abilityTitle, abilityDescription})
        if (part) part->object().SetActive(hasSkill);
}

void UIUnitSheet::ShowTitle(const UnitReference& hero, Label* name, Sprite* force, Sprite* star)
{
    if (name && hero.figure()) name->text = Translation::Get(hero.figure()->translation.title);
    if (force) force->sprite = FormatText(SPRITE_FORMAT_RACE, hero.attribute.force());
    if (star) star->sprite = FormatText(UIIcon::SPRITE_FORMAT_HORIZONTALSTAR, hero.star);
}

void UIUnitDetailTextModule::Refresh()
{
    Super::Refresh();
    // The long list needs a unit, so for a row of the unit table this grid stays as it was.
    if (unit) UIUnitDetailText::FillGrid(detailGrid, ValuesOf(*unit, UnitDisplayData::property_long));
}

// Takes an MID, unlike the base class's overload for a SID, and passes on the row it finds, so
// `unit` stays null. An unknown MID changes nothing.
void UIUnitReferenceDetailModule::Initialize(const std::string& MID)
{
    if (const auto* hero = UnitTable::i->FindReference([&](const UnitReference& unit) { return unit.MID == MID; }))
        Super::Initialize(*hero);
}

void UIUnitReferenceDetailModule::OnClick_CloseButton()
{
    UI::CloseUI(className);
}
