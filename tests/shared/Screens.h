/*
 * Runs an application on a headless device and records as text which calls its screens receive. A
 * test pushes screens into the form manager, lets some frames pass and compares the log they all
 * share. The device drives the app, which hands updates and drawing to the form manager; its
 * single surface draws the forms in turn. Steps set on a screen decide whether a call succeeds or
 * what else happens in it.
 */
#pragma once

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/LibraryFormBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Exception.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/Texture.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {

// An application with screens that write down what they are asked to do.
class ScreensTest : public platform::HomeTest {
protected:
    struct Screen : LibraryFormBase {
        Screen(std::string& log, std::string name) : LibraryFormBase(1), Log(log), Name(std::move(name)) {}

        // The base goes first: if it fails, nothing is logged and the step doesn't run.
        bool Init() override { return LibraryFormBase::Init() && Call("init", OnInit); }
        bool Update() override { return Call("update", OnUpdate); }
        bool Finish() override { return LibraryFormBase::Finish() && Call("finish", OnFinish); }
        bool Resume() override { return Call("resume", {}); }
        void Suspend() override { Call("suspend", OnSuspend); }
        bool ProcessEvent(const AppEvent& event) override {
            // A call without a step yields true, so this returns false for each event.
            return !Call(event.Type == AppEventType::Exit ? "exit" : "event", {});
        }
        void Draw(Graphics& g) override {
            Call("draw", {});
            if (OnDraw) {
                OnDraw(g);
            }
        }

        bool CheckMainWindow() const override { return MainWindow; }

        bool MainWindow = true;
        using Step = std::function<bool()>; // none: it went well
        Step OnInit, OnUpdate, OnFinish, OnSuspend;
        std::function<void(Graphics&)> OnDraw;
        std::string& Log;
        std::string Name;

    private:
        // Logs before it runs the step, so what the step itself causes comes later in the log. Two
        // calls on a screen A give "init A, update A,".
        bool Call(const char* what, const Step& step) {
            Log += (Log.empty() ? "" : " ") + std::string(what) + " " + Name + ",";
            return !step || step();
        }
    };

public: // for tests that run an application twice
    struct View : SurfaceBase {
        void Draw(Graphics& g) override { FormManagerBase::GetInstance()->Draw(g); }
        void OnTouchEvent(const TouchEvent&) override {}
        bool IsGameSurface() const override { return true; }
    };
    struct Surfaces : SurfaceManagerBase {
        Surfaces() { GetSurfaceList().push_back(std::make_shared<View>()); }
        void AdjustSurfaceLayout() override {
            // Relies on the view that the constructor added as the first surface.
            GetSurfaceList()[0]->SetSize(IApplication::GetWidth(), IApplication::GetHeight());
        }
        void DrawComponents(Graphics&) override {}
    };
    struct App : IApplication {
        explicit App(FormManagerBase& forms) : Forms(forms) {}
        void OnCreate() override { Canvas::GetInstance().SetSurfaceManager(std::make_shared<Surfaces>()); }
        void OnUpdate() override { Forms.Execute(); }
        void OnDraw() override { Forms.OnDraw(); }
        FormManagerBase& Forms;
    };

protected:
    ScreensTest() {
        device.Open([this] { return std::make_unique<App>(forms); });
    }

    std::shared_ptr<Screen> Make(std::string name) { return std::make_shared<Screen>(log, std::move(name)); }
    std::shared_ptr<Screen> Push(std::string name) {
        auto screen = Make(std::move(name));
        forms.Push(screen);
        return screen;
    }
    // What happens in the next frames.
    std::string Frames(int count = 1) {
        // Drops what was logged before, so the result tells of these frames alone.
        log.clear();
        device.Frames(count, 0.05);
        return log;
    }
    // The mask takes the alpha away: 0xFFFF0000 becomes 0xFF0000.
    int32_t Pixel(int x, int y) { return Image(device.Picture()).GetARGBPixels(x, y, 1, 1)[0] & 0xFFFFFF; }

    // The order of these three matters: members are destroyed from the last to the first, so the
    // device goes before the forms its app refers to, and the log outlives the forms, whose
    // screens write to it.
    std::string log;
    FormManagerBase forms;
    platform::Headless device{240, 280};
};

} // namespace pelta
