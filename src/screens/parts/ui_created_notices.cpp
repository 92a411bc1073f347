/*
 * Plays the entrances of new heroes and items. For heroes, Initialize() fills the cards, and
 * PlayNext() turns one card over and calls ShowUnit(), which starts the clock; when the clock
 * ends, it calls PlayNext() again. `turned` and `shown` track this loop, and Skip() runs through
 * the rest of the cards at once. Finish() reports the heroes and empties their list, so a second
 * call reports nothing. The item notice has no clock: each tap moves `index` on until the list
 * ends.
 */
#include "screens/parts/ui_created_notices.h"

#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/format.h"
#include "events/events.h"
#include "items/item.h"
#include "screens/parts/ui_item_detail.h"
#include "screens/parts/ui_unit_icon.h"
#include "screens/parts/ui_unit_sheet.h"
#include "ui/ui.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>
#include <utility>

DEFINE_CLASS(UICreateUnitNotice_Slot_Item)
DEFINE_CLASS(UICreateUnitNotice)
DEFINE_CLASS(UICreateItemNotice)

// Fades in a text, half a second before the end of an entrance that takes `entrance` seconds.
static void FadeIn(const Ref<SceneObject>& text, float entrance)
{
    if (!text) return;
    // With an entrance of 2 seconds, the fade runs from 1.5 to 1.75 seconds. Sampling the start at
    // once hides the text during the delay.
    TweenAlpha& tween = TweenAlpha::Begin(*text, 0.25f, 1, std::max(0.0f, entrance - 0.5f));
    tween.from = 0;
    tween.Sample(0);
}

// --- the cards of new heroes

void UICreateUnitNotice_Slot_Item::Initialize(Unit* shown)
{
    unit = shown;
    object().SetActive(unit);
    // A card can be reused by a later message, so it goes back to face down first, even if it is
    // then left without a hero.
    if (face) face->SetActive(false);
    if (light) light->object().SetActive(false);
    if (!unit) return;
    const Rarity rarity = unit->attribute.rarity();
    if (frame) frame->sprite = FormatText(UIIcon::SPRITE_FORMAT_RARITY_FRAME, rarity);
    if (light) light->color = ColorExtensionMethods::ToColorData(rarity).main;
    if (picture) picture->Show(unit->icon().atlas, unit->icon().small);
    if (stars) stars->sprite = FormatText(UIIcon::SPRITE_FORMAT_HORIZONTALSTAR, unit->star());
}

void UICreateUnitNotice_Slot_Item::Play(float delay)
{
    if (!face || !unit) return;
    face->SetActive(true);
    if (auto* turning = face->Get<Tweener>()) {
        turning->delay = delay;
        turning->PlayFromBeginning();
    }
    if (light) light->object().SetActive(unit->attribute.rarity() >= Rarity::Epic);
}

void UICreateUnitNotice_Slot_Item::ShowAgain()
{
    auto* notice = object().GetAbove<UICreateUnitNotice>();
    // `false` leaves the clock alone, so a tap doesn't delay the next hero's entrance.
    if (notice && unit && face && face->isActive()) notice->ShowUnit(*unit, false);
}

// --- the notice of new heroes

void UICreateUnitNotice::Initialize(const Message& SIDs)
{
    Finish(); // reports the heroes of an unfinished message that this one replaces
    // With 12 SIDs and 10 cards, `rest` points to the eleventh, and the last two go to a notice of
    // their own.
    const auto rest = SIDs.begin() + std::min(std::ssize(SIDs), std::ssize(slotList));
    if (rest != SIDs.end()) Play(true, {rest, SIDs.end()});
    unitSIDList = {SIDs.begin(), rest};
    std::vector<Unit*> units;
    for (const std::string& SID : unitSIDList)
        if (Unit* unit = UnitTable::i->FindBySID(SID)) units.push_back(unit);
    shown = units.size();
    turned = 0;
    if (shown == 0) {
        // Emptied so that no later Finish() reports heroes that weren't found.
        unitSIDList.clear();
        return EndPlay();
    }

    for (std::size_t i = 0; i < slotList.size(); ++i) slotList[i]->Initialize(i < shown ? units[i] : nullptr);
    if (slotGrid) {
        slotGrid->Reposition();
        slotGrid->object().SetActive(shown > 1);
    }
    // A single hero needs no card, and is shown further down, where the cards would be.
    if (hero) hero->position.y = shown > 1 ? 0 : -170;
    if (closeButton) closeButton->object().SetActive(false);
    if (skipButton) skipButton->object().SetActive(shown > 1);
    PlayNext();
}

