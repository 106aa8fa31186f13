/*
 * Translates texts through one immutable Translator that the threads share, and remembers the
 * results. A request goes to the thread's trial if there is one, or else looks in the cache under
 * the lock; on a miss it translates without the lock and stores the result if the same Translator
 * still stands. A change of language doesn't edit the state: Publish builds a new Translator,
 * swaps it in, which empties the cache, and then raises the version. The first request makes a
 * language by itself if none was published.
 */
#include "framework/text/Language.h"

#include <mutex>

#include "framework/core/Exception.h"
#include "framework/core/JLocale.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"
#include "framework/text/Translator.h"

namespace pelta {
namespace {

// What was translated, by source and arguments.
struct CacheKey {
    String Source, Arguments;
};
// Borrows its texts, so that a lookup copies nothing. A CacheKey converts to it, which lets the
// hash and the comparison below serve both.
struct CacheView {
    StringView Source, Arguments;

    CacheView(StringView source, StringView arguments) : Source(source), Arguments(arguments) {}
    CacheView(const CacheKey& key) : Source(key.Source), Arguments(key.Arguments) {}
};
struct CacheHash {
    using is_transparent = void;
    size_t operator()(const CacheView& key) const {
        return TextHash()(key.Source) * 31 + TextHash()(key.Arguments);
    }
};
struct CacheEqual {
    using is_transparent = void;
    bool operator()(const CacheView& a, const CacheView& b) const {
        return a.Source == b.Source && a.Arguments == b.Arguments;
    }
};
struct CachedText {
    std::shared_ptr<const String> Text;
    int64_t LastUse;
};

constexpr int64_t UnusedUpdates = 19; // that a cached text outlives

std::mutex lock; // guards these four
std::shared_ptr<const Translator> current;
std::unordered_map<CacheKey, CachedText, CacheHash, CacheEqual> cache;
int64_t updates = 0;

// The current language's number, which every text that is drawn asks for.
constexpr int32_t Unknown = -1;
// A copy of the current state's number, which Get reads without the lock.
std::atomic<int32_t> number = Unknown;
std::atomic<int32_t> version = 0;
thread_local bool useResourceLanguage = true;
thread_local std::shared_ptr<const Translator> trial; // instead of the current one

// Called under the lock.
void Speak(std::shared_ptr<const Translator> translator) {
    number = translator->State.Number;
    current = std::move(translator);
    cache.clear();
}

// Puts the next language in place of the one it was made from, unless another has come between. Answers what
// stands.
std::shared_ptr<const Translator> Replace(const std::shared_ptr<const Translator>& before,
                                          LanguageState next) {
    auto translator = std::make_shared<const Translator>(std::move(next));
    std::lock_guard hold(lock);
    if (current == before) {
        Speak(std::move(translator));
    }
    return current;
}

std::shared_ptr<const Translator> Now() {
    if (trial) {
        return trial;
    }
    {
        std::lock_guard hold(lock);
        if (current) {
            return current;
        }
    }
    // What reads the built-in texts asks for the language itself, so there must be one before.
    std::shared_ptr<const Translator> first = Replace(nullptr, LanguageState::Initial());
    // The texts are loaded into a copy, without the lock, while `first` already answers such
    // calls. If a language was published meanwhile, Replace keeps that one and returns it.
    LanguageState complete = first->State;
    complete.LoadBuiltInTexts();
    return Replace(first, std::move(complete));
}

template <class F>
std::shared_ptr<const String> Cached(StringView source, StringView arguments, F translate) {
    // A trial's texts stay out of the cache, which other threads read.
    if (trial) {
        return std::make_shared<const String>(translate(*trial));
    }
    {
        std::lock_guard hold(lock);
        auto found = cache.find(CacheView(source, arguments));
        if (found != cache.end()) {
            found->second.LastUse = updates;
            return found->second.Text;
        }
    }
    // The lock is released by now: translate may call Cached again, as it does for LT, and one
    // thread can't take this mutex twice.
    std::shared_ptr<const Translator> translator = Now();
    auto text = std::make_shared<const String>(translate(*translator));
    std::lock_guard hold(lock);
    // If the language changed in between, the text is in the old one. It still goes to this
    // caller, but must not enter the new language's cache.
    if (current == translator) {
        cache.insert_or_assign(CacheKey{String(source), String(arguments)}, CachedText{text, updates});
    }
    return text;
}

} // namespace

String Language::LT(StringView text, StringView arguments) {
    if (text.empty() || arguments.empty()) {
        return TranslateText(text, true);
    }
    return *Cached(text, arguments, [&](const Translator&) {
        return StringUtil::Replace(TranslateText(text, true), arguments);
    });
}
String Language::LT(StringView text, int64_t number) {
    return LT(text, NumberText(number));
}
String Language::LT(StringView text, const std::exception& error) {
    return LT(text, ErrorText(error));
}

String Language::TranslateText(StringView text, bool tabCheck) {
    return *SharedText(text, tabCheck);
}

std::shared_ptr<const String> Language::SharedText(StringView text, bool tabCheck) {
    static const auto Empty = std::make_shared<const String>();
    if (text.empty()) {
        return Empty;
    }
    return Cached(text, {},
                  [&](const Translator& translator) { return translator.Translate(text, tabCheck); });
}

String Language::TranslateSoftLabel(StringView softlabel) {
    return Now()->SoftLabel(softlabel);
}
String Language::TranslateConsoleText(StringView text) {
    return Now()->ConsoleText(text);
}

void Language::RemoveExpiredTranslateCache() {
    std::lock_guard hold(lock);
    updates++;
    // A text last used at update 5 stays at update 24, as 24 - 5 is not more than 19, and goes at
    // 25.
    std::erase_if(cache, [](const auto& entry) { return updates - entry.second.LastUse > UnusedUpdates; });
}

std::shared_ptr<const LanguageState> Language::Current() {
    std::shared_ptr<const Translator> now = Now();
    // Points at the state but owns the whole Translator, so the state lives as long as the caller
    // holds it, even after a new language is published.
    return {now, &now->State};
}

void Language::Publish(LanguageState next) {
    if (next.BuiltInCode != next.Code) {
        next.LoadBuiltInTexts();
    }
    auto translator = std::make_shared<const Translator>(std::move(next));
    {
        std::lock_guard hold(lock);
        Speak(std::move(translator));
    }
    // Raised after the new language stands, so whoever sees the new version also gets the new
    // texts.
    version++;
}

int32_t Language::Version() {
    return version;
}

LanguageTrial::LanguageTrial(LanguageState state) {
    // The state is used as it comes; unlike Publish, this loads no built-in texts. Trials don't
    // nest: the end of one leaves this thread without any.
    trial = std::make_shared<const Translator>(std::move(state));
}
LanguageTrial::~LanguageTrial() {
    trial = nullptr;
}

bool Language::TranslateEnable() {
    return Current()->Translate;
}

void Language::SetTranslateEnable(bool enable) {
    LanguageState next = *Current();
    if (next.Translate != enable) {
        next.Translate = enable;
        Publish(std::move(next));
    }
}

int32_t Language::Get() {
    int32_t known = trial ? Unknown : number.load();
    return known == Unknown ? Now()->State.Number : known;
}
int32_t Language::Get(const JLocale& locale) {
    const std::shared_ptr<const LanguageState> now = Current();
    const bool preferred = now->File && now->Number != LanguageState::Initial().Number;
    return preferred ? now->Number : LanguageState::NumberFor(locale);
}
String Language::GetLanguageCode() {
    return Now()->State.Code;
}

bool Language::IsUSA() {
    std::shared_ptr<const LanguageState> now = Current();
    return now->Number != JAPANESE && now->Code == u"en-US" && now->Translate;
}

String Language::GetFolder(int32_t language) {
    static constexpr StringView FOLDERS[] = {u"Japanese.lproj", u"English.lproj"};
    return String(At(FOLDERS, language));
}

std::vector<String> Language::GetResourceFolders() {
    std::vector<String> folders;
    if (UseResourceLanguage()) {
        folders = GetLanguagePackFolders();
    }
    // The folder of the source or English comes last as the fallback, and not twice if the pack
    // names it already.
    if (String own = GetFolder(); std::find(folders.begin(), folders.end(), own) == folders.end()) {
        folders.push_back(own);
    }
    return folders;
}

bool Language::UseResourceLanguage() {
    return useResourceLanguage;
}
// Keeps what was set before, so that when these objects nest, the end of an inner one doesn't let
// the pack's folders back in too early.
Language::PlainResources::PlainResources() : before_(std::exchange(useResourceLanguage, false)) {}
Language::PlainResources::~PlainResources() {
    useResourceLanguage = before_;
}

} // namespace pelta
