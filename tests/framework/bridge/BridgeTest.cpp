#include "framework/bridge/AsyncThread.h"
#include "framework/bridge/JavaPlugin.h"
#include "framework/bridge/NativeDialog.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/bridge/UtcOffsets.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/Size.h"
#include "platform/device/JavaClass.h"
#include "platform/engine/Error.h"
#include "platform/engine/Files.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Screen.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using native::util::StringUtil;
using native::util::TextList;
using platform::Headless;
using platform::JavaClass;
using platform::JavaObject;
using BridgeTest = platform::HomeTest;

// A device with an application that does nothing.
struct Device : Headless {
    explicit Device(int width = 720, int height = 840) : Headless(width, height) {
        Open([] { return std::make_unique<platform::Application>(); });
    }
};

TEST(TextLists, CrossUnharmed) {
    const TextList list = {u"a,b&c@d\\", std::nullopt, u"", u"\"", u"\\,", u"社😀\n"};
    EXPECT_EQ(StringUtil::GetString(TextList{u"a,b", std::nullopt, u""}), u"\"a\\,b\",,\"\"");
    EXPECT_EQ(StringUtil::GetStrArray(StringUtil::GetString(list)), list);
    EXPECT_EQ(StringUtil::GetStrArray(u""), TextList{std::nullopt});
}

// Each side reads what the other writes, so the levels nest the other way round.
TEST(TextLists, NestTwoWays) {
    EXPECT_EQ(StringUtil::GetString(std::vector<TextList>{{u"a", u"b"}, {u"c"}}), u"\"a\"&\"b\",\"c\"");
    EXPECT_EQ(StringUtil::GetString(std::vector<std::vector<TextList>>{{{u"a", u"b"}, {u"c"}}, {{u"d"}}}),
              u"\"a\"@\"b\"&\"c\",\"d\"");
    EXPECT_EQ(StringUtil::GetStrArray2(u"\"a\",\"b\"&\"c\""), (std::vector<TextList>{{u"a", u"b"}, {u"c"}}));
    EXPECT_EQ(StringUtil::GetStrArray3(u"\"a\",\"b\"&\"c\"@\"d\""),
              (std::vector<std::vector<TextList>>{{{u"a", u"b"}, {u"c"}}, {{u"d"}}}));
}

TEST(TimeZones, ComeFromATableWithoutADevice) {
    Config::ENGINE_EDITOR = true;
    EXPECT_EQ(UtcOffsets().size(), 623u);
    const std::pair<StringView, int32_t> cases[] = {
        {u"Asia/Tokyo", 32400000},
        {u"Etc/GMT+12", -43200000},
        {u"NZ-CHAT", 45900000},
        {u"IST", 19800000},
        {u"Asia/Riyadh87", 11220000},
        {u"SystemV/HST10", -36000000},
        {u"Zulu", 0},
        {u"asia/tokyo", 0},
        {u"", 0},
    };
    for (const auto& [id, offset] : cases) {
        EXPECT_EQ(JavaPlugin::GetUtcOffset(id), offset) << ToUtf8(id);
    }
    EXPECT_EQ(JavaPlugin::GetDefaultTimeZone(), u"Asia/Tokyo");
    EXPECT_EQ(JavaPlugin::GetDefaultLocale()[1], u"JP");
    EXPECT_EQ(JavaPlugin::TotalMemory(), 0);
}

TEST(TimeZones, AreTheMachinesOnTheDevice) {
    setenv("TZ", "America/New_York", 1);
    setenv("LC_ALL", "de_AT.UTF-8", 1);
    EXPECT_EQ(JavaPlugin::GetDefaultTimeZone(), u"America/New_York");
    EXPECT_EQ(JavaPlugin::GetUtcOffset(u"America/New_York"), -5 * 3600000);
    EXPECT_EQ(JavaPlugin::GetDefaultLocale(), (std::vector<String>{u"de", u"AT"}));
    EXPECT_GT(JavaPlugin::TotalMemory(), JavaPlugin::FreeMemory());
    EXPECT_GT(JavaPlugin::FreeMemory(), 0);
}

