/*
 * Runs the pages of the shop, all as forms of one class whose type picks the methods for stepping
 * and drawing from a table. Init prepares a page, and from then on Update either waits for a
 * worker or runs the page's step. Work with the store or a server goes through StartWorker and
 * comes back as a further step to take. Pages open one another by pushing new forms, and purchases
 * to be handed over get a page through the report that ServeShop registers.
 */
#include "game/online/BillingForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/TouchEvent.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "game/media/Resources.h"
#include "game/media/Sounds.h"
#include "game/online/PeltaService.h"
#include "game/store/MyBilling.h"
#include "game/view/FormManager.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

namespace {

TextLayout LayOut(StringView text, float width) {
    TextLayout layout;
    layout.SetSize(width, 124);
    layout.SetLineSpace(6);
    layout.SetColor(int32_t(0xFF1E1E1E));
    layout.SetText(text);
    layout.Flush();
    return layout;
}

// Where the terms are; empty while no site is set.
String TermsAddress() {
    // The Japanese page lies in the folder itself; players of other languages get the one under
    // en/.
    return Config::SITE_SERVER.empty()
               ? String()
               : Text(Config::SITE_SERVER, u"android/policy/", Language::Japanese() ? u"" : u"en/", u"app_qj",
                      Config::PID, u"_kiyaku.html");
}

// What is due comes again when it fails.
void Grant() {
    // The error ends here, so that a worker that calls this doesn't fail as a whole: LoadList
    // still shows its list when handing over went wrong.
    try {
        MyBilling::GetInstance().UpdateApplyTask(true);
    } catch (const std::exception& error) {
        Log::Error(u"what was bought", error);
    }
}

} // namespace

// The pages by their type.
constexpr BillingForm::Page BillingForm::Pages[] = {
    {&BillingForm::StepTerms, &BillingForm::DrawTerms},
    {&BillingForm::StepMessage, &BillingForm::DrawMessage},
    {&BillingForm::StepShop, &BillingForm::DrawShop},
    {&BillingForm::StepItem, &BillingForm::DrawItem},
    {&BillingForm::StepReceived, &BillingForm::DrawReceived},
    {&BillingForm::StepChoice, &BillingForm::DrawChoice},
};

BillingForm::BillingForm(BillingItemPtr item)
    : MyFormBase(FORMID_BILLING), type_(TYPE_BILLING_ITEM), item_(std::move(item)) {}

BillingForm::BillingForm(ApplyTaskPtr provision)
    : MyFormBase(FORMID_BILLING), type_(TYPE_RECEIVED_MARKET), task_(std::move(provision)) {}

void BillingForm::ServeShop() {
    MyBilling::Report.Regist([](const ApplyTaskPtr& task) {
        FormManager::GetInstance().Push(std::make_shared<BillingForm>(task));
    });
    // The value goes to whichever form is on top when the UI thread gets to it; without a form it
    // is dropped.
    MyBilling::FreeScreen.Regist([](bool free) {
        UiThread::Run([free] {
            if (const auto form = FormManager::GetInstance().GetTopForm()) {
                form->SetTouchValue(GameView::VALUE_ORIENTATION, free ? 0 : 1);
            }
        });
    });
}

// Offers nothing while a billing form is open anywhere in the stack, even below others, or when
// the store has no such item.
void BillingForm::OfferAdOff() {
    FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        if (Deref(forms.GetForm(i)).GetId() == FORMID_BILLING) {
            return;
        }
    }
    if (BillingItemPtr item = MyBilling::GetInstance().GetItem(MyBilling::ITEM_AD_OFF)) {
        forms.Push(std::make_shared<BillingForm>(std::move(item)));
    }
}

