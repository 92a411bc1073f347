// Figures of the assets that stay on screen and follow each change.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Asset;

// What both counters do: they listen while they show an asset that exists.
class UIAssetLabel : public UIInstance {
    CLASS(UIAssetLabel, UIInstance)
    FIELDS_OF(Super, SID)

    std::string SID; // of the asset

    void Initialize(const std::string& identifier) override;
    void OnEnableSubRoutine() override { Initialize(SID); }
    void OnDisableSubRoutine() override;

protected:
    void Refresh();
    bool isOwn(const Asset* changed) const;
    virtual std::string text() const = 0;
    virtual Color color() const; // the asset's own
    Ref<Asset> asset;

private:
    Ref<Label> label;
};

class UIAssetCounter : public UIAssetLabel {
    CLASS(UIAssetCounter, UIAssetLabel)
    FIELDS_OF(Super, viewMaxAmount)

    bool viewMaxAmount = false; // shows the most that can be held, too

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;

private:
    bool IsAssetMatched();
};

// The tickets held and the most that can be held.
class UIStageTicketCounter : public UIAssetCounter {
    CLASS(UIStageTicketCounter, UIAssetCounter)

    UIStageTicketCounter();

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;
    Color color() const override;
};

// The time until the next free one comes; nothing while no more can be held.
class UIAssetRestockCounter : public UIAssetLabel {
    CLASS(UIAssetRestockCounter, UIAssetLabel)

    void OnStartSubRoutine() override;

protected:
    std::string text() const override;

private:
    bool IsAssetMatched();
};

// Of several bars of counters only the newest shows.
class UIAssetCounterBar : public Behaviour {
    CLASS(UIAssetCounterBar, Behaviour)

    void Activate(); // in place of the one that shows
    void DeActivate();

    void OnWake() override;
    void OnDestroy() override;

private:
    static inline std::vector<UIAssetCounterBar*> barList;
    bool isActivated = false;
};
