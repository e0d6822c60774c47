#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Plays the game by itself, from a short text: what a person would do and expect, a line each. Play-throughs in
// tests/play and `orikotoba --script` run these.
//
//   scene Title                  wait until the scene is there and may be used
//   tap Dialog/btnOk             wait until a finger could tap it, then do
//   drag card0 slot2             drag one thing onto another; a list glides on, further than the finger
//   show setting_credit          scroll the list that it lies in until it is in the middle, or as near as it gets
//   type iFieldPass secret       tap the field, clear it, type, and leave it
//   see txtName おり             wait until the text shows this
//   gone Dialog                  wait until no such object is active
//   wait 0.5                     game time in seconds, counted anew while the server is asked
//   idle 50                      the same at once, even if others go by the clock
//   open Map.Quest.Multi.Join    open an overlay that needs no argument
//   go GachaList                 change to a scene that needs no argument, whatever is open
//   back                         the back key, once nothing is on its way any more
//   picture title.png            below the pictures' folder
//   patience 3000                from here on; what other players do takes their time
//
// A line that gets nowhere within `patience` seconds of game time fails the script and says what was missing.
class PlayScript {
public:
    explicit PlayScript(std::string_view text);

    std::filesystem::path pictureFolder = ".";
    float patience = 20;
    double doubleTap = 0;  // seconds after which each tap comes a second time, as from a hasty player

    // Runs frames as fast as they go until the script ends. The empty text means success.
    std::string Run();
    // One frame, as fast as it goes.
    static void StepFrame();
    // For a client that runs by itself: one try per frame. False when the script has ended.
    bool Step();
    const std::string& Failure() const { return failure_; }

private:
    struct Line {
        std::string command, subject, rest;
    };

    // Whether the line is done; otherwise `missing_` says what it waits for.
    bool Try(const Line& line);
    bool TryTap(const std::string& path);
    void TapAgain();
    bool TryDrag(const std::string& from, const std::string& to);
    bool TryShow(const std::string& path);
    bool TryType(const std::string& field, const std::string& text);
    bool TrySee(const std::string& path, const std::string& text);

    std::vector<Line> lines_;
    size_t next_ = 0;
    double since_;        // game time at which the present line began
    double askedAt_ = 0;  // when an answer was last due
    int dragStep_ = 0;
    double secondTapAt_ = 0;
    std::string missing_;
    std::string failure_;
};
