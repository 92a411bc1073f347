// Occlusion culling: knows the largest opaque areas of a frame, to skip what they hide. Layers are numbered from the
// lowest up.
#pragma once

#include <SDL.h>

#include <vector>

class Covers {
public:
    void Clear() { list.clear(); }
    // Adds an opaque area. Call it for the highest layer first.
    void Add(int layer, const SDL_Rect& place);
    // Returns whether a single opaque area above the layer hides all of `place`.
    bool isHidden(int layer, const SDL_Rect& place) const;
    // Returns the parts of `place` that no opaque area above the layer hides.
    std::vector<SDL_Rect> VisibleParts(int layer, const SDL_Rect& place) const;

private:
    struct Cover {
        int layer;
        SDL_Rect place;
        int Area() const { return place.w * place.h; }
    };
    std::vector<Cover> list;
};
