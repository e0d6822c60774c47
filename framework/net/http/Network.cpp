/*
 * Decides whether a call is worth trying: a probe answers alone if one is set, otherwise the
 * address and the device's interfaces do.
 */
#include "framework/net/http/Network.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <utility>

namespace ZLKIT::Http {

namespace {

std::function<bool()> probe;

bool IsOnThisMachine(std::string_view address) {
    for (const std::string_view host : {"//localhost", "//127.", "//[::1]"}) {
        if (address.find(host) != address.npos) return true;
    }
    return false;
}

bool HasInterface() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // then the transfer itself will tell
    bool isFound = false;
    for (const ifaddrs* one = first; one && !isFound; one = one->ifa_next) {
        // An interface may come without an address. Loopback runs without any network and doesn't
        // count, which is why IsReachable looks for addresses on this machine first.
        const bool isInternet =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        isFound = isInternet && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    }
    // The system allocated the list, so it is freed here on the one way out after success.
    freeifaddrs(first);
    return isFound;
}

}  // namespace

bool Network::IsReachable(std::string_view address) {
    if (probe) return probe();
    return IsOnThisMachine(address) || HasInterface();
}

void Network::SetProbe(std::function<bool()> newProbe) { probe = std::move(newProbe); }

}  // namespace ZLKIT::Http
