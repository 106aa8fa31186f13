#pragma once

#include <atomic>
#include <cstdint>

namespace pelta {

// The client of the maker's server, which also keeps what the player has there.
class PeltaBase {
public:
    PeltaBase() = default;
    virtual ~PeltaBase();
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

    // Requests that must reach the server some time. They are kept until they do.
    virtual bool IsLogin() const { return false; }
    virtual int32_t GetAsyncConnectNum() const { return 0; }
    static void ExecuteAsyncConnects(); // sends them; what fails waits for the next time

    // Whether a game is being played. Its notifications are scheduled when the player leaves it.
    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }

    virtual void Save() {}
    virtual void SaveAll() {}
    // Saves between two steps, as soon as saving is allowed. One that fails is tried again later. Any thread
    // may ask.
    void SetReserveSave(bool all);
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable_ = enable; }
    void ExecuteReservedSave();

protected:
    virtual void ExecuteConnectTask() {}

    static inline std::atomic<PeltaBase*> instance_ = nullptr; // the game's sets it

private:
    enum ReserveSave { None, One, All };
    void Reserve(ReserveSave save);

    std::atomic<ReserveSave> reserveSave_ = None;
    std::atomic<bool> reserveSaveEnable_ = true;
    std::atomic<bool> isPlaying_ = false;
    double nextSave_ = 0; // not before this time
};

} // namespace pelta