// A variable that is set to nothing counts as none.
TEST(Locales, AreThoseOfTheEnvironment) {
    const struct {
        const char *All, *Messages, *Lang;
        std::vector<String> Locale;
    } cases[] = {{"", "", "ja_JP.UTF-8", {u"ja", u"JP"}},
                 {"", "de_AT@euro", "ja_JP.UTF-8", {u"de", u"AT"}},
                 {"C.UTF-8", "", "ja_JP.UTF-8", {u"en", u"US"}},
                 {"", "", "", {u"en", u"US"}}};
    for (const auto& c : cases) {
        setenv("LC_ALL", c.All, 1);
        setenv("LC_MESSAGES", c.Messages, 1);
        setenv("LANG", c.Lang, 1);
        EXPECT_EQ(JavaPlugin::GetDefaultLocale(), c.Locale) << &c - cases;
    }
}

// A phone of the test's making: what the bridge asks it, and how often.
struct Phone {
    int asked = 0;

    Phone(int32_t sdk, const char* release, const char* model = "Phone") {
        JavaClass::Add(JavaObject("android.os.Build$VERSION", {},
                                  {{"SDK_INT", sdk}, {"RELEASE", std::string(release)}}));
        JavaClass::Add(JavaObject("android.os.Build", {}, {{"MODEL", std::string(model)}}));
        auto answer = [this](platform::JavaValue value) {
            return [this, value](std::span<const platform::JavaValue>) {
                asked++;
                return value;
            };
        };
        JavaClass::Add(
            JavaObject("pelta.android.plugin.Utility", {{"getStatusBarHeight", answer(24)},
                                                        {"getScaleRatio", answer(250.0f)},
                                                        {"getAppWidth", answer(600)},
                                                        {"getAppHeight", answer(800)},
                                                        {"getInputPanelResult", answer(std::string("\"1\""))},
                                                        {"getPackageName", answer(7)}}));
    }
};

TEST(DeviceFacts, AnOldPhoneHasAStatusBar) {
    Phone phone(25, "8.1.0 beta");
    EXPECT_EQ(PeltaPlugin::GetReleaseNumber(), u"8.1.0");
    EXPECT_EQ(PeltaPlugin::GetStatusBarHeight() + PeltaPlugin::GetStatusBarHeight(), 48);
    EXPECT_EQ(phone.asked, 2);
}

TEST(DeviceFacts, ANewPhoneIsntAskedForOne) {
    Phone phone(26, "Nougat");
    EXPECT_EQ(PeltaPlugin::GetReleaseNumber(), u"7.0");
    EXPECT_EQ(PeltaPlugin::GetStatusBarHeight() + PeltaPlugin::GetStatusBarPosition(), 0);
    EXPECT_EQ(phone.asked, 0);
}

TEST(DeviceFacts, TheScaleIsReckonedOnceAFrame) {
    Phone phone(30, "11");
    EXPECT_EQ(PeltaPlugin::GetScaleRatio(240, 240), 250);
    int asked = phone.asked;
    EXPECT_EQ(PeltaPlugin::GetScaleRatio(240, 240), 250);
    EXPECT_EQ(phone.asked, asked);
    PeltaPlugin::GetScaleRatio(240, 280);
    EXPECT_EQ(phone.asked, asked + 1);
}

TEST(DeviceFacts, AnswersOfAnotherKindAreErrorsAndShortOnesCancel) {
    Phone phone(30, "11");
    EXPECT_THROW(PeltaPlugin::GetPackageName(), InvalidCastException);
    EXPECT_FALSE(PeltaPlugin::GetFepPanelResult().Positive);
    EXPECT_THROW(PeltaPlugin::ShowToast(u"", 0), platform::Error);
}

TEST(AsyncThread, WaitsForTheDevicesJob) {
    int polls = 0;
    auto job = std::make_shared<const JavaObject>(
        "Job", platform::JavaMethods{{"isRunning", [&](auto) { return ++polls < 3; }},
                                     {"getResult", [](auto) { return std::string("done"); }}});
    JavaObject starter("Starter", {{"start", [&](auto) { return job; }},
                                   {"refuse", [](auto) { return platform::JavaValue(); }}});
    EXPECT_EQ(AsyncThread::CallStatic(starter, "start"), u"done");
    EXPECT_EQ(polls, 3);
    EXPECT_EQ(AsyncThread::CallStatic(starter, "refuse"), std::nullopt);
}

