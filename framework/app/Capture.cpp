/*
 * Takes a series of screenshots over many frames and stores them as PNG files. Update works
 * through the entries: it parses one, gives the canvas that shape, lets the screen settle, and
 * then has Save grab the screen, fit or cut the picture and store it. next_ and frames_ carry the
 * progress from call to call, while files_ gathers what was stored. Once Update has answered
 * false, End has to follow, since only it restores the screen and hands over the files.
 */
#include "framework/app/Capture.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/resources/Image.h"
#include "platform/engine/Screen.h"
#include "platform/engine/Texture.h"

namespace pelta {
namespace {

// A screen that changed its shape is drawn a few times before it looks right.
constexpr int32_t FramesToSettle = 10;

std::vector<String> StoreSizes() {
    return Config::LANDSCAPE_GAME
               ? std::vector<String>{u"2688:1242,_i65", u"2208:1242,_i55", u"2732:2048,_iPro"}
               : std::vector<String>{u"1242:2688,_i65", u"1242:2208,_i55", u"2048:2732,_iPro"};
}

// Cuts what is lower than the shape that is asked for, or adds black below.
std::shared_ptr<Image> Fit(const std::shared_ptr<Image>& image, int32_t width, int32_t height) {
    // The height that goes with the image's width in the wanted shape. A screen of 1080 by 1920
    // that is asked for 1242:2688 gives 2337, so 417 black rows are added before the scaling.
    int32_t wanted = ToInt(float(image->GetWidth()) * float(height) / float(width) + 0.1f);
    std::shared_ptr<Image> fitted = image;
    if (image->GetHeight() < wanted) {
        fitted =
            Image::CreateImage(image->GetWidth(), wanted, Image::Format::ARGB32, Image::Filter::Trilinear);
        fitted->Clear(int32_t(0xFF000000));
        fitted->SetPixels(0, 0, image->GetWidth(), image->GetHeight(),
                          image->GetPixels(0, 0, image->GetWidth(), image->GetHeight()));
    }
    // Unless rows were added, this is the caller's own image, which is changed in place.
    fitted->Resize(width, height, 0, 0, image->GetWidth(), wanted);
    return fitted;
}

} // namespace

Capture::Capture(std::shared_ptr<SurfaceBase> view, std::vector<String> entries, Completed completed,
                 bool temporary, bool fullscreen)
    : view_(std::move(view)), entries_(entries.empty() ? StoreSizes() : std::move(entries)),
      completed_(std::move(completed)), temporary_(temporary),
      wasFullscreen_(Canvas::GetInstance().IsFullscreen()) {
    // wasFullscreen_ has been read by now, so End can still go back to the earlier state.
    if (fullscreen) {
        Canvas::GetInstance().Fullscreen(true);
    }
    if (const auto& surfaces = Canvas::GetInstance().GetSurfaceManager(); surfaces && !view_) {
        view_ = surfaces->GetGameSurface();
    }
}

void Capture::End() {
    Canvas::GetInstance().SetAspectRatio();
    PeltaPlugin::Fullscreen(wasFullscreen_);
    // After a failure that made Update give up, completed_ is empty: the screen is restored, but
    // no files are reported.
    if (completed_) {
        completed_(files_);
    }
}

Capture::Entry Capture::Parse(StringView entry) {
    std::vector<String> parts = StringUtil::Split(entry, u",");
    std::vector<String> sides = StringUtil::Split(parts.at(0), u":");
    Entry out;
    if (sides.size() == 2) {
        // At least 1, so that Fit never divides by zero and the entry counts as sized. A width
        // left at 0 makes Save cut out the view instead.
        out.width = std::max(1, JInteger::ParseInt(sides[0]));
        out.height = std::max(1, JInteger::ParseInt(sides[1]));
    }
    out.suffix = parts.size() > 1 ? parts[1] : String();
    return out;
}

bool Capture::Update() {
    try {
        if (next_ == entries_.size()) {
            return false;
        }
        Entry entry = Parse(entries_[next_]);
        // The shape is set in an entry's first call; the picture follows in the eleventh, when
        // frames_ has reached 11.
        if (frames_++ == 0 && entry.width > 0) {
            Canvas::GetInstance().SetAspectRatio(entry.width, entry.height);
        }
        if (frames_ > FramesToSettle) {
            // Moves on before saving, so that an entry whose picture fails isn't tried again.
            next_++;
            frames_ = 0;
            try {
                Save(entry);
            } catch (const std::exception& error) {
                Log::Error(u"a picture of the screen", error); // the others are still taken
            }
        }
        return true;
    } catch (const std::exception& error) {
        PeltaPlugin::ShowToast(ErrorText(error), 0);
        completed_ = nullptr;
        return false;
    }
}

// Without the view's last row, which the scaling of the screen can leave half drawn.
void Capture::CutView(Image& image) const {
    if (view_) {
        float scale = IApplication::GetScreenScale();
        // The scale is in percent: at 200, a view of 480 by 800 gives 799 of its rows, resized to
        // 240 by 399.
        int32_t width = ToInt(float(view_->GetWidth() * 100) / scale + 0.1f);
        int32_t height = ToInt(float(view_->GetHeight() * 100) / scale - 1 + 0.1f);
        image.Resize(width, height, view_->GetX(), view_->GetY(), view_->GetWidth(), view_->GetHeight() - 1);
    }
}

void Capture::Save(const Entry& entry) {
    auto image = Image::Make(platform::Screen::Capture());
    if (entry.width > 0) {
        image = Fit(image, entry.width, entry.height);
    } else {
        CutView(*image);
    }
    image->Apply();
    Bytes png = image->GetTexture2D()->EncodePng();
    String name = Text(u"{date}_qj", StringUtil::Format(Config::PID, 3, u'0'), entry.suffix, u".png");
    std::optional<String> file =
        temporary_ ? PeltaPlugin::SaveToTmpCaptureDirectory(name, png) : PeltaPlugin::SaveToSd(name, png);
    if (file) {
        files_.push_back(*file);
    }
}

} // namespace pelta
