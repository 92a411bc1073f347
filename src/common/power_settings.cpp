#include "common/power_settings.h"

#include "core/job.h"

DEFINE_CLASS(PowerSettings)

[[maybe_unused]] static const auto frameShare = Job::FrameShare = [] {
    static const PowerSettings defaults; // while none are installed
    return (PowerSettings::i ? *PowerSettings::i : defaults).DELTA_TOLERANCE_MILLISECONDS;
};
