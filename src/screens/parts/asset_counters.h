// Labels that show values of one asset, such as the player's gold, and follow every change.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Asset;

// The base of the labels in this file. Belongs on an object with a Label.
class UIAssetLabel : public UIInstance {
    CLASS(UIAssetLabel, UIInstance)
    FIELDS_OF(Super, SID)

    std::string SID; // the asset, such as "Currency_001"

    void Initialize(const std::string& identifier) override;
    void OnEnableSubRoutine() override { Initialize(SID); }
    void OnDisableSubRoutine() override;

protected:
    void Refresh();
    bool isOwn(const Asset* changed) const;
    virtual std::string text() const = 0;
    virtual Color color() const; // by default, the asset's colour
    Ref<Asset> asset;

private:
    Ref<Label> label;
};

// Shows how much of the asset the player has.
class UIAssetCounter : public UIAssetLabel {
    CLASS(UIAssetCounter, UIAssetLabel)
    FIELDS_OF(Super, viewMaxAmount)

    bool viewMaxAmount = false; // also shows the highest possible amount, as in "20/100"

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;

private:
    bool IsAssetMatched();
};

// Shows the number of stage tickets and their limit, which the player can raise.
class UIStageTicketCounter : public UIAssetCounter {
    CLASS(UIStageTicketCounter, UIAssetCounter)

    UIStageTicketCounter();

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;
    Color color() const override;
};

// Shows the time until the asset's next free portion, or nothing while the player has the highest possible amount.
class UIAssetRestockCounter : public UIAssetLabel {
    CLASS(UIAssetRestockCounter, UIAssetLabel)

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;

private:
    bool IsAssetMatched();
};

// A bar with counters. Only one bar is visible at a time: a new one hides the others, and when the visible bar is
// destroyed, the newest of the others appears.
class UIAssetCounterBar : public Behaviour {
    CLASS(UIAssetCounterBar, Behaviour)

    void Activate(); // shows this bar and hides all others
    void DeActivate();

    void OnWake() override;
    void OnDestroy() override;

private:
    static inline std::vector<UIAssetCounterBar*> barList;
    bool isActivated = false;
};
