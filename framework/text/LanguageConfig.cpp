/*
 * Parses the language settings line by line and answers what holds for one language. The
 * constructor feeds ReadLine, which lets ReadHeader switch section_ and hands other lines to
 * ReadSetting, so what a line means depends on the headers before it. GetLanguageSettings then
 * fills the gaps in three steps: the language's own entry, the global flag, and last the defaults
 * of the build.
 */
#include "framework/text/LanguageConfig.h"

#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

using Settings = LanguageConfig::Settings;

int32_t ReadPriority(StringView value) {
    return value.empty() ? -1 : JInteger::ParseInt(value);
}

int32_t ReadFlags(StringView value) {
    // An empty value gives Empty and not 0, so that the global flag or the build's default can
    // still fill it in. "switch|create" gives 1 | 2 = 3.
    if (value.empty()) {
        return LanguageConfig::Empty;
    }
    int32_t flags = 0;
    for (const String& word : StringUtil::Split(StringEx::ToLowerCase(value), u"|", true)) {
        if (word == u"switch") {
            flags |= LanguageConfig::Switch;
        } else if (word == u"create") {
            flags |= LanguageConfig::Create;
        } else if (word == u"disable") {
            flags |= LanguageConfig::Disable;
        } else {
            throw FormatException(word);
        }
    }
    return flags;
}

StringView BuildKind() {
    return Config::LANGUAGE == 0 ? u"ja" : Config::LANGUAGE == 1 ? u"en" : u"mu";
}

// Searches from the back, so a later entry for the same code overrides an earlier one. The pointer
// leads into the vector.
const Settings* FindLast(const std::vector<Settings>& settings, StringView code) {
    auto found =
        std::find_if(settings.rbegin(), settings.rend(), [&](const Settings& s) { return s.code_ == code; });
    return found == settings.rend() ? nullptr : &*found;
}

// A build for one language offers only that; another one offers all there is.
Settings BuildDefaults(StringView language, bool archive) {
    constexpr int32_t All = LanguageConfig::Switch | LanguageConfig::Create;
    bool japanese = language == u"ja", english = language == u"en";
    // With LANGUAGE at -1 and English turned off, the build counts as a Japanese one.
    if (Config::LANGUAGE == 0 || (Config::LANGUAGE == -1 && !Config::LANG_EN_ENABLE)) {
        return {{}, japanese && archive ? 200 : 0, japanese ? 0 : LanguageConfig::Disable};
    }
    if (Config::LANGUAGE == 1) {
        return archive ? Settings{{},
                                  english    ? 200
                                  : japanese ? 100
                                             : 0,
                                  All}
                       : Settings{{}, 0, english ? 0 : LanguageConfig::Disable};
    }
    // This leaves priority -1 and flag Empty, which GetLanguageSettings turns into 0 and 0:
    // offered, but without switching.
    if (Config::LANGUAGE != -1) {
        return {};
    }
    bool spoken = japanese ? Language::Japanese() : english && Language::English();
    if (archive) {
        return {{}, spoken ? 200 : japanese || english ? 100 : 0, All};
    }
    // Without an archive only the spoken language stays enabled, and with flag 0 it can't be
    // switched.
    return {{}, spoken ? 200 : 0, spoken ? 0 : LanguageConfig::Disable};
}

} // namespace

LanguageConfig::LanguageConfig(StringView source) {
    int64_t number = 0; // of lines that aren't empty; one with a carriage return alone counts
    for (const String& whole : StringUtil::Split(source, u"\n", false, true, false)) {
        StringView line = StringUtil::Trim(whole);
        number++;
        if (line.empty() || line.starts_with(u';')) {
            continue;
        }
        // The inner exceptions carry at most a word; here they get the line's number and its text.
        try {
            ReadLine(line);
        } catch (const Exception&) {
            throw FormatException(Text(u"Failed to load language setting.\r\n", number, u":",
                                       StringUtil::Replace(line, u"\t", u" ")));
        }
    }
    // Of equal priorities the earlier goes first.
    for (size_t i = 0; i < settings_.size(); i++) {
        // Three entries with priority 3, none and 1 come to 300 + 3 = 303, -1 + 2 = 1 and 100 + 1
        // = 101. An entry thus no longer has the -1 that asks for the build's default if it gave
        // no priority.
        settings_[i].priority_ += int32_t(settings_.size() - i);
    }
}

