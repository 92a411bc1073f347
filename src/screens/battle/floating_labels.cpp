#include "screens/battle/floating_labels.h"

#include "abilities/buff.h"
#include "common/clock.h"
#include "data/events.h"
#include "stages/stage.h"
#include "ui/ui.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(UIFloatingLabel)
DEFINE_CLASS(UIFloatingDamage)
DEFINE_CLASS(UIBuffTimer)

static constexpr Vector3 parkingPlace{-9999, -9999, -9999};

UIFloatingLabel::Pool UIFloatingDamage::shared{
    []() -> const HudSettings::FloatingLabel& { return HudSettings::i->floatingDamage; },
    []() -> SceneObject* { return UI::i->floatingDamageContainer; },
    {}};
UIFloatingLabel::Pool UIBuffTimer::shared{
    []() -> const HudSettings::FloatingLabel& { return HudSettings::i->buffTimer; },
    []() -> SceneObject* { return UI::i->buffTimerContainer; },
    {}};

// --- the pool

bool UIFloatingLabel::Pool::Allocate()
{
    SceneObject* parent = UI::i && HudSettings::i ? container() : nullptr;
    if (!parent || !settings().prefab) return false;
    auto* made = AddChild(*parent, *settings().prefab).Get<UIFloatingLabel>();
    if (made) Put(*made);
    return made;
}

void UIFloatingLabel::Pool::Put(UIFloatingLabel& instance)
{
    instance.object().SetWorldPosition(parkingPlace);
    instance.object().SetActive(false);
    parked.emplace_back(&instance);
}

UIFloatingLabel* UIFloatingLabel::Pool::Get()
{
    std::erase_if(parked, [](const Ref<UIFloatingLabel>& label) { return !label || label->isDying(); });
    if (parked.empty() && !Allocate()) return nullptr;
    UIFloatingLabel* instance = parked.back();
    parked.pop_back();
    if (static_cast<int>(parked.size()) < settings().poolMinimumSize) Allocate();
    return instance;
}

Routine UIFloatingLabel::Pool::WarmUp()
{
    for (int made = 0; HudSettings::i && static_cast<int>(parked.size()) < settings().poolInitialSize;) {
        if (!Allocate()) co_return;
        if (++made % (settings().poolAllocationSize + 1) == 0) co_await NextFrame();
    }
}

// --- what both have in common

void UIFloatingLabel::Dispose()
{
    if (object().isActiveSelf()) pool().Put(*this);
}

void UIFloatingLabel::Show(Vector3 place, const std::string& text, const HudSettings::TextStyle& style)
{
    object().SetWorldPosition(place);
    labelPosition = {};
    if (label) {
        label->font = static_cast<float>(style.fontSize);
        label->text = text;
        label->color = style.color;
    }
    object().SetActive(true);
}

void UIFloatingLabel::Animate(float time, Vector3 offset)
{
    labelPosition = offset;
    if (!label) return;
    const HudSettings::FloatingLabel& settings = pool().settings();
    const float scale = settings.scaleCurve.At(time);
    label->alpha = settings.alphaCurve.At(time);
    label->object().scale = {scale, scale, scale};
    label->object().position = labelPosition;
}

// --- the numbers of hits and heals

UIFloatingDamage* UIFloatingDamage::Play(Vector3 worldPosition, const std::string& text,
                                         const HudSettings::FloatingDamage::Setting& setting)
{
    auto* played = static_cast<UIFloatingDamage*>(UI::i && HudSettings::i ? shared.Get() : nullptr);
    if (!played) return nullptr;
    if (played->triggerRegistryList.empty())
        played->Listen(Events::Update, {.confirm = Bind<&UIFloatingDamage::OnBattleUpdate>(played)});
    played->duration = 0;
    played->Show(StageExtension::ToUIPoint(worldPosition), text, setting);
    played->PushOthersAway();
    played->AnimateNow();
    if (Trigger::i) Trigger::i->Register(*played);
    return played;
}

void UIFloatingDamage::PushOthersAway()
{
    constexpr float pushed = 0.8f; // of its time has gone for a number that has to give way
    constexpr Vector2 room{90, 70};
    const Vector3 place = object().WorldPosition();
    for (const auto& other : object().Parent()->Children()) {
        auto* number = other->isActiveSelf() && other.get() != &object() ? other->Get<UIFloatingDamage>() : nullptr;
        if (!number) continue;
        const Vector3 way = other->WorldPosition() - place;
        if (std::abs(way.x) < room.x && std::abs(way.y) < room.y)
            number->duration = std::max(number->duration, pushed * HudSettings::i->floatingDamage.duration);
    }
}

void UIFloatingDamage::OnBattleUpdate()
{
    if (!object().isActiveSelf()) return; // parked earlier in this report
    if (duration >= HudSettings::i->floatingDamage.duration) return Dispose();
    AnimateNow();
    duration += CLOCK::i->deltaTime();
}

void UIFloatingDamage::AnimateNow()
{
    const HudSettings::FloatingDamage& settings = HudSettings::i->floatingDamage;
    const float time = duration / settings.duration;
    Animate(time, {0, settings.positionCurve.At(time), 0});
}

void UIFloatingDamage::Dispose()
{
    if (Trigger::i) Trigger::i->Unregister(*this);
    UIFloatingLabel::Dispose();
}

// --- the seconds that a buff has left

UIBuffTimer* UIBuffTimer::Play(const SceneObject& pivot, const Buff& buff,
                               const HudSettings::BuffTimer::Setting& setting)
{
    auto* played = static_cast<UIBuffTimer*>(UI::i && HudSettings::i ? shared.Get() : nullptr);
    if (!played) return nullptr;
    played->Show(StageExtension::ToUIPoint(pivot.WorldPosition()), buff.GetTimerText(), setting);
    played->AnimateNow(0);
    return played;
}

void UIBuffTimer::Follow(const Buff& buff, const SceneObject& pivot)
{
    const float left = buff.remainTime();
    if (left <= 0) return;
    object().SetWorldPosition(StageExtension::ToUIPoint(pivot.WorldPosition()));
    if (label) label->text = buff.GetTimerText();
    AnimateNow(std::ceil(left) - left);
}

// Each second rises anew.
void UIBuffTimer::AnimateNow(float time)
{
    const HudSettings::BuffTimer& settings = HudSettings::i->buffTimer;
    Animate(time, {0, settings.travelDistance * settings.positionCurve.At(time), 0});
}