void UICreateUnitNotice::PlayNext()
{
    if (turned < shown) {
        UICreateUnitNotice_Slot_Item& card = *slotList[turned++];
        card.Play();
        return card.unit ? ShowUnit(*card.unit, true) : PlayNext();
    }
    if (skipButton) skipButton->object().SetActive(false);
    if (closeButton) closeButton->object().SetActive(true);
    Finish();
}

void UICreateUnitNotice::Finish()
{
    if (unitSIDList.empty()) return;
    Events::UnitListCreate.Report(std::exchange(unitSIDList, {}));
}

void UICreateUnitNotice::Leave()
{
    Finish();
    EndPlay();
}

void UICreateUnitNotice::ShowUnit(Unit& unit, bool isEntering)
{
    if (!reveal && stage) reveal = UI::AddInstance<UIReveal>(*stage);
    if (!reveal) return;
    onStage = &unit;
    reveal->Initialize(unit.SID());
    UIUnitSheet::ShowTitle(*unit.reference, unitName, unitForce, star);
    const Rarity rarity = unit.attribute.rarity();
    if (rarityLabel) {
        rarityLabel->text = Translation::Get(RarityExtensions::ToTranslationKey(rarity));
        rarityLabel->color = ColorExtensionMethods::ToColorData(rarity).main;
    }
    const float entrance = isEntering ? reveal->Play() : 0;
    FadeIn(title, entrance);
    if (isEntering) Wait(entrance + 0.25f);
}

void UICreateUnitNotice::Wait(float seconds)
{
    if (!clock) return;
    clock->duration = seconds;
    clock->PlayFromBeginning();
}

void UICreateUnitNotice::Skip()
{
    if (skipButton) skipButton->object().SetActive(false);
    // No card is left to turn, so the clock only has to end early for PlayNext() to show the close
    // button.
    if (turned == shown) return Wait(0);
    // Initialize() has already turned the first card through PlayNext(), so `turned - 1` is a
    // valid index.
    Unit* rarest = slotList[turned - 1]->unit; // this hero is still entering
    // If 2 of 5 cards are turned, the others follow with delays of 0, 0.1 and 0.2 seconds. On
    // equal rarity, the earlier hero stays the choice.
    for (float delay = 0; turned < shown; delay += 0.1f) {
        UICreateUnitNotice_Slot_Item& card = *slotList[turned++];
        card.Play(delay);
        if (card.unit && (!rarest || card.unit->attribute.rarity() > rarest->attribute.rarity())) rarest = card.unit;
    }
    // If the rarest hero is already on stage, the clock that is running just goes on. Otherwise,
    // also when the player has tapped another card meanwhile, ShowUnit() restarts it. Either way,
    // PlayNext() then finds no card left and finishes.
    if (rarest && rarest != onStage) ShowUnit(*rarest, true);
}

// --- the notice of new items

void UICreateItemNotice::Initialize(const Message& SIDs)
{
    itemSIDList = SIDs;
    // Filtered first, so that the count and the check for the last item cover only items that
    // exist.
    std::erase_if(itemSIDList, [](const std::string& SID) { return !Item::Find(SID); });
    index = 0;
    itemSIDList.empty() ? EndPlay() : ShowItem();
}

void UICreateItemNotice::ShowItem()
{
    const bool isLast = index + 1 >= itemSIDList.size();
    if (nextButton) nextButton->SetActive(!isLast);
    if (skipButton) skipButton->SetActive(!isLast);
    if (closeButton) closeButton->SetActive(isLast);
    if (countLabel)
        countLabel->text = itemSIDList.size() > 1 ? FormatText("{0}/{1}", index + 1, itemSIDList.size()) : "";
    if (!reveal && stage) reveal = UI::AddInstance<UIReveal>(*stage);
    if (!detail && detailPivot) detail = UI::AddInstance<UIItemDetail>(*detailPivot);
    if (detail) detail->Initialize(itemSIDList[index]);
    if (!reveal) return;
    reveal->Initialize(itemSIDList[index]);
    FadeIn(detailPivot, reveal->Play());
}

void UICreateItemNotice::OnClick()
{
    // With three items, two taps move `index` to 1 and 2, and the third makes it 3 and ends the
    // notice.
    ++index;
    index < itemSIDList.size() ? ShowItem() : EndPlay();
}
