/*
 * Shows texts over the battlefield with labels that are reused from one pool per class. Play()
 * takes a label from its pool, and Show() fills, activates and registers it for "Update" events.
 * Each event then animates it until Dispose() unregisters and parks it. The object's active flag
 * tells a label in use from a parked one, so it has to change together with the pool's list.
 */
#include "screens/battle/floating_labels.h"

#include "abilities/buff.h"
#include "abilities/damage.h"
#include "common/clock.h"
#include "core/format.h"
#include "events/events.h"
#include "screens/battle/battle_hud.h"
#include "stages/stage_table.h"
#include "ui/ui.h"
#include "units/unit.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(UIFloatingLabel)
DEFINE_CLASS(UIFloatingDamage)
DEFINE_CLASS(UIBuffTimer)

static constexpr Vector3 parkingPlace{-9999, -9999, -9999};

// The settings and the container are given as functions because HudSettings::i and UI::i may not
// exist yet when this static object is initialized. They are looked up at each use.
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
    // container() and settings() use these two instances without a check, so both are tested
    // first.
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
    // Labels can be destroyed while they are parked. They are dropped here, before one could be
    // handed out.
    std::erase_if(parked, [](const Ref<UIFloatingLabel>& label) { return !label || label->isDying(); });
    if (parked.empty() && !Allocate()) return nullptr;
    UIFloatingLabel* instance = parked.back();
    parked.pop_back();
    // Tops up by one label per call, so the stock recovers step by step: with a minimum of 5 and 4
    // left, one is added. A failure does no harm here, as `instance` is already taken.
    if (static_cast<int>(parked.size()) < settings().poolMinimumSize) Allocate();
    return instance;
}

Coroutine UIFloatingLabel::Pool::WarmUp()
{
    for (int made = 0; HudSettings::i && static_cast<int>(parked.size()) < settings().poolInitialSize;) {
        if (!Allocate()) co_return;
        // Spreads the work over frames: an allocation size of 4 pauses after every 5 labels. The
        // added 1 also prevents a division by zero if the setting is 0. After a pause, the loop
        // condition checks HudSettings::i again.
        if (++made % (settings().poolAllocationSize + 1) == 0) co_await NextFrame();
    }
}

Coroutine UIFloatingLabel::WarmUp()
{
    co_await UIFloatingDamage::shared.WarmUp();
    co_await UIBuffTimer::shared.WarmUp();
}

// --- all floating labels

void UIFloatingLabel::Dispose()
{
    Trigger::Unregister(*this);
    // Without this check, disposing a parked label again would list it twice, and two users could
    // receive the same label.
    if (object().isActiveSelf()) pool().Put(*this);
}

