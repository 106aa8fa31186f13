#pragma once

#include "framework/resources/SoundBase.h"

namespace pelta {

// A sound recorded in a file of the application package.
class SoundOGG : public SoundBase {
public:
    using SoundBase::SoundBase;
    // An effect that plays once. The file's extension doesn't matter; without such a file the sound is
    // silent.
    static std::shared_ptr<SoundOGG> Load(StringView file);

    void Play(int32_t volume, bool mute) override;
    void SetVolume(int32_t volume, bool mute) override;
    void Stop() override;
    int32_t GetState() const override;

private:
    float Gain(int32_t volume) const;
};

} // namespace pelta
