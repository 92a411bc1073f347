/*
 * Keeps a short list of opaque rectangles with their layers: Add() fills it from the top layer
 * down, and the two queries compare an area only with rectangles of higher layers.
 */
#include "engine/widgets/covers.h"

#include <algorithm>

void Covers::Add(int layer, const SDL_Rect& place)
{
    constexpr int smallest = 10'000; // pixels; smaller areas hide too little to be worth the checks
    constexpr std::size_t most = 12;
    if (SDL_RectEmpty(&place)) return;
    const Cover cover{layer, place};
    if (!list.empty()) { // merge adjacent pieces, such as those of a sliced frame, into one area
        // The merged area takes the newer, lower layer, so it hides nothing that lies between its
        // two pieces. 100 x 200 beside 50 x 200 becomes 150 x 200, because 20,000 + 10,000 =
        // 30,000.
        Cover both{layer, {}};
        SDL_UnionRect(&list.back().place, &place, &both.place);
        if (!SDL_HasIntersection(&list.back().place, &place) && both.Area() == list.back().Area() + cover.Area()) {
            list.back() = both;
            return;
        }
    }
    if (cover.Area() < smallest) return;
    // A full list keeps the largest areas: a new one replaces the smallest only if it's larger.
    if (list.size() == most) {
        const auto least = std::ranges::min_element(list, {}, &Cover::Area);
        if (least->Area() >= cover.Area()) return;
        list.erase(least);
    }
    list.push_back(cover);
}

bool Covers::isHidden(int layer, const SDL_Rect& place) const
{
    return std::ranges::any_of(list, [&](const Cover& cover) {
        SDL_Rect hidden;
        return cover.layer > layer && SDL_IntersectRect(&cover.place, &place, &hidden) &&
               SDL_RectEquals(&hidden, &place);
    });
}

std::vector<SDL_Rect> Covers::VisibleParts(int layer, const SDL_Rect& place) const
{
    std::vector<SDL_Rect> parts{place}, left;
    for (const Cover& cover : list) {
        if (cover.layer <= layer) continue;
        left.clear();
        for (const SDL_Rect& part : parts) {
            SDL_Rect hidden;
            if (!SDL_IntersectRect(&cover.place, &part, &hidden)) {
                left.push_back(part);
                continue;
            }
            const int right = hidden.x + hidden.w, bottom = hidden.y + hidden.h;
            // A hole at {20, 30, 50, 40} in {0, 0, 100, 100} leaves {0, 0, 100, 30}, {0, 70, 100,
            // 30}, {0, 30, 20, 40} and {70, 30, 30, 40}, which don't overlap.
            for (const SDL_Rect& beside : {SDL_Rect{part.x, part.y, part.w, hidden.y - part.y},
                                           SDL_Rect{part.x, bottom, part.w, part.y + part.h - bottom},
                                           SDL_Rect{part.x, hidden.y, hidden.x - part.x, hidden.h},
                                           SDL_Rect{right, hidden.y, part.x + part.w - right, hidden.h}})
                if (beside.w > 0 && beside.h > 0) left.push_back(beside);
        }
        parts.swap(left);
    }
    return parts;
}
