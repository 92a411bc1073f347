#include "screens/battle/ability_gizmo.h"

#include "abilities/ability.h"
#include "abilities/ability_target_search.h"
#include "common/clock.h"
#include "common/ui_settings.h"
#include "core/battle_camera.h"
#include "core/format.h"
#include "core/job.h"
#include "data/resource_cache.h"
#include "engine/collider.h"
#include "engine/world/world_puppet.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/battle/ui_skill_console.h"
#include "stages/battle_area.h"
#include "stages/stage.h"
#include "units/unit.h"

#include <algorithm>
#include <ranges>
#include <utility>

DEFINE_CLASS(AbilityGizmo)
DEFINE_CLASS(AbilityRangeGizmo)

static constexpr Vector3 outOfSight{0, -99, 0}; // where new indicators wait for their first frame

// Creates an object from a template in World/Gizmos.
template <class T>
static T* LoadGizmo(const std::string& name)
{
    const auto* original = ResourceCache::LoadWorld<SceneObject>({"Gizmos", name});
    return original ? Clone(*original).template Get<T>() : nullptr;
}

static void Paint(const std::vector<Ref<WorldSprite>>& sprites, Color color)
{
    for (const Ref<WorldSprite>& sprite : sprites)
        if (sprite) sprite->color = color.WithAlpha(sprite->color.a);
}

static std::vector<Ref<WorldSprite>> SpritesOf(const SceneObject& object)
{
    const auto found = object.GetAllBelow<WorldSprite>();
    return {found.begin(), found.end()};
}

static bool isSkillInPlay(const UISkillButton* button)
{
    return Stage::current() && !Stage::current()->isConcluded() && button && button->ability &&
           button->ability->caster && button->ability->caster->figure;
}

AbilityGizmo* AbilityGizmo::Load(UISkillButton& button)
{
    if (!isSkillInPlay(&button)) return nullptr;
    const AbilityGizmoName kind = button.ability->reference->gizmo;
    auto* gizmo = LoadGizmo<AbilityGizmo>(FormatText("AbilityGizmo_{0}", EnumName(kind)));
    if (gizmo) gizmo->Initialize(button);
    return gizmo;
}

void AbilityGizmo::Initialize(UISkillButton& button)
{
    skillButton = &button;
    skill = button.ability;
    skill->isAimed = true;
    object().SetWorldPosition(outOfSight);
    forwardCache = caster().object().Forward();
    renderers = SpritesOf(object());
    if (viewRangeGizmo()) rangeGizmo = AbilityRangeGizmo::Load(button);
    ChangeGizmoColor();
}

