// What a page tells of one hero: his role, rarity, worth, values and skill. The pages add what can be done with him.
// Whom the player doesn't have yet is shown as he would come.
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

// A value with its name.
class UIUnitDetailText : public UIInstance {
    CLASS(UIUnitDetailText, UIInstance)
    FIELDS_OF(Super, valueFormat, widget, title, value)
    using Value = std::function<std::string(std::string_view format)>;
    using List = OrderedMap<std::string, Value>;

    std::string valueFormat; // empty: the one that the texts name for this value
    Ref<Widget> widget;
    Ref<Label> title, value;

    void Initialize(const std::string& key) override; // the name alone
    void Initialize(float width, const std::string& key, const Value& ToText);

    // Fills a grid anew with a row for each value of the list.
    static void FillGrid(Grid* grid, const List& list);
};

// A large icon that takes no taps and carries no marks.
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
    Ref<Unit> unit;                           // none while the player doesn't have him
    const UnitReference* reference = nullptr; // what he is
    Ref<Label> unitName;
    Ref<Sprite> unitForce, unitStar;
    Ref<Label> unitDescription;
    Ref<Widget> unitIconFrame;
    Ref<Label> mainPower, rarityLabel, roleLabel;
    Ref<Sprite> roleIcon;
    Ref<Grid> fieldGrid;
    Ref<Sprite> abilityIcon;
    Ref<Label> abilityTitle, abilityDescription;
    Ref<Label> habits; // his attack, and what he does by himself

    // An unknown one changes nothing.
    void Initialize(const std::string& SID);
    void Initialize(const UnitReference& hero);
    virtual void Refresh();
    void RefreshUnitIcon();
    void RefreshUnitInfo();

    // Name, force and stars, as the head of a page shows them.
    static void ShowTitle(const UnitReference& hero, Label* name, Sprite* force, Sprite* star);

private:
    void ShowAbilities();
};

// All that is known of a unit, on a page of its own.
class UIUnitDetailTextModule : public UIUnitSheet {
    CLASS(UIUnitDetailTextModule, UIUnitSheet)
    FIELDS_OF(Super, detailGrid)

    Ref<Grid> detailGrid; // the long list

    void Refresh() override;
};

// The same page for somebody whom the player could get.
//
//   if (auto* page = UI::Open<UIUnitReferenceDetailModule>("Modules")) page->Initialize(recipe.unitReference()->MID);
class UIUnitReferenceDetailModule : public UIUnitSheet {
    CLASS(UIUnitReferenceDetailModule, UIUnitSheet)
    HANDLERS(OnClick_CloseButton)

    void Initialize(const std::string& MID);
    void OnClick_CloseButton();
};
