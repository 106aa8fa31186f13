#pragma once

namespace pelta {

// The client of the maker's server.
class PeltaBase {
public:
    static PeltaBase& GetInstance();

    // A thread's requests go through the connection that it holds.
    class Connection {
    public:
        Connection() = default;
        Connection(const Connection&) = delete;
    };
    [[nodiscard]] Connection ReadyConnection() { return Connection(); }

    // Asks the server for the time and sets the trusted clock by it. While there is no server, by the device's clock.
    void ConnectTime();
};

} // namespace pelta
