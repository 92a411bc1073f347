#include "ui/widgets/count_up.h"

#include "core/format.h"
#include "engine/game_time.h"
#include "engine/widgets/label.h"

#include <algorithm>
#include <cstdlib>

DEFINE_CLASS(CountUp)

void CountUp::OnEnable()
{
    StartCoroutine(Count());
}

Coroutine CountUp::Count()
{
    const Ref<Label> label = object().Get<Label>();
    if (!label) co_return;
    const std::string whole = label->text;
    std::string digits = whole;
    std::erase(digits, ',');
    char* end = nullptr;
    const long long amount = std::strtoll(digits.c_str(), &end, 10);
    if (digits.empty() || *end != '\0') co_return; // leave texts such as "1.2M" as they are
    for (float passed = 0; passed < seconds; passed += GameTime::delta) {
        // `left` falls evenly from 1 to 0. Squaring it makes the number rise more slowly towards the end.
        const double left = 1 - passed / seconds;
        label->text = ToText(static_cast<std::int64_t>(static_cast<double>(amount) * (1 - left * left)), "N0");
        co_await NextFrame();
    }
    label->text = whole;
}
