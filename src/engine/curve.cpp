/*
 * Evaluates a curve by easing between the two keys around a time, and reads its keys from text.
 */
#include "engine/curve.h"

float Curve::At(float time) const
{
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const Key &from = keys[i - 1], &to = keys[i];
        if (time >= to.time) continue;
        const float part = (time - from.time) / (to.time - from.time);
        // The slope is zero at both keys, so segments join smoothly. A quarter of the way from 0
        // to 1 gives 0.0625 * 2.5 = 0.15625.
        return from.value + (to.value - from.value) * part * part * (3 - 2 * part);
    }
    return keys.back().value;
}

bool ReadField(std::string_view text, Curve& field, FieldContext& context)
{
    std::vector<Vector2> points;
    if (!ReadField(text, points, context)) return false;
    field.keys.clear();
    for (const Vector2 point : points) {
        // At() divides by the difference between neighbouring times, so equal ones are refused
        // too.
        if (!field.keys.empty() && point.x <= field.keys.back().time) {
            context.problem = "the times must increase";
            return false;
        }
        field.keys.push_back({point.x, point.y});
    }
    return true;
}
