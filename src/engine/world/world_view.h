// Shows the battlefield in the interface. Everything in the world draws itself through a WorldRenderer; a WorldView
// draws the renderers from back to front, as its camera sees them.
#pragma once

#include "engine/camera.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget.h"
#include "engine/world/material.h"

#include <span>
#include <vector>

class Picture;

// What WorldRenderer::Draw draws with. Sizes are in metres.
class WorldCanvas {
public:
    WorldCanvas(Canvas& canvas, const Camera& camera) : canvas(canvas), camera(camera) {}

    // --- pictures that face the camera. They keep their height even if the camera looks down steeply.
    // Draws a whole texture. `box` is measured from `place`, in metres.
    void DrawFacing(SDL_Texture* texture, Vector3 place, const Rect& box, Color color);
    // Draws quadrilateral pieces of a picture, each with four successive corners, measured from `place`.
    void DrawFacing(Picture& picture, Vector3 place, std::span<const PictureCorner> corners, Color color);
    // Returns the angle at which a direction in the world appears on the screen: in degrees, counterclockwise from the
    // right.
    float AngleOf(Vector3 place, Vector3 direction) const;
    // Returns how many pixels a metre takes at `place`, to make pictures for it in the right size.
    float PixelsPerMetre(Vector3 place) const;

    // --- pictures that lie flat on the ground, with their upper edge towards `forward`
    // Draws the share `fill` of a picture, from its lower edge on. With `isRepeated`, the picture keeps its proportions
    // and is repeated as often as it fits into the length.
    void DrawLying(Picture& picture, Vector3 place, Vector3 forward, Vector2 size, Color color, float fill = 1,
                   bool isRepeated = false);
    // Draws a sector of a round picture, clockwise from `forward`.
    void DrawSector(Picture& picture, Vector3 place, Vector3 forward, float radius, float degrees, Color color);

private:
    Canvas& canvas;
    const Camera& camera;
};

class WorldRenderer : public Behaviour {
    CLASS(WorldRenderer, Behaviour)
    FIELDS_OF(Super, order)

    static inline std::vector<WorldRenderer*> list; // all active renderers

    int order = 0; // below 0: behind everything that stands; above 0: in front of it

    // "_ToneColor" is mixed in with the share "_ToneIntensity", from 0 to 1. "_DissolveStep" is the alpha, which sinks
    // from 1 to 0 while the figure dissolves.
    Material material{{"_ToneColor", Color{}}, {"_ToneIntensity", 0.0f}, {"_DissolveStep", 1.0f}};
    // Returns `color` after mixing in the tone and multiplying its alpha by "_DissolveStep".
    Color Toned(Color color) const;

    virtual void Draw(WorldCanvas& canvas) = 0;

    void OnEnable() override;
    void OnDisable() override;
};

class WorldView : public Widget {
    CLASS(WorldView, Widget)
    FIELDS_OF(Super, camera)

    // A camera on this layer sees only the objects on the same layer. All other cameras see all other objects.
    static constexpr const char* background = "Background";

    Ref<Camera> camera;

    void Draw(Canvas& canvas) override;

private:
    void CoverBands(Canvas& canvas) const;
};
