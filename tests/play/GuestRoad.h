#pragma once

#include <optional>

#include "tests/play/Guests.h"
#include "tests/play/Road.h"

// This process is one player. The others are clients of their own, each with a script.
class GuestRoad : public Road {
protected:
    GuestRoad() : Road(Tutorial::IsOver) {}

    // The script begins at home.
    void StartGuest(const std::string& script) {
        if (!guests_) guests_.emplace(Folder(), Server());
        guests_->Start(started_++, std::string(kFirstStart) + "wait 1\n" + script);
    }
    // One who was in the game before, from its first screen on.
    void BringGuestBack(int guest, const std::string& script) {
        guests_->Start(guest, "scene TitleSafety\ntap btnStart\nscene Title\ntap btnStart\n" + script);
    }
    bool Await(const std::function<bool()>& isSo) const { return guests_->Await(isSo); }
    // The clients' clocks don't run alike. A picture that he takes tells how far he has come.
    bool AwaitPicture(int guest, const std::string& name) const {
        const std::filesystem::path picture = guests_->PicturesOf(guest) / name;
        return Await([&] { return exists(picture) && last_write_time(picture) > begun_; });
    }
    bool HasEndedWell(int guest) { return guests_->HasEndedWell(guest); }
    void HaltGuest(int guest) { guests_->Halt(guest); }
    void KillGuest(int guest) { guests_->Kill(guest); }

private:
    std::optional<Guests> guests_;  // once the first has started; the server may have changed until then
    int started_ = 0;
    const std::filesystem::file_time_type begun_ = std::filesystem::file_time_type::clock::now();
};
