/*
 * Registers each cache in a shared list from its construction to its destruction, so that one call
 * can drop old drawings from them all.
 */
#include "engine/widgets/kept_drawings.h"

#include "engine/widgets/frame_renderer.h"

#include <vector>

static std::vector<DrawingKeeper*>& AllKeepers()
{
    static auto& all = *new std::vector<DrawingKeeper*>; // never destroyed: some keepers live until the process ends
    return all;
}

void TextureDeleter::operator()(SDL_Texture* texture) const
{
    FrameRenderer::Destroy(texture);
}

DrawingKeeper::DrawingKeeper()
{
    AllKeepers().push_back(this);
}

DrawingKeeper::~DrawingKeeper()
{
    std::erase(AllKeepers(), this);
}

void DrawingKeeper::TidyAll()
{
    constexpr double secondsKept = 20, pause = 1;
    static double lastLook = 0;
    if (GameTime::realNow < lastLook + pause) return;
    lastLook = GameTime::realNow;
    for (DrawingKeeper* keeper : AllKeepers()) keeper->Forget(secondsKept);
}

void DrawingKeeper::ClearAll()
{
    // An age of 0 also drops what was shown at this very moment, because Forget() compares with
    // `<=`.
    for (DrawingKeeper* keeper : AllKeepers()) keeper->Forget(0);
}
