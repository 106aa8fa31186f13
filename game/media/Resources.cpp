/*
 * Loads the game's archives and sounds, and hands out pictures by file name and sounds by number.
 * LoadCom, LoadGame and LoadSound replace a set that is there already, while LoadOnce keeps it.
 * Pictures come ready from the game's set; a sound is loaded when it is first asked for.
 */
#include "game/media/Resources.h"

#include "framework/core/Log.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceEntry.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "framework/resources/SoundOGG.h"
#include "framework/resources/SoundPlayer.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"

namespace game {

using namespace pelta;

namespace {

constexpr StringView SoundFolder = u"sound";

// The log says which archive is missing or damaged: most errors don't.
void Load(ResourceManager& set, StringView archive) {
    // Logs a failure and passes it on: LoadAnew lets it through to its caller, LoadOnce stops it.
    try {
        std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, archive);
        if (!data) {
            throw FileNotFoundException(archive);
        }
        set.Load(std::move(*data));
    } catch (const std::exception& error) {
        Log::Error(archive, error);
        throw;
    }
}

void LoadAnew(Resources::Set& set, StringView archive) {
    if (set) {
        set->Dispose();
    }
    // The new set is in place before it is filled, so after a failed load the slot isn't null.
    set = std::make_shared<ResourceManager>();
    Load(*set, archive);
}

} // namespace

void Resources::LoadCom() {
    LoadAnew(resCom_, u"com.dat");
}

void Resources::LoadGame() {
    LoadAnew(resGame_, u"game.dat");
}

void Resources::LoadSound() {
    if (resSound_) {
        resSound_->Dispose();
    }
    resSound_ = std::make_shared<ResourceManager>();
    JarInflater jar(SoundFolder);
    resSound_->LoadReady(jar);
    // Makes one empty slot for each listed sound, which GetSound fills later.
    resSound_->sound.resize(resSound_->List(ResourceManager::RES_SOUND).size());
}

void Resources::LoadOnce(Set& set, StringView archive) {
    if (set) {
        return;
    }
    try {
        const auto loaded = std::make_shared<ResourceManager>();
        loaded->SetRecordNameBits(0);
        Load(*loaded, archive);
        // Assigned only after a complete load, so a failure leaves the slot empty and the next
        // call tries again.
        set = loaded;
    } catch (const std::exception&) { // the log names it
    }
}

// A page can be open for long, and the highest frames are mirrored ones.
void Resources::DrawSeb(const Set& set, Graphics& g, int32_t seb, int32_t x, int32_t y, int32_t frame) {
    if (set) {
        set->GetSeb(seb)->Draw(g, float(x), float(y), Seb::GetFlipFrame(frame, false));
    }
}

std::shared_ptr<Image> Resources::GetImage(StringView file) {
    const ResourceManager& set = Deref(resGame_);
    const std::vector<String>& names = set.List(ResourceManager::RES_IMAGE);
    for (size_t i = 0; i < names.size(); ++i) {
        const StringView name = names[i];
        // Compares the part before the first comma, or the whole name if there is none:
        // "main00.png,1" matches "main00.png". The position in the list is also the picture's
        // index in img.
        if (name.substr(0, name.find(u',')) == file) {
            return set.img[i];
        }
    }
    Log::Info(Text(u"error:", file));
    return nullptr;
}

std::shared_ptr<SoundBase> Resources::GetSound(int32_t number) {
    if (!resSound_ || number < 0 || number >= int32_t(resSound_->sound.size())) {
        return nullptr;
    }
    // A reference to the slot, so that the sound loaded below is kept for later calls.
    std::shared_ptr<SoundBase>& sound = resSound_->sound[size_t(number)];
    if (!sound) {
        const ResourceEntry entry(resSound_->List(ResourceManager::RES_SOUND)[size_t(number)]);
        // Numbers below BgmMax are music, which repeats endlessly; the others are effects, which
        // don't loop.
        const bool music = number < BgmMax;
        sound = SoundOGG::Load(Text(SoundFolder, u'/', entry.file));
        sound->SetSoundType(music ? SoundPlayer::TYPE_BGM : SoundPlayer::TYPE_SE);
        sound->SetLoop(music ? SoundPlayer::LOOP_INFINITY : SoundPlayer::LOOP_NONE);
    }
    return sound;
}

} // namespace game
