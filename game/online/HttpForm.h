#pragma once

#include <any>
#include <atomic>
#include <functional>
#include <map>

#include "framework/core/JThread.h"
#include "game/view/MyFormBase.h"

namespace game {

// Makes one request on a worker, behind a turning sign, and hands over what came of it when it has gone.
class HttpForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_HTTP = 909;

    // What the request leaves for the result's method.
    class ResultData {
    public:
        void Add(pelta::StringView key, std::any data);
        const std::any* Get(pelta::StringView key) const; // none: there is no such value
        bool HasKey(pelta::StringView key) const { return Get(key); }
        // By their keys, as pairs.
        auto begin() const { return data_.begin(); }
        auto end() const { return data_.end(); }

        bool Succeed = false;
        pelta::String Error; // for the player
        std::exception_ptr Exception;

    private:
        std::map<pelta::String, std::any, std::less<>> data_;
    };
    using HttpMethod = std::function<void(HttpForm& form, ResultData& data)>;

    // The first method runs on a worker, the second on the UI thread. Either may be none.
    HttpForm(HttpMethod connectMethod, HttpMethod resultMethod);
    void SetConnectMethod(HttpMethod method) { connectMethod_ = std::move(method); }
    void SetResultMethod(HttpMethod method) { resultMethod_ = std::move(method); }

    // The player is told of a failure, and the result's method isn't called. Off: it is, and looks itself.
    bool ProcessError = true;

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool CheckMainWindow() const override { return false; }

    static void DrawConnect(pelta::Graphics& g);

private:
    enum State { None, Running, Success, Failure };

    void Request(); // the worker's part
    void End();

    HttpMethod connectMethod_, resultMethod_;
    std::shared_ptr<ResultData> resultData_;
    std::atomic<State> threadState_ = None;
};

} // namespace game
