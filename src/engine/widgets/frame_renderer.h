// Draws a frame, in pixels. With a graphics card, each call below draws immediately. Without one, SDL's software
// renderer is slow: the calls are only recorded, and End() paints the dirty rectangles, which are the parts of the
// screen that differ from the last frame.
#pragma once

#include "engine/geometry.h"

#include <SDL.h>
#include <span>

class FrameRenderer {
public:
    // Begin() and End() enclose all drawing of a frame.
    static void Begin(SDL_Color ground);
    static void End();
    // Examines the pixels from which a texture was made. Where they are opaque, nothing behind the texture is painted.
    static void Examine(SDL_Texture* texture, const SDL_Surface& pixels);
    // Destroys a texture and all that was derived from it. Use it for textures passed to Examine().
    static void Destroy(SDL_Texture* texture);
    // Has the next frame painted whole, because the screen no longer shows the last one.
    static void Forget();

    static void SetClip(const SDL_Rect& clip);
    static void Fill(const SDL_Rect& place, SDL_Color color);
    // Copies a part of a texture, with the tint and alpha that the texture has now. Set `isFlat` for stretched pieces
    // without details, such as the middle of a frame: they may be painted in parts.
    static void Copy(SDL_Texture* texture, const SDL_Rect& from, const SDL_Rect& to, bool isFlat = false);
    static void CopyTurned(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip);
    static void Triangles(SDL_Texture* texture, std::span<const SDL_Vertex> corners, std::span<const int> order);

    // Returns the size of the area that the last frame painted, in pixels.
    static int PixelsPainted();
};
