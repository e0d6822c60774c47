#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace IVKT::Common {

// The device's own web browser. It is a program of its own: what it is given is an address and nothing else, no session
// and no account.
class Browser {
public:
    // False for anything but a web address, and when there is no browser. Addresses come from the server, too, and
    // others could start any program.
    static bool Open(const std::string& address);
    // "https://example.jp:8080" of an address on it; empty when it is no web address.
    static std::string SiteOf(std::string_view address);
    // Whether the page lies on the game's own server. The game knows that server's certificate, a browser warns of it.
    static bool IsOfGame(std::string_view address);
    // A text as a part of an address.
    static std::string Escaped(std::string_view text);
    // Takes the addresses in place of the browser; tests listen here. An empty function brings the browser back.
    static void SetOpener(std::function<bool(const std::string& address)> opener);
};

}  // namespace IVKT::Common
