// What Widget::Draw draws with. Boxes and points are in the units of the widget's object, from its middle. The canvas
// applies the object's position, rotation, clipping and alpha.
#pragma once

#include "engine/widgets/draw_item.h"

#include <span>

class Picture;
struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;
struct TextLayout;

// A point of a picture, and where to draw it.
struct PictureCorner {
    Vector2 at;
    Vector2 on; // in the picture: (0, 0) is its upper left corner, (1, 1) the lower right one
};

class Canvas {
public:
    void Box(const Rect& box, Color color);
    // Stretches `part` of the picture over the box. {0, 0, 1, 1} is the whole picture; `part` is measured from its
    // lower left corner.
    void Draw(Picture& picture, const Rect& box, Color color, const Rect& part = {0, 0, 1, 1}, bool flipX = false,
              bool flipY = false);
    // Draws the picture in nine pieces: its four corners, each `corner` units wide and high, keep their size, and the
    // rest is stretched.
    void DrawSliced(Picture& picture, const Rect& box, float corner, Color color);
    // Draws quadrilateral pieces of a picture, one over the other. Each has four successive entries in `corners`: upper
    // left, upper right, lower right, lower left.
    void DrawPieces(Picture& picture, std::span<const PictureCorner> corners, Color color);
    // Stretches a whole texture over the box.
    void Draw(SDL_Texture* texture, const Rect& box, Color color);
    // Draws a text with its upper left corner at `corner`. `outline` is the outline's width in units. With `visible`,
    // only so many characters show; -1 shows all. Without `ownColors`, colours in the text's markup are ignored.
    void Text(const TextLayout& layout, Vector2 corner, Color color, float outline = 0, int visible = -1,
              bool ownColors = true);

    // Returns the resolution of the object's pictures and texts, in pixels per unit. It doesn't change while the object
    // grows or shrinks.
    float Sharpness() const { return sharpness; }

    // Draws the texture of a picture in a background thread, for an object of this size that will show later. Returns
    // true once it's done, or without a screen. Call it again from time to time to keep the texture in the cache.
    static bool PrepareAsync(Picture& picture, Vector2 size, float sharpness = pixelsPerUnit);

    // --- used by the screen
    static inline SDL_Renderer* renderer = nullptr;
    static inline int generation = 0; // counts the renderers: the textures of earlier ones no longer exist
    static inline float pixelsPerUnit = 1;
    static inline Vector2 middle{}; // of the screen, in the window's pixels
    void Begin(const DrawItem& shown, float alpha, float restingScale);

private:
    Vector2 ToPixels(Vector2 point) const;
    void Copy(SDL_Texture* texture, const SDL_Rect& from, const Rect& box, Color color, bool flipX, bool flipY);
    bool isUpright() const
    {
        return transform.right.y == 0 && transform.up.x == 0 && transform.right.x > 0 && transform.up.y > 0;
    }

    Transform transform;
    float alpha = 1, sharpness = 1;
};
