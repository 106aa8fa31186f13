/*
 * Runs the steps before a game's first screen as a state machine that is driven once per Update().
 * Each update counts a frame, takes the answer that a dialog may have left, and lets UpdateState()
 * choose the next state; ChangeState() starts the count again. Questions go out through Ask(),
 * whose dialog writes answer_ for a later update to use. STATE_READY is the way out, except for
 * STATE_RESUMECHECK, which waits for a background check and leaves by itself. Some states, such as
 * STATE_FADEIN and STATE_AUTOSAVE, are entered only when a caller chooses them.
 */
#include "framework/app/SplashForm.h"

#include "framework/app/Dialog.h"
#include "framework/app/DialogForm.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/Trophy.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Graph.h"
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"

namespace pelta {
namespace {

// Counted in updates. As frame_ goes up before it is compared, STATE_SPLASHWAIT ends on its 61st
// update, and STATE_FADEIN, which tests for more than 8, on its 9th.
constexpr int32_t FADE_MAX = 8, SplashSteps = 61, AutosaveSteps = 121;
constexpr StringView SOFTLABEL_CANCEL = u"ｷｬﾝｾﾙ";

} // namespace

// Init() calls this again with the state that was chosen before, so the frame count, the label and
// the save check start from there too.
void SplashForm::ChangeState(int32_t state) {
    state_ = state;
    frame_ = 0;
    SetSoftLabel(std::nullopt, state == STATE_RESUMECHECK ? Caption(SOFTLABEL_CANCEL) : std::nullopt);
    if (state == STATE_RESUMECHECK && CheckUsable()) {
        // Cleared before the thread starts, so that the result of an earlier check can't pass for
        // that of this one.
        tagChange_ = false;
        // The lambda owns the form, which thus outlives the thread's work even if it is popped
        // meanwhile. For this the form must be held by a shared_ptr.
        th_ = JThread([self = std::static_pointer_cast<SplashForm>(shared_from_this())] {
            self->tagChange_ = PeltaPlugin::iCloudCheckUpdateSync();
        });
        th_.Start();
    }
}

void SplashForm::SetTrophyData(int32_t trophyMax) {
    Trophy::SetData(trophyMax);
    // Outside debug builds -1 has no such effect, and Trophy::Initialise() still runs.
    trophySkip_ = trophyMax == -1 && Config::DEBUG;
}

bool SplashForm::Init() {
    LibraryFormBase::Init();
    ChangeState(state_);
    // The setting is shared by all drawing, so the old value is kept for Finish() to put back.
    saveAutoTextLayout_ = Graphics::IsAutoTextLayout();
    Graphics::SetAutoTextLayout(false);
    isInit_ = true;
    return true;
}

bool SplashForm::Finish() {
    LibraryFormBase::Finish();
    // Restores once for each Init(). A second Finish(), or one without Init(), would otherwise
    // write a value that isn't current.
    if (std::exchange(isInit_, false)) {
        Graphics::SetAutoTextLayout(saveAutoTextLayout_);
    }
    return true;
}

bool SplashForm::Update() {
    LibraryFormBase::Update();
    frame_++;
    // Emptying answer_ here gives each answer to a single step. Otherwise a "no" in STATE_RESTART
    // would also count as the reply to the next question, in STATE_EXITGAME.
    UpdateState(std::exchange(answer_, std::nullopt));
    return true;
}

void SplashForm::UpdateState(const std::optional<int32_t>& answer) {
    constexpr float Outline = 0.5f;
    const bool yes = answer == ui::Dialog::BUTTON_YES;
    switch (state_) {
    case STATE_SPLASHWAIT:
        if (frame_ >= SplashSteps) {
            Graphics::SetOutlineWidth(Outline);
            ChangeState(STATE_READY);
        }
        break;
    case STATE_FADEIN:
        if (frame_ > FADE_MAX) {
            ChangeState(STATE_TROPHYINIT);
        }
        break;
    case STATE_TROPHYINIT:
        if (!trophySkip_) {
            Trophy::Initialise();
        }
        ChangeState(STATE_CHECKBROKEN);
        break;
    case STATE_CHECKBROKEN:
        ChangeState(!answer ? STATE_READY : yes ? STATE_RESTORE : STATE_RESTART);
        break;
    case STATE_RESTART:
        Restart(answer);
        break;
    case STATE_RESTORE:
        ChangeState(answer ? STATE_RESTART : STATE_READY);
        break;
    case STATE_AUTOSAVE:
        if (frame_ >= AutosaveSteps) {
            ChangeState(STATE_READY);
        }
        break;
    case STATE_READY:
        Ready();
        break;
    case STATE_EXITGAME:
        // Whatever is answered here leads back to the question of STATE_RESTART, so the player
        // goes round between the two until the deletion is agreed to.
        answer ? ChangeState(STATE_RESTART) : Ask(ui::Dialog::DIALOG_INFO, u"ゲームを終了してください。");
        break;
    case STATE_ARCADESPLASH:
        if (PeltaPlugin::IsEndArcadeSplash()) {
            Graphics::SetOutlineWidth(Outline);
            ChangeState(STATE_CLOUDLOAD);
        }
        break;
    case STATE_CHECKSPACE:
    case STATE_CLOUDLOAD:
    case STATE_CLOUDWAIT:
        ChangeState(STATE_READY);
        break;
    case STATE_RESUMECHECK:
        CheckResume(answer);
        break;
    }
}

void SplashForm::Restart(const std::optional<int32_t>& answer) {
    if (!answer) {
        Ask(ui::Dialog::DIALOG_YESNO, u"破損したセーブデータを削除して<br>ゲームを開始しますか？");
    } else if (answer == ui::Dialog::BUTTON_YES) {
        if (OnRemoveSave) {
            OnRemoveSave();
        }
        ChangeState(STATE_READY);
    } else {
        ChangeState(STATE_EXITGAME);
    }
}

// The order of the cases matters. The answer comes first because tagChange_ stays true after the
// question and would raise it again; tagChange_ is read only when the thread no longer runs, as
// its result isn't settled before.
void SplashForm::CheckResume(const std::optional<int32_t>& answer) {
    FormManagerBase& forms = Deref(FormManagerBase::GetInstance());
    if (answer == ui::Dialog::BUTTON_YES) {
        forms.RemoveAllForms(); // the application begins anew, with the other save
    } else if (answer) {
        Pop();
    } else if (th_.IsRunning()) {
        if (IsPushSoftLabel(SOFTLABEL_CANCEL, 0)) {
            th_ = JThread();
            Pop();
        }
    } else if (tagChange_) {
        Ask(ui::Dialog::DIALOG_YESNO,
            u"別の端末でiCloudのセーブデータが更新されました。<br>"
            u"iCloudから受信すると現在のこの端末のデータに上書きされます。<br><br>"
            u"このまま続けてプレイした後にセーブをすると、現在のデータがサーバーに上書きされます。",
            {u"データを受信してこの端末に上書きする", u"このまま続けてプレイする"});
    } else {
        Pop();
    }
}

void SplashForm::Ready() {
    if (nextForm_) {
        Deref(FormManagerBase::GetInstance()).ChangeCurrentForm(nextForm_, false);
    }
    // Tested after the change of screens, not before, since that change can affect this form.
    // Without a next screen, this is how the form leaves.
    if (CheckUsable()) {
        Pop();
    }
}

// The answer is there when the question has gone. Long captions stand in a column.
void SplashForm::Ask(int32_t type, StringView text, const std::vector<String>& captions) {
    // A weak pointer, so that the dialog's callback doesn't keep this form alive; an answer that
    // comes after the form has gone is dropped.
    auto take = [form = weak_from_this()](int32_t answer) {
        if (const auto self = std::static_pointer_cast<SplashForm>(form.lock())) {
            self->answer_ = answer;
        }
    };
    auto dialog = std::make_shared<DialogForm>(type, u"メッセージ", Language::LT(text), captions,
                                               !captions.empty(), take);
    dialog->SetDrawBG(captions.empty());
    Push(dialog);
}

void SplashForm::Draw(Graphics& g) {
    constexpr int32_t Edge = int32_t(0xFF1E1E1E), NothingSteps = 3;
    LibraryFormBase::Draw(g);
    const SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
    const float width = float(surface.GetGameWidth()), height = float(surface.GetGameHeight());
    const float x = std::trunc(width / 2), y = std::trunc(height / 2);
    g.PushOrigin(0, 0, false);
    g.FillRect(0, 0, width, height, Graphics::BLACK);
    // The first three frames of STATE_SPLASHWAIT stay black, and the resume check shows its own
    // animation instead.
    if (state_ != STATE_RESUMECHECK && (state_ != STATE_SPLASHWAIT || frame_ > NothingSteps)) {
        Peltalib::Peltakun()->Draw(g, width - 24, height - 8);
        g.SetColor(Graphics::WHITE);
        g.DrawStringBold(u"システム準備中", width - 48, height - 14, Edge,
                         Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    }
    if (state_ == STATE_AUTOSAVE) {
        g.PushFont(10);
        TextLayout::Draw(g,
                         u"このゲームはオートセーブに対応しています。<br><br>"
                         u"このアイコンが表示されている間は<br>電源を切らないでください。",
                         x, y - 12, Graphics::WHITE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
        g.PopFont();
    } else if (state_ == STATE_RESUMECHECK) {
        Peltalib::DrawConnectingAnim(g, x, y + 12, true);
    } else if (state_ == STATE_FADEIN) {
        // Drawn last, over the sign and the text: a black sheet whose opacity goes from 255 to 0
        // in FADE_MAX frames, which makes the picture come out of the dark.
        g.FillRect(0, 0, width, height,
                   Graphics::GetColorOfRGB(0, 0, 0, Graph::Easing(255, 0, FADE_MAX, frame_, 0)));
    }
    g.PopOrigin();
}

} // namespace pelta
