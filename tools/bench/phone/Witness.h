#pragma once
#include <functional>

namespace bench {

/// Stands between the window's loop and the libraries that it calls, whose functions it replaces in this program: it
/// times frames, counts what goes to the graphics driver, and makes the disk slow.
struct Witness {
    struct Frame {
        /// What the game took, waits for its files, the disk and the driver included; `cpu` is the work alone, whatever
        /// else the machine does.
        double seconds = 0, cpu = 0;
        int drawCalls = 0;
        /// Files that it waited for.
        int filesRead = 0;
        /// Of pictures, sent to the driver.
        long sentBytes = 0;
        bool isShown = false;
    };
    static inline std::function<void(const Frame&)> onFrame;
    /// Seconds that each file and each byte of it take, on top of what they take here.
    static inline double secondsPerFile = 0, secondsPerByte = 0;

    /// Seconds since some time ago, without those in which other programs kept the game from running.
    static double Now();
    /// What the pictures take on the graphics side that were drawn since the last call.
    static long DrawnPictureBytes();
    /// The most that all of them have taken.
    static inline long mostPictureBytes = 0;
};

}  // namespace bench
