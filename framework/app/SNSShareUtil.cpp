/*
 * Builds what PeltaPlugin::ShowShareChooser needs: a translated text, a link and, for
 * ShareScreenshot2, the path of a picture. The picture comes through a callback from Capture, so
 * that callback owns its own copies of the texts and the method, and the chooser is opened from
 * there.
 */
#include "framework/app/SNSShareUtil.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/text/Language.h"
#include "platform/engine/Folders.h"

namespace pelta {
namespace {

// Translation comes first, so a "<br>" inside the translated text is replaced as well.
String Prepared(StringView text) {
    return text.empty() ? String() : StringUtil::Replace(Language::LT(text), u"<br>", u"\n");
}

// The whole screen, in its own pixels.
std::vector<String> GetCaptureTables() {
    // A canvas of 1280 by 720 gives the single entry "1280:720,_share_screenshot".
    const Canvas& canvas = Canvas::GetInstance();
    return {Text(canvas.GetWidth(), u":", canvas.GetHeight(), u",_share_screenshot")};
}

} // namespace

void SNSShareUtil::ShareText(StringView text, StringView url) {
    PeltaPlugin::ShowShareChooser(Prepared(text), url, std::nullopt);
}

void SNSShareUtil::ShareScreenshot(StringView, StringView, std::function<void()> method) {
    Log::Info(u"ストレージにアクセス出来ないのでこの機能は廃止中");
    if (method) {
        Deref(IApplication::GetCurrentApp()).GetHandler().PostDelayed(std::move(method), 2000);
    }
}

// The picture shows the screen as the player sees it: in full screen, a window would take another shape.
void SNSShareUtil::ShareScreenshot2(StringView text, StringView url, std::function<void()> method) {
    PeltaPlugin::DeleteTmpCaptureDirectory();
    IApplication::Forms().Capture(
        nullptr, GetCaptureTables(),
        [text = Prepared(text), url = String(url),
         method = std::move(method)](const std::vector<String>& files) {
            // Runs even when the capture brought no file, so it tells of the capture's end and not
            // of its success.
            if (method) {
                method();
            }
            // Without a picture the chooser stays closed, and the text isn't shared either.
            if (!files.empty()) {
                const String picture = ToUtf16((platform::PicturesFolder() / ToUtf8(files.front())).string());
                Log::Info(Text(u"[SNSShareUtil.ShareScreenshot] textureUrl = ", picture));
                PeltaPlugin::ShowShareChooser(text, url, picture);
            }
        },
        false, false);
}

} // namespace pelta
