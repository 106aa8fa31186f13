#include "game/store/MyBilling.h"

#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/Log.h"
#include "framework/core/UiThread.h"
#include "framework/online/PeltaBase.h"
#include "game/state/CompanyState.h"

namespace game {

using namespace pelta;

MyBilling& MyBilling::GetInstance() {
    if (!instance_) {
        static MyBilling instance;
    }
    return static_cast<MyBilling&>(*instance_);
}

std::vector<BillingManager::Product> MyBilling::GetBillingTable() {
    constexpr int32_t Ticket = BillingItem::FLAG_CONSUME | BillingItem::FLAG_GAMEONLY;
    constexpr StringView Tickets = u"ﾁｹｯﾄ|枚|枚ｾｯﾄ", OtherTickets = u"Tickets||Tickets";
    return {
        {ITEM_AD_OFF, 0, u"ad_off_case0", u"広告OFF+横回転", u"Remove ads"},
        {10, Ticket, u"ticket_1_case0", u"ﾁｹｯﾄ|枚|枚", u"Ticket||Ticket"},
        {20, BillingItem::FLAG_GAMEONLY, u"ticket_10_case0_00", Tickets, OtherTickets},
        {21, BillingItem::FLAG_GAMEONLY, u"ticket_10_case0_01", Tickets, OtherTickets},
    };
}

void MyBilling::OpenGame(const std::optional<Bytes>& saved) {
    constexpr int32_t GameMarks = int32_t(0xFFFF0000);
    PeltaBase::GetInstance().Off(GameMarks); // they were another game's
    try {
        saved && !saved->empty() ? LoadGame(*saved) : NewGame(true);
    } catch (const std::exception& error) {
        Log::Error(u"a game's purchases", error); // what was read of them holds
    }
}

void MyBilling::GrantOpen(bool notice) {
    try {
        UpdateApplyTask(notice);
    } catch (const std::exception& error) {
        Log::Error(u"an open grant", error); // it comes again
    }
    if (IsStoreConfigured() && !IsRefreshed() && !asking_.IsRunning()) {
        asking_ = JThread([this] { AskStore(); });
        asking_.Start();
    }
}

void MyBilling::AskStore() {
    for (int32_t tries = 0; tries < 3; ++tries) {
        try {
            UpdateBillingItems(false);
            UpdateApplyTask(false);
            return;
        } catch (const std::exception& error) {
            Log::Info(u"the purchases", error);
            UiThread::Sleep(1000);
        }
    }
}

bool MyBilling::CheckPlayingGame() const {
    constexpr int32_t GameForms = 2; // ids from the game's on; below are the start and the title
    return BillingManager::CheckPlayingGame() || UiThread::Run([] {
               const FormManagerBase& forms = IApplication::Forms();
               const auto form = forms.GetFormsNum() > 0 ? forms.GetForm(0) : nullptr;
               // What is bought during a visit waits for a game of the player's own.
               return form && form->IsAlive() && form->GetId() >= GameForms && !CompanyState::KaishaVisited;
           });
}

void MyBilling::ExecuteApplyTask(const ApplyTaskPtr& task) {
    if (task->GetType() == ApplyTask::TYPE_PROVISION && task->GetNotice() && !task->IsTalk()) {
        Report(task);
    } else {
        BillingManager::ExecuteApplyTask(task);
    }
}

void MyBilling::Provisioning(const ApplyTaskPtr& task) {
    if (task->GetProvisionType() == u"ad") {
        FreeScreen(true);
    }
    BillingManager::Provisioning(task);
}

void MyBilling::Cancel(const ApplyTaskPtr& task) {
    if (task->GetProvisionType() == u"ad") {
        FreeScreen(false);
    }
    BillingManager::Cancel(task);
}

} // namespace game
