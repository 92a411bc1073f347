// Shows a puppet in the world, with its feet at the position of its object.
#pragma once

#include "engine/world/world_view.h"

class Puppet;

class WorldPuppet : public WorldRenderer {
    CLASS(WorldPuppet, WorldRenderer)
    FIELDS_OF(Super, puppet)

    Ref<Puppet> puppet; // by default the first on or below the object

    // Returns the distance between a point of the interface and the figure that the camera shows, in screen units; 0 if
    // the point is on the figure.
    float DistanceTo(Vector2 place, const Camera& camera) const;

    void OnEnable() override;
    void Draw(WorldCanvas& canvas) override;
};
