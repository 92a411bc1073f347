/*
 * Fills the panels that describe an item, either one that the player has or an entry of the item
 * table. A panel looks its item up in Initialize(), then uses ShowHead() for the common part and
 * grids of option rows for the rest. The grids are cleared and rebuilt each time. ShowOptions()
 * lists an item's actual options, one row for each, while FillGrid() merges possible options into
 * one row per property. UIItemRediceDetail combines both.
 */
#include "screens/parts/ui_item_detail.h"

#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/format.h"
#include "items/item.h"
#include "items/item_table.h"
#include "screens/parts/ui_item_icon.h"
#include "ui/ui.h"

#include <algorithm>
#include <map>

DEFINE_CLASS(UIItemReferenceDetail_OptionData)
DEFINE_CLASS(UIItemSheet)
DEFINE_CLASS(UIItemDetail)
DEFINE_CLASS(UIItemReferenceDetail)
DEFINE_CLASS(UIItemRediceDetail)
DEFINE_CLASS(UIItemSubOptionListPopup)

static void Write(const Ref<Label>& label, const std::string& text)
{
    if (label) label->text = text;
}

// --- rows with one option

void UIItemReferenceDetail_OptionData::Initialize(const std::string& effectModel)
{
    if (const auto* effect = UnitEffectExtension::ToUnitEffectModel(effectModel))
        Initialize(*effect, UnitEffectExtension::ToValueText(*effect));
}

void UIItemReferenceDetail_OptionData::Initialize(const UnitEffectReference& effect, const std::string& valueText)
{
    Write(label, UnitEffectExtension::ToKeyText(effect));
    Write(value, valueText);
}

// Adds a row. `place` becomes part of its name, because the grid sorts its rows by name.
static UIItemReferenceDetail_OptionData* AddRow(Grid& grid, std::size_t place)
{
    auto* row = UI::AddInstance<UIItemReferenceDetail_OptionData>(grid.object());
    if (!row) return nullptr;
    // Two digits keep "02" before "10"; without the padding, "10" would come before "2".
    row->object().name = ToText(place, "D2");
    return row;
}

static void Clear(Grid& grid)
{
    DestroyChildren(grid.object());
}

// Groups the effects by property, and the map puts the rows in property order. Amounts of 3 and 3
// appear as a plain value, but 3 and 5 as a range. Models that aren't found get no row and don't
// count towards the height.
int UIItemReferenceDetail_OptionData::FillGrid(Grid* grid, const std::vector<std::string>& effectModels)
{
    if (!grid) return 0;
    struct Range {
        const UnitEffectReference* first = nullptr;
        std::vector<std::string> amounts;
    };
    std::map<UnitEffectProperty, Range> ranges;
    for (const std::string& model : effectModels)
        if (const auto* effect = UnitEffectExtension::ToUnitEffectModel(model)) {
            Range& range = ranges[effect->property];
            if (!range.first) range.first = effect;
            range.amounts.push_back(ToText(effect->amount));
        }
    Clear(*grid);
    for (const auto& [property, range] : ranges)
        if (auto* row = AddRow(*grid, grid->object().Children().size())) {
            const bool isRange =
                std::ranges::adjacent_find(range.amounts, std::ranges::not_equal_to()) != range.amounts.end();
            row->Initialize(*range.first, isRange ? UnitEffectExtension::ToValueMinMaxText(*range.first, range.amounts)
                                                  : UnitEffectExtension::ToValueText(*range.first));
        }
    UI::ResetGrid(grid, true);
    // Rounds up: 5 properties in 2 columns give (5 + 2 - 1) / 2 = 3 rows. A column count of 0 is
    // treated as 1, to avoid dividing by zero.
    const int columns = std::max(grid->columns, 1);
    return (static_cast<int>(ranges.size()) + columns - 1) / columns;
}

// --- what all panels show

