/*
 * Presents new heroes or items as a row of cards that turn over one after another. Initialize()
 * fills the cards and plays the first; when a card reports through Done(), OnCardTurned() shows
 * its name and plays the next. After the last one, the close button appears and OnAllTurned()
 * receives the SIDs. The two subclasses supply the look of a card through Describe().
 */
#include "screens/inventory/ui_created_notices.h"

#include "common/translation.h"
#include "core/format.h"
#include "items/item.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <algorithm>

DEFINE_CLASS(UICreatedCard)
DEFINE_CLASS(UICreateNotice)
DEFINE_CLASS(UICreateUnitNotice)
DEFINE_CLASS(UICreateItemNotice)

// --- a card

void UICreatedCard::Play()
{
    // Lets the normal chain and SkipRoutine() both reach a card, while it turns only once.
    if (isPlayed) return;
    isPlayed = true;
    if (face) face->SetActive(true);
    if (turning) turning->PlayForward();
}

void UICreatedCard::Done()
{
    if (auto* notice = object().GetAbove<UICreateNotice>()) notice->OnCardTurned(*this);
}

void UICreatedCard::ShowName()
{
    auto* notice = object().GetAbove<UICreateNotice>();
    // Keeps the name hidden until the card has begun to turn.
    if (notice && isPlayed) notice->ShowName(*this);
}

// --- the notice

void UICreateNotice::Initialize(const Message& SIDs)
{
    shownSIDs = SIDs;
    if (nameLabel) nameLabel->text.clear();
    if (closeButton) closeButton->object().SetActive(false);
    if (skipButton) skipButton->object().SetActive(SIDs.size() > 1);
    for (std::size_t i = 0; i < cards.size(); ++i) {
        if (!cards[i]) continue;
        UICreatedCard& card = *cards[i];
        // Cards are reused, so the marks of the previous notice have to go before the first
        // Play(), which would otherwise return at once.
        card.isPlayed = false;
        if (card.face) card.face->SetActive(false);
        card.object().SetActive(i < SIDs.size());
        if (i >= SIDs.size()) continue;
        const Created made = Describe(SIDs[i]);
        if (card.frame) card.frame->sprite = FormatText("UI_Frame_Rarity_{0}", made.rarity);
        if (card.picture) {
            card.picture->atlas = made.atlas;
            card.picture->sprite = made.sprite;
        }
        // Pads the number to two digits: 3 stars give "UI_Enum_Star_Horizontal_03".
        if (card.stars) card.stars->sprite = FormatText("UI_Enum_Star_Horizontal_{0:D2}", made.stars);
    }
    if (grid) grid->Reposition();
    if (!cards.empty() && cards.front()) cards.front()->Play();
}

std::size_t UICreateNotice::PlaceOf(const UICreatedCard& card) const
{
    return std::ranges::find(cards, &card, &Ref<UICreatedCard>::Get) - cards.begin();
}

void UICreateNotice::ShowName(const UICreatedCard& card)
{
    const std::size_t place = PlaceOf(card);
    if (nameLabel && place < shownSIDs.size()) nameLabel->text = Describe(shownSIDs[place]).title;
}

void UICreateNotice::OnCardTurned(const UICreatedCard& card)
{
    ShowName(card);
    const std::size_t next = PlaceOf(card) + 1;
    // With 12 SIDs and 10 cards, the chain ends at the tenth card, but OnAllTurned() still gets
    // all 12.
    if (next < std::min(shownSIDs.size(), cards.size())) return cards[next]->Play();
    if (skipButton) skipButton->object().SetActive(false);
    if (closeButton) closeButton->object().SetActive(true);
    OnAllTurned(shownSIDs);
}

void UICreateNotice::Skip()
{
    if (skipButton) skipButton->object().SetActive(false);
    StartRoutine(SkipRoutine());
}

Routine UICreateNotice::SkipRoutine()
{
    for (std::size_t i = 0; i < std::min(shownSIDs.size(), cards.size()); ++i) {
        // Passes over cards that the chain has started. If the second of 5 is turning, the other
        // three start at 0, 0.1 and 0.2 seconds.
        if (cards[i]->isPlayed) continue;
        cards[i]->Play();
        co_await Seconds(0.1f);
    }
}

// --- the two kinds

UICreateNotice::Created UICreateUnitNotice::Describe(const std::string& SID) const
{
    const Unit* unit = UnitExtension::ToUnitEntity(SID);
    if (!unit) return {};
    return {unit->icon().atlas, unit->icon().small, Translation::Get(unit->translation().title), unit->star(),
            unit->attribute.rarity()};
}

void UICreateUnitNotice::OnAllTurned(const std::vector<std::string>& SIDs)
{
    // Set before the report, so that whatever responds to it finds the new list.
    Trigger::i->blackboard.creatingUnitSIDList = SIDs;
    Trigger::i->Report("UnitListCreate");
}

UICreateNotice::Created UICreateItemNotice::Describe(const std::string& SID) const
{
    const Item* item = ItemExtension::ToItemEntity(SID);
    if (!item) return {};
    // The rarity also serves as the number of stars.
    return {item->icon().atlasName, item->icon().spriteName, Translation::Get(item->translation().title),
            static_cast<int>(item->rarity()), item->rarity()};
}
