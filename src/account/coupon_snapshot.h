// Whether a coupon has been used.
#pragma once

#include "data/instance_data.h"

class CouponSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    bool state = false; // used

    FIELDS(_SID, MID, model, state, is_new, timestamp_created, timestamp_modified)
};
