#include "game/online/NewsForm.h"

#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/online/Http.h"
#include "framework/online/ReceivedPicture.h"
#include "framework/online/ScriptQuery.h"
#include "framework/resources/Image.h"
#include "framework/storage/Storage.h"

namespace game {

using namespace pelta;

namespace {

// The files of the device: the list, and the banners by their names.
constexpr StringView PRE_DIR = u"news/", FILE_NAME = u"news.bin";

// The server is asked again for a damaged file, which its answer puts aside.
std::optional<Bytes> GetPreferences(StringView key) {
    try {
        return Storage::Read(Storage::MEDIA_DATAFOLDER, Text(PRE_DIR, key));
    } catch (const IllegalFileException& error) {
        Log::Info(key, error);
        return std::nullopt;
    }
}

void PutPreferences(StringView key, const Bytes& data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, Text(PRE_DIR, key), data);
}

String Address(StringView path) {
    const String& server = NewsForm::domein_.InForce();
    return server.empty() ? throw IOException(u"The news server isn't set.") : Text(server, path);
}

// A server that has nothing to say is as good as none.
std::optional<Bytes> Content(Bytes reply) {
    return reply.empty() ? std::nullopt : std::optional(std::move(reply));
}

// The server names the files that the banners are stored in: no other file may be meant.
const String& CheckName(const String& name) {
    const bool plain =
        std::ranges::none_of(name, [](char16_t c) { return c < u' ' || c == u'/' || c == u'\\'; });
    if (!plain || name.empty() || name == u"." || name == u".." || name == FILE_NAME) {
        throw IllegalFileException(Text(u"a banner can't be called ", name));
    }
    return name;
}

} // namespace

NewsForm& NewsForm::GetInstance() {
    static NewsForm news;
    return news;
}

void NewsForm::GetNewsData() {
    active_ = false;
    std::optional<Bytes> list = GetNewsDataListFrmSrv();
    const bool fresh = list.has_value();
    if (!fresh) {
        list = GetPreferences(FILE_NAME);
    }
    if (!list || list->empty()) {
        Log::Info(u"表示できるお知らせ情報がありません。");
        return;
    }
    TakeList(*list);

    std::vector<Bytes> banners;
    bnrImgList_.clear();
    for (const String& name : imgNameList_) {
        std::optional<Bytes> banner = GetPreferences(name); // it never changes
        if (!banner && !(banner = GetImgDataFrmSrv(name))) {
            return;
        }
        bnrImgList_.push_back(LoadReceivedPicture(*banner));
        banners.push_back(std::move(*banner));
    }
    if (fresh) { // the list comes last: it names only banners that are there
        for (size_t i = 0; i < banners.size(); ++i) {
            PutPreferences(imgNameList_[i], banners[i]);
        }
        PutPreferences(FILE_NAME, *list);
    }
    active_ = true;
}

std::optional<Bytes> NewsForm::GetNewsDataListFrmSrv() {
    const String language = StringUtil::Replace(Language::GetLanguageCode(), u"-", u"");
    try {
        return Content(
            PeltaBase::Connect(ScriptQuery(Address(u"com/cgi/getNews.php"), {{u"lang", language}})));
    } catch (const std::exception& error) {
        Log::Info(u"サーバ取得に失敗したため、端末からお知らせ情報を復帰します。", error);
        return std::nullopt;
    }
}

std::optional<Bytes> NewsForm::GetImgDataFrmSrv(StringView imgName) {
    try {
        const String url = ScriptQuery(Address(u"com/qj900/news/res/getImgData.php"), {{u"img", imgName}});
        return Content(Http::Connect(url, std::nullopt, false));
    } catch (const std::exception& error) {
        Log::Info(u"バナー画像の取得に失敗しました。", error);
        return std::nullopt;
    }
}

// "picture#text#text of the banner#link", with "|" between the news.
void NewsForm::TakeList(std::span<const uint8_t> data) {
    for (Strings* list : {&imgNameList_, &introList_, &bnrIntroList_, &urlList_}) {
        list->clear();
    }
    for (const String& entry : StringUtil::Split(JString::New(data), u"|")) {
        const Strings fields = StringUtil::Split(entry, u"#");
        imgNameList_.push_back(CheckName(At(fields, 0)));
        introList_.push_back(At(fields, 1));
        bnrIntroList_.push_back(At(fields, 2));
        urlList_.push_back(At(fields, 3));
    }
}

} // namespace game
