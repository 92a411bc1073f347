// A tour is a script that plays the real game without a display. It has one step in each line:
//
//   # Lines like this one are comments.
//   tap Settings             taps an object as soon as it can be tapped. "Settings" may be its name, the end of its
//                            path ("Popup/Yes"), the class of one of its behaviours, or the text that it shows
//   touch Aldra              taps the middle of an object, even if another object receives the tap
//   drag List 0 400          drags from an object to the right and up, in screen units
//   hold List 0 400          like drag, but keeps the finger down until "release"
//   release                  lifts that finger
//   type 烬火                types into the text input that has the focus
//   key back                 presses a key: back, enter or erase
//   wait UILobbyContext      waits until an object is on the screen; it is named as for "tap"
//   gone UIMask              waits until no such object is on the screen
//   until Defeat Next        taps "Next" whenever that is possible, until "Defeat" is on the screen
//   until Defeat Close|Next  taps "Close" if that is possible, otherwise "Next"
//   text 已保存              waits until a text on the screen contains this one
//   seconds 2                lets the game run for this time
//   picture lobby            saves the screen as lobby.png
//   size 360 640             sets the size of the following pictures, in pixels; the default is 540 960. The
//                            proportions of the screen only change at the next restart
//   restart                  ends the game and starts it again with its saved data
//   patience 60              lets the following steps fail after 60 seconds if they can't be done; the default is 20
//
// Every run is the same: the game starts without saved data, at a fixed date and with a fixed random seed, and all
// frames have the same length. A tour fails if the log has an error, if a step can't be done in time, or if the game
// ends early. It continues when the game restarts.
#pragma once

#include <string>

class Tour {
public:
    static constexpr float frameSeconds = 0.02f; // each frame of a tour advances the time by this much

    // Prepares the game for a tour, whose steps the next frames will do. Returns false and logs an error if that fails.
    // Pictures and data are stored in tours/<name of the script> next to the program, or below TemporaryFolder() if the
    // user can't write there.
    static bool Begin(const std::string& file);
    static bool isRunning();
    static std::string Folder(); // where the pictures are
    // Returns the game's own folder among the temporary files of this user, and creates it if necessary. Returns an
    // empty text if another user could write there.
    static std::string TemporaryFolder();
};
