// Shows a puppet in the world, with its feet at the place of its object.
#pragma once

#include "platform/world/world_view.h"

class Puppet;

class WorldPuppet : public WorldRenderer {
    CLASS(WorldPuppet, WorldRenderer)
    FIELDS_OF(Super, puppet)

    Ref<Puppet> puppet; // without one the first from here down

    void OnEnable() override;
    void Draw(WorldCanvas& canvas) override;
};
