// One class for each kind of asset. The classes add nothing to Asset: code that treats certain assets differently
// checks their model or category, not their class.
#pragma once

#include "account/asset.h"

#define ASSET_KIND(Kind, Base)                                                                                         \
    class Kind : public Base {                                                                                         \
    public:                                                                                                            \
        using Base::Base;                                                                                              \
    };

ASSET_KIND(CurrencyAsset, Asset)
ASSET_KIND(GoldAsset, CurrencyAsset)
ASSET_KIND(GemAsset, CurrencyAsset)
ASSET_KIND(TicketAsset, CurrencyAsset)
ASSET_KIND(TokenAsset, Asset)
ASSET_KIND(FragmentAsset, Asset)
ASSET_KIND(IngredientAsset, Asset)
ASSET_KIND(MaterialAsset, Asset)
ASSET_KIND(ScrollAsset, Asset)
ASSET_KIND(EssenseAsset, Asset)
ASSET_KIND(BlueprintAsset, Asset)

#undef ASSET_KIND