TEST_F(BridgeTest, ScreensWithANotchKeepItsSideFree) {
    Phone phone(30, "11", "CPH1851");
    Device device(360, 640);
    EXPECT_EQ(PeltaPlugin::GetSafeArea(), (std::array{0, 44, 0, 34}));
    EXPECT_EQ(PeltaPlugin::GetSensorHousing(), 2);
    platform::Screen::SetOrientation(platform::Orientation::LandscapeLeft);
    device.Frames(1);
    EXPECT_EQ(PeltaPlugin::GetSafeArea(), (std::array{44, 0, 44, 21}));
    EXPECT_EQ(PeltaPlugin::GetSensorHousing(), 1);
}

TEST_F(BridgeTest, TheApplicationFollowsItsWindow) {
    Device device(480, 560);
    PeltaPlugin::UpdateAppSize();
    EXPECT_EQ(PeltaPlugin::GetScaleRatio(240, 280), 200);
    device.Resize(960, 840);
    device.Frames(1);
    PeltaPlugin::UpdateAppSize();
    EXPECT_EQ(PeltaPlugin::GetAppWidth(), 960);
    EXPECT_EQ(PeltaPlugin::GetScaleRatio(240, 280), 300);
}

TEST_F(BridgeTest, DialogsAnswerWithTheButton) {
    Device device;
    PeltaPlugin::Init(1, false);
    struct Case {
        int32_t type;
        std::optional<String> captions;
        int pressed;
        int32_t answer;
        const char* buttons;
    };
    const Case cases[] = {
        {0, std::nullopt, 0, 1, "[OK]"},      {1, u"了解", 1, -1, "[了解]"}, // the back key
        {3, std::nullopt, 1, 8, "[Yes][No]"}, {4, u"保存,,やめる", 2, 2, "[保存][No][やめる]"},
        {9, u"a,b,c", 2, 2, "[a][b][c]"},
    };
    for (const Case& c : cases) {
        Headless::AnswerDialog(c.pressed);
        EXPECT_EQ(PeltaPlugin::ShowDialog(c.type, u"確認", u"?", c.captions), c.answer);
        EXPECT_EQ(Headless::Shown().back(), std::string("確認\n?\n") + c.buttons);
    }
    Config::GUI_DIALOG = true;
    EXPECT_EQ(PeltaPlugin::ShowDialog(0, u"", u"", std::nullopt), -1);
}

TEST_F(BridgeTest, ATextPanelIsPolledWhileFramesGoOn) {
    Device device(480, 560);
    Headless::AnswerText("社,名");
    PeltaPlugin::GetWidth();
    PeltaPlugin::StartFepPanel(u"社名", u"A", 2, u"決定", u"戻る", 14);
    device.Resize(960, 560);
    device.Frames(1);
    EXPECT_EQ(PeltaPlugin::GetWidth(), 480);
    ASSERT_TRUE(PeltaPlugin::IsFepPanelFinish());
    EXPECT_EQ(PeltaPlugin::GetFepPanelResult().Text, u"社,名");
    EXPECT_TRUE(PeltaPlugin::GetFepPanelResult().Positive);
    EXPECT_EQ(PeltaPlugin::GetWidth(), 960);
    Headless::AnswerText(std::nullopt);
    const auto ask = [] { return PeltaPlugin::ShowFepPanel(u"", u"A", 2, u"決定", u"戻る", 14); };
    EXPECT_FALSE(ask().Positive);
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE; // which has no such panel
    EXPECT_TRUE(ask().Positive);
    EXPECT_EQ(ask().Text, u"A");
}

