#pragma once

#include <atomic>
#include <map>
#include <mutex>

#include "framework/core/Config.h"
#include "framework/core/Masked.h"
#include "framework/online/AccessCounters.h"
#include "framework/online/AppList.h"
#include "framework/online/BackupSchedule.h"
#include "framework/online/ConnectTaskList.h"
#include "framework/online/GameDataRequests.h"
#include "framework/online/HttpObject.h"
#include "framework/online/MigrationRequests.h"
#include "framework/online/NotificationRequests.h"
#include "framework/online/StartProcesses.h"
#include "framework/online/SupportRequests.h"

namespace pelta {

class InputStream;
class ITapjoy;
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
                  public BackupSchedule,
                  public StartProcesses,
                  public AppList {
public:
    PeltaBase() = default;
    virtual ~PeltaBase();
    PeltaBase(const PeltaBase&) = delete;
    // The game's client, or else one that does nothing.
    static PeltaBase& GetInstance();

    // Asks a script, after a login where there was none yet, and answers what it says; see HttpObject. What
    // else there is to tell the servers follows, and nobody waits for that. Without a script, that alone is
    // done.
    static std::vector<Bytes> Connect(StringView cgi, const std::optional<Bytes>& send, bool split,
                                      bool autoLogin = true);
    static Bytes Connect(StringView cgi, const std::optional<Bytes>& send = std::nullopt);
    // Asks a script of any host, which needs no login.
    static Bytes SConnect(StringView host, StringView cgi, const std::optional<Bytes>& send = std::nullopt);
    // Asks for an address that MakeUrl has made.
    static std::vector<Bytes> HttpConnect(StringView url, const std::optional<Bytes>& send, bool check,
                                          bool split, HttpOptions options = {});
    static Bytes HttpConnect(StringView url, const std::optional<Bytes>& send, bool check,
                             HttpOptions options = {}); // the first part

    // The script's address, with what every server is told. Empty, and so no address, while the server isn't
    // set.
    String MakeUrl(StringView cgi, const std::optional<Bytes>& send = std::nullopt) const;
    static String MakeUrl(const PeltaBase* client, int32_t version, StringView userId, StringView host,
                          StringView cgi, const std::optional<Bytes>& send);
    // "&name=value" for a script's query; nothing without a value.
    static String MakeQuery(StringView name, StringView value);
    static String MakeQuery(StringView name, int64_t value) { return MakeQuery(name, NumberText(value)); }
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

    // As long as such an object lives, its thread's requests go through it, and it knows why they failed. The
    // player isn't asked whether to try again. The latest one counts, so they end in turn.
    class ConnectObject : public HttpObject {
    public:
        ConnectObject();
        ~ConnectObject();

    private:
        ConnectObject* const before_;
    };
    [[nodiscard]] ConnectObject ReadyConnection() { return ConnectObject(); }

    // Offline, the client only sends what it is told to: it neither logs in nor looks for anything new.
    static void SetOfflineMode(bool offline);
    static inline std::atomic<bool> OfflineMode = false, IsUpdateAppList = true, IsUpdateLineup = true;

    // Makes the player known to the server, and answers whether that went well; Connect does it by itself.
    // With `enforce`, a failure is an error whatever the network's level. With `retry`, the player is asked
    // whether to try again.
    virtual bool ConnectLogin(bool enforce, bool retry);
    // Who the player is to the servers: empty, or -1, before the first login.
    String GetUserId() const { return userId_; }
    int32_t GetUserIdInt() const;
    bool CheckUserId() const { return !GetUserId().empty(); }
    String GetFriendId() const { return friendId_; }
    int32_t GetFriendIdInt() const;
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    int32_t GetPackageId() const { return pkgId_; } // the server's number for the package
    int32_t GetStartCount() const { return startCount_; }
    int32_t GetAppliVersion() const;
    int32_t GetLatestVersion() const; // what the server told; before that, the own one

    // What the server tells the application to start with. Beyond the last one, and for no number, they are
    // empty and 0. Numbers may be hexadecimal: "0x1F".
    int32_t GetArgumentsNum() const;
    String GetArgument(int32_t index) const;
    int32_t GetArgumentInt(int32_t index) const;

    // Marks that are set once. The low 16 bits belong to the client, the high ones to each game.
    bool Check(int32_t bits) const; // any of them
    void On(int32_t bits);
    void Off(int32_t bits);

    virtual ITapjoy* GetTapjoy() const { return nullptr; } // the game's offer wall, if it has one

    // What the client keeps from one run to the next, and what of it belongs to a game. The game's own part
    // comes last in both.
    Bytes Write();
    void Load(const std::optional<Bytes>& data);
    Bytes WriteGame();
    void LoadGame(const std::optional<Bytes>& data);
    void NewGame(int32_t take);
    // When the payment server was last told of coins.
    int64_t GetLastCoinTime() const { return lastCoinTime_; }
    void SetLastCoinTime(int64_t time) { lastCoinTime_ = time; }

    // Counts something that the servers want to know. It is sent with later requests.
    static constexpr int32_t ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;
    void AccessCounter(int32_t type, StringView name, int64_t up = 1, bool save = true);

    static std::vector<String> ConnectGift(StringView pw); // what a code gives, a line each

    // How much the client insists on a network: not at all; that there is one; that the servers answer.
    static constexpr int32_t NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2;
    // Readies the client, once, on the UI thread: with its version, the development's and the players'
    // server, and what Write gave in the run before.
    void Init(int32_t ver, StringView devHost, StringView pubHost, const std::optional<Bytes>& data,
              int32_t networkLevel);
    // Starts the ready client on a worker, in steps (see StartProcesses). After a failure, the next call goes
    // on with the step that failed. This game doesn't start it.
    void Start();
    // Begins again as another player, or as a new one.
    void Restart(StringView userId = u"");
    void Reset();                    // the next Init ignores what was stored
    void Reboot() { init_ = false; } // Init does its work again
    bool IsInit() const { return init_; }
    bool IsStart() const { return start_; }
    virtual bool CheckNetwork() const; // whether the device has one

    // Asks the server for the time and sets the trusted clock by it. While there is no server, by the
    // device's clock.
    void ConnectTime();
    void ConnectVersion();                           // asks for the latest version
    virtual void Update() { UpdateBackupReserve(); } // once in each step of the screens
    virtual void Finish() { start_ = false; }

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

    virtual void ConnectAccessCounter(); // sends what was counted
    // The address of one of the game's own scripts, before its query is scrambled.
    virtual String Proc_changeUrl(StringView url, StringView cgi) const { return String(url); }
    // Around the login's request, which they may change.
    virtual void OnPreConnection(String& cgi, std::optional<Bytes>& send) {}
    virtual void OnPostConnection(StringView cgi, const std::optional<Bytes>& send, const Bytes& recv) {}
    // What else there is to tell after a request that went well, on a worker of its own.
    virtual void Connected();
    virtual void ExecuteConnectTask();

    static inline std::atomic<PeltaBase*> instance_ = nullptr; // the game's sets it
    static inline std::atomic<int32_t> answered_ = 0; // requests that it still has to follow; 0: it is idle

    SecureString host_;              // the application server's, with a "/" at its end
    SecureString userId_, friendId_; // empty before the first login
    SecureString commonServer_;      // empty: by the build
    std::atomic<bool> login_ = false;
    std::atomic<int32_t> accountType_ = -1; // 1: a player's, 0: a developer's, -1: not known yet
    ConnectTaskList connectTaskList_;

private:
    static void TellTheRest();
    void RegistPush();
    static String MakeAddress(const PeltaBase* client, StringView host, StringView path);
    int32_t GetLogLevel(StringView cgi) const;
    void SetGameFlags(int32_t flags);
    void AskForBalance() const;
    void SaveOnUiThread(); // what is saved changes there

    struct LoginReply;
    static bool IsDevelopment(); // whether the development's servers serve this build
    bool Login(bool enforce, bool retry);
    std::vector<String> CgiLogin(bool retry);
    void TakeOver(const LoginReply& reply);
    void SendCounters(AccessCounters& counters, StringView cgi, StringView query);

    bool CheckAccount();
    String ChooseServer(const Config::Server& server) const; // by the account
    void CountStart();
    bool WaitForNetwork() const;
    void RunStartProcess(StringView name);

    static inline thread_local ConnectObject* connection_ = nullptr; // the thread's own

    mutable std::mutex lock_; // guards what follows; nothing waits under it
    std::map<String, int32_t, std::less<>> cgiLogLevel_;
    std::vector<String> arguments_;
    SecureInt flag_ = 0;

    SecureString gcmId_; // that the server knows, after its player's friend id
    AccessCounters accessCounter_, userCounter_;
    std::atomic<int32_t> appliVersion_ = 0; // 0: Config::APPLI_VERSION
    std::atomic<int32_t> latestVersion_ = 0;
    std::atomic<int32_t> pkgId_ = -1;
    std::atomic<int32_t> networkLevel_ = NETLEVEL_LOW;
    std::atomic<int32_t> startCount_ = 0;
    std::atomic<int64_t> lastCoinTime_ = 0;
    int64_t reservedValue_ = 0; // a part of the stored state that nothing uses
    std::atomic<bool> init_ = false, start_ = false;
    std::atomic<bool> loggingIn_ = false; // a thread is
    Config::Server hosts_;                // as they were given

    enum ReserveSave { None, One, All };
    void Reserve(ReserveSave save);

    std::atomic<ReserveSave> reserveSave_ = None;
    std::atomic<bool> reserveSaveEnable_ = true;
    std::atomic<bool> isPlaying_ = false;
    double nextSave_ = 0; // not before this time
    String saveError_;    // of the last try; the log has it once
};

} // namespace pelta
