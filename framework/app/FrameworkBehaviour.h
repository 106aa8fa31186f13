#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// Something of which an application has one, such as an interface to its advertisements, and which developers
// set up by name: fields that it enters take their values from the packaged text "SerializedObjects/<class>"
// and hand them on, either when the application wakes or when it starts. UI thread only.
class FrameworkBehaviour {
public:
    virtual ~FrameworkBehaviour() = default;
    FrameworkBehaviour(const FrameworkBehaviour&) = delete;

    void OnCreate(); // once
    // The application wakes and starts the behaviours that are there, and those that come later at once.
    static void CreateAll();
    static void StartAll();

protected:
    FrameworkBehaviour() = default;

    virtual void Init() { InitField(true); }
    void InitField(bool onCreate);
    // Enters the fields, by Add: numbers, bools, texts, a RectF or a Color. The method gets the value.
    virtual void OnInitFieldAccessor() {}
    template <class T>
    void Add(StringView fieldName, T& field, std::function<void(const T&)> setMethod, bool onCreate = false) {
        auto set = [&field, setMethod = std::move(setMethod)] { setMethod(field); };
        fieldAccessors_.push_back(
            {String(fieldName), onCreate, [&field](StringView text) { Parse(text, field); }, std::move(set)});
    }

    static const std::vector<std::shared_ptr<FrameworkBehaviour>>& All() { return all_; }
    static void Enter(std::shared_ptr<FrameworkBehaviour> behaviour);

private:
    struct FieldAccessor {
        String Name;
        bool OnCreate;
        std::function<void(StringView text)> Read;
        std::function<void()> Set;
    };

    // A text that is no such value is an error.
    template <class T> static void Parse(StringView text, T& field);
    void ReadFields();
    void Start();

    static inline std::vector<std::shared_ptr<FrameworkBehaviour>> all_;
    static inline bool awake_ = false, running_ = false;

    bool initialized_ = false, started_ = false;
    std::vector<FieldAccessor> fieldAccessors_;
};

} // namespace pelta
