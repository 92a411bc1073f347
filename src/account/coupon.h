// Codes that the player can enter once to get diamonds. Upper and lower case make no difference.
#pragma once

#include "account/coupon_snapshot.h"
#include "data/tables.h"

class CouponTable;

class CouponReference : public InstanceReference {
public:
    std::string model; // the code
    int amount = 0;

    FIELDS(model, amount)
};

class Coupon : public ReservedInstance<CouponSnapshot, CouponReference, CouponTable> {
public:
    using ReservedInstance::ReservedInstance;

    static constexpr const char* assetModel = "Currency_002"; // the asset that every coupon gives
    int amount() const { return reference->amount; }
    bool state() const { return snapshot->state; } // the player has used it
    void SetState(bool value);
};

class CouponTable : public ReservedDatabase<CouponTable, Coupon, CouponSnapshot, CouponReference> {
    CLASS(CouponTable, Database)
};
