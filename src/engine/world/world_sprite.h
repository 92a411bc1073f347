// A picture in the world: it stands on its lower edge and faces the camera, or lies on the ground.
#pragma once

#include "engine/world/world_view.h"

#include <string>

class WorldSprite : public WorldRenderer {
    CLASS(WorldSprite, WorldRenderer)
    FIELDS_OF(Super, atlas, sprite, size, isLying, isRepeated, isCentered, isAimed, flip, color, fill, degree, turn)

    std::string atlas = "Particles", sprite;
    Vector2 size{1, 1}; // metres
    bool isLying = false;
    bool isRepeated = false; // along one that lies, instead of stretched
    bool isCentered = false; // hangs around its place instead of standing on it
    bool isAimed = false;    // one that stands is drawn pointing right, and points to where its object looks
    bool flip = false;       // left and right
    Color color;
    float fill = 1;     // of one that lies: how much of it shows, from its near edge on
    float degree = 360; // of a round one that lies: how much of it shows, clockwise from where it looks
    float turn = 0;     // of one that stands, in degrees

    std::string FieldProblem() const override;
    void Draw(WorldCanvas& canvas) override;

private:
    Picture* Find() const;
    mutable Ref<Picture> picture;
    mutable std::string foundPath;
};
