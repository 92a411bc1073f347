// A tour plays the real game without a display, by a script of one step a line:
//
//   # The settings keep their language.
//   tap Settings             the object of this name or path ("Popup/Yes"), with a behaviour of this
//                            class, or that shows this text; taps as soon as it can be tapped
//   touch Aldra              where this object is, whatever takes the touch
//   drag List 0 400          from the object so far to the right and up
//   hold List 0 400          the same, and the finger stays there until "release"
//   type 烬火                 into the text input that was tapped last
//   key back                 or enter, or erase
//   wait UILobbyContext      until such an object is on the screen
//   gone UIMask              until there is none
//   until Defeat Next        taps the second whenever it can be tapped, until the first is on the screen; of several,
//                            as in Close|Next, the first that can be
//   text 已保存               until a text on the screen contains this
//   seconds 2                lets the game go on
//   picture lobby            keeps what the screen shows as lobby.png
//   size 360 640             so large are the pictures from here on, in pixels; at first 540 960. A longer screen
//                            needs a restart
//   restart                  ends the game and starts it anew, with what it has saved
//   patience 60              how many seconds each step below may take; at first 20
//
// Frames have a fixed length, the clock and the random source begin alike each time, and the game
// starts without any data. The tour fails on an error in the log, on a step that takes too long and
// when the game ends before the tour. A game that restarts itself goes on with the step it was at.
#pragma once

#include <string>

class Tour {
public:
    static constexpr float frameSeconds = 0.02f;

    // Opens the screen for the frames to come. Pictures and data go to tours/<name of the script> beside
    // the program, so those of ./test lie in build/sanitized/tours. False, with an error in the log, when
    // the script can't be read.
    static bool Begin(const std::string& file);
    static bool isRunning();
    // Where the pictures are.
    static std::string Folder();
};
