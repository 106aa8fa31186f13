#pragma once

#include "framework/core/Rect.h"
#include "framework/text/TextLayout.h"
#include "game/online/ScreenWork.h"
#include "game/store/ApplyTask.h"
#include "game/view/MyFormBase.h"

namespace pelta {
class ResourceManager;
}

namespace game {

// A screen of the shop. What the player does there opens further ones. The store and the server are asked on
// a worker, behind "通信中".
class BillingForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_BILLING = 900;

    enum Type : int32_t {
        TYPE_MARKET_NOTES,     // the terms
        TYPE_HTTP_CONNECT_ERR, // there is no connection
        TYPE_SHOP,             // the list of what is for sale
        TYPE_BILLING_ITEM,     // one item, with the way to the store
        TYPE_RECEIVED_MARKET,  // something has arrived; the player gets it by leaving
        TYPE_SHOP_CHOICE,      // the company's item seller, or this shop?
    };

    explicit BillingForm(Type type = TYPE_MARKET_NOTES) : MyFormBase(FORMID_BILLING), type_(type) {}
    explicit BillingForm(BillingItemPtr item);    // TYPE_BILLING_ITEM
    explicit BillingForm(ApplyTaskPtr provision); // TYPE_RECEIVED_MARKET

    // Lets the shop tell the player of what has arrived. Once, at the start.
    static void ServeShop();

    Type GetType() const { return type_; }

    // Offers the item that removes the ads, unless a screen of the shop is open already.
    static void OfferAdOff();
    // Exchanges a code for the gifts that the server has for it, during a game: they belong to that game. No
    // screen asks for codes yet.
    void ExchangeCode(pelta::StringView code);

    // The button that removes the ads, for any screen, at this place and size. Answers whether it could be
    // drawn.
    static bool DrawAdOffButtoan(pelta::Graphics& g, const pelta::Rect& place, int32_t frame = 0);

    // The terms as pages of a screen. Without them they are a page on the maker's site.
    static inline std::vector<pelta::String> marketNotes_;

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;
    bool Finish() override;
    pelta::String ToString() const override { return pelta::Text(u"BillingForm:", int32_t(type_)); }
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    bool OnTouchEvent(const pelta::TouchEvent& event) override;
    bool CheckMainWindow() const override { return false; }

private:
    using Graphics = pelta::Graphics;
    using StringView = pelta::StringView;
    using String = pelta::String;

    // Animations of resBilling_.
    enum Animation : int32_t {
        RESBILLING_SEB_OWNER_L,
        RESBILLING_SEB_OWNER_R,
        RESBILLING_SEB_TICKET,
        RESBILLING_SEB_TALK_ASSIST00R,
        RESBILLING_SEB_TALK_ASSIST01R,
        RESBILLING_SEB_FOUNDATION,
        RESBILLING_SEB_JUMP_ASSIST01 = 7,
        RESBILLING_SEB_GET,
        RESBILLING_SEB_EFFECT00,
        RESBILLING_SEB_AD_OFF,
    };
    struct Page {
        void (BillingForm::*Update)();
        void (BillingForm::*Draw)(Graphics& g);
    };
    static const Page Pages[];
    const Page& GetPage() const { return Pages[type_]; }

    static void LoadResource();
    void ShowCaptions();
    static void Mark(int32_t mark);

    // Workers. What follows, in case of a failure something else, is done in a step of this screen.
    using Step = std::function<void()>;
    void StartWorker(std::function<Step()> work, Step failed, int32_t leastSteps = 0);
    bool IsWaiting() const { return work_.IsRunning() || work_.HasEnded(); }
    void Wait();
    void LoadList();
    void EndWithoutList();
    void Buy();
    void TakeGifts(const std::vector<String>& gifts);
    void ShowConnectionError();

    // Keys
    bool IsPressed(int32_t key) const;
    bool IsBack() const;
    void OpenTerms();
    void StepTerms();
    void StepMessage();
    void StepShop();
    void MoveInShop(int32_t step);
    void OpenRow();
    void StepItem();
    void OpenItem(bool owned);
    void StepReceived();
    void StepChoice();
    void UpdateSaleList();
    void ShowPurchases() const;

    // Drawing
    static void DrawSeb(Graphics& g, Animation seb, int32_t x, int32_t y, int32_t frame = 0);
    static void DrawButton(Graphics& g, StringView text, int32_t y, int32_t number, bool lit);
    static void DrawPrice(Graphics& g, StringView price, int32_t x, int32_t y);
    void DrawTerms(Graphics& g);
    void DrawMessage(Graphics& g);
    void DrawShop(Graphics& g);
    void DrawRow(Graphics& g, const BillingItem& item, bool priced, int32_t left, int32_t y) const;
    void DrawDeveloperKeys(Graphics& g, const Edges& window) const;
    void DrawItem(Graphics& g);
    void DrawPlate(Graphics& g, const Edges& box) const;
    void DrawReceived(Graphics& g);
    void DrawChoice(Graphics& g);

    static constexpr int32_t SHOW_SALE_H = 6; // rows of the list
    // Steps of the report: the message comes, and a key closes it.
    static constexpr int32_t MAKET_ITEM_GET_END_FRAME = 25, MAKET_ITEM_GET_END_FRAME2 = 50;

    static inline std::shared_ptr<pelta::ResourceManager> resBilling_; // none: there are no pictures
    static inline bool admobSkipPurchase_ = false;                     // the ads' item was seen in this run

    const Type type_;
    int32_t frame_ = 0;
    int32_t page_ = 0; // of the terms
    std::optional<pelta::TextLayout> textLay_;

    // select_ is the row, the button or the shop.
    int32_t scrollValue_ = 0;           // the first row that shows
    int32_t select2_ = 0;               // developers see the past purchases, or with 1 what is owned now
    std::vector<BillingItemPtr> sales_; // the rows
    bool itemOpened_ = false;           // a row's own screen lies over the list

    const BillingItemPtr item_;
    bool skipUpdateSales_ = false; // the list has just asked the store
    bool shown_ = false;           // with its price and the terms

    const ApplyTaskPtr task_;

    ScreenWork work_;                          // that it waits for
    Step failed_;                              // what follows if that fails
    int32_t threadFrame_ = 0, leastSteps_ = 0; // steps of waiting, and how many there are at least
};

} // namespace game