void LanguageConfig::ReadLine(StringView line) {
    size_t begin = line.find(u'['), end = line.find(u']', begin);
    bool header =
        begin != line.npos && end != line.npos && ReadHeader(line.substr(begin + 1, end - begin - 1));
    // Lines of a skipped section aren't checked for their form, nor are those before the first
    // header, as section_ starts as Ignored. A bracketed text that isn't a known header is read as
    // a setting.
    if (header || section_ == Section::Ignored) {
        return;
    }
    size_t equals = line.find(u'=');
    if (equals == line.npos || equals == 0) {
        throw FormatException();
    }
    ReadSetting(StringEx::ToLowerCase(StringUtil::Trim(line.substr(0, equals))),
                StringUtil::Trim(line.substr(equals + 1)));
}

bool LanguageConfig::ReadHeader(StringView header) {
    String name = StringEx::ToLowerCase(header);
    // Drops blanks and control characters, so "[Language Settings.en]" becomes
    // "languagesettings.en".
    std::erase_if(name, [](char16_t c) { return c <= u' '; });
    auto enter = [&](StringView kind, Section section, bool& entered) {
        if (!name.starts_with(kind)) {
            return false;
        }
        StringView tag = StringView(name).substr(kind.size());
        // A section without a tag applies if none of its kind has been entered yet, a tagged one
        // if it ends with the kind of build. In an "en" build, "[language settings]" followed by
        // "[language settings.en]" reads both; the other way round the untagged one is skipped.
        bool applies = tag.size() < 2 ? !entered : tag.ends_with(BuildKind());
        section_ = applies ? section : Section::Ignored;
        entered |= applies;
        return true;
    };
    if (name == u"config") {
        section_ = Section::Config;
        return true;
    }
    return enter(u"globalsettings", Section::Global, hasGlobal_) ||
           enter(u"languagesettings", Section::Language, hasLanguage_);
}

void LanguageConfig::ReadSetting(StringView key, StringView value) {
    if (section_ == Section::Global && key == u"flag") {
        flag_ = ReadFlags(value);
    }
    if (section_ != Section::Language) {
        return;
    }
    // Opens a new entry, which the priority and flag lines after it fill in. One of those before
    // the first code is an error.
    if (key == u"code") {
        String code = StringEx::ToLowerCase(value);
        bool disabled = std::erase(code, u'!') > 0;
        settings_.push_back({String(StringUtil::Trim(code)), -1, disabled ? Disable : Empty});
    } else if (key == u"priority" || key == u"flag") {
        if (settings_.empty()) {
            throw FormatException();
        }
        Settings& settings = settings_.back();
        if (key == u"priority") {
            // The factor leaves room for the position that the constructor adds, so up to 99
            // entries can't overtake a higher priority.
            settings.priority_ = ReadPriority(value) * 100;
        } else {
            // Empty has the bits of the real flags set, so it must be replaced, not added to.
            // "!fr" with "flag = switch" gives 4 | 1 = 5 and stays disabled.
            settings.flag_ = settings.flag_ == Empty ? ReadFlags(value) : settings.flag_ | ReadFlags(value);
        }
    }
}

Settings LanguageConfig::GetLanguageSettings(StringView code, bool archive) const {
    String full = StringEx::ToLowerCase(StringUtil::Trim(code)), language = full.substr(0, full.find(u'-'));
    // "fr-CA" looks for "fr-ca" first and then for "fr"; code_ is then that of the entry found.
    const Settings* found = FindLast(settings_, full);
    found = found ? found : FindLast(settings_, language);
    Settings settings = found ? *found : Settings{full};
    if (settings.flag_ == Empty) {
        settings.flag_ = flag_;
    }
    Settings defaults = BuildDefaults(language, archive);
    if (settings.priority_ == -1) {
        settings.priority_ = std::max(defaults.priority_, 0);
    }
    if (settings.flag_ == Empty) {
        // Empty mustn't get out of here: Check would find Switch, Create and Disable all set in
        // 255.
        settings.flag_ = defaults.flag_ == Empty ? 0 : defaults.flag_;
    }
    return settings;
}

} // namespace pelta
