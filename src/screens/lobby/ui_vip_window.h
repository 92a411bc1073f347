// The city's shopping street. What the player pays there buys oil, and for enough of it another lantern is lit: how
// many burn, how much the next one takes, and what each brings (vip_level.h).
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class VipLevel;
struct VipReward;

// A lantern, and what its owner gives.
class UIVipLevelDetail : public UIInstance {
    CLASS(UIVipLevelDetail, UIInstance)
    FIELDS_OF(Super, lantern, light, title, description, news, rewardList)

    struct Reward {
        Ref<SceneObject> frame; // holds the picture of an asset or a hero
        Ref<Sprite> icon;       // or of a storage
        Ref<Label> places;      // by which that grows
        Ref<SceneObject> given; // marks what the player has
        FIELDS(frame, icon, places, given)
        void Show(const VipReward* reward, bool isGiven) const;
    };

    Ref<Sprite> lantern;
    Ref<SceneObject> light; // while it burns
    Ref<Label> title, description;
    Ref<SceneObject> news; // it was lit since the player looked last
    std::vector<Reward> rewardList;

    void Initialize(const std::string& SID) override;
};

// What the rest of the city has of the street: a way there once the first oil was bought, and as many lanterns over the
// square before the hearth as burn in it.
class UIStreetLanterns : public UIObject {
    CLASS(UIStreetLanterns, UIObject)
    FIELDS_OF(Super, way, lanterns)

    Ref<SceneObject> way;
    std::vector<Ref<SceneObject>> lanterns; // may be missing

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }
    void Refresh();
};

class UIVipWindow : public UIWindow {
    CLASS(UIVipWindow, UIWindow)
    FIELDS_OF(Super, grid, count, expBar, experience)

    Ref<Grid> grid;
    Ref<Label> count;      // of the lanterns that burn
    Ref<Slider> expBar;    // from one lantern to the next
    Ref<Label> experience; // the same in numbers

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }
    void Refresh();

private:
    void ShowProgress(int lanterns);
};