bool BillingForm::Init() {
    MyFormBase::Init();
    LoadResource();
    switch (type_) {
    case TYPE_MARKET_NOTES:
        // Without notes to show, this closes the form from within Init.
        OpenTerms();
        break;
    case TYPE_HTTP_CONNECT_ERR:
        textLay_ = LayOut(LT(u"通信を許可し電波を確認して再起動してください。\n通信OFFの場合は一部の"
                             u"機能がご利用頂けない場合がございます。"),
                          166);
        break;
    case TYPE_SHOP:
        Mark(PeltaService::FLAG_BILLING_IN);
        LoadList();
        break;
    case TYPE_BILLING_ITEM:
        // Row 1 of an item's page buys and row 0 opens the terms, so the cursor starts on buying.
        select_ = 1;
        // From the shop the list has just been loaded, and OpenRow says so; an item offered
        // elsewhere, as by OfferAdOff, loads it first.
        skipUpdateSales_ ? OpenItem(false) : LoadList();
        break;
    default:
        break;
    }
    ShowCaptions();
    return true;
}

void BillingForm::LoadResource() {
    Resources::LoadOnce(resBilling_, u"billing.dat");
}

// Remembers something that the player has done in the shop, for the rest of the game.
void BillingForm::Mark(int32_t mark) {
    PeltaBase& client = PeltaBase::GetInstance();
    // A mark that is already set costs no further save.
    if (client.Check(mark)) {
        return;
    }
    client.On(mark);
    try {
        client.Save();
    } catch (const std::exception& error) {
        Log::Error(u"a visit to the shop", error); // the next save has it
    }
}

// The report comes again if the game was left before it was read.
bool BillingForm::Finish() {
    if (task_) {
        task_->lock_ = false;
    }
    // OpenItem sets shown_ only after it has used item_, so there is an item here. Once its page
    // has been seen, the next offer to remove the ads goes straight to the store.
    if (shown_ && item_->GetId() == MyBilling::ITEM_AD_OFF) {
        admobSkipPurchase_ = true;
    }
    return MyFormBase::Finish();
}

bool BillingForm::Update() {
    MyFormBase::Update();
    // While a worker is awaited, the page's own step doesn't run, so its keys do nothing until the
    // work is over.
    if (IsWaiting()) {
        Wait();
    } else {
        (this->*GetPage().Update)();
    }
    ShowCaptions();
    return true;
}

void BillingForm::ShowCaptions() {
    const StringView right = IsWaiting() ? u"中止" : u"戻る";
    // The label is set only when it changes, though this runs in each Update.
    if (GetRightSoftLabel() != right) {
        SetSoftLabel(u"", String(right));
    }
}

int32_t BillingForm::GetTouchValue(int32_t type, int32_t index) {
    return type == GameView::VALUE_SCROLL ? scrollValue_ : MyFormBase::GetTouchValue(type, index);
}

void BillingForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == GameView::VALUE_SCROLL) {
        scrollValue_ = value;
    } else {
        MyFormBase::SetTouchValue(type, value);
    }
}

// The keys that only developers see.
bool BillingForm::OnTouchEvent(const TouchEvent& event) {
    if (type_ != TYPE_SHOP || event.component.id != GameView::ID_KEYCLICK) {
        return true;
    }
    // The key is remembered on entering as well as on release, but only the release sends
    // KEY_POUND, which StepShop answers with ShowPurchases in a debug build.
    if (event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER) {
        select2_ = event.component.value;
    }
    if (event.type == TouchEvent::TYPE_UP) {
        canvas_->KeyClick(Canvas::KEY_POUND);
    }
    return false;
}

// Workers

void BillingForm::StartWorker(std::function<Step()> work, Step failed, int32_t leastSteps) {
    threadFrame_ = 0;
    leastSteps_ = leastSteps;
    failed_ = std::move(failed);
    // The work holds a pointer to the form, so the form outlives being closed by the player. That
    // is why the functions passed in here can capture a plain this.
    work_.Start([self = shared_from_this(), work = std::move(work)] { return work(); });
}

void BillingForm::Wait() {
    CountUp(threadFrame_);
    formMan_->DrawAllForms();
    // Going back closes the page without waiting for the work to end.
    if (IsBack()) {
        work_.Leave();
        Pop();
    } else if (work_.HasEnded() && threadFrame_ >= leastSteps_ && work_.Finish()) {
        failed_();
    }
}

