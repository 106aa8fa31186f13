/*
 * Judges by the system's list of network interfaces, without sending anything, so true means that
 * a connection is up and not that a server answers.
 */
#include "platform/engine/Network.h"

#include <ifaddrs.h>
#include <net/if.h>

namespace platform {

bool IsNetworkReachable() {
    constexpr unsigned Connected = IFF_UP | IFF_RUNNING;
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) {
        return true; // a request finds out
    }
    bool reachable = false;
    for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
        // An interface may have no address, and then the pointer is null.
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        reachable |= (family == AF_INET || family == AF_INET6) && !(each->ifa_flags & IFF_LOOPBACK) &&
                     (each->ifa_flags & Connected) == Connected;
    }
    freeifaddrs(interfaces);
    return reachable;
}

} // namespace platform
