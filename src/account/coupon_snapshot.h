// Whether a coupon has been used.
#pragma once

#include "data/instance_data.h"

class CouponReference;

class CouponSnapshot : public InstanceSnapshot {
public:
    std::string model;
    bool state = false; // used

    CouponSnapshot() = default;
    explicit CouponSnapshot(const CouponReference& reference);

    FIELDS(_SID, MID, model, state, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return model; }
};
