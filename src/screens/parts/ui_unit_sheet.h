// Pages about one hero: role, rarity, power, stats and abilities. The hero is either one that the player has, or a row
// of the unit table. For a row, the page shows the values of a new hero. Subclasses add what the player can do with a
// hero.
#pragma once

#include "core/ordered_map.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "screens/parts/ui_unit_icon.h"
#include "ui/ui_division.h"

#include <functional>
#include <string>
#include <string_view>

class Unit;
class UnitReference;

// A row with the name of a stat and its value.
class UIUnitDetailText : public UIInstance {
    CLASS(UIUnitDetailText, UIInstance)
    FIELDS_OF(Super, valueFormat, widget, title, value)
    using Value = std::function<std::string(std::string_view format)>;
    using List = OrderedMap<std::string, Value>;

    std::string valueFormat; // if empty, the translation of "UnitData_<key>_Value_FORMAT" is used
    Ref<Widget> widget;
    Ref<Label> title, value;

    void Initialize(const std::string& key) override; // shows only the name
    void Initialize(float width, const std::string& key, const Value& ToText);

    // Fills a grid with new rows, one for each value of the list.
    static void FillGrid(Grid* grid, const List& list);
};

// The large icon on a hero's page. It ignores taps and has no marks.
class UIUnitDetailModule_Main_UIUnitIcon : public Behaviour {
    CLASS(UIUnitDetailModule_Main_UIUnitIcon, Behaviour)

    UIUnitIcon* icon() const { return object().Get<UIUnitIcon>(); }
    void Initialize(const std::string& SID);
    void Initialize(const UnitReference& hero);
};

class UIUnitSheet : public UIModule {
    CLASS(UIUnitSheet, UIModule)
    FIELDS_OF(Super, unitName, unitForce, unitStar, unitDescription, unitIconFrame, mainPower, rarityLabel, roleLabel,
              roleIcon, fieldGrid, abilityIcon, abilityTitle, abilityDescription, habits)

    static constexpr const char* TRANSLATION_FORMAT_ROLE = "#ENUM_UNIT_ROLE_{0}";
    static constexpr const char* SPRITE_FORMAT_ROLE = "UI_Control_Check1_Enum_UnitRole_{0}_On";
    static constexpr const char* SPRITE_FORMAT_RACE = "UI_Control_Check1_Enum_UnitForce_{0}_On";

    std::string unitSID;
    Ref<Unit> unit;                           // `nullptr` if the page shows a row of the unit table
    const UnitReference* reference = nullptr; // the hero's row in the unit table
    Ref<Label> unitName;
    Ref<Sprite> unitForce, unitStar;
    Ref<Label> unitDescription;
    Ref<Widget> unitIconFrame;
    Ref<Label> mainPower, rarityLabel, roleLabel;
    Ref<Sprite> roleIcon;
    Ref<Grid> fieldGrid;
    Ref<Sprite> abilityIcon;
    Ref<Label> abilityTitle, abilityDescription;
    Ref<Label> habits; // the attack, and abilities that work automatically

    // If the unit doesn't exist, the page doesn't change.
    void Initialize(const std::string& SID);
    void Initialize(const UnitReference& hero);
    virtual void Refresh();
    void RefreshUnitIcon();
    void RefreshUnitInfo();

    // Shows the hero's name, force and stars.
    static void ShowTitle(const UnitReference& hero, Label* name, Sprite* force, Sprite* star);

private:
    void ShowAbilities();
};

// The page with all stats of a unit.
class UIUnitDetailTextModule : public UIUnitSheet {
    CLASS(UIUnitDetailTextModule, UIUnitSheet)
    FIELDS_OF(Super, detailGrid)

    Ref<Grid> detailGrid; // all stats, while `fieldGrid` has only the most important ones

    void Refresh() override;
};

// The page about a hero that the player doesn't have yet.
//
//   if (auto* page = UI::Open<UIUnitReferenceDetailModule>("Modules")) page->Initialize(recipe.unitReference()->MID);
class UIUnitReferenceDetailModule : public UIUnitSheet {
    CLASS(UIUnitReferenceDetailModule, UIUnitSheet)
    HANDLERS(OnClick_CloseButton)

    void Initialize(const std::string& MID);
    void OnClick_CloseButton();
};
