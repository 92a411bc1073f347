// Notices that present new heroes and new items (ui_reveal.h). Code that gives the player new heroes or items plays a
// notice with their SIDs:
//
//   UICreateUnitNotice::Play(true, {unit->SID()});      after the notices that are already waiting
//   UICreateItemNotice::Play(true, itemSIDs);
//
// Heroes and items that no longer exist are skipped. If none is left, no notice appears.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "screens/parts/ui_reveal.h"
#include "ui/ui_notice.h"

class UIItemDetail;
class Unit;

// The card of a new hero. It is face down until the hero enters.
class UICreateUnitNotice_Slot_Item : public Behaviour {
    CLASS(UICreateUnitNotice_Slot_Item, Behaviour)
    FIELDS_OF(Super, face, frame, picture, stars, light)
    HANDLERS(ShowAgain)

    Ref<SceneObject> face; // the front; its tween turns the card over
    Ref<Sprite> frame, picture, stars;
    Ref<Sprite> light; // visible behind the picture of Epic and Legendary heroes
    Ref<Unit> unit;

    void Initialize(Unit* shown); // `nullptr` hides the card
    void Play(float delay = 0);   // turns the card over after `delay` seconds
    void ShowAgain();             // for taps: shows the hero on stage, if the card has been turned over
};

// Lets the new heroes enter the stage one after the other. Each has a card, which the player can tap to see the hero
// again. If there are more heroes than cards, another notice follows for the rest. Reports "UnitListCreate" once all
// heroes have entered, or earlier if the player leaves.
class UICreateUnitNotice : public UINoticeOf<UICreateUnitNotice> {
    CLASS(UICreateUnitNotice, UINotice)
    FIELDS_OF(Super, hero, stage, title, unitName, unitForce, rarityLabel, star, slotList, slotGrid, closeButton,
              skipButton, clock)
    HANDLERS(PlayNext, Skip, OnClick, Leave)

    Ref<SceneObject> hero;  // the area above the cards, with `stage` and `title`
    Ref<SceneObject> stage; // shows one hero
    Ref<SceneObject> title; // contains the name, force, stars and rarity of the hero on `stage`
    Ref<Label> unitName, rarityLabel;
    Ref<Sprite> unitForce, star;
    std::vector<Ref<UICreateUnitNotice_Slot_Item>> slotList;
    Ref<Grid> slotGrid;
    Ref<Button> closeButton, skipButton;
    Ref<Tweener> clock; // runs while a hero enters, then calls PlayNext()

    void PlayNext(); // lets the next hero enter. After the last one, shows the button that closes the notice.
    // Turns the remaining cards over, and shows the rarest hero who hasn't finished entering.
    void Skip();
    void OnClick() override { EndPlay(); }
    void Leave(); // ends the notice early, after reporting its heroes
    void ShowUnit(Unit& unit, bool isEntering);

protected:
    void Initialize(const Message& SIDs) override;

private:
    void Wait(float seconds);
    void Finish();

    std::vector<std::string> unitSIDList; // heroes that "UnitListCreate" hasn't reported yet
    std::size_t turned = 0, shown = 0;    // number of cards that were turned over, and of visible cards
    Ref<UIReveal> reveal;
    Ref<Unit> onStage; // the hero that `reveal` shows
};

// Shows the new items one by one, each with its details.
class UICreateItemNotice : public UINoticeOf<UICreateItemNotice> {
    CLASS(UICreateItemNotice, UINotice)
    FIELDS_OF(Super, stage, detailPivot, countLabel, nextButton, closeButton, skipButton)
    HANDLERS(OnClick, Skip)

    Ref<SceneObject> stage;
    Ref<SceneObject> detailPivot; // contains the item's details
    Ref<Label> countLabel;        // such as "2/5"; empty for a single item
    Ref<SceneObject> nextButton, closeButton, skipButton;

    void OnClick() override; // shows the next item, or ends the notice
    void Skip() { EndPlay(); }

protected:
    void Initialize(const Message& SIDs) override;

private:
    void ShowItem();

    std::vector<std::string> itemSIDList;
    std::size_t index = 0;
    Ref<UIReveal> reveal;
    Ref<UIItemDetail> detail;
};
