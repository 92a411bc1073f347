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
    // Shows the current and the required amount, and sets the colour. If the current amount suffices and is at least
    // `omissionAmount`, `omissionString` replaces it, by default "*". If the player has too little, the colour depends
    // on `consumable`: whether they can still provide enough.
    //
    //   SetAvailableAmountFormat(*label, "{0}/{1}", held, needed, "N0", 1000, canPay);
    template <class Value>
    static void SetAvailableAmountFormat(Label& label, std::string_view labelFormat, Value currentAmount,
                                         std::type_identity_t<Value> requiredAmount, std::string_view valueFormat,
                                         std::type_identity_t<Value> omissionAmount, std::string_view omissionString,
                                         bool consumable)
    {
        const bool isEnough = currentAmount >= requiredAmount;
        label.text = FormatText(labelFormat,
                                isEnough && currentAmount >= omissionAmount ? std::string(omissionString)
                                                                            : ToText(currentAmount, valueFormat),
                                ToText(requiredAmount, valueFormat));
        const UISettings::ColorPalette& colors = UISettings::i->color;
        label.color = isEnough     ? colors.detailAvailable
                      : consumable ? colors.detailConsumable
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