Coroutine AbilityGizmo::Clear()
{
    std::vector<Ref<AbilityGizmo>> left;
    for (AbilityGizmo* gizmo : SceneObject::Root().GetAllBelow<AbilityGizmo>()) left.emplace_back(gizmo);
    for (const Ref<AbilityGizmo>& gizmo : std::views::reverse(left)) {
        if (gizmo) Destroy(gizmo->object()); // its OnDisable() also removes the range ring
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

// --- for subclasses

const Ability& AbilityGizmo::ability() const
{
    return *skillButton->ability;
}
const Figure& AbilityGizmo::caster() const
{
    return *ability().caster->figure;
}
Vector3 AbilityGizmo::casterPosition() const
{
    return caster().object().WorldPosition();
}
float AbilityGizmo::casterRadius() const
{
    return caster().box->WorldRadius();
}
float AbilityGizmo::minimumRange() const
{
    return ability().main.range.min;
}
float AbilityGizmo::maximumRange() const
{
    return ability().main.range.max;
}
float AbilityGizmo::splashRadius() const
{
    return AbilityTargetSearch::GetSplashRadius(ability());
}
bool AbilityGizmo::isSplashTarget(const Unit& unit) const
{
    return unit.isLive() && AbilityTargetValidation::IsValidTarget(unit, ability(), ability().splash);
}

void AbilityGizmo::CastAt(Vector3 point, bool walksIntoRange)
{
    Unit& unit = *ability().caster;
    unit.target->SetPosition(point);
    unit.figure->AI->SetFigureStateID(walksIntoRange ? FigureStateID::Skill_START : FigureStateID::Skill_HIT);
}

void AbilityGizmo::CastAt(Unit* unit)
{
    Unit& caster = *ability().caster;
    caster.target->SetEntity(unit);
    caster.figure->AI->SetFigureStateID(FigureStateID::Skill_START);
}

void AbilityGizmo::Execute()
{
    if (isSkillInPlay(skillButton)) OnExecute();
}

void AbilityGizmo::Cancel()
{
    if (isSkillInPlay(skillButton) && ability().caster->isLive())
        ability().caster->figure->object().SetForward(forwardCache);
}

// --- each frame

void AbilityGizmo::OnEnable()
{
    list.push_back(this);
    if (!UISkillConsole::i) return;
    UISkillConsole::i->SetDragging(true);
    CLOCK::Count(&CLOCK::slowEffectAgentCount, 1);
}

void AbilityGizmo::OnDisable()
{
    std::erase(list, this);
    if (skill) skill->isAimed = false;
    if (rangeGizmo) Destroy(rangeGizmo->object());
    UpdateFocusing();
    if (!UISkillConsole::i) return;
    UISkillConsole::i->SetDragging(!list.empty());
    CLOCK::Count(&CLOCK::slowEffectAgentCount, -1);
}

void AbilityGizmo::OnUpdate()
{
    if (!isSkillInPlay(skillButton)) return;
    UpdateTarget();
    UpdateTransform();
    UpdateRangeCheck();
    UpdateFocusing();
    const Vector3 aim = target() ? target()->figure->object().WorldPosition() : dragPoint;
    ability().caster->figure->object().SetForward(aim - casterPosition());
}

bool AbilityGizmo::isMainTarget(const Unit& unit) const
{
    return AbilityTargetValidation::IsValidCombatantTarget(unit, ability(), ability().main);
}

void AbilityGizmo::SetTarget(Unit* value)
{
    if (aimedAt && aimedAt != value) aimedAt->isFocused.SetBaseValue(false);
    aimedAt = value;
    if (aimedAt) aimedAt->isFocused.SetBaseValue(true);
}

void AbilityGizmo::UpdateTarget()
{
    if (isNonTarget()) return;
    if (Unit* found = FindTarget(); found != aimedAt) SetTarget(found);
}

// Returns the unit whose figure is nearest to the finger on the screen, at most a thumb's width away. Only considers
// units for which `counts` returns true. If several figures are under the finger, returns the one in front.
template <class Condition>
Unit* AbilityGizmo::FindBody(Condition counts) const
{
    static constexpr float thumb = 36; // screen units
    const Camera* camera = BattleCamera::i;
    Unit* found = nullptr;
    std::pair<float, float> nearest{thumb, 0}; // distances from the finger and from the camera
    for (Unit* unit : Unit::activeList) {
        const auto* body = unit->figure && camera ? unit->figure->object().GetBelow<WorldPuppet>() : nullptr;
        if (!body || !counts(*unit)) continue;
        const std::pair way{body->DistanceTo(finger, *camera), camera->ToInterface(unit->figure->position()).z};
        if (way >= nearest) continue;
        nearest = way;
        found = unit;
    }
    return found;
}

bool AbilityGizmo::isTooEarly() const
{
    return FindBody([&](const Unit& unit) {
        return !unit.isRecognizable() && !unit.isConsumed &&
               AbilityTargetValidation::IsValidTarget(unit, ability(), ability().main);
    });
}

// Prefers the figure under the finger, because the ground point under the finger is metres behind that figure. If no
// figure is there, keeps the old target while that is near the ground point, or else takes another unit near the point.
Unit* AbilityGizmo::FindTarget() const
{
    static constexpr float reach = 1; // metres
    Unit* found = FindBody([&](const Unit& unit) { return isMainTarget(unit); });
    if (found) return found;
    if (aimedAt && aimedAt->figure && isMainTarget(*aimedAt) &&
        (aimedAt->figure->position() - dragPoint).LengthSquared() <= reach * reach)
        return aimedAt;
    const auto near = std::ranges::find_if(Unit::activeList, [&](const Unit* unit) {
        return BATTLEAREA::CircularIntersects(*unit, dragPoint, reach) && isMainTarget(*unit);
    });
    return near == Unit::activeList.end() ? nullptr : *near;
}

// Returns whether the casting position is in range. Also returns true if the caster can walk, since it then walks into
// range before it casts.
bool AbilityGizmo::isInReach() const
{
    const float way = (castingPosition - casterPosition()).Length();
    return ability().caster->reference->speed.movement > 0 ||
           (way <= casterRadius() + maximumRange() + RANGE_TOLERANCE &&
            way >= minimumRange() - casterRadius() - RANGE_TOLERANCE);
}

// Returns whether the skill would have an effect if it were cast now. Even if it hits no unit, it may summon units,
// leave a projectile that waits on the battlefield, or strengthen its caster.
bool AbilityGizmo::isOfUseNow() const
{
    const bool isUnaimed = ability().reference->gizmo == AbilityGizmoName::SELF_CIRCULAR;
    return ability().summonReference() || ability().projectile.isStatic() ||
           (isUnaimed && !ability().buff.self.empty()) ||
           std::ranges::any_of(Unit::activeList, [this](const Unit* unit) { return CheckTargetIsInSplashArea(*unit); });
}

void AbilityGizmo::UpdateRangeCheck()
{
    const bool isGood = !isTakenBack && isInReach() && hasAim();
    SetGizmoState(isGood ? State::Executable : State::NonExecutable);
}

const char* AbilityGizmo::Objection() const
{
    if (state == State::Executable || isTakenBack || !isSkillInPlay(skillButton)) return nullptr;
    if (hasAim()) return "Battle_OutOfReach";
    return isTooEarly() ? "Battle_TooEarly" : "Battle_NoTarget";
}

void AbilityGizmo::SetGizmoState(State value)
{
    state = value;
    ChangeGizmoColor();
}

// Colours the indicator by its state. If the skill can be cast but would have no effect yet, uses the colour of the
// range ring.
void AbilityGizmo::ChangeGizmoColor()
{
    if (!UISettings::i || !isSkillInPlay(skillButton)) return;
    const UISettings::ColorPalette& palette = UISettings::i->color;
    Paint(renderers, state == State::NonExecutable ? palette.abilityGizmoNonExecutableColor
                     : isOfUseNow()                ? palette.abilityGizmoExecutableColor
                                                   : palette.abilityRangeGizmoColor);
}

bool AbilityGizmo::WouldHit(const Unit& unit) const
{
    return isActive() && isSkillInPlay(skillButton) && !isTakenBack && CheckTargetIsInSplashArea(unit);
}

// Marks the units that any of the dragged skills would hit.
void AbilityGizmo::UpdateFocusing()
{
    for (Unit* unit : Unit::activeList)
        unit->isFocused.SetBaseValue(
            std::ranges::any_of(list, [unit](const AbilityGizmo* aim) { return aim->WouldHit(*unit); }));
}

// --- range ring

AbilityRangeGizmo* AbilityRangeGizmo::Load(UISkillButton& button)
{
    auto* ring = LoadGizmo<AbilityRangeGizmo>(className);
    if (!ring) return nullptr;
    ring->skillButton = &button;
    ring->object().SetWorldPosition(outOfSight);
    ring->ChangeGizmoColor();
    return ring;
}

void AbilityRangeGizmo::ChangeGizmoColor()
{
    if (UISettings::i) Paint(SpritesOf(object()), UISettings::i->color.abilityRangeGizmoColor);
}

void AbilityRangeGizmo::OnUpdate()
{
    if (!isSkillInPlay(skillButton)) return;
    const Ability& ability = *skillButton->ability;
    const float radius = std::max(ability.main.range.max, 1.f);
    object().SetWorldPosition(ability.caster->figure->object().WorldPosition());
    if (size) size->scale = {radius, radius, radius};
}
