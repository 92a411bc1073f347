// Drawings that are made once and kept while they show, such as a picture in one of its sizes. What nobody has shown
// for 20 seconds goes, and so does everything when the screen closes; it is made anew when it shows again.
#pragma once

#include "engine/game_time.h"

#include <map>
#include <memory>
#include <utility>

struct SDL_Texture;

struct TextureEnd {
    void operator()(SDL_Texture* texture) const;
};
using OwnTexture = std::unique_ptr<SDL_Texture, TextureEnd>;

class DrawingKeeper {
public:
    // For the screen: after each picture, and before the renderer goes with all its textures.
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
    // For who shows it now. None when it has to be made.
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
