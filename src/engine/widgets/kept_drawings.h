// A cache of drawings, such as the textures of a picture in several sizes. It drops what hasn't been shown for 20
// seconds, and everything when the screen closes. To show a dropped drawing again, make it again.
#pragma once

#include "engine/game_time.h"

#include <map>
#include <memory>
#include <utility>

struct SDL_Texture;

struct TextureDeleter {
    void operator()(SDL_Texture* texture) const;
};
using OwnTexture = std::unique_ptr<SDL_Texture, TextureDeleter>;

class DrawingKeeper {
public:
    // Called by the screen: TidyAll() after each frame, ClearAll() before the renderer is destroyed with all its
    // textures.
    static void TidyAll();
    static void ClearAll();

    DrawingKeeper(const DrawingKeeper&) = delete;
    DrawingKeeper& operator=(const DrawingKeeper&) = delete;

protected:
    DrawingKeeper();
    ~DrawingKeeper();

private:
    virtual void Forget(double secondsUnseen) = 0;
};

template <class Key, class Drawing>
class KeptDrawings : DrawingKeeper {
public:
    // Returns a drawing, or `nullptr` if the cache doesn't have it. Only call this for a drawing that is shown now: the
    // call keeps it in the cache.
    Drawing* Find(const Key& key)
    {
        const auto found = entries.find(key);
        if (found == entries.end()) return nullptr;
        found->second.lastShown = GameTime::realNow;
        return &found->second.drawing;
    }
    Drawing& Add(const Key& key, Drawing drawing)
    {
        Entry& entry = entries[key];
        entry = {std::move(drawing), GameTime::realNow};
        return entry.drawing;
    }
    void Forget(double secondsUnseen) override
    {
        std::erase_if(entries, [before = GameTime::realNow - secondsUnseen](const auto& entry) {
            return entry.second.lastShown <= before;
        });
    }

    struct Entry {
        Drawing drawing;
        double lastShown = 0;
    };
    const std::map<Key, Entry>& Entries() const { return entries; }

private:
    std::map<Key, Entry> entries;
};