TEST_F(BridgeTest, TheLanguageChooserGivesARow) {
    Device device;
    Headless::AnswerDialog(1);
    PeltaPlugin::StartLanguagePanel({u"日本語", u"English"}, 0, std::nullopt, 0);
    EXPECT_TRUE(PeltaPlugin::IsLanguagePanelFinish());
    EXPECT_EQ(PeltaPlugin::GetLanguagePanelResult().Answer, u"1");
    Headless::AnswerDialog(-1);
    PeltaPlugin::StartLanguagePanel({u"日本語", u"English"}, 0, std::nullopt, 0);
    EXPECT_EQ(PeltaPlugin::GetLanguagePanelResult().Answer, std::nullopt);

    Config::FORM_LANGUAGESELECT = true;
    PeltaPlugin::OpenLanguageForm.Regist(
        [](const std::vector<String>&, int32_t, PeltaPlugin::OnSelectLanguage onSelect) { onSelect(1); });
    PeltaPlugin::StartLanguagePanel({u"日本語", u"English"}, 0, std::nullopt, 0);
    EXPECT_EQ(PeltaPlugin::GetLanguagePanelResult().Answer, u"1");
    EXPECT_EQ(PeltaPlugin::GetLanguagePanelResult().Answer, std::nullopt) << "it is told once";
}

TEST_F(BridgeTest, TextsAreDrawnOnTheDeviceAndInTheEditor) {
    Device device;
    const auto draws = [] { return PeltaPlugin::MakeFontTexture(u"A", -1, 12).has_value(); };
    EXPECT_TRUE(draws());
    Config::ENGINE_EDITOR = true;
    EXPECT_TRUE(draws());
    EXPECT_GT(PeltaPlugin::GetFontTextureSize(u"A", 12).Width, 0);
    Config::ENGINE_EDITOR = false;
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
    EXPECT_FALSE(draws());
}

TEST_F(BridgeTest, PicturesAreNamedByTheTime) {
    setenv("TZ", "Asia/Tokyo", 1);
    Device device;
    EXPECT_EQ(PeltaPlugin::SaveToSd(u"png", Bytes{1}), u"20261223-040000.png");
    EXPECT_EQ(PeltaPlugin::SaveToSd(u"{date}_{date}.png", Bytes{1}), u"20261223-040000_20261223-040000.png");
    EXPECT_EQ(PeltaPlugin::SaveToSd(u"../values/KEY.value", Bytes{1}), std::nullopt);
    EXPECT_FALSE(std::filesystem::exists(home / "values"));
}

TEST_F(BridgeTest, FilesStayInTheirFolder) {
    platform::ReplaceFile(home / "notes.txt", Bytes{'x'});
    std::filesystem::create_symlink("/etc", home / "link");
    EXPECT_EQ(PeltaPlugin::ReadFile(u"notes.txt"), Bytes{'x'});
    for (StringView path : {u"/etc/passwd", u"link/passwd", u"../../etc/passwd", u"missing", u"", u"."}) {
        EXPECT_FALSE(PeltaPlugin::FileExists(path)) << ToUtf8(path);
        EXPECT_EQ(PeltaPlugin::ReadFile(path), std::nullopt);
    }
}

TEST_F(BridgeTest, TheDevicesClockDoesntFollowTheMachines) {
    Device device;
    PeltaPlugin::SetClockTime(1000000, 10);
    device.Frames(10, 0.1);
    EXPECT_EQ(PeltaPlugin::GetClockTime(), 1001000);
    EXPECT_TRUE(PeltaPlugin::IsOwner());
}

// Stands in for the program that shows a dialog: it answers with its arguments, each percent-encoded.
TEST_F(BridgeTest, AnEditorsDialogGetsItsTextsAsTheyAre) {
    std::filesystem::path program = home / "dialog";
    std::string script = "#!/bin/sh\nfor a in \"$@\"; do printf '\"%s\" ' \"$(printf %s \"$a\" | od -An -tx1 "
                         "-v | tr -d '\\n' | tr ' ' '%')\"; done; printf '\\0'\n";
    platform::ReplaceFile(program, {reinterpret_cast<const uint8_t*>(script.data()), script.size()});
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    native::util::Dialog::Program = program;
    EXPECT_TRUE(native::util::Dialog::ShowNativeDialog({u"ime", u"x"}).empty());
    Config::ENGINE_EDITOR = true;
    TextList answer =
        native::util::Dialog::ShowNativeDialog({u"input", u"a \"b\" $(c); ", std::nullopt, u"社"});
    EXPECT_EQ(answer, (TextList{u"0,80", u"input", u"a \"b\" $(c); ", u"社", std::nullopt}));
}

} // namespace
} // namespace pelta
