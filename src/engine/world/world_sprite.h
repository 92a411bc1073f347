// A picture in the world. It either stands on its lower edge and faces the camera, or lies flat on the ground.
#pragma once

#include "engine/world/world_view.h"

#include <string>

class WorldSprite : public WorldRenderer {
    CLASS(WorldSprite, WorldRenderer)
    FIELDS_OF(Super, atlas, sprite, size, isLying, isRepeated, isCentered, isAimed, flip, color, fill, degree, turn)

    std::string atlas = "Particles", sprite;
    Vector2 size{1, 1}; // metres
    bool isLying = false;
    bool isRepeated = false; // lying: repeats the picture along its length instead of stretching it
    bool isCentered =
        false; // standing: the middle of the picture is at the object's position, instead of its lower edge
    bool isAimed =
        false; // standing: turns the picture, which must point to the right, in the direction in which its object looks
    bool flip = false; // standing: mirrors the picture horizontally
    Color color;
    float fill = 1;     // lying: the share that shows, from the near edge on
    float degree = 360; // lying: shows only this sector of a round picture, clockwise from where its object looks
    float turn = 0;     // standing: rotation in degrees

    std::string FieldProblem() const override;
    void Draw(WorldCanvas& canvas) override;

private:
    Picture* Find() const;
    mutable Ref<Picture> picture;
    mutable std::string foundPath;
};
