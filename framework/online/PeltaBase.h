#pragma once

#include <cstdint>

namespace pelta {

// The client of the maker's server, which also keeps what the player has there.
class PeltaBase {
public:
    PeltaBase() = default;
    virtual ~PeltaBase() = default;
    PeltaBase(const PeltaBase&) = delete;
    // The game's, or else one that does nothing.
    static PeltaBase& GetInstance();

    // A thread's requests go through the connection that it holds.
    class Connection {
    public:
        Connection() = default;
        Connection(const Connection&) = delete;
    };
    [[nodiscard]] Connection ReadyConnection() { return Connection(); }

    // Asks the server for the time and sets the trusted clock by it. While there is no server, by the
    // device's clock.
    void ConnectTime();
    virtual void Update() {} // once in each step of the screens
    virtual void Finish() {}

    // Saves between two steps, as soon as saving is allowed. One that fails is tried again later.
    enum class SaveKind { None, One, All };
    void ReserveSave(SaveKind kind) { reserveSave_ = kind; }
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable_ = enable; }
    void ExecuteReservedSave();

protected:
    virtual void Save() {}
    virtual void SaveAll() {}

private:
    SaveKind reserveSave_ = SaveKind::None;
    bool reserveSaveEnable_ = true;
    int64_t nextSave_ = 0; // not before this time
};

} // namespace pelta
