#pragma once

#include "game/online/SupportTransfer.h"
#include "game/view/MyFormBase.h"

namespace game {

// Sends saves to the support the way the first version did. No button leads here any more: players use
// SpForm.
class SaveUpload : public MyFormBase {
public:
    using Parcel = SupportTransfer::Parcel;
    // `pack` runs on another thread, `sent` once all has arrived.
    explicit SaveUpload(std::function<Parcel()> pack, std::function<void()> sent = {});

    // The settings and the manual save.
    static std::shared_ptr<SaveUpload> OfCompany(pelta::StringView note);
    // The manual save alone, to a server of its own. The noted errors are forgotten then.
    static std::shared_ptr<SaveUpload> OfSave(pelta::StringView note);
    // Takes what OfCompany sends apart again: the settings and the save. Damaged data is an error.
    static std::array<pelta::Bytes, 2> Div_SaveData(std::span<const uint8_t> data);
    static inline pelta::String URL; // a setting: that server's folder, with a "/" at its end

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

private:
    void Start();
    void End();

    std::shared_ptr<SupportTransfer> transfer_;
    std::function<void()> sent_;
    enum { Waiting, Sending, Asking } state_ = Waiting;
};

} // namespace game
