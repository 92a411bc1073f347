#include "figures/material_control.h"

#include "figures/figure_state_colors.h"
#include "platform/world/world_view.h"
#include "units/unit.h"

DEFINE_CLASS(MaterialControl)

namespace {
// The conditions that show, the strongest first.
template <class Step>
void ForEachSkin(Unit& unit, Step step)
{
    using enum SkinStateName;
    const FigureStateColors& colors = *FigureStateColors::i;
    step(Focused, unit.isFocused, colors.focused);
    step(Stucked, unit.isStucked, colors.stucked);
    step(Stonized, unit.isStonized, colors.stonized);
    step(Frozen, unit.isFrozen, colors.frozen);
    step(Sentenced, unit.isSentenced, colors.sentenced);
    step(Chilling, unit.isChilling, colors.chilling);
    step(Burning, unit.isBurning, colors.burning);
    step(Poisoned, unit.isPoisoned, colors.poisoned);
    step(Invisible, unit.isInvisible, colors.invisible);
    step(Berserked, unit.isBerserked, colors.berserked);
}
}

void MaterialControl::CacheComponents()
{
    skins.clear();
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
    ForEachSkin(*figure->unit, [this](SkinState, ModifiableValue& flag, auto&) {
        flag.onChangeSimple.Add(Bind<&MaterialControl::RenderSkinState>(this));
    });
    RenderSkinState();
}

void MaterialControl::UnregisterFlagEvents()
{
    ForEachSkin(*figure->unit, [this](SkinState, ModifiableValue& flag, auto&) {
        flag.onChangeSimple.Remove(Bind<&MaterialControl::RenderSkinState>(this));
    });
}

void MaterialControl::RenderSkinState()
{
    SkinState strongest = SkinState::Normal;
    if (figure->unit)
        ForEachSkin(*figure->unit, [&](SkinState state, const IModifiableBoolean& flag, auto&) {
            // A core is struck by all at once, and would never be seen in its own colours.
            const bool shows = state == SkinState::Focused || !figure->unit->isCore();
            if (strongest == SkinState::Normal && shows && flag.isTrue()) strongest = state;
        });
    SetSkinState(strongest);
}

void MaterialControl::SetSkinState(SkinState value, bool force)
{
    if (value == _skinState && !force) return;
    _skinState = value;
    for (const char* key : {Key::DISSOLVE_STEP, Key::TONE_COLOR, Key::TONE_INTENSITY}) Reset(key);
    if (value != SkinState::Normal)
        ForEachSkin(*figure->unit, [&](SkinState state, auto&, const FigureStateColors::Context& look) {
            if (state != value) return;
            Set(Key::TONE_COLOR, look.color);
            Set(Key::TONE_INTENSITY, look.intensity);
        });
    onSkinStateChange.Raise(value);
}

void MaterialControl::Set(std::string_view key, const Material::Value& value)
{
    for (const Skin& skin : skins)
        if (skin.renderer && skin.renderer->material.Has(key)) skin.renderer->material.Set(key, value);
}

void MaterialControl::Reset(std::string_view key)
{
    for (const Skin& skin : skins)
        if (const Material::Value* value = skin.backup.Find(key); value && skin.renderer)
            skin.renderer->material.Set(key, *value);
}
