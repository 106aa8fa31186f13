/*
 * Checks that the fields which an interface registers are filled from a text file named after its
 * class. The test writes the file, creates the single instance, sees that nothing is handed on
 * yet, and then runs frames so that the application wakes it. What the setters have added to Log
 * shows which lines were taken and in which order.
 */
#include <fstream>

#include "framework/app/InterfaceBase.h"
#include "framework/core/Color.h"
#include "framework/core/Rect.h"
#include "platform/engine/Folders.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// Writes down what its fields hand on.
struct PeltaSoundInterface : InterfaceBase<PeltaSoundInterface> {
    void OnInitFieldAccessor() override {
        // The setter keeps the name as a view, which holds because the literals passed below live
        // as long as the program.
        auto note = [this](StringView name) {
            return [this, name](const auto& value) { Log += Text(u" ", name, u"=", value); };
        };
        Add<float>(
            u"volume_", Volume, [this](float volume) { Log += FieldText(volume); }, true);
        Add<bool>(u"mute_", Mute, [this](bool mute) { Log += mute ? u" mute" : u" loud"; });
        Add<String>(u"title_", Title, note(u"title"));
        Add<int32_t>(u"count_", Count, note(u"count"));
        Add<Color>(u"color_", Tint, [](const Color&) {});
        Add<RectF>(u"area_", Area, [](const RectF&) {});
    }
    float Volume = 1;
    bool Mute = false;
    String Title = u"-", Log;
    int32_t Count = 3;
    Color Tint = 0;
    RectF Area;
};

using BehaviourTest = ScreensTest;

TEST_F(BehaviourTest, DevelopersSetItUpByName) {
    EXPECT_EQ(PeltaSoundInterface::Name(), u"Sound");
    EXPECT_FALSE(PeltaSoundInterface::Exist());
    const auto folder = platform::PackageFolder() / "SerializedObjects";
    std::filesystem::create_directories(folder);
    // A carriage return, a line without "=", capitals, a word for a number and an unknown name
    // must not stop the lines after them. The title is split at its first "=" and keeps "a = b".
    std::ofstream(folder / "PeltaSoundInterface")
        << "volume_ = 2.5\r\nno value\nmute_=TRUE\ncount_ = many\nother_=1\ntitle_ = a = b\n"
           "color_=255\narea_=(x:0.50, y:0.00, width:1.00, height:0.25)\n";
    PeltaSoundInterface& sound = PeltaSoundInterface::Instantiate();
    EXPECT_EQ(&PeltaSoundInterface::Instantiate(), &sound);
    EXPECT_EQ(sound.Log, u"") << "before the application wakes";
    Push("screen");
    Frames();
    std::filesystem::remove_all(folder);
    // The order is that of the Add calls and not of the file, where count_ comes before title_. As
    // "many" is no number, the count keeps its 3, which is still handed on.
    EXPECT_EQ(sound.Log, u"2.5 mute title=a = b count=3");
    EXPECT_EQ(sound.Area.Width, 1);
    EXPECT_EQ(sound.Area.Height, 0.25f);
    EXPECT_EQ(int32_t(sound.Tint), 255);
}

} // namespace
} // namespace pelta
