/*
 * Takes a purchase through a headless device: a product from data/store.json is offered in a
 * dialog, bought once the dialog is answered with 1, found among the owned ones and consumed by
 * its order id. The helper Open drops the current store before it looks for one, so a purchase has
 * to outlive the store object that made it.
 */
#include "platform/engine/AppStore.h"

#include <fstream>

#include "platform/engine/Error.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Texture.h"
#include "tests/shared/TemporaryHome.h"

namespace platform {
namespace {

class AppStoreTest : public HomeTest {
protected:
    AppStoreTest() {
        EXPECT_FALSE(AppStore::Find()); // nothing is sold where nobody has asked for it
        std::filesystem::create_directories(home / "data");
        std::ofstream(home / "data/store.json")
            << R"({"products": {"ad_off": {"price": "¥600", "title": "No ads"}}})";
    }
    // The store as a new start of the program finds it.
    static std::shared_ptr<AppStore> Open() {
        AppStore::Set(nullptr);
        const std::shared_ptr<AppStore> store = AppStore::Find();
        // The second argument is handed the store's window as a function and runs it at once, so
        // Buy can return the user's answer to its caller.
        store->Connect({{"ad_off", AppStore::Kind::OneOff}}, [](const auto& window) { window(); });
        return store;
    }
    Headless device;
};

TEST_F(AppStoreTest, SellsOnceTheUserAgrees) {
    struct Window : Application {
        // Update asks again whenever it runs, so bought holds the outcome of the latest attempt
        // only. For a product that is already owned, Buy returns no value.
        void Update() override { bought = Open()->Buy("ad_off").has_value(); }
        bool bought = false;
    };
    Window* window = nullptr;
    device.Open([&] {
        auto made = std::make_unique<Window>();
        window = made.get();
        return made;
    });
    Headless::AnswerDialog(0);
    device.Frames();
    EXPECT_FALSE(window->bought);
    Headless::AnswerDialog(1);
    device.Frames();
    EXPECT_TRUE(window->bought);
    const std::string question = Headless::Shown().back();
    EXPECT_NE(question.find("No ads  ¥600"), question.npos);
    EXPECT_NE(question.find("charges nothing"), question.npos);
    device.Frames(); // it's owned: nobody is asked
    EXPECT_FALSE(window->bought);

    ASSERT_EQ(Open()->Owned().size(), 1u);
    const std::string json = Open()->Owned()[0].json, key = R"("orderId":")";
    const size_t begin = json.find(key) + key.size();
    const std::string order = json.substr(begin, json.find('"', begin) - begin);
    EXPECT_TRUE(Open()->Consume(order));
    // Consuming an order a second time still succeeds, while an id that was never given out is
    // refused.
    EXPECT_TRUE(Open()->Consume(order));
    EXPECT_FALSE(Open()->Consume(order + "0"));
    EXPECT_TRUE(Open()->Owned().empty());
}

TEST_F(AppStoreTest, KnowsWhatIsConfigured) {
    const std::vector<std::string> details = Open()->Details({"ad_off", "ticket"});
    ASSERT_EQ(details.size(), 1u);
    EXPECT_NE(details[0].find(R"("price":"¥600")"), std::string::npos);
    // Damaged purchases aren't none.
    std::ofstream(home / "data/purchases.json") << std::string(100'000, '[') << std::string(100'000, ']');
    // The brackets are balanced, but 100,000 levels deep.
    EXPECT_THROW(Open()->Owned(), Error);
    std::ofstream(home / "data/purchases.json") << "[{";
    EXPECT_THROW(Open()->Owned(), Error);
}

} // namespace
} // namespace platform
