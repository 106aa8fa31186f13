/*
 * Installs a game's control in the application and checks the two ways in which the framework uses
 * it. An event arrives in OnEvent with its value and parameters. An object goes into a stream as
 * the number from ToId and comes back through FromId.
 */
#include "framework/app/CommonControl.h"

#include "framework/core/StreamUtil.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using CommonControlTest = WorkersTest;

struct Staff {
    int32_t Number;
};

struct Control : CommonControl {
    void OnEvent(Id evtId, int32_t value, const Parameters& param) override {
        // A missing level makes at() throw and another type the cast, so a parameter passed on
        // wrongly can't go unnoticed.
        Event = Text(evtId.Value, u" ", value, u" ", std::any_cast<int32_t>(param.at(u"level")));
    }
    int32_t ToId(const std::any& object) override {
        return std::any_cast<std::shared_ptr<Staff>>(object)->Number;
    }
    // The type asked for is Staff itself, while the result holds a shared_ptr to it. An empty
    // result means that nobody has this number.
    std::any FromId(int32_t id, const std::type_info& type) override {
        return type == typeid(Staff) && id < 2 ? People[size_t(id)] : std::any();
    }

    std::array<std::shared_ptr<Staff>, 2> People = {std::make_shared<Staff>(0), std::make_shared<Staff>(1)};
    String Event;
};

TEST_F(CommonControlTest, TheGameTakesEventsAndNumbersItsObjects) {
    auto control = std::make_shared<Control>();
    IApplication::GetCurrentApp()->SetCommonControl(control);
    CommonControl::DoEvent(CommonControl::RegistId(), 7, {{u"level", 3}});
    EXPECT_EQ(control->Event, u"6 7 3");

    ByteArrayOutputStream out;
    StreamUtil::WriteId(out, control->People[1]);
    // ToId would dereference the null pointer, so null has to be written without asking it.
    StreamUtil::WriteId(out, std::shared_ptr<Staff>());
    StreamUtil::WriteInt(out, 9); // someone who has left
    ByteArrayInputStream in(out.ToByteArray());
    EXPECT_EQ(StreamUtil::ReadId<Staff>(in), control->People[1]);
    EXPECT_EQ(StreamUtil::ReadId<Staff>(in), nullptr);
    EXPECT_EQ(StreamUtil::ReadId<Staff>(in), nullptr);
}

} // namespace
} // namespace pelta