// What the player has paid for, maybe on another device, isn't offered again but handed over.
void BillingForm::LoadList() {
    constexpr int32_t LeastSteps = 7; // or else the sign would only flicker
    StartWorker(
        [this]() -> Step {
            MyBilling::GetInstance().UpdateBillingItems(true);
            // Read after the update above, so that a purchase made elsewhere is known by now.
            const bool owned = item_ && item_->GetState() == BillingItem::STATE_PURCHASED;
            // The shop has no item and hands over whatever is due; an item's page does so only if
            // that item turns out to be paid for.
            if (!item_ || owned) {
                Grant();
            }
            // An item that is owned closes its page in OpenItem, while the shop fills its rows.
            return [this, owned] { type_ == TYPE_SHOP ? UpdateSaleList() : OpenItem(owned); };
        },
        [this] { EndWithoutList(); }, LeastSteps);
}

// The first time in a game, the shop just isn't open.
void BillingForm::EndWithoutList() {
    PeltaBase& client = PeltaBase::GetInstance();
    // Only the shop is quiet, and only until the flag is set; an item's page reports the first
    // failure too.
    const bool quiet = type_ == TYPE_SHOP && !client.Check(PeltaService::FLAG_BILLING_LIST_ERR);
    Pop();
    if (quiet) {
        client.On(PeltaService::FLAG_BILLING_LIST_ERR);
    } else {
        ShowConnectionError();
    }
}

void BillingForm::ShowConnectionError() {
    Push(std::make_shared<BillingForm>(TYPE_HTTP_CONNECT_ERR));
}

// The store itself tells the player why nothing was bought.
void BillingForm::Buy() {
    // The page closes whether the purchase went through or failed.
    const Step close = [this] { Pop(); };
    StartWorker(
        [this, close] {
            MyBilling::GetInstance().LaunchPurchaseFlow(item_, ScreenWork::IsAwaited);
            return close;
        },
        close);
}

void BillingForm::ExchangeCode(StringView code) {
    constexpr int32_t UnknownCode = 210;
    StartWorker(
        [this, code = String(code)]() -> Step {
            // Must exist before the request, because its error code and text are read after the
            // request has thrown.
            const PeltaBase::ConnectObject connection = PeltaBase::GetInstance().ReadyConnection();
            try {
                const std::vector<String> gifts = PeltaBase::ConnectGift(code);
                // Done within the work and not as the returned step, so that the gifts don't
                // depend on the page still waiting. Nothing is left to do afterwards, hence the
                // empty step.
                UiThread::Run([&] { TakeGifts(gifts); });
                return {};
            } catch (const std::exception&) {
                // An unknown code is an answer, not a broken connection: the player reads the
                // server's words. Other errors go on to the failure step, which reports the
                // connection.
                if (connection.GetErrorCode() != UnknownCode) {
                    throw;
                }
                return [this, words = connection.GetErrorText()] { Push(words); };
            }
        },
        [this] { ShowConnectionError(); });
}

// The code is used up by now, so nothing may keep the gifts from the player. The first one's report lies on
// top.
void BillingForm::TakeGifts(const std::vector<String>& gifts) {
    const bool playing = MyBilling::GetInstance().CheckPlayingGame(); // or the player has left it meanwhile
    for (auto gift = gifts.rbegin(); gift != gifts.rend(); ++gift) {
        // Caught for each gift, so that one that can't be read doesn't cost the player the rest.
        try {
            if (const auto task = std::make_shared<ApplyTask>(*gift); task->Enable()) {
                // Without a running game there is nothing to put the gift into, so it is kept for
                // the next one.
                task->forNextGame_ = !playing;
                MyBilling::GetInstance().AddApplyTask(task);
            }
        } catch (const std::exception& error) {
            Log::Error(Text(u"a gift: ", *gift), error);
        }
    }
    PeltaBase& client = PeltaBase::GetInstance();
    try {
        // Comes before Grant, so that the gifts are written down before they are handed over. In a
        // running game the save takes in more than the client's own state.
        playing ? client.SaveAll() : client.Save();
    } catch (const std::exception& error) {
        Log::Error(u"the gifts", error);
        // A save that failed is noted to be made up for later, with the same choice of what to
        // save.
        client.SetReserveSave(playing);
    }
    Grant();
}

// Keys

bool BillingForm::IsPressed(int32_t key) const {
    return canvas_->CheckKeyPulse(key);
}

