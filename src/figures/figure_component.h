// The base of a figure's components. The figure initializes them when it starts, so that they can subscribe to its
// events.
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

    // Finds the other components that this one needs.
    virtual void CacheComponents() {}
    // Subscribes to the figure's events.
    virtual void RegisterBaseEvents() {}
};
