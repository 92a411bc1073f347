// One deal of the black market, as it is saved.
#pragma once

#include "platform/enum.h"

#include <cstdint>
#include <string>

ENUM(BlackMarketProductType, None, Asset, Unit)

struct BlackMarketProduct {
    using Type = BlackMarketProductType;

    Type output_type = Type::None;
    std::string output_model;
    int output_amount = 0;
    std::string price_model;
    std::int64_t price_amount = 0;
    bool IsPurchased = false;

    FIELDS(output_type, output_model, output_amount, price_model, price_amount, IsPurchased)
};
