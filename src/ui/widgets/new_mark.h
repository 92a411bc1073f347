// The badge that says "there is something new here". It shows while any of its keys is on; the tables switch the keys
// on and off.
//
//   <Use template="Badge" at="right top" new="ItemUpdated, UnitUpdated"/>
//   UINewMark::SetState(UINewMark::Key::ItemUpdated, true);
#pragma once

#include "engine/enum.h"
#include "engine/scene_object.h"

#include <vector>

ENUM(NewMarkKey, FreeGoldAvailable, FreeGemAvailable, ShopEventUpdated, AchievementUpdated, MessageUpdated, BagUpdated,
     AssetUpdated, UnitUpdated, ItemUpdated, TurretUpdated, UnitRecipeUpdated, ItemRecipeUpdated, QuestUpdated,
     ShopUpdated, FragmentShopUpdated, DungeonOpened, FreeSummonAvailable, ExistSummonScroll)

class UINewMark : public Behaviour {
    CLASS(UINewMark, Behaviour)
    FIELDS_OF(Super, keys)
    using Key = NewMarkKey;

    std::vector<Key> keys;
    bool isStarted = false;

    static void SetState(Key key, bool flag);
    static bool GetState(Key key); // false until it's set

    // Shows or hides the badge. A hidden badge still reacts to its keys.
    void Refresh();

    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;
};
