// What a page tells of one unit of the player: its role, rarity, worth, values and skill. The pages add what can be
// done with it.
#pragma once

#include "platform/widgets/arrange.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "screens/parts/ui_unit_icon.h"
#include "ui/ui_division.h"
#include "units/unit_display_data.h"

#include <string>
#include <vector>

class Unit;

// A unit's value with its name.
class UIUnitDetailText : public UIInstance {
    CLASS(UIUnitDetailText, UIInstance)
    FIELDS_OF(Super, valueFormat, widget, title, value)

    std::string unitSID, valueKey;
    Ref<Unit> unit;
    std::string valueFormat; // empty: the one that the texts name for this value
    Ref<Widget> widget;
    Ref<Label> title, value;

    using List = std::vector<UnitDisplayProperty>;
    void Initialize(float width, const std::string& SID, std::string_view key, const List& list);
    void Initialize(const std::string& SID) override;
    void Refresh();

    // Fills a grid anew with a row for each value of the list.
    static void FillGrid(Grid* grid, const std::string& SID, const List& list);

private:
    const List* dict = nullptr;
};

// A large icon that takes no taps and carries no marks.
class UIUnitDetailModule_Main_UIUnitIcon : public Behaviour {
    CLASS(UIUnitDetailModule_Main_UIUnitIcon, Behaviour)

    UIUnitIcon* icon() const { return object().Get<UIUnitIcon>(); }
    void Initialize(const std::string& SID);
};

class UIUnitSheet : public UIModule {
    CLASS(UIUnitSheet, UIModule)
    FIELDS_OF(Super, unitDescription, unitIconFrame, mainPower, rarityLabel, roleLabel, roleIcon, fieldGrid,
              abilityIcon, abilityTitle, abilityDescription)

    static constexpr const char* TRANSLATION_FORMAT_ROLE = "#ENUM_UNIT_ROLE_{0}";
    static constexpr const char* SPRITE_FORMAT_ROLE = "UI_Control_Check1_Enum_UnitRole_{0}_On";
    static constexpr const char* SPRITE_FORMAT_RACE = "UI_Control_Check1_Enum_UnitForce_{0}_On";
    static constexpr const char* SPRITE_FORMAT_STAR = "UI_Enum_Star_Horizontal_{0:D2}";

    std::string unitSID;
    Ref<Unit> unit;
    Ref<Label> unitDescription;
    Ref<Widget> unitIconFrame;
    Ref<Label> mainPower, rarityLabel, roleLabel;
    Ref<Sprite> roleIcon;
    Ref<Grid> fieldGrid;
    Ref<Sprite> abilityIcon;
    Ref<Label> abilityTitle, abilityDescription;

    // An unknown one changes nothing.
    void Initialize(const std::string& SID);
    virtual void Refresh();
    void RefreshUnitIcon();
    void RefreshUnitInfo();

    // Name, force and stars, as the head of a page shows them.
    static void ShowTitle(const Unit& unit, Label* name, Sprite* force, Sprite* star);
};

// All that is known of a unit, on a page of its own.
class UIUnitDetailTextModule : public UIUnitSheet {
    CLASS(UIUnitDetailTextModule, UIUnitSheet)
    FIELDS_OF(Super, unitName, unitForce, unitStar, detailGrid, habits)

    Ref<Label> unitName;
    Ref<Sprite> unitForce, unitStar;
    Ref<Grid> detailGrid; // the long list
    Ref<Label> habits;    // its attack, and what it does by itself

    void Refresh() override;
};