bool BillingForm::IsBack() const {
    return IsPressed(Canvas::KEY_SOFT2);
}

void BillingForm::OpenTerms() {
    // Notes that are at hand are shown here, page by page. Otherwise the terms open in the browser
    // and this form closes, leaving a message only if that failed.
    if (!marketNotes_.empty()) {
        textLay_ = LayOut(marketNotes_[0], 146);
        return;
    }
    const String address = TermsAddress();
    const bool opened = !address.empty() && Canvas::OpenBrowser(address);
    Pop();
    if (!opened) {
        Push(LT(u"通信に失敗しました"));
    }
}

void BillingForm::StepTerms() {
    CountUp(frame_);
    const int32_t pages = int32_t(marketNotes_.size());
    if (IsPressed(Canvas::KEY_SELECT) || IsBack()) {
        return Pop();
    }
    // Left adds one less than the number of pages, which Mod turns into one step back: of three
    // pages, 0 + 2 leads from the first to the last.
    const int32_t step = canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)  ? 1
                         : canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) ? pages - 1
                                                                     : 0;
    if (step != 0) {
        page_ = Mod(page_ + step, pages);
        textLay_->SetText(At(marketNotes_, page_));
        textLay_->Flush();
    }
}

void BillingForm::StepMessage() {
    if (IsPressed(Canvas::KEY_SELECT) || IsBack()) {
        Pop();
    }
}

void BillingForm::StepShop() {
    // The first step after an item's page has closed rebuilds the rows, as that item may have been
    // bought. The flag is cleared in the same go, so this happens once per visit.
    if (std::exchange(itemOpened_, false)) {
        UpdateSaleList();
    }
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        MoveInShop(-1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        MoveInShop(1);
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        OpenRow();
    } else if (IsBack()) {
        Mark(PeltaService::FLAG_BILLING_OUT);
        Pop();
    }
    if (Config::DEBUG && IsPressed(Canvas::KEY_POUND)) {
        ShowPurchases();
    }
}

// The cursor goes around, and the chosen row always shows.
void BillingForm::MoveInShop(int32_t step) {
    const int32_t rows = int32_t(sales_.size());
    if (rows == 0) {
        return;
    }
    // Adding rows keeps the remainder from being negative: of 5 rows, one up from row 0 is (0 - 1
    // + 5) % 5 = 4.
    select_ = (select_ + step + rows) % rows;
    // The first clamp brings the chosen row into sight, the second keeps the window within the
    // list. If SHOW_SALE_H were 4, row 6 would need a scroll value from 3 to 6. A step of 0 does
    // just this and leaves the row as it is.
    scrollValue_ = std::clamp(scrollValue_, select_ - SHOW_SALE_H + 1, select_);
    scrollValue_ = std::clamp(scrollValue_, 0, std::max(0, rows - SHOW_SALE_H));
}

void BillingForm::OpenRow() {
    // An empty list still has select_ at 0, so there may be no row to open.
    if (select_ >= int32_t(sales_.size())) {
        return;
    }
    const BillingItemPtr& item = At(sales_, select_);
    if (item->GetState() == BillingItem::STATE_PURCHASED) {
        return;
    }
    Mark(PeltaService::FLAG_BILLING_NOTES);
    const auto form = std::make_shared<BillingForm>(item);
    form->skipUpdateSales_ = true;
    itemOpened_ = true;
    Push(form);
}

// Of a series, the player is offered what comes next; at its end, the last one shows that all are sold.
void BillingForm::UpdateSaleList() {
    // Unsold goes before sold; among unsold ones the lowest number wins, among sold ones the
    // highest. With 1 sold and 2 and 3 not, 2 takes the row from 1 and keeps it against 3; once
    // all are sold, 3 stays.
    const auto isBefore = [](const BillingItem& item, const BillingItem& other) {
        const bool sold = item.GetState() == BillingItem::STATE_PURCHASED,
                   otherSold = other.GetState() == BillingItem::STATE_PURCHASED;
        if (sold != otherSold) {
            return otherSold;
        }
        return sold ? item.GetSeriesNumber() > other.GetSeriesNumber()
                    : item.GetSeriesNumber() < other.GetSeriesNumber();
    };
    sales_.clear();
    for (const BillingItemPtr& item : MyBilling::GetInstance().GetSales()) {
        const String series = item->GetSeriesName();
        const auto row = std::ranges::find_if(sales_, [&](const BillingItemPtr& other) {
            // Items without a series name don't count as a series, so each gets a row of its own.
            return !series.empty() && other->GetSeriesName() == series;
        });
        if (row == sales_.end()) {
            sales_.push_back(item);
        } else if (isBefore(*item, **row)) {
            *row = item;
        }
    }
    // The new list may be shorter than the old one, so the cursor is pulled back to the last row,
    // or to 0 if there is none.
    select_ = std::clamp(select_, 0, std::max(0, int32_t(sales_.size()) - 1));
    MoveInShop(0);
}

