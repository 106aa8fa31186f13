#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "package/tool/Archive.h"
#include "tests/shared/SebFile.h"
#include "tests/shared/Speak.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using LoadingThreads = WorkersTest;

Bytes File(std::string_view text) {
    return Bytes(text.begin(), text.end());
}

// As much of a picture as is read before it is drawn.
Bytes PictureHead(uint8_t width) {
    return {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n',  0, 0, 0, 13,
            'I',  'H', 'D', 'R', 0,    0,    0,    width, 0, 0, 0, 8};
}

// Screens load what they need while the player chooses another language, and the language's own files come
// with it.
TEST_F(LoadingThreads, SetsAreWholeWhileTheLanguageChanges) {
    const Bytes archive = package::PackArchive({
        {"img.inf", File("a.png,bin\nb.png,bin")},
        {"a.png", PictureHead(8)},
        {"b.png", PictureHead(9)},
        {"English.lproj/a.png", PictureHead(16)},
        {"seb.inf", File("walk.seb\nwalk.seb,u")},
        {"walk.seb", SebFile(3, {{{0, {.TexId = 0, .W = 4, .H = 4}}}}).data},
    });
    RunWorkers(
        4,
        [&](int) {
            for (int i = 0; i < 50; i++) {
                auto set = std::make_shared<ResourceManager>();
                set->Load(archive);
                ASSERT_EQ(set->img.size(), 2u);
                EXPECT_EQ(set->img.at(0)->GetWidth() % 8, 0);
                EXPECT_EQ(set->img.at(1)->GetWidth(), 9);
                EXPECT_EQ(set->GetSeb(1)->GetMaxFrame(), 3);
                Language::TranslateText(u"決定", true);
            }
        },
        [] {
            Speak(Language::Japanese() ? u"en-US" : u"ja-JP");
            Language::RemoveExpiredTranslateCache();
            Image::UnuseExpirationImages();
        });
    EXPECT_TRUE(ResourceManager::All().empty());
    EXPECT_TRUE(Image::All().empty());
}

// What goes through all pictures meets those that other threads are making and ending.
TEST_F(LoadingThreads, PicturesComeAndGoOnAnyThread) {
    RunWorkers(
        4,
        [](int) {
            for (int i = 0; i < 1000; i++) {
                Image::Make(PictureHead(8));
            }
        },
        [] {
            for (const std::shared_ptr<Image>& image : Image::All()) {
                EXPECT_EQ(image->GetWidth(), 8);
            }
        });
    EXPECT_TRUE(Image::All().empty());
}

} // namespace
} // namespace pelta
