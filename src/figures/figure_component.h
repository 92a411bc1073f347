// A behaviour of a body that follows its figure. The figure connects all of them when it starts.
//
//   class RadiusControl : public FigureComponent {
//       void RegisterBaseEvents() override { figure->onInitialize.Add(Bind<&RadiusControl::InitializeControl>(this)); }
#pragma once

#include "figures/figure.h"

class FigureComponent : public Behaviour {
    CLASS(FigureComponent, Behaviour)

    Ref<Figure> figure;

    void Initialize(Figure& owner)
    {
        figure = &owner;
        CacheComponents();
        RegisterBaseEvents();
    }

    // Finds what it needs on the body.
    virtual void CacheComponents() {}
    // Adds its listeners to the figure's events.
    virtual void RegisterBaseEvents() {}
};