// Who has seen the item with its price and the terms goes on to the store, which asks again.
void BillingForm::OpenItem(bool owned) {
    if (owned) {
        return Pop();
    }
    const bool playing = MyBilling::GetInstance().CheckPlayingGame();
    // The confirmation counts only within a game. Outside of one the page is shown again, except
    // for the removal of ads once its page has been seen.
    const bool known = (playing && PeltaBase::GetInstance().Check(PeltaService::FLAG_BILLING_CONFIRM)) ||
                       (item_->GetId() == MyBilling::ITEM_AD_OFF && admobSkipPurchase_);
    if (known) {
        return Buy();
    }
    // From here on the page waits for StepItem; the flag tells Finish that the player has really
    // seen it.
    shown_ = true;
    if (playing) {
        Mark(PeltaService::FLAG_BILLING_CONFIRM);
    }
}

void BillingForm::StepItem() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN)) {
        // With two rows, up and down both lead to the other one.
        select_ = 1 - select_;
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        select_ == 1 ? Buy() : Push(std::make_shared<BillingForm>(TYPE_MARKET_NOTES));
    } else if (IsBack()) {
        Pop();
    }
}

void BillingForm::StepReceived() {
    constexpr int32_t BurstFrame = 4;
    // Tested before the frame is counted, so neither frame sounds twice.
    if (frame_ == 0 || frame_ == BurstFrame) {
        Sounds::PlaySe(Sounds::GoodNews);
    }
    CountUp(frame_);
    if (!IsPressed(Canvas::KEY_SELECT) && !IsBack()) {
        return;
    }
    // The first press only skips to the end of the show; it takes another press from there to hand
    // the purchase over.
    if (frame_ < MAKET_ITEM_GET_END_FRAME2) {
        frame_ = MAKET_ITEM_GET_END_FRAME2; // who knows it needn't wait
        return;
    }
    MyBilling::GetInstance().Provisioning(task_);
    Pop();
}

void BillingForm::StepChoice() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN)) {
        select_ = 1 - select_;
    }
    if (IsPressed(Canvas::KEY_SELECT)) {
        // Row 1 leads to the shop; row 0 and the back key just close the page.
        if (select_ == 1) {
            Push(std::make_shared<BillingForm>(TYPE_SHOP));
        }
        Pop();
    } else if (IsBack()) {
        Pop();
    }
}

// For developers.
void BillingForm::ShowPurchases() const {
    const MyBilling& store = MyBilling::GetInstance();
    std::vector<String> lines;
    // Key 0 lists the log of past purchases, any other key the items owned now. An owned item
    // without an order number still gets its entry, with that line empty.
    if (select2_ == 0) {
        std::ranges::transform(store.GetPurchaseLog(), std::back_inserter(lines), &PurchaseRecord::ToString);
    } else {
        for (const BillingItemPtr& item : store.GetItemListAll()) {
            const std::shared_ptr<const Purchase> purchase = item->GetPurchase();
            if (purchase && item->GetState() == BillingItem::STATE_PURCHASED) {
                lines.push_back(Text(item->GetProductId(), u"\n", purchase->GetOrderId().value_or(u"")));
            }
        }
    }
    PurchaseLogView view(select2_ == 0 ? u"過去の購入履歴" : u"現在の購入状態");
    view.SetLog(int32_t(lines.size()), StringUtil::Join(u"\n\n", lines), select2_ == 0);
    view.Show();
}

} // namespace game
