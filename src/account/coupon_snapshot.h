// The saved state of one coupon.
#pragma once

#include "data/instance_data.h"

class CouponSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    bool state = false; // the player has used it

    FIELDS(_SID, MID, model, state, is_new, timestamp_created, timestamp_modified)
};
