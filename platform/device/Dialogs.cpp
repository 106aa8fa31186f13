// The phone's dialogs, input panels and notices.
#include "platform/engine/Dialogs.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_error.h>

#include "platform/device/Classes.h"
#include "platform/device/TextList.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Resources.h"

namespace platform {
namespace {

using Text = std::optional<std::string>;

bool japanese = true;

const char* Caption(const char* inJapanese, const char* inEnglish) {
    return japanese ? inJapanese : inEnglish;
}

struct Button {
    int32_t answer;
    std::string caption;
};

// 0 information, 1 warning, 2 error, 3 yes or no, 4 yes, no or cancel. For any other type the captions make
// the buttons, and the answer is a button's place.
std::vector<Button> Buttons(int32_t type) {
    Button ok{1, "OK"}, cancel{2, Caption("キャンセル", "Cancel")}, yes{4, Caption("はい", "Yes")},
        no{8, Caption("いいえ", "No")};
    switch (type) {
    case 0:
    case 1:
    case 2:
        return {ok};
    case 3:
        return {yes, no};
    case 4:
        return {yes, no, cancel};
    default:
        return {};
    }
}

std::vector<std::string> SplitCaptions(const std::string& captions) {
    std::vector<std::string> out;
    size_t from = 0;
    for (size_t comma; (comma = captions.find(',', from)) != captions.npos; from = comma + 1) {
        out.push_back(captions.substr(from, comma - from));
    }
    out.push_back(captions.substr(from));
    return out;
}

void Rename(std::vector<Button>& buttons, const std::vector<std::string>& captions) {
    bool free = buttons.empty();
    for (size_t i = 0; i < captions.size(); i++) {
        if (free) {
            buttons.push_back({int32_t(i), captions[i]});
        } else if (i < buttons.size() && !captions[i].empty()) {
            buttons[i].caption = captions[i];
        }
    }
}

int32_t ShowMessage(int32_t type, const Text& title, const Text& message, const Text& captions) {
    std::vector<Button> buttons = Buttons(type);
    if (captions) {
        Rename(buttons, SplitCaptions(*captions));
    } else if (buttons.empty()) {
        buttons = Buttons(0);
    }
    DialogRequest request{title.value_or(""), message.value_or(""), {}, int(buttons.size()) - 1};
    for (const Button& button : buttons) {
        request.buttons.push_back(button.caption);
    }
    // The back key leaves a message without agreeing to it.
    request.backButton += buttons.size() == 1;
    if (type == 3 || type == 4) { // nor does a hasty Enter
        request.chosen = request.backButton;
    }
    size_t pressed = size_t(ShowDialog(request));
    return pressed < buttons.size() ? buttons[pressed].answer : -1;
}

// Input modes: 0 digits; 1 letters and 2 any script, which a desktop's keyboard tells apart by itself.
TextRequest Request(const Text& title, const Text& text, int32_t mode, const Text& positive,
                    const Text& negative, int32_t maxLength) {
    return {.title = title.value_or(""),
            .text = text.value_or(""),
            .positive = positive.value_or("OK"),
            .negative = negative.value_or(Caption("キャンセル", "Cancel")),
            .maxLength = maxLength,
            .kind = mode == 0 ? TextRequest::Kind::Number : TextRequest::Kind::Text};
}

// The first item is there when the text was accepted.
std::string PanelResult(const Text& text) {
    return WriteTextList({text ? Text("1") : std::nullopt, text});
}

std::string ShowInputPanel(const Text& title, const Text& text, int32_t mode, const Text& positive,
                           const Text& negative, int32_t maxLength) {
    return PanelResult(ShowTextPanel(Request(title, text, mode, positive, negative, maxLength)));
}
void StartInputPanel(const Text& title, const Text& text, int32_t mode, const Text& positive,
                     const Text& negative, int32_t maxLength) {
    TextPanel::Start(Request(title, text, mode, positive, negative, maxLength));
}
std::string GetInputPanelResult() {
    return PanelResult(TextPanel::Result());
}

std::string ImeOnBlock(const std::string& text, int32_t displayMode, int32_t inputMode) {
    return ShowTextPanel(Request({}, text, inputMode, {}, {}, 0)).value_or(text);
}

void ShowNotice(const std::string& text, int32_t duration) {
    ShowToast(text, duration != 0);
}

// The player pastes the text where it is wanted, and takes the picture from its folder.
void Share(const std::string& text, const Text& picture) {
    if (!text.empty()) {
        if (SDL_SetClipboardText(text.c_str()) != 0) {
            throw Error(std::string("The text can't be copied: ") + SDL_GetError());
        }
        ShowToast(
            Caption("コピーしました。貼り付けて送れます。", "Copied. Paste it where you want to send it."));
    }
    if (picture) {
        OpenFolder(DevicePath(*picture).parent_path());
    }
}

// A player may read mail in a browser or in a program; a copied text can be pasted into both.
void LaunchMailer(const std::string& subject, const std::string& text) {
    Share(subject + "\n\n" + text, {});
}

int32_t ShowPurchaseLog(const std::string& title, int32_t number, const std::string& text, bool stored) {
    DialogRequest request{title + " (" + std::to_string(number) + ")", text, {"OK"}, 0};
    if (stored) {
        request.buttons.push_back(Caption("消去", "Delete"));
    }
    return ShowDialog(request);
}

// A web page within the game. A desktop has its browser for it, which goes on by itself.
void CreatePage() {}
void SetPageRect(int32_t x, int32_t y, int32_t width, int32_t height) {}
void LoadPage(const std::string& url) {
    OpenUrl(url);
}
void SetPageVisible(bool visible) {}
bool IsPageVisible() {
    return true;
}
void DisposePage() {}

// A language's place in the list; or "-1" and a pack's address, "-2" and the language of a template to make,
// "-3" for the guide to packs.
std::vector<Text> languageAnswer;

void AskForPack(const Text& address) {
    const Text answer =
        ShowTextPanel({.title = Caption("言語パックのアドレス", "Address of the language pack"),
                       .text = address.value_or(""),
                       .maxLength = 1000});
    if (answer) {
        languageAnswer = {"-1", answer};
    }
}

// Modes: 0 with what developers and translators need, 1 to ask for a pack's address again, 2 the list alone.
void StartLanguagePanel(const std::vector<std::string>& languages, int32_t index,
                        const Text& customPackLocation, int32_t mode) {
    languageAnswer = {std::nullopt, std::nullopt};
    if (mode == 1) {
        return AskForPack(customPackLocation);
    }
    std::vector<std::string> rows = languages;
    if (mode == 0) {
        rows.insert(rows.end(), {Caption("言語パックを読み込む", "Load a language pack"),
                                 Caption("日本語から翻訳する", "Translate from Japanese"),
                                 Caption("英語から翻訳する", "Translate from English"),
                                 Caption("言語パックについて", "About language packs")});
    }
    const int chosen = ShowList(Caption("言語", "Language"), rows, index);
    switch (chosen - int(languages.size())) {
    case 0:
        return AskForPack(customPackLocation);
    case 1:
        languageAnswer = {"-2", "ja"};
        break;
    case 2:
        languageAnswer = {"-2", "en"};
        break;
    case 3:
        languageAnswer = {"-3", std::nullopt};
        break;
    default:
        if (chosen >= 0) {
            languageAnswer = {std::to_string(chosen), std::nullopt};
        }
    }
}
bool IsLanguagePanelFinish() {
    return true;
}
std::string GetLanguagePanelResult() {
    return WriteTextList(languageAnswer);
}

} // namespace

void SetDialogLanguage(int32_t language) {
    japanese = language == 0;
}

JavaMethods DialogMethods() {
    return {Java("showDialog", ShowMessage),
            Java("imeOnBlock", ImeOnBlock),
            Java("showInputPanel", ShowInputPanel),
            Java("startInputPanel", StartInputPanel),
            Java("isInputPanelFinish", TextPanel::IsFinished),
            Java("getInputPanelResult", GetInputPanelResult),
            Java("showToast", ShowNotice),
            Java("share", Share),
            Java("startLanguagePanel", StartLanguagePanel),
            Java("isLanguagePanelFinish", IsLanguagePanelFinish),
            Java("getLanguagePanelResult", GetLanguagePanelResult)};
}

JavaMethods GameMethods() {
    return {Java("showPurchaseLog", ShowPurchaseLog), Java("launchMailer", LaunchMailer)};
}

JavaMethods PageMethods() {
    return {Java("create", CreatePage),   Java("setViewRect", SetPageRect),   Java("loadUrl", LoadPage),
            Java("dispose", DisposePage), Java("setVisible", SetPageVisible), Java("visible", IsPageVisible)};
}

} // namespace platform
