#include "engine/random.h"

float RandomSource::Range(float minimum, float maximum)
{
    // A float has 24 significant bits. The divisor is the highest number with 24 bits, so that `maximum` is possible.
    const float factor = static_cast<float>(Next() >> 8) / 16777215.0f;
    return minimum + (maximum - minimum) * factor;
}

int RandomSource::Range(int minimum, int maximum)
{
    if (maximum <= minimum) return minimum;
    const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(maximum) - minimum);
    return static_cast<int>(minimum + static_cast<std::int64_t>((Next() * span) >> 32));
}

RandomSource& Random::Source()
{
    static RandomSource source(std::random_device{}());
    return source;
}
