/*
 * Keeps one random source, seeded at the first call, that all callers share.
 */
#include "core/collections.h"

RandomSource& ListExtension::random()
{
    static RandomSource source(Random::NewSeed());
    return source;
}
