#pragma once

#include <atomic>
#include <map>
#include <mutex>

#include "framework/core/Masked.h"
#include "framework/online/BackupSchedule.h"
#include "framework/online/ConnectTaskList.h"
#include "framework/online/GameDataRequests.h"
#include "framework/online/HttpObject.h"
#include "framework/online/MigrationRequests.h"
#include "framework/online/NotificationRequests.h"
#include "framework/online/SupportRequests.h"

namespace pelta {

class InputStream;
class OutputStream;

// The client of the maker's servers (see Servers), which also keeps what the player has there.
//
// A script is named by its path below the product's folder on the application server
// ("friend/friend_get.php") or by its whole address, with its query in plain text. Requests are made on
// worker threads.
class PeltaBase : public GameDataRequests,
                  public MigrationRequests,
                  public SupportRequests,
                  public NotificationRequests,
                  public BackupSchedule {
public:
    PeltaBase() = default;
    virtual ~PeltaBase();
    PeltaBase(const PeltaBase&) = delete;
    // The game's, or else one that does nothing.
    static PeltaBase& GetInstance();

    // Asks a script, after a login where there was none yet, and answers what it says; see HttpObject. What
    // else there is to tell the servers follows. Without a script, that alone is done.
    static std::vector<Bytes> Connect(StringView cgi, const std::optional<Bytes>& send, bool split,
                                      bool autoLogin = true);
    static Bytes Connect(StringView cgi, const std::optional<Bytes>& send = std::nullopt);
    // Asks a script of any host, which needs no login.
    static Bytes SConnect(StringView host, StringView cgi, const std::optional<Bytes>& send = std::nullopt);
    // Asks for an address that MakeUrl has made.
    static std::vector<Bytes> HttpConnect(StringView url, const std::optional<Bytes>& send, bool check,
                                          bool split, HttpOptions options = {});

    // The script's address, with what every server is told. Empty, and so no address, while the server isn't
    // set.
    String MakeUrl(StringView cgi, const std::optional<Bytes>& send = std::nullopt) const;
    static String MakeUrl(const PeltaBase* client, int32_t version, StringView userId, StringView host,
                          StringView cgi, const std::optional<Bytes>& send);
    // "&name=value" for a script's query; nothing without a value.
    static String MakeQuery(StringView name, StringView value);
    String GetCommonServer() const;
    String GetPaymentHost() const;
    // How much the servers log of what a script is sent, of what it answers and of its query; -1 is what they
    // do by themselves. The script is named without its path and extension.
    void SetLogLevel(StringView cgi, int32_t send, int32_t recv, int32_t query);

    // A text as numbers for a source file, where it isn't to be read at once. Debug builds make them.
    static String Encode(StringView src);
    static String Decode(std::span<const int32_t> src);

    static constexpr StringView PAYMENT_CGI = u"virtual_currency.php";
    static constexpr StringView PAY_ASYNC_TAG = u"startUpSync", PAY_ASYNC_TAG_S = u"sus";
    static constexpr int32_t PAY_MODE_GET = 1, PAY_MODE_ADD = 2, PAY_MODE_USE = 3;
    static constexpr int32_t CONNECT_TRY[] = {1, 2, 3, 1}; // how often the payment server is asked, by mode

    // A thread's requests go through the connection that it holds, which also knows why they failed. Its
    // player isn't asked whether to try again.
    class ConnectObject : public HttpObject {
    public:
        ConnectObject();
        ~ConnectObject();
    };
    [[nodiscard]] ConnectObject ReadyConnection() { return ConnectObject(); }

    // Offline, the client only sends what it is told to: it neither logs in nor looks for anything new.
    static void SetOfflineMode(bool offline);
    static inline std::atomic<bool> OfflineMode = false, IsUpdateAppList = true, IsUpdateLineup = true;

    // Who the player is to the servers: empty, or -1, before the first login.
    String GetUserId() const { return userId_; }
    int32_t GetUserIdInt() const;
    bool CheckUserId() const { return !GetUserId().empty(); }
    String GetFriendId() const;
    int32_t GetFriendIdInt() const;
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    int32_t GetStartCount() const;
    int32_t GetAppliVersion() const;
    int32_t GetLatestVersion() const; // what the server told; before that, the own one

    // Marks that are set once. The low 16 bits belong to the client, the high ones to each game.
    bool Check(int32_t bits) const; // any of them
    void On(int32_t bits);
    void Off(int32_t bits);

    // What the client keeps from one run to the next, and what of it belongs to a game. The game's own part
    // comes last in both.
    Bytes Write();
    void Load(const std::optional<Bytes>& data);
    Bytes WriteGame();
    void LoadGame(const std::optional<Bytes>& data);
    void NewGame(int32_t take);

    // Counts something that the servers want to know. It is sent with later requests.
    static constexpr int32_t ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;
    void AccessCounter(int32_t type, StringView name, int64_t up = 1, bool save = true);

    static std::vector<String> ConnectGift(StringView pw); // what a code gives, a line each

    // Starting the client, on a worker, in steps; the game adds its own. This game doesn't.
    void Init(int32_t ver, StringView devHost, StringView pubHost, const std::optional<Bytes>& data,
              int32_t networkLevel);
    void Start();
    void Reboot();
    bool IsInit() const;
    bool IsStart() const;

    // Asks the server for the time and sets the trusted clock by it. While there is no server, by the
    // device's clock.
    void ConnectTime();
    virtual void Update() {} // once in each step of the screens
    virtual void Finish() {}

    // Requests that must reach the server some time. They are kept until they do, or have failed so often or
    // for so many days; -1 is no limit, 100 the largest.
    static void ConnectAsync(StringView cgi, const std::optional<Bytes>& send, int32_t count = 2,
                             int32_t day = 1);
    virtual bool IsLogin() const { return login_; }
    virtual int32_t GetAsyncConnectNum() const { return connectTaskList_.Size(); }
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

    // Around the writing of a game's save.
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}

protected:
    // What the game adds to the client's start, to its state and to a game's part of it.
    virtual void OnInit() {}
    virtual void OnStart() {}
    virtual void OnStart(StringView processName) {}
    virtual void OnLoad(InputStream& stream) {}
    virtual void OnWrite(OutputStream& os) {}
    virtual void OnNewGame(int32_t take) {}
    virtual void OnLoadGame(InputStream& stream) {}
    virtual void OnWriteGame(OutputStream& os) {}

