// What a frame puts on the screen, in pixels. A graphics card gets it at once. Elsewhere it is noted first, and only
// what differs from the frame before is painted anew.
#pragma once

#include "engine/geometry.h"

#include <SDL.h>
#include <span>

class FrameRenderer {
public:
    // Between these two everything below happens.
    static void Begin(SDL_Color ground);
    static void End();
    // From here to the end of the frame nothing is noted: for who paints elsewhere than on the screen.
    static void PaintAtOnce();
    // Looks at what a texture was made from: where that lets nothing through, what lies below isn't painted.
    static void Know(SDL_Texture* texture, const SDL_Surface& pixels);
    // For textures that are known.
    static void Destroy(SDL_Texture* texture);
    // What the screen shows is lost; the next frame is painted whole.
    static void Forget();

    static void SetClip(const SDL_Rect& clip);
    static void Fill(const SDL_Rect& place, SDL_Color color);
    // In the colour and alpha that the texture has now. What is flat may be stretched in parts.
    static void Copy(SDL_Texture* texture, const SDL_Rect& from, const SDL_Rect& to, bool isFlat = false);
    static void CopyTurned(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip);
    static void Triangles(SDL_Texture* texture, std::span<const SDL_Vertex> corners, std::span<const int> order);

    // How many pixels the last frame painted anew.
    static int PixelsPainted();
};
