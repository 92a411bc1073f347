// What of a frame lies under something solid.
#pragma once

#include <SDL.h>

#include <vector>

class Covers {
public:
    void Clear() { list.clear(); }
    // From the uppermost layer down; layers count from below.
    void Add(int layer, const SDL_Rect& place);
    // Whether something above the layer hides all of the place.
    bool isHidden(int layer, const SDL_Rect& place) const;
    // What of the place nothing above the layer hides.
    std::vector<SDL_Rect> VisibleParts(int layer, const SDL_Rect& place) const;

private:
    struct Cover {
        int layer;
        SDL_Rect place;
        int Area() const { return place.w * place.h; }
    };
    std::vector<Cover> list;
};
