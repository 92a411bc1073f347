// Shows on a label how much the player has of something that is needed, such as "5/20". The colour shows whether it's
// enough.
#pragma once

#include "common/ui_settings.h"
#include "core/format.h"
#include "engine/widgets/label.h"

#include <string>
#include <string_view>
#include <type_traits>

struct AmountLabelExtensions {
    // From `omissionAmount` on, `omissionString` (by default "*") replaces the current amount. If that amount is too
    // small, `consumable` selects the colour: it says whether the player can still provide what is missing.
    //
    //   SetAvailableAmountFormat(*label, "{0}/{1}", held, needed, "N0", 1000, canPay);
    template <class Value>
    static void SetAvailableAmountFormat(Label& label, std::string_view labelFormat, Value currentAmount,
                                         std::type_identity_t<Value> requiredAmount, std::string_view valueFormat,
                                         std::type_identity_t<Value> omissionAmount, std::string_view omissionString,
                                         bool consumable)
    {
        label.text = FormatText(labelFormat,
                                currentAmount < omissionAmount ? ToText(currentAmount, valueFormat)
                                                               : std::string(omissionString),
                                ToText(requiredAmount, valueFormat));
        const UISettings::ColorPalette& colors = UISettings::i->color;
        label.color = currentAmount >= requiredAmount ? colors.detailAvailable
                      : consumable                    ? colors.detailConsumable
                                                      : colors.detailUnavailable;
    }
    template <class Value>
    static void SetAvailableAmountFormat(Label& label, std::string_view labelFormat, Value currentAmount,
                                         std::type_identity_t<Value> requiredAmount, std::string_view valueFormat,
                                         std::type_identity_t<Value> omissionAmount, bool consumable)
    {
        SetAvailableAmountFormat(label, labelFormat, currentAmount, requiredAmount, valueFormat, omissionAmount, "*",
                                 consumable);
    }
};
