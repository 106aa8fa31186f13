/*
 * Hands work to a thread and its result back to the screen through a shared Work, which lives as
 * long as either side holds it. Start abandons earlier work, Run fills Left or Error, and Finish
 * runs Left in the screen's update.
 */
#include "game/online/ScreenWork.h"

#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/PeltaBase.h"
#include "framework/text/Language.h"

namespace game {

using namespace pelta;

void ScreenWork::Start(std::function<Rest()> work) {
    Leave();
    current_ = std::make_shared<Work>();
    JThread([current = current_, work = std::move(work)] { Run(*current, work); }).Start();
}

// Only the thread that has asked a server knows why that failed.
void ScreenWork::Run(Work& work, const std::function<Rest()>& steps) {
    const PeltaBase::ConnectObject connection = PeltaBase::GetInstance().ReadyConnection();
    own_ = &work;
    try {
        work.Left = steps();
    } catch (const std::exception& error) {
        Log::Info(u"the work of a screen", error);
        work.Error = connection.GetErrorCode() != 0 ? connection.GetErrorText()
                                                    : Language::LT(u"エラーが発生しました");
    }
    // Setting this atomic last publishes Left and Error: the screen may read them once it has seen
    // Ended.
    work.Ended = true;
}

void ScreenWork::Leave() {
    if (current_) {
        std::exchange(current_, nullptr)->Awaited = false;
    }
}

bool ScreenWork::IsAwaited() {
    return own_ && own_->Awaited;
}

std::optional<String> ScreenWork::Finish() {
    // Emptied first, so that work which Left itself starts isn't lost. Left is empty if the steps
    // threw.
    const std::shared_ptr<Work> work = std::exchange(current_, nullptr);
    try {
        if (work->Left) {
            work->Left();
        }
        return work->Error;
    } catch (const std::exception& error) {
        Log::Error(u"the end of a screen's work", error);
        return Language::LT(u"エラーが発生しました");
    }
}

} // namespace game
