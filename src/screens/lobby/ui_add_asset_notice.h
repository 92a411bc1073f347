// Shows which assets the player has just received, and how much of each. The message has pairs of model and amount:
//
//   UIAddAssetNotice::Play({"Currency_001", "500", "Currency_002", "3"});
#pragma once

#include "engine/widgets/arrange.h"
#include "ui/ui_notice.h"

#include <cstdint>
#include <vector>

class Asset;

class UIAddAssetNotice_AssetUI : public Behaviour {
    CLASS(UIAddAssetNotice_AssetUI, Behaviour)
    FIELDS_OF(Super, message, icon)

    Ref<Label> message;
    Ref<Sprite> icon;

    void Initialize(const Asset& asset, std::int64_t amount);
};

class UIAddAssetNotice : public UINoticeOf<UIAddAssetNotice> {
    CLASS(UIAddAssetNotice, UINotice)
    FIELDS_OF(Super, list, grid)

    std::vector<Ref<UIAddAssetNotice_AssetUI>> list;
    Ref<Grid> grid;

    void OnUpdate() override
    {
        if (grid) AlignWithPlace(grid->object());
    }

protected:
    void Initialize(const Message& lines) override;
};
