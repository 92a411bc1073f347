// The window of Lantern Street. Each lantern is a VIP level (vip_level.h): the diamonds that the player spends in the
// shop bring lamp oil, and enough oil lights the next lantern.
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

// The row of one lantern, which stands for a VIP level. Shows the level's rewards.
class UIVipLevelDetail : public UIInstance {
    CLASS(UIVipLevelDetail, UIInstance)
    FIELDS_OF(Super, lantern, light, title, description, news, rewardList)

    struct Reward {
        Ref<SceneObject> frame; // holds the icon of an asset or a hero
        Ref<Sprite> icon;       // shown instead if the reward enlarges a storage
        Ref<Label> places;      // the number of places that the storage gains
        Ref<SceneObject> given; // shown once the player has the reward
        FIELDS(frame, icon, places, given)
        void Show(const VipReward* reward, bool isGiven) const;
    };

    Ref<Sprite> lantern;
    Ref<SceneObject> light; // shown while the lantern is lit
    Ref<Label> title, description;
    Ref<SceneObject> news; // marks a lantern that was lit since the player last opened the window
    std::vector<Reward> rewardList;

    void Initialize(const std::string& SID) override;
};

// Shows the lit lanterns in other screens, and a button that opens Lantern Street. The button is hidden until the
// player has some oil.
class UIStreetLanterns : public UIObject {
    CLASS(UIStreetLanterns, UIObject)
    FIELDS_OF(Super, way, lanterns)

    Ref<SceneObject> way;                   // the button
    std::vector<Ref<SceneObject>> lanterns; // pictures of the lanterns; may be empty

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }
    void Refresh();
};

class UIVipWindow : public UIWindow {
    CLASS(UIVipWindow, UIWindow)
    FIELDS_OF(Super, grid, count, expBar, experience)

    Ref<Grid> grid;
    Ref<Label> count;      // how many lanterns are lit
    Ref<Slider> expBar;    // the player's oil (VIP experience) for the next lantern
    Ref<Label> experience; // the oil as text, such as "30/200"

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }
    void Refresh();

private:
    void ShowProgress(int lanterns);
};
