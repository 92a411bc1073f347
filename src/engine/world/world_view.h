// The window onto the battlefield, and what is seen in it. Everything that stands, lies or flies in the world draws
// itself through a WorldRenderer; the view draws them from back to front, as its camera sees them.
//
//   <Object size="* *"><Panel depth="-1"/><WorldView camera="Camera"/></Object>
#pragma once

#include "engine/camera.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget.h"
#include "engine/world/material.h"

#include <span>
#include <vector>

class Picture;

// Draws into the view, in metres.
class WorldCanvas {
public:
    WorldCanvas(Canvas& canvas, const Camera& camera) : canvas(canvas), camera(camera) {}

    // --- facing the camera, so that a body keeps its height however steeply one looks down on it
    // A texture of one's own; `box` is measured from the place.
    void DrawFacing(SDL_Texture* texture, Vector3 place, const Rect& box, Color color);
    // Pieces of a picture, each with its four corners in turn, measured from the place.
    void DrawFacing(Picture& picture, Vector3 place, std::span<const PictureCorner> corners, Color color);
    // Where a direction points in the picture: degrees to the left from the right.
    float AngleOf(Vector3 place, Vector3 direction) const;
    // How large a picture should be made that is shown there.
    float PixelsPerMetre(Vector3 place) const;

    // --- flat on the ground, the picture's upper edge toward `forward`. `fill` is how much of it shows, from its
    // lower edge on; one that is repeated keeps its proportions as often as it fits into the length.
    void DrawLying(Picture& picture, Vector3 place, Vector3 forward, Vector2 size, Color color, float fill = 1,
                   bool isRepeated = false);
    // Of a round picture only a sector, clockwise from `forward`.
    void DrawSector(Picture& picture, Vector3 place, Vector3 forward, float radius, float degrees, Color color);

private:
    Canvas& canvas;
    const Camera& camera;
};

class WorldRenderer : public Behaviour {
    CLASS(WorldRenderer, Behaviour)
    FIELDS_OF(Super, order)

    static inline std::vector<WorldRenderer*> list; // all that are active

    int order = 0; // below 0 it lies under all that stands, above 0 it shines over it

    // "_ToneColor" tints by "_ToneIntensity", 0..1; "_DissolveStep" is how much is left, from 1 down to 0.
    Material material{{"_ToneColor", Color{}}, {"_ToneIntensity", 0.0f}, {"_DissolveStep", 1.0f}};
    // A colour as the material changes it.
    Color Toned(Color color) const;

    virtual void Draw(WorldCanvas& canvas) = 0;

    void OnEnable() override;
    void OnDisable() override;
};

class WorldView : public Widget {
    CLASS(WorldView, Widget)
    FIELDS_OF(Super, camera)

    // A camera on the layer "Background" sees what is on that layer, every other one the rest.
    static constexpr const char* background = "Background";

    Ref<Camera> camera;

    void Draw(Canvas& canvas) override;

private:
    void CoverBands(Canvas& canvas) const;
};
