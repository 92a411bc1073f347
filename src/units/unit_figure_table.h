// The looks of units: their bodies on the battlefield, pictures, names and particles. Several units may share a row.
#pragma once

#include "common/fx_attachment.h"
#include "data/tables.h"
#include "data/translation_data.h"

struct UnitFigure {
    struct PrefabData {
        std::string model; // name of the body's template
        float scale = 0, radius = 0;
    };
    struct IconData {
        std::string atlas, small, portrait;
        std::string fullshot; // name of a template, not of a sprite
    };
    struct FXData {
        FXSequence enter, spawn;
        FXAttachment live, idle, move;
        FXSequence retire;
        FXAttachment expire;
    };
};

class UnitFigureReference : public InstanceReference {
public:
    std::string model;
    UnitFigure::PrefabData prefab;
    UnitFigure::IconData icon;
    TranslationData translation;
    UnitFigure::FXData fx;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

class UnitFigureTable : public ReferenceDatabase<UnitFigureTable, UnitFigureReference> {
    CLASS(UnitFigureTable, Database)
};
