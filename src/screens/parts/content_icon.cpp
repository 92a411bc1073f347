/*
 * Draws the content of a chest or reward as an icon as wide as its frame, and can make that icon
 * explain itself on a click. AddContentIcon picks a helper by the content's type; the helper looks
 * up the model and creates the matching icon, or returns null if either fails. The icon comes back
 * with its collider off. ContentExplanation::AddTo is the optional second step: it turns the
 * collider on and stores the content that OnClick reads.
 */
#include "screens/parts/content_icon.h"

#include "account/asset.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/box_collider.h"
#include "items/item_table.h"
#include "screens/parts/ui_asset_icon.h"
#include "screens/parts/ui_item_icon.h"
#include "screens/parts/ui_unit_icon.h"
#include "screens/parts/ui_unit_sheet.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit_figure_table.h"
#include "units/unit_reference.h"
#include "units/unit_table.h"

DEFINE_CLASS(ContentExplanation)

static SceneObject* AddAsset(SceneObject& frame, const ChestContent& content)
{
    const Asset* asset = AssetExtension::ToAssetEntity(content.model);
    auto* icon = asset ? UIAssetIcon::Create(frame) : nullptr;
    if (!icon) return nullptr;
    icon->Initialize(asset->SID());
    icon->ShowAmount(content.value);
    icon->SetAutoInitialize(false);
    return &icon->object();
}

static SceneObject* AddUnit(SceneObject& frame, const ChestContent& content)
{
    // Here the value is the second key of the lookup, not an amount as it is for an asset.
    const UnitReference* unit = UnitTable::Find(content.model, content.value);
    // A unit without a figure has no picture to show, so it is treated like an unknown one.
    auto* icon = unit && unit->figure() ? UI::AddInstance<UIUnitIcon>(frame) : nullptr;
    if (!icon) return nullptr;
    icon->PseudoInitialize(unit->figure()->icon.atlas, unit->figure()->icon.small, unit->star);
    icon->HideMarks();
    return &icon->object();
}

static SceneObject* AddItem(SceneObject& frame, const ChestContent& content)
{
    const ItemReference* item = ItemTable::Find(content.model);
    auto* icon = item ? UI::AddInstance<UIItemIcon>(frame) : nullptr;
    if (!icon) return nullptr;
    icon->PseudoInitialize(item->icon.atlasName, item->icon.spriteName);
    if (icon->frame) icon->frame->sprite = FormatText(UIIcon::SPRITE_FORMAT_RARITY_FRAME, item->rarity);
    return &icon->object();
}

SceneObject* AddContentIcon(SceneObject& frame, const ChestContent& content)
{
    // Whatever is neither an asset nor a unit is looked up as an item.
    SceneObject* icon = content.type == ChestContent::Type::Asset  ? AddAsset(frame, content)
                        : content.type == ChestContent::Type::Unit ? AddUnit(frame, content)
                                                                   : AddItem(frame, content);
    if (!icon) return nullptr;
    // The width alone sets the scale, so the icon keeps its proportions: a frame 60 wide and an
    // icon 120 wide give 0.5.
    const float scale = frame.size.x / icon->size.x;
    icon->scale = {scale, scale, 1};
    if (auto* box = icon->Get<BoxCollider>()) box->SetEnabled(false);
    return icon;
}

void ContentExplanation::AddTo(SceneObject& icon, const ChestContent& content)
{
    // Call this after AddContentIcon, which switches the collider off.
    if (auto* box = icon.Get<BoxCollider>()) box->SetEnabled(true);
    // A second call for the same icon replaces the content instead of adding another explanation.
    icon.GetOrAdd<ContentExplanation>().content = content;
}

void ContentExplanation::OnClick()
{
    // Assets and units open a view of their own, while an item gets only a notice with its title
    // and icon. A click on an unknown unit or item does nothing.
    if (content.type == ChestContent::Type::Asset) {
        UIAssetDetailButton::Open(content.model);
    } else if (content.type == ChestContent::Type::Unit) {
        const UnitReference* hero = UnitTable::Find(content.model, content.value);
        auto* page = hero ? UI::Open<UIUnitReferenceDetailModule>("Modules") : nullptr;
        if (page) page->Initialize(hero->MID);
    } else if (const ItemReference* item = ItemTable::Find(content.model)) {
        UIDefaultNotice::Play({Translation::Get(item->translation.title), item->icon.atlasName, item->icon.spriteName});
    }
}
