// What widgets draw with. Boxes are in the units of the widget's object, around its middle; the canvas
// knows where that lies on the screen, how it is turned and clipped, and how far it has faded.
#pragma once

#include "engine/widgets/draw_item.h"

#include <span>

class Picture;
struct SDL_Renderer;
struct SDL_Texture;
struct TextLayout;

// A point of a picture put somewhere.
struct PictureCorner {
    Vector2 at;
    Vector2 on; // the picture, from (0, 0) at its upper left to (1, 1)
};

class Canvas {
public:
    void Box(const Rect& box, Color color);
    // `part` is the part of the picture that goes into the box, from (0, 0, 1, 1), counted from below.
    void Draw(Picture& picture, const Rect& box, Color color, const Rect& part = {0, 0, 1, 1}, bool flipX = false,
              bool flipY = false);
    // In nine pieces: the corners keep their size, the rest is stretched.
    void DrawSliced(Picture& picture, const Rect& box, float corner, Color color);
    // Pieces of a picture, each with its four corners in turn, drawn one over the other.
    void DrawPieces(Picture& picture, std::span<const PictureCorner> corners, Color color);
    // All of a texture of one's own.
    void Draw(SDL_Texture* texture, const Rect& box, Color color);
    // With the upper left corner of the layout at a point. `outline` is its width in units; a visible
    // count of -1 is all.
    void Text(const TextLayout& layout, Vector2 corner, Color color, float outline = 0, int visible = -1,
              bool ownColors = true);

    // How many pixels a unit has, once a growing or shrinking object has come to rest. Pictures and
    // texts are made for this size.
    float Sharpness() const { return sharpness; }

    // Makes a picture for an object of this size that will show later, so that no frame waits for it then.
    static void Prepare(Picture& picture, Vector2 size);
    // The same in a thread of its own, beside the frames until then. True once it is done.
    static bool PrepareAsync(Picture& picture, Vector2 size, float sharpness = pixelsPerUnit);

    // --- for the screen
    static inline SDL_Renderer* renderer = nullptr;
    static inline int generation = 0; // of the renderer: textures of another one are gone
    static inline float pixelsPerUnit = 1;
    static inline Vector2 middle{}; // the screen's, in pixels
    void Begin(const DrawItem& shown, float alpha, float restingScale);

private:
    struct Source {
        int x, y, width, height;
    };
    Vector2 ToPixels(Vector2 point) const;
    void Copy(SDL_Texture* texture, const Source& source, const Rect& box, Color color, bool flipX, bool flipY);
    void SetColor(SDL_Texture* texture, Color color) const;
    bool isUpright() const { return place.right.y == 0 && place.up.x == 0 && place.right.x > 0 && place.up.y > 0; }

    Place place;
    float alpha = 1, sharpness = 1;
};
