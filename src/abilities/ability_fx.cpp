#include "abilities/ability_fx.h"

// The five columns of one moment: fx_caster_hit_muzzle, fx_caster_hit_hud …
#define FX_MOMENT(moment)                                                                                              \
    (std::string, fx_##moment##_muzzle), (std::string, fx_##moment##_hud), (std::string, fx_##moment##_center),        \
        (std::string, fx_##moment##_origin), (std::string, fx_##moment##_shadow)
#define FX_MOMENT_ATTACHMENT(moment)                                                                                   \
    FXAttachment(scheme.__fx_##moment##_muzzle(), scheme.__fx_##moment##_hud(), scheme.__fx_##moment##_center(),       \
                 scheme.__fx_##moment##_origin(), scheme.__fx_##moment##_shadow())

class AbilityFxScheme : public InstanceScheme, public IPrototype {
public:
    using TextList = std::vector<std::string>;

    // clang-format off
    PROTOTYPE_FIELDS((model, parent),
        FX_MOMENT(casting_start),
        FX_MOMENT(caster_start), FX_MOMENT(caster_hit), FX_MOMENT(caster_abshit), FX_MOMENT(caster_end),
        (std::string, fx_position_start), (std::string, fx_position_hit), (std::string, fx_position_end),
        FX_MOMENT(target_start), FX_MOMENT(target_hit), FX_MOMENT(target_abshit), FX_MOMENT(target_end),
        (TextList, fx_cache))
    // clang-format on

    std::string_view PrototypeID() const override { return model; }

protected:
    std::string GetMID() const override { return model; }
};

void AbilityFxReference::SubInitializeData(const AbilityFxScheme& scheme)
{
    const auto onGround = [](std::string name) {
        return FXAttachment("None", "None", "None", "None", std::move(name));
    };

    model = scheme.model;
    data.casting = FX_MOMENT_ATTACHMENT(casting_start);
    data.caster = {FX_MOMENT_ATTACHMENT(caster_start), FX_MOMENT_ATTACHMENT(caster_hit),
                   FX_MOMENT_ATTACHMENT(caster_abshit), FX_MOMENT_ATTACHMENT(caster_end)};
    data.position = {onGround(scheme.__fx_position_start()), onGround(scheme.__fx_position_hit()), noParticles,
                     onGround(scheme.__fx_position_end())};
    data.target = {FX_MOMENT_ATTACHMENT(target_start), FX_MOMENT_ATTACHMENT(target_hit),
                   FX_MOMENT_ATTACHMENT(target_abshit), FX_MOMENT_ATTACHMENT(target_end)};
    data.cache = scheme.__fx_cache();
}

AbilityFxTable::AbilityFxTable() = default;
AbilityFxTable::~AbilityFxTable() = default;
DEFINE_CLASS(AbilityFxTable)
