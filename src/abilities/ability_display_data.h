// The texts of abilities, which fill themselves from the ability's values:
//
//   "Deals {Main.Power.Factor}% of power as {Main.Element} damage. Adds {Buff.Target.ALL.Descriptions}."
//
// ability_display_data.cpp lists what they may ask for.
#pragma once

#include "abilities/ability_data.h"
#include "abilities/ability_target_model.h"

#include <optional>
#include <string>
#include <string_view>

struct ElementExtensions {
    // The term of the element's name, such as "#ENUM_ELEMENT_FIRE".
    static std::string ToTranslationKey(Element element);
};

// The values of a definition, or those that a live ability has by now.
struct AbilityDisplayData {
    const AbilityTargetModel &main, &splash;
    const AbilityBuffData& buff;
    const AbilityProjectileData& projectile;
    const std::string& summonModel;

    // The translation of a term, filled in.
    std::string Tokenize(std::string_view term) const;
    // Models without a buff are passed over.
    static std::string GetCommaSeparatedBuffDescriptions(const std::vector<std::string>& models);
    static std::string GetCommaSeparatedUnitEffectTitles(const std::vector<UnitEffectReference*>& effects);

private:
    std::optional<std::string> BuffValue(std::string_view token) const;
};
