#pragma once

#include "tests/play/Guests.h"
#include "tests/play/Road.h"

// This process is one player. The others are clients of their own, each with a script.
class GuestRoad : public Road {
protected:
    GuestRoad() : Road(Tutorial::IsOver) {}

    // The script begins at home.
    void StartGuest(const std::string& script) {
        guests_.Start(started_++, std::string(kFirstStart) + "wait 1\n" + script);
    }
    bool Await(const std::function<bool()>& isSo) const { return guests_.Await(isSo); }
    bool HasEndedWell(int guest) { return guests_.HasEndedWell(guest); }
    void HaltGuest(int guest) { guests_.Halt(guest); }

private:
    Guests guests_{Folder(), Server()};
    int started_ = 0;
};
