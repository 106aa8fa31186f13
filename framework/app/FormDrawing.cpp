/*
 * Paints one frame and then releases the top form for its next update. OnDraw frames the whole,
 * DrawSurfaces paints the layers from the background to the profiler, and Draw chooses which forms
 * of the stack can be seen and draws them from the bottom up. Errors are caught around a single
 * form and once more around a layer, so that the rest of the frame still appears. The print form
 * and the screen capture, which live beside the stack, are handled here too.
 */
#include "framework/app/Canvas.h"
#include "framework/app/Capture.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/UIComponent.h"
#include "framework/bridge/InterstitialAd.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Profiler.h"
#include "framework/resources/Image.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"

namespace pelta {
namespace {

// The notice that an ad is coming: in the lower right corner while it counts down, in the middle while it
// loads.
void DrawAdNotice(Graphics& g) {
    const std::optional<InterstitialAd::Notice> notice = InterstitialAd::GetNotice();
    if (!notice) {
        return;
    }
    // The scale is in percent, so pixels become units by * 100 / scale: 1080 pixels at a scale of
    // 300 are 360 units.
    const float scale = IApplication::GetScreenScale(), right = float(g.GetTargetWidth()) * 100 / scale;
    g.Scale(scale);
    g.PushFont(notice->CountDown ? 9 : 10);
    // The box is measured by the widest text, not by the present one, so it keeps its size while
    // the numbers change.
    const float width = float(g.StringWidth(notice->Widest)), height = float(g.GetFont().GetHeight());
    float x = (right - width) / 2, y = (float(g.GetTargetHeight()) * 100 / scale - height) / 2;
    if (notice->CountDown) {
        const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
        const SurfaceBase* view =
            surfaces && !surfaces->GetSurfaceList().empty() ? surfaces->GetSurfaceList()[0].get() : nullptr;
        // The countdown sits at the lower edge of the first surface, or of the whole target if
        // there is none.
        const int32_t bottom = view ? view->GetY() + view->GetHeight() : g.GetTargetHeight();
        x = right - width - 5;
        y = float(bottom) * 100 / scale - height - 9;
    }
    g.FillRect(x - 5, y - 4, width + 10, height + 8, Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.DrawRect2(x - 5, y - 4, width + 10, height + 8, Graphics::WHITE);
    g.DrawString(notice->Text, x, y, Graphics::ANCHOR_LEFT, Graphics::WHITE);
    g.PopFont();
    g.ResetRender();
}

// A form that can't be drawn doesn't keep the others from it, and leaves no trace in what they draw. The
// error is logged once, until it has gone.
template <class F> void DrawAlone(Graphics& g, bool& failed, F draw) {
    // Asked once, so that the begin and the end match even if the form changes the setting while
    // it draws.
    bool gathers = SurfaceManagerBase::IsAutoGLRender();
    g.BeginState();
    g.PushFont();
    if (gathers) {
        g.BeginGLRender(true);
    }
    try {
        draw();
        failed = false;
    } catch (const std::exception& error) {
        if (!std::exchange(failed, true)) {
            Log::Error(u"a form's drawing", error);
        }
        // An exception can leave the form's clip, material or flip mode set, and the next form
        // would be drawn with them.
        g.SetFigureClipEnd();
        g.ClearFigureClip();
        g.SetMaterial(nullptr);
        g.SetFlipMode(Graphics::FLIP_NONE);
    }
    if (gathers) {
        g.EndGLRender(false);
    }
    g.EndState(failed);
}

} // namespace

void FormManagerBase::OnDraw() {
    if (formStack_.empty()) {
        return;
    }
    // Whatever happens while the forms are drawn, the top form gets its next update.
    Finally drawn([this] {
        // UpdateForm leaves the form in MODE_DRAW, in which UpdateTopForm passes it over. This
        // step back to MODE_PREUPDATE allows one turn of updates for each frame, skipped frames
        // included.
        if (FormPtr top = GetTopForm(); top && top->IsAlive()) {
            top->mode_ = MODE_PREUPDATE;
        }
        drawskip_ = false;
    });
    PreDraw();
    FormBase::CountUp(Config::checkCount);
    if (Config::COUNT_ENABLE) {
        // The counters start anew, so they show a single frame. The area of loaded images is a
        // present total instead and is read afresh.
        Config::drawImageCount = Config::drawStringCount = Config::drawShapeCount = 0;
        Config::drawImageArea = Config::drawSourceImageArea = 0;
        Config::createImageArea = Image::LoadedPixels();
    }
    // A skipped frame doesn't let images expire either.
    if (!drawskip_) {
        DrawSurfaces();
        Image::UnuseExpirationImages();
    }
    Drawn();
    ResourceManager::CloseJarCache();
}

void FormManagerBase::DrawSurfaces() {
    // An error leaves what was drawn until then; every bracket is closed.
    auto attempt = [](auto draw) {
        try {
            draw();
        } catch (const std::exception& error) {
            Log::Error(u"drawing", error);
        }
    };
    Canvas& canvas = Canvas::GetInstance();
    // The copy keeps the surface manager alive for the whole frame, even if a form replaces it
    // while drawing.
    const std::shared_ptr<SurfaceManagerBase> surfaces = canvas.GetSurfaceManager();
    if (surfaces) {
        // Touch areas are dropped here and registered again during the drawing, so touches go by
        // what this frame shows.
        surfaces->ClearTouchComponent();
        surfaces->DoAdjustSurfaceLayout();
    }
    Graphics& g = canvas.BeginPaint();
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        attempt([&] {
            Peltalib::SteamBg()->DrawRect(g, 0, 0, float(g.GetTargetWidth()), float(g.GetTargetHeight()), 0,
                                          Seb::WrapModes::Repeat, Seb::WrapModes::Repeat);
        });
    }
    if (surfaces) {
        surfaces->BeginTouchRegist(g);
        attempt([&] { surfaces->Draw(g); });
        surfaces->EndTouchRegist(g);
    }
    // The print form isn't on the stack; it is drawn over the surfaces, as the current form, in
    // units of the screen scale.
    if (printForm_) {
        g.Scale(IApplication::GetScreenScale());
        g.ClearRenderRect();
        attempt([&] { CallCurrent(printForm_, CallMethodType::Draw, &g); });
    }
    g.ResetRender(); // what comes now counts in the screen's pixels
    attempt([&] {
        if (surfaces) {
            surfaces->DrawComponents(g);
        }
        DrawAdNotice(g);
        canvas.DrawTouchEffect(g);
        if (Profiler::Visible()) {
            Profiler::Draw(g, 0, 0, float(g.GetTargetWidth()), float(g.GetTargetHeight()));
        }
    });
    canvas.EndPaint();
}

void FormManagerBase::Draw(Graphics& g) {
    // A worker may be initialising or finishing forms now, so none of them is touched.
    if (loading_) {
        DrawLoading(g, 255, Graphics::BLACK, u"Loading");
        return;
    }
    const std::vector<FormPtr> forms = formStack_; // forms can change the stack
    size_t first = 0, end = forms.size();
    if (Config::FRAMEWORK) {
        // Looks from the top for the first form that fills the screen and hides what is below. If
        // that is index 2 of 4, forms 0 and 1 are left out. Index 0 needs no test, as it is where
        // drawing starts if none is found.
        for (size_t i = end; i-- > 1 && first == 0;) {
            first = forms[i]->IsAlive() && forms[i]->IsFilledScreen() && !forms[i]->IsShowLowerForm() ? i : 0;
        }
        FormPtr waiting = GetWaitForm();
        // The form that is waited for becomes the last one drawn, and those above it stay out of
        // sight. If it lies below `first`, it is hidden and changes nothing.
        if (int32_t index = waiting ? GetFormIndex(*waiting) : -1; index >= int32_t(first)) {
            end = size_t(index) + 1;
        }
    }
    const bool all = drawall_ && !Config::FRAMEWORK;
    for (size_t i = first; i < end; i++) {
        // For the last form the range is empty and all_of answers true, so that one is drawn in
        // any case.
        bool seen = std::all_of(forms.begin() + ptrdiff_t(i) + 1, forms.begin() + ptrdiff_t(end),
                                [](const FormPtr& form) { return form->IsShowLowerForm(); });
        if (all || seen || (Config::FRAMEWORK ? forms[i]->IsFilledScreen() : forms[i]->CheckMainWindow())) {
            DrawForm(g, forms[i], i + 1 == end);
        }
    }
    // A second pass over the whole stack, so floating components lie over all forms, even those of
    // forms that were left out above.
    for (const FormPtr& form : forms) {
        DrawFloatingComponents(g, *form);
    }
    drawall_ = false;
}

void FormManagerBase::DrawForm(Graphics& g, const FormPtr& form, bool top) {
    if (!form->IsAlive()) {
        return;
    }
    const SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    // Forms below the top one are drawn without taking touches unless the surface asks for it, and
    // nobody takes them during a wait. The object has to live until the drawing is done.
    TouchRegistration regist(wait_ <= 0 && (top || (surface && surface->CanForceRegistTouch(*form))));
    DrawAlone(g, form->drawFailed_, [&] { CallCurrent(form, CallMethodType::Draw, &g); });
}

void FormManagerBase::DrawFloatingComponents(Graphics& g, FormBase& form) {
    if (form.Components().empty()) {
        return;
    }
    TouchRegistration regist(wait_ <= 0);
    // A flag of its own lets an error here be logged even if the form's Draw has failed already.
    DrawAlone(g, form.floatingFailed_, [&] {
        form.VisitComponents([&](UIComponent& component) {
            if (component.DisplayMode == FormBase::DisplayModes::Float) {
                component.Draw(g);
            }
        });
    });
}

void FormManagerBase::SetPrintForm(const FormPtr& form) {
    IApplication::RunOnUiThread([&] {
        // The old form finishes before the new one is initialised. printForm_ is set last, so a
        // form whose Init throws is never drawn. Both are called once, whatever they answer.
        if (FormPtr before = std::exchange(printForm_, nullptr)) {
            CallCurrent(before, CallMethodType::Finish);
        }
        if (form) {
            CallCurrent(form, CallMethodType::Init);
        }
        printForm_ = form;
    });
}

void FormManagerBase::DrawLoading(Graphics& g, int32_t screenAlpha, int32_t screenColor, StringView text) {
    int64_t elapsed = JSystem::UptimeMillis() - asyncBeginTime_;
    // The method takes over the whole loading screen; nothing below is drawn then.
    if (asyncMethod_) {
        asyncMethod_(g, elapsed);
        return;
    }
    const SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    float width = float(surface ? surface->GetGameWidth() : 240),
          height = float(surface ? surface->GetGameHeight() : 240);
    g.PushOrigin(0, 0, false);
    g.PushFont(8);
    if (screenAlpha > 0) {
        // The two factors add up to 255: at 255 the colour covers what was there, at 128 about
        // half of it shows through.
        g.PushRenderMode(Graphics::OP_ADD, screenAlpha, 255 - screenAlpha);
        g.FillRect(0, 0, width, height, screenColor);
        g.PopRenderMode();
    }
    float textWidth = float(g.StringWidth(text));
    g.PushMatrix(Matrix::Scale(0.13f, 0.13f));
    // Whole-number division makes the picture turn in jumps of 30 degrees, one each 100 ms: after
    // 1550 ms it is 15 % 12 = 3 jumps, or 90 degrees. A full turn takes 1.2 seconds.
    g.PushMatrix(Matrix::Rotate(float(elapsed / 100 % 12 * 30)));
    Peltalib::ConnectingAnim()->Draw(g, width - textWidth / 2 - 4, height - 20, 0);
    g.PopMatrix();
    g.PopMatrix();
    g.SetColor(Graphics::WHITE);
    g.DrawString(text, width - textWidth - 4, height - 4, Graphics::ANCHOR_BOTTOM);
    g.PopFont();
    g.PopOrigin();
}

void FormManagerBase::Capture(const std::shared_ptr<SurfaceBase>& view, std::vector<String> captureTables,
                              OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen) {
    // The permission may be answered after this method has returned, so the arguments are captured
    // by value.
    auto start = [=, this](bool permitted) {
        if (permitted && !capture_) { // a capture that is running has to bring the screen back
            capture_ =
                std::make_unique<pelta::Capture>(view, captureTables, method, saveToTmpDirectory, fullscreen);
        }
        return false;
    };
    IApplication::RequestPermission(IApplication::WRITE_EXTERNAL_STORAGE, std::nullopt, false, start);
}

// Runs after a step that ended without an error; false from Update means that the capture is done.
// As long as capture_ is set, ExecuteRound doesn't update the forms.
void FormManagerBase::UpdateCapture() {
    if (capture_ && !capture_->Update()) {
        std::exchange(capture_, nullptr)->End(); // who is told may start another one
    }
}

} // namespace pelta