void UIItemSheet::ShowHead(const ItemReference& item, int stars, const UnitEffectReference* main)
{
    if (frame) frame->sprite = FormatText(UIIcon::SPRITE_FORMAT_RARITY_FRAME, item.rarity);
    if (icon) icon->Show(item.icon.atlasName, item.icon.spriteName);
    // A count of 0 hides the star sprite, and a null `main` empties its label, so a reused panel
    // keeps neither from the item before.
    UIIcon::Show(star, stars > 0);
    if (star && stars > 0) star->sprite = FormatText(UIIcon::SPRITE_FORMAT_VERTICALSTAR, stars);
    if (category) category->sprite = FormatText("UI_Control_Check1_Enum_ItemCategory_{0}_On", item.category);
    Write(nameLabel, Translation::Get(item.translation.title));
    Write(rarityLabel, Translation::Get(RarityExtensions::ToTranslationKey(item.rarity)));
    if (rarityLabel) rarityLabel->color = ColorExtensionMethods::ToColorData(item.rarity).main;
    Write(mainLabel, main ? UnitEffectExtension::ToKeyText(*main) + " " + UnitEffectExtension::ToValueText(*main) : "");
}

void UIItemSheet::ShowOptions(Grid* grid, const Item& item)
{
    if (!grid) return;
    std::vector<UnitEffectReference*> effects = item.subOptions();
    std::ranges::stable_sort(effects, {}, &UnitEffectReference::property);
    // Added after the sorting, which could otherwise move the unique option among the others. The
    // sort is stable, so sub-options with the same property keep their order.
    if (UnitEffectReference* unique = item.uniqueOption()) effects.insert(effects.begin(), unique);
    if (noOption) noOption->SetActive(effects.empty());
    Clear(*grid);
    for (std::size_t i = 0; i < effects.size(); ++i)
        if (auto* row = AddRow(*grid, i)) row->Initialize(effects[i]->MID);
    UI::ResetGrid(grid, false);
}

// --- items that the player has

void UIItemDetail::Initialize(const std::string& SID)
{
    // An unknown SID also clears `item`, so a later Refresh() does nothing until a known item is
    // set.
    item = ItemExtension::ToItemEntity(SID);
    if (item) Refresh();
}

void UIItemDetail::Refresh()
{
    if (!item) return;
    ShowHead(*item->reference, UIItemIcon::StarsOf(*item), item->mainOption());
    ShowOptions(option, *item);
}

// --- items of the item table

void UIItemReferenceDetail::Initialize(const std::string& MID)
{
    reference = ItemTable::Find(MID);
    if (reference) Refresh();
}

void UIItemReferenceDetail::Refresh()
{
    if (!reference) return;
    ShowHead(*reference, static_cast<int>(reference->rarity), nullptr);
    const int rows = UIItemReferenceDetail_OptionData::FillGrid(mainOption, reference->option.mains);
    UIItemReferenceDetail_OptionData::FillGrid(uniqueOption, reference->option.uniques);
    if (mainOption && uniqueOption) {
        static constexpr float gap = 8;
        // Puts the unique options below the main ones, whose height depends on the rows just
        // filled. With a y of 100, cells 30 high and 2 rows, the result is 100 - 60 - 8 = 32.
        uniqueOption->object().position.y =
            mainOption->object().position.y - mainOption->cell.y * static_cast<float>(rows) - gap;
    }
    const int count = reference->option.count;
    Write(subOptionLabel, count > 0 ? Translation::Get("ItemReferenceDetail_SubOptionCount_FORMAT", count) : "");
    if (subOptionButton) subOptionButton->SetActive(count > 0);
}

void UIItemReferenceDetail::OpenSubOptionList()
{
    if (!reference || reference->option.availables.empty()) return;
    if (auto* popup = UI::Open<UIItemSubOptionListPopup>("Popups")) popup->Initialize(reference->option.availables);
}

void UIItemReferenceDetail::CloseSubOptionList()
{
    UI::CloseUI(UIItemSubOptionListPopup::className);
}

void UIItemRediceDetail::Initialize(const std::string& SID)
{
    const Item* item = ItemExtension::ToItemEntity(SID);
    if (!item) return;
    // The base class takes a model, not a SID. It also writes the table's stars and an empty main
    // option, so the calls below must come after it to show the item's own values.
    UIItemReferenceDetail::Initialize(item->model());
    ShowHead(*item->reference, UIItemIcon::StarsOf(*item), item->mainOption());
    ShowOptions(currentOption, *item);
}

// Effects with the same property share a row here, so the list can be shorter than `effectModels`.
void UIItemSubOptionListPopup::Initialize(const std::vector<std::string>& effectModels)
{
    if (effectModels.empty()) return UI::CloseUI(className);
    UIItemReferenceDetail_OptionData::FillGrid(grid, effectModels);
}
