// Shows a puppet in the world, with its feet at the place of its object.
#pragma once

#include "engine/world/world_view.h"

class Puppet;

class WorldPuppet : public WorldRenderer {
    CLASS(WorldPuppet, WorldRenderer)
    FIELDS_OF(Super, puppet)

    Ref<Puppet> puppet; // without one the first from here down

    // How far a place of the interface lies from the body, as the camera shows it; 0 on it.
    float DistanceTo(Vector2 place, const Camera& camera) const;

    void OnEnable() override;
    void Draw(WorldCanvas& canvas) override;
};