    virtual bool ConnectLogin(bool enforce, bool retry) { return login_; }
    virtual void ConnectAccessCounter() {}
    // What else there is to do after a request that went well.
    virtual void Connected(StringView cgi, const std::optional<Bytes>& send, bool split);
    virtual void ExecuteConnectTask();

    static inline std::atomic<PeltaBase*> instance_ = nullptr; // the game's sets it

    SecureString host_;         // the application server's, with a "/" at its end
    SecureString userId_;       // empty before the first login
    SecureString commonServer_; // empty: by the build
    std::atomic<bool> login_ = false;
    std::atomic<int32_t> accountType_ = -1; // 1: a player's, 0: a developer's, -1: not known yet
    ConnectTaskList connectTaskList_;

private:
    static String MakeAddress(const PeltaBase* client, StringView host, StringView path);
    int32_t GetLogLevel(StringView cgi) const;

    static inline thread_local ConnectObject* connection_ = nullptr; // the thread's own

    mutable std::mutex logLevelLock_;
    std::map<String, int32_t, std::less<>> cgiLogLevel_;

    enum ReserveSave { None, One, All };
    void Reserve(ReserveSave save);

    std::atomic<ReserveSave> reserveSave_ = None;
    std::atomic<bool> reserveSaveEnable_ = true;
    std::atomic<bool> isPlaying_ = false;
    double nextSave_ = 0; // not before this time
};

} // namespace pelta
