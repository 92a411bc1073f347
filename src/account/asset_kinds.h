// The classes of assets. All behave alike: code with a rule for certain assets checks their model or category instead.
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
