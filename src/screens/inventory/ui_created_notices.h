// Shows new heroes or new items: a card for each, which turn over one after the other.
//
//   UICreateUnitNotice::Play({unit->SID()});
//
// Once all heroes have turned, "UnitListCreate" tells who they are. Those for whom there is no card stay unseen.
#pragma once

#include "core/unit_enums.h"
#include "platform/widgets/arrange.h"
#include "platform/widgets/button.h"
#include "ui/ui_notice.h"

class UICreateNotice;

class UICreatedCard : public Behaviour {
    CLASS(UICreatedCard, Behaviour)
    FIELDS_OF(Super, face, frame, picture, stars, turning)
    HANDLERS(Done, ShowName)

    Ref<SceneObject> face; // the upper side
    Ref<Sprite> frame, picture, stars;
    Ref<Tweener> turning; // ends with UICreatedCard.Done
    bool isPlayed = false;

    void Play();
    void Done(); // it has turned
    void ShowName();
};

class UICreateNotice : public UINotice {
    CLASS(UICreateNotice, UINotice)
    FIELDS_OF(Super, nameLabel, cards, grid, closeButton, skipButton)
    HANDLERS(Skip, OnClick)

    Ref<Label> nameLabel; // of the card that was tapped or turned last
    std::vector<Ref<UICreatedCard>> cards;
    Ref<Grid> grid;
    Ref<Button> closeButton, skipButton;

    void Skip(); // turns all that are left quickly
    void OnClick() { EndPlay(); }

    void OnCardTurned(const UICreatedCard& card);
    void ShowName(const UICreatedCard& card);

protected:
    struct Created {
        std::string atlas, sprite, title;
        int stars = 0;
        Rarity rarity = Rarity::Normal;
    };
    void Initialize(const Message& SIDs) override;
    virtual Created Describe(const std::string& SID) const = 0;
    virtual void OnAllTurned(const std::vector<std::string>&) {}

private:
    Routine SkipRoutine();
    std::size_t PlaceOf(const UICreatedCard& card) const;

    std::vector<std::string> shownSIDs;
};

class UICreateUnitNotice : public UICreateNotice {
    CLASS(UICreateUnitNotice, UICreateNotice)
    static void Play(const Message& SIDs) { UINotice::Play(className, SIDs); }

protected:
    Created Describe(const std::string& SID) const override;
    void OnAllTurned(const std::vector<std::string>& SIDs) override;
};

class UICreateItemNotice : public UICreateNotice {
    CLASS(UICreateItemNotice, UICreateNotice)
    static void Play(const Message& SIDs) { UINotice::Play(className, SIDs); }

protected:
    Created Describe(const std::string& SID) const override;
};
