// A picture in the world. It either stands on its lower edge and faces the camera, or lies flat on the ground.
#pragma once

#include "engine/world/world_view.h"

#include <string>

class WorldSprite : public WorldRenderer {
    CLASS(WorldSprite, WorldRenderer)
    FIELDS_OF(Super, atlas, sprite, size, isLying, isRepeated, isCentered, isAimed, flip, color, fill, degree, turn)

    std::string atlas = "Particles", sprite;
    Vector2 size{1, 1}; // metres
    Color color;

    // --- lying on the ground
    bool isLying = false;
    bool isRepeated = false; // repeats the picture along its length instead of stretching it
    float fill = 1;          // the share that shows, from the picture's lower edge up
    float degree = 360;      // shows only this sector of a round picture, clockwise from where its object looks

    // --- standing
    bool isCentered = false; // the object's position is the middle of the picture, instead of its lower edge
    bool isAimed = false;    // turns the picture to where its object looks; the drawing has to point to the right
    bool flip = false;       // mirrors the picture horizontally
    float turn = 0;          // rotation in degrees

    std::string FieldProblem() const override;
    void Draw(WorldCanvas& canvas) override;

private:
    Picture* Find() const;
    mutable Ref<Picture> picture;
    mutable std::string foundPath;
};
