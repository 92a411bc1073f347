// The window of the VIP levels (vip_level.h). The player sees them as the lanterns of a street, and VIP experience as
// lamp oil: diamonds spent in the shop bring oil, and enough oil lights the next lantern.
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

// The row of one VIP level, with its lantern and its rewards.
class UIVipLevelDetail : public UIInstance {
    CLASS(UIVipLevelDetail, UIInstance)
    FIELDS_OF(Super, lantern, light, title, description, news, rewardList)

    struct Reward {
        Ref<SceneObject> frame; // holds the icon of an asset or a hero
        Ref<Sprite> icon;       // the storage's icon, if the reward enlarges a storage
        Ref<Label> places;      // the number of places that the storage gains
        Ref<SceneObject> given; // shown once the player has the reward
        FIELDS(frame, icon, places, given)
        void Show(const VipReward* reward, bool isGiven) const;
    };

    Ref<Sprite> lantern;
    Ref<SceneObject> light; // shown once the player has reached the level
    Ref<Label> title, description;
    Ref<SceneObject> news; // marks a level that the player has reached since they last opened the window
    std::vector<Reward> rewardList;

    void Initialize(const std::string& SID) override;
};

// Shows the player's VIP level as lit lanterns in other screens, with a button that opens UIVipWindow. The button is
// hidden until the player has VIP experience.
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
    Ref<Slider> expBar;    // the player's VIP experience on the way to the next level
    Ref<Label> experience; // the VIP experience as text, such as "30/200"

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }
    void Refresh();

private:
    void ShowProgress(int lanterns);
};
