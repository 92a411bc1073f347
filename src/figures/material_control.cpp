/*
 * Shows the state of a unit on the materials of its body. CacheComponents stores a copy of each
 * material, and this copy is what the reset methods restore. Between activation and deactivation,
 * a change of a flag runs RenderSkinState, which picks one state and passes it to SetSkinState;
 * tints therefore replace each other and never mix. Enabling, initializing and disabling the
 * figure force the body back to normal.
 */
#include "figures/material_control.h"

#include "engine/world/world_view.h"
#include "figures/figure_state_colors.h"
#include "units/conditions.h"
#include "units/unit.h"

DEFINE_CLASS(MaterialControl)

template <class Step>
static void ForEachFlag(Unit& unit, Step step)
{
    // FindSkinState tests these two flags outside the condition list, so they need their own
    // subscriptions.
    step(unit.isFocused);
    step(unit.isStucked);
    for (const Condition& condition : Condition::list)
        if (condition.skin != SkinStateName::Normal) step(condition.Flag(unit));
}

void MaterialControl::CacheComponents()
{
    skins.clear();
    // The material is copied here, so this must run before the first tint; otherwise the tint
    // would become the state to restore.
    for (WorldRenderer* skin : object().GetAllBelow<WorldRenderer>()) skins.push_back({skin, skin->material});
}

void MaterialControl::RegisterBaseEvents()
{
    figure->onEnable.Add(Bind<&MaterialControl::ResetState>(this));
    figure->onInitialize.Add(Bind<&MaterialControl::ResetState>(this));
    figure->onActivate.Add(Bind<&MaterialControl::RegisterFlagEvents>(this));
    figure->onDeactivate.Add(Bind<&MaterialControl::UnregisterFlagEvents>(this));
    figure->onDisable.Add(Bind<&MaterialControl::ResetState>(this));
}

void MaterialControl::RegisterFlagEvents()
{
    ForEachFlag(*figure->unit, [this](ModifiableValue& flag) {
        flag.onChangeSimple.Add(Bind<&MaterialControl::RenderSkinState>(this));
    });
    // Flags set before the subscription raise no event now, so their state is drawn once by hand.
    RenderSkinState();
}

void MaterialControl::UnregisterFlagEvents()
{
    ForEachFlag(*figure->unit, [this](ModifiableValue& flag) {
        flag.onChangeSimple.Remove(Bind<&MaterialControl::RenderSkinState>(this));
    });
}

MaterialControl::SkinState MaterialControl::FindSkinState() const
{
    const Unit* unit = figure->unit;
    if (!unit) return SkinState::Normal;
    // Focus beats everything else, then hits, then the first condition in list order that has a
    // skin and holds.
    if (unit->isFocused.isTrue()) return SkinState::Focused;
    // A core is hit all the time: with the tint of hits, its own colours would never be seen.
    if (unit->isStucked.isTrue() && !unit->isCore()) return SkinState::Stucked;
    for (const Condition& condition : Condition::list)
        if (condition.skin != SkinState::Normal && condition.Holds(*unit)) return condition.skin;
    return SkinState::Normal;
}

void MaterialControl::RenderSkinState()
{
    SetSkinState(FindSkinState());
}

void MaterialControl::SetSkinState(SkinState value, bool force)
{
    // `force` matters to ResetState: SetDissolve changes the materials but not `_skinState`, so a
    // dissolved body can still count as `Normal` and would be skipped here.
    if (value == _skinState && !force) return;
    _skinState = value;
    // Restoring first clears the previous tint. For `Normal` this is the whole job; for other
    // states the tone is then written on top. It also undoes a dissolve in progress.
    for (const char* key : {Key::DISSOLVE_STEP, Key::TONE_COLOR, Key::TONE_INTENSITY}) Reset(key);
    const FigureStateColors::Context* look = value == SkinState::Normal ? nullptr : FigureStateColors::i->Find(value);
    if (look) {
        Set(Key::TONE_COLOR, look->color);
        Set(Key::TONE_INTENSITY, look->intensity);
    }
    onSkinStateChange.Raise(value);
}

void MaterialControl::Set(std::string_view key, const Material::Value& value)
{
    // The renderer is tested because it is held by a Ref and may be gone while its entry remains.
    // Materials without the key are left alone.
    for (const Skin& skin : skins)
        if (skin.renderer && skin.renderer->material.Has(key)) skin.renderer->material.Set(key, value);
}

void MaterialControl::ResetMaterials()
{
    // Replaces the whole material, including values changed under keys that SetSkinState doesn't
    // touch.
    for (const Skin& skin : skins)
        if (skin.renderer) skin.renderer->material = skin.backup;
}

void MaterialControl::Reset(std::string_view key)
{
    // A key that the copy lacks has no value to go back to, so the material keeps what it has.
    for (const Skin& skin : skins)
        if (const Material::Value* value = skin.backup.Find(key); value && skin.renderer)
            skin.renderer->material.Set(key, *value);
}
