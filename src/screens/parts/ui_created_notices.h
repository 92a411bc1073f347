// New heroes and new items, each in its light (ui_reveal.h). Whoever has made some, says so in one line:
//
//   UICreateUnitNotice::Play(true, {unit->SID()});      after those that show or wait
//   UICreateItemNotice::Play(true, itemSIDs);
//
// An empty list shows nothing, and neither do things that are gone by now.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "screens/parts/ui_reveal.h"
#include "ui/ui_notice.h"

class UIItemDetail;
class Unit;

// A hero's card. It lies face down until his turn has come.
class UICreateUnitNotice_Slot_Item : public Behaviour {
    CLASS(UICreateUnitNotice_Slot_Item, Behaviour)
    FIELDS_OF(Super, face, frame, picture, stars, light)
    HANDLERS(ShowAgain)

    Ref<SceneObject> face; // the upper side; its tween turns it over
    Ref<Sprite> frame, picture, stars;
    Ref<Sprite> light; // behind the rare ones
    Ref<Unit> unit;

    void Initialize(Unit* shown); // none hides the card
    void Play(float delay = 0);
    void ShowAgain(); // once he is known
};

// The heroes come one after the other, then each can be tapped. At the end "UnitListCreate" tells who they are. Those
// for whom there is no card come after them.
class UICreateUnitNotice : public UINoticeOf<UICreateUnitNotice> {
    CLASS(UICreateUnitNotice, UINotice)
    FIELDS_OF(Super, hero, stage, title, unitName, unitForce, rarityLabel, star, slotList, slotGrid, closeButton,
              skipButton, clock)
    HANDLERS(PlayNext, Skip, OnClick, Leave)

    Ref<SceneObject> hero;  // the one in the light, above the cards:
    Ref<SceneObject> stage; // where he enters
    Ref<SceneObject> title; // who he is
    Ref<Label> unitName, rarityLabel;
    Ref<Sprite> unitForce, star;
    std::vector<Ref<UICreateUnitNotice_Slot_Item>> slotList;
    Ref<Grid> slotGrid;
    Ref<Button> closeButton, skipButton;
    Ref<Tweener> clock; // runs while one enters, and ends with PlayNext

    void PlayNext();
    void Skip(); // turns all that are left, and shows the rarest of them
    void OnClick() override { EndPlay(); }
    void Leave(); // at any time
    void ShowUnit(Unit& unit, bool isEntering);

protected:
    void Initialize(const Message& SIDs) override;

private:
    void Wait(float seconds);
    void Finish();

    std::vector<std::string> unitSIDList; // until they are told
    std::size_t turned = 0, shown = 0;    // of the cards
    Ref<UIReveal> reveal;
};

// The items come one by one, with all that they do.
class UICreateItemNotice : public UINoticeOf<UICreateItemNotice> {
    CLASS(UICreateItemNotice, UINotice)
    FIELDS_OF(Super, stage, detailPivot, countLabel, nextButton, closeButton, skipButton)
    HANDLERS(OnClick, Skip)

    Ref<SceneObject> stage;
    Ref<SceneObject> detailPivot; // of all that it does
    Ref<Label> countLabel;        // the how manieth of how many
    Ref<SceneObject> nextButton, closeButton, skipButton;

    void OnClick() override; // the next, or the end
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
