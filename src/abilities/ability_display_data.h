// Fills the tokens in ability texts with the ability's values:
//
//   "Deals {Main.Power.Factor}% of power as {Main.Element} damage. Adds {Buff.Target.ALL.Descriptions}."
//
// ability_display_data.cpp lists all tokens.
#pragma once

#include "abilities/ability_data.h"
#include "abilities/ability_target_model.h"

#include <optional>
#include <string>
#include <string_view>

struct ElementExtensions {
    // Returns the translation key of the element's name, such as "#ENUM_ELEMENT_FIRE".
    static std::string ToTranslationKey(Element element);
};

// A view of the values of a definition or a live ability. It must not outlive them.
struct AbilityDisplayData {
    const AbilityTargetModel &main, &splash;
    const AbilityBuffData& buff;
    const AbilityProjectileData& projectile;
    const std::string& summonModel;

    // Returns the translation of `term` with its tokens filled in.
    std::string Tokenize(std::string_view term) const;
    // Skips models that have no row in BuffTable.
    static std::string GetCommaSeparatedBuffDescriptions(const std::vector<std::string>& models);
    static std::string GetCommaSeparatedUnitEffectTitles(const std::vector<UnitEffectReference*>& effects);

private:
    std::optional<std::string> BuffValue(std::string_view token) const;
};