void UIFloatingLabel::Show(Vector3 place, const std::string& text, const HudSettings::TextStyle& style)
{
    object().SetWorldPosition(place);
    // A reused label still has the offset of its last use, and UIBuffTimer adds to that offset.
    labelPosition = {};
    if (label) {
        label->font = static_cast<float>(style.fontSize);
        label->text = text;
        label->color = style.color;
    }
    object().SetActive(true);
    // The listener is created on first use and kept when the label is parked. Adding one on each
    // reuse would update the label several times per event.
    if (triggerRegistryList.empty())
        Listen(Events::Update, {.confirm = {this, [this] {
                                                // An earlier listener of this event may have disposed the label.
                                                if (object().isActiveSelf()) OnBattleUpdate();
                                            }}});
    Trigger::Register(*this);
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

// --- numbers of hits and heals

static void Float(const Unit& target, float value, bool isHeal, bool isCritical)
{
    const SceneObject* anchor = BattleHud::AnchorOf(&target);
    if (!anchor || !HudSettings::i) return;
    const auto& settings = HudSettings::i->floatingDamage;
    const auto& side = target.attribute.faction() == UnitFactionName::Player ? settings.ally : settings.enemy;
    const auto& style =
        isHeal ? (isCritical ? side.heal_CRITICAL : side.heal) : (isCritical ? side.damage_CRITICAL : side.damage);
    UIFloatingDamage::Play(anchor->WorldPosition(), ToText(value, "F0"), style);
}

void UIFloatingDamage::ShowHit(const Unit& target, const Damage& damage)
{
    const bool isShown = damage.context != AbilityContext::Buff ||
                         (HudSettings::i && HudSettings::i->floatingDamage.useFloatingDamageByBuff);
    if (isShown && damage.finalPower > 0) Float(target, damage.finalPower, damage.isHeal, damage.isCritical);
}

void UIFloatingDamage::ShowRegeneration(const Unit& target, float value)
{
    Float(target, value, true, false);
}

UIFloatingDamage* UIFloatingDamage::Play(Vector3 worldPosition, const std::string& text,
                                         const HudSettings::FloatingDamage::Setting& setting)
{
    // The pool returns the base type, so this cast relies on the template in `floatingDamage`
    // carrying a UIFloatingDamage.
    auto* played = static_cast<UIFloatingDamage*>(UI::i && HudSettings::i ? shared.Get() : nullptr);
    if (!played) return nullptr;
    played->duration = 0;
    played->Show(StageExtension::ToUIPoint(worldPosition), text, setting);
    // Needs the new position that Show() has just set. AnimateNow() then replaces the transparency
    // and size left from the last use.
    played->FadeNeighbors();
    played->AnimateNow();
    return played;
}

void UIFloatingDamage::FadeNeighbors()
{
    constexpr float faded = 0.8f; // numbers nearby skip to this share of their duration, to disappear sooner
    constexpr Vector2 room{90, 70};
    const Vector3 place = object().WorldPosition();
    for (const auto& other : object().Parent()->Children()) {
        // Parked labels remain children of the container, but they are inactive and so are
        // skipped.
        auto* number = other->isActiveSelf() && other.get() != &object() ? other->Get<UIFloatingDamage>() : nullptr;
        if (!number) continue;
        const Vector3 way = other->WorldPosition() - place;
        if (std::abs(way.x) < room.x && std::abs(way.y) < room.y)
            number->duration = std::max(number->duration, faded * HudSettings::i->floatingDamage.duration);
    }
}

void UIFloatingDamage::OnBattleUpdate()
{
    // Tested before drawing, so the time passed to the curves stays below 1.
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

// --- countdowns of buffs

void UIBuffTimer::ShowSentence(const Buff& sentence)
{
    const SceneObject* anchor = BattleHud::AnchorOf(sentence.target);
    if (anchor && HudSettings::i) Play(*anchor, sentence, HudSettings::i->buffTimer.deathSentence);
}

UIBuffTimer* UIBuffTimer::Play(const SceneObject& pivot, const Buff& buff,
                               const HudSettings::BuffTimer::Setting& setting)
{
    auto* played = static_cast<UIBuffTimer*>(UI::i && HudSettings::i ? shared.Get() : nullptr);
    if (!played) return nullptr;
    played->Show(StageExtension::ToUIPoint(pivot.WorldPosition()), buff.GetTimerText(), setting);
    played->buff = &buff;
    // Remembered separately, so that OnBattleUpdate() notices if the buff's own target changes.
    played->target = buff.target;
    played->AnimateNow(0);
    return played;
}

void UIBuffTimer::OnBattleUpdate()
{
    if (!buff || !buff->target || buff->target != target) return Dispose();
    const SceneObject* anchor = BattleHud::AnchorOf(target);
    const float left = buff->remainTime();
    // The label then stays where it is with its last text. It is disposed only once the buff is
    // gone or its target has changed.
    if (!anchor || left <= 0) return;
    object().SetWorldPosition(StageExtension::ToUIPoint(anchor->WorldPosition()));
    if (label) label->text = buff->GetTimerText();
    // Restarts the curves every second: 2.3 seconds left give 3 - 2.3 = 0.7, and at exactly 2 the
    // time is 0 again.
    AnimateNow(std::ceil(left) - left);
}

// Moves the label up a little more in each frame. `travelDistance` is for 60 frames per second: at other frame rates
// and battle speeds, the steps are larger or smaller.
void UIBuffTimer::AnimateNow(float time)
{
    const HudSettings::BuffTimer& settings = HudSettings::i->buffTimer;
    const float frames = CLOCK::i->deltaTime() * 60;
    // Continues from the offset that the previous Animate() stored, so the label keeps rising when
    // the curves restart.
    Animate(time, labelPosition + Vector3{0, frames * settings.travelDistance * settings.positionCurve.At(time), 0});
}
