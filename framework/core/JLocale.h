#pragma once

#include "framework/core/Text.h"

namespace pelta {

// A language and, where it matters, a country, by their codes.
class JLocale {
public:
    explicit JLocale(StringView language, StringView country = u"")
        : language_(language), country_(country) {}

    static const JLocale CANADA, CANADA_FRENCH, CHINA, CHINESE, ENGLISH, FRANCE, FRENCH, GERMAN, GERMANY,
        ITALIAN, ITALY, JAPAN, JAPANESE, KOREA, KOREAN, PRC, ROOT, SIMPLIFIED_CHINESE, TAIWAN,
        TRADITIONAL_CHINESE, UK, US;
    // The device's locale, asked for once.
    static const JLocale& GetDefault();

    const String& GetLanguage() const { return language_; }
    const String& GetCountry() const { return country_; }
    String ToString() const { return country_.empty() ? language_ : Text(language_, u'-', country_); }
    bool operator==(const JLocale&) const = default;

private:
    String language_, country_;
};

} // namespace pelta
