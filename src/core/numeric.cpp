/*
 * Draws random numbers between two bounds, fans out angles, averages floats, and reads vectors and
 * rotations from text. ToQuaternion() gets its angles through ToVector3(), so both accept the same
 * notation and throw for the same texts. Spread() and Average() check their input before they
 * calculate.
 */
#include "core/numeric.h"

#include "core/dice_roller.h"
#include "core/type_parsing.h"

int NumericExtension::Randomize(int min, int max)
{
    if (min > max) throw std::out_of_range("The smallest value lies above the largest");
    return Random::Range(min, max);
}

std::int64_t NumericExtension::Randomize(std::int64_t min, std::int64_t max)
{
    return RandomExtensions::NextLong(Random::Source(), min, max);
}

float NumericExtension::Randomize(float min, float max)
{
    return RandomExtensions::NextFloat(Random::Source(), min, max);
}

double NumericExtension::Randomize(double min, double max)
{
    return RandomExtensions::NextDouble(Random::Source(), min, max);
}

std::vector<float> NumericExtension::Spread(float degree, int count)
{
    if (count < 0) throw std::invalid_argument("A negative count has no directions");
    if (count == 0) return {degree};
    if (count == 1) return {0};
    std::vector<float> angles;
    const bool isOdd = count % 2 == 1;
    if (isOdd) angles.push_back(0);
    // The step makes the outermost angles span the whole arc. For 90 degrees, 3 items have a step
    // of 45 and get 0, -45, 45; 4 items have a step of 15 and get 15, -15, 45, -45. Each pass adds
    // a pair, which meets the count exactly because an odd count starts with the 0.
    const float step = degree / static_cast<float>(isOdd ? count - 1 : 2 * count - 2);
    for (int i = 1; static_cast<int>(angles.size()) < count; i += isOdd ? 1 : 2) {
        const float angle = static_cast<float>(i) * step;
        angles.push_back(isOdd ? -angle : angle);
        angles.push_back(isOdd ? angle : -angle);
    }
    return angles;
}

float NumericExtension::Average(const std::vector<float>& source)
{
    if (source.empty()) throw std::invalid_argument("empty source");
    // A double keeps the small values that a float sum would lose in a long list.
    double sum = 0;
    for (const float value : source) sum += value;
    return static_cast<float>(sum / static_cast<double>(source.size()));
}

Vector3 Vector3Extension::ToVector3(std::string_view value)
{
    // Parentheses are removed only as a pair. Parts after the third are ignored.
    if (value.starts_with('(') && value.ends_with(')')) value = value.substr(1, value.size() - 2);
    const auto parts = StringManipulationExtension::Split(value, ',');
    if (parts.size() < 3) throw TypeMismatch(value, "Vector3");
    using Parse = StringAndGenericTypeExchangeExtension;
    return {Parse::ToType<float>(parts[0]), Parse::ToType<float>(parts[1]), Parse::ToType<float>(parts[2])};
}

Quaternion QuaternionExtension::ToQuaternion(std::string_view value)
{
    return Quaternion::FromAngles(Vector3Extension::ToVector3(value));
}
