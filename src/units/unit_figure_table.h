// How units look: the body on the battlefield, the pictures and the name, and the particles of its
// moments. Several units may share one figure.
#pragma once

#include "common/fx_attachment.h"
#include "data/tables.h"
#include "data/translation_data.h"

class UnitFigureScheme;

struct UnitFigure {
    struct PrefabData {
        std::string model; // the body's template
        float scale = 0, radius = 0;
    };
    struct IconData {
        std::string atlas, small, portrait;
        std::string fullshot; // an interface object, not a sprite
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

    void SubInitializeData(const UnitFigureScheme& scheme);
};

class UnitFigureTable : public ReferenceDatabase<UnitFigureTable, UnitFigureScheme, UnitFigureReference> {
    CLASS(UnitFigureTable, Database)
    UnitFigureTable();
    ~UnitFigureTable() override;
};
