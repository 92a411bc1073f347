// Tests small calculations with numbers, and vectors read from text.
#include "core/numeric.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

TEST(Numeric, HandlesEdgeCases)
{
    using Number = NumericExtension;
    // If the limits are reversed, the lower one wins. It also replaces NaN.
    EXPECT_EQ(Number::Clamp(2, 3, 1), 3);
    EXPECT_EQ(Number::Clamp(NAN, 1.0f, 2.0f), 1);
    EXPECT_EQ(Number::ToSign(-0.0f), 0);
    // The upper limit is excluded, so 5 is the only possible result.
    EXPECT_EQ(Number::Randomize(5, 6), 5);
    EXPECT_EQ(Number::Pow(-2, 3), -8);
    // The integer version drops the fraction of 0.5, and stops at the largest int instead of
    // overflowing.
    EXPECT_EQ(Number::Pow(2, -1), 0);
    EXPECT_EQ(Number::Pow(9, 99), std::numeric_limits<int>::max());
    EXPECT_EQ(Number::Pow(2.0f, -2), 0.25f);
    // Four directions over 60 degrees are 20 apart, the innermost first.
    EXPECT_EQ(Number::Spread(60, 4), (std::vector<float>{10, -10, 30, -30}));
    EXPECT_EQ(Number::Spread(60, 5), (std::vector<float>{0, -15, 15, -30, 30}));
    EXPECT_EQ(Number::Spread(60, 2), (std::vector<float>{30, -30}));
    EXPECT_EQ(Number::Spread(90, 0), std::vector{90.0f});
    EXPECT_EQ(Number::Average({1, 2}), 1.5f);
    EXPECT_THROW(Number::Average({}), std::invalid_argument);
    EXPECT_EQ(Vector3Extension::ToVector3("(1, 2.5, -3)"), (Vector3{1, 2.5f, -3}));
    EXPECT_EQ(Vector3Extension::ToVector3("1,2.5,-3,4"), (Vector3{1, 2.5f, -3}));
    EXPECT_ANY_THROW(Vector3Extension::ToVector3("1,2"));
}
