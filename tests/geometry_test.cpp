// Tests the conversions between rotations, angles and directions.
#include "engine/geometry.h"

#include <gtest/gtest.h>

// Compares two rotations by what they do to the x and y axes. Returns 0 if they are equal.
static float Difference(const Quaternion& a, const Quaternion& b)
{
    float difference = 0;
    for (const Vector3 axis : {Vector3{1, 0, 0}, Vector3{0, 1, 0}}) difference += (a * axis - b * axis).Length();
    return difference;
}

TEST(Geometry, RotationsConvertToAnglesAndDirectionsAndBack)
{
    for (const float x : {0, 30, 90, 200, 315})
        for (const float y : {0, 90, 180, 250})
            for (const float z : {0, 45, 180, 300}) {
                SCOPED_TRACE(testing::Message() << x << " " << y << " " << z);
                const Quaternion rotation = Quaternion::FromAngles({x, y, z});
                EXPECT_LT(Difference(Quaternion::AboutAxis({0, 1, 0}, y) * Quaternion::AboutAxis({1, 0, 0}, x) *
                                         Quaternion::AboutAxis({0, 0, 1}, z),
                                     rotation),
                          0.01f);
                EXPECT_LT(Difference(Quaternion::FromAngles(rotation.Angles()), rotation), 0.01f);
                EXPECT_LT(
                    Difference(Quaternion::Looking(rotation * Vector3{0, 0, 1}, rotation * Vector3{0, 1, 0}), rotation),
                    0.01f);
            }
}
