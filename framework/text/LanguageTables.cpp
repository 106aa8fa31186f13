/*
 * Reads the tables of texts and soft labels from the packaged archives and puts them into a
 * LanguageState. LoadResourceTexts fills the state it is called on and leaves publishing to the
 * caller, whereas the methods of Language copy the current state, change the copy and publish it.
 * Forced translation adds pairs found by comparing Japanese and English resources to the table,
 * along with rules from a file of their own.
 */
#include "framework/core/Config.h"
#include "framework/core/InputStream.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "framework/text/ForcedTexts.h"
#include "framework/text/LanguageState.h"

namespace pelta {
namespace {

constexpr size_t LongestForcedText = 127;

using TableReader = std::vector<TextPair> (*)(std::span<const String> lines);

std::vector<TextPair> ReadTable(JarInflater& archive, StringView name, TableReader read, bool languagePack) {
    // The switch stays set on the shared archive, so each read sets it anew and before the file is
    // opened.
    archive.UseLanguagePack = languagePack;
    std::unique_ptr<InputStream> stream = archive.GetInputStream(name);
    return stream ? read(StringUtil::LoadStringArray(*stream)) : std::vector<TextPair>();
}

std::vector<String> ReadFields(JarInflater& archive, StringView name, bool languagePack) {
    archive.UseLanguagePack = languagePack;
    return StringUtil::Split(StringUtil::GetString(archive.GetData(name).value_or(Bytes())), u"\t", false,
                             false, false);
}

// Takes "開始" with "Start", but not "OK": a source needs at least one character above 0xFF, must be
// a single line of at most 127 UTF-16 units and must differ from its text.
bool IsForced(const String& source, const String& text) {
    return source != text && source.size() <= LongestForcedText && source.find(u'\n') == source.npos &&
           std::any_of(source.begin(), source.end(), [](char16_t c) { return c > 0xFF; });
}

// The texts that stand at the same place of a Japanese and an English resource.
TextMap PairResources(JarInflater& archive) {
    // A set, since the same file name is met in several folders and should be paired once.
    std::set<String> names;
    for (const String& path : archive.GetFiles()) {
        if (size_t slash = path.rfind(u'/'); slash != path.npos) {
            names.insert(path.substr(slash + 1));
        }
    }
    TextMap pairs;
    for (const String& name : names) {
        String japanese = u"japanese.lproj/" + name, english = u"english.lproj/" + name;
        if (!archive.Exist(japanese) || !archive.Exist(english)) {
            continue;
        }
        // The Japanese side is read as it was packaged, because it serves as the key; the English
        // side is read in the words of the pack.
        std::vector<String> sources = ReadFields(archive, japanese, false),
                            texts = ReadFields(archive, english, true);
        // Fields are paired by index alone, and what the longer file has beyond the shorter one is
        // left out.
        for (size_t i = 0; i < std::min(sources.size(), texts.size()); i++) {
            if (IsForced(sources[i], texts[i])) {
                pairs.insert_or_assign(sources[i], texts[i]);
            }
        }
    }
    return pairs;
}

} // namespace

void LanguageState::SetTexts(std::vector<TextPair> texts) {
    // Number must be set before this, as the table is built for Japanese or not.
    Texts = std::make_shared<const TranslationTable>(std::move(texts), Number == Language::JAPANESE);
}

void LanguageState::SetSoftLabels(std::vector<TextPair> labels) {
    TextMap map;
    for (auto& [source, label] : labels) {
        ReplaceBackslashes(source);
        ReplaceBackslashes(label);
        // The first label for a source stays and later duplicates are ignored. Backslashes are
        // replaced beforehand, so that sources are compared in their final form.
        map.try_emplace(std::move(source), std::move(label));
    }
    SoftLabels = std::make_shared<const TextMap>(std::move(map));
}

bool LanguageState::LoadResourceTexts() {
    // Until this returns, the thread speaks the language of this state, so that the archive is
    // read with its pack and not with the published one.
    LanguageTrial trial(*this);
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, u"xls.dat");
    if (!data) {
        return false;
    }
    JarInflater archive(std::move(*data));
    std::vector<TextPair> labels = ReadTable(archive, u"softkey.txt", ReadSoftLabelTable, true);
    std::vector<TextPair> texts = ReadTable(archive, u"text.txt", ReadTextTable, true);
    if (Pack) {
        PackDefines.emplace();
        // Reads both tables a second time without the pack, to find what the pack has changed.
        // This has to happen before the lists are moved into the state below.
        AddDefines(labels, ReadTable(archive, u"softkey.txt", ReadSoftLabelTable, false));
        AddDefines(texts, ReadTable(archive, u"text.txt", ReadTextTable, false));
    }
    SetSoftLabels(std::move(labels));
    SetTexts(std::move(texts));
    return true;
}

void LanguageState::AddDefines(const std::vector<TextPair>& pairs, const std::vector<TextPair>& stored) {
    std::set<std::pair<StringView, StringView>> before; // a source can have several texts
    for (const auto& [source, text] : stored) {
        before.emplace(source, text);
    }
    for (const auto& [source, text] : pairs) {
        // If the package has "開始" as "Start" and the pack makes it "Démarrer", the source is
        // added; if the pair is unchanged, it isn't.
        if (!before.contains({source, text})) {
            PackDefines->insert(source);
        }
    }
}

void Language::SetTextTable(std::vector<TextPair> texts) {
    LanguageState next = *Current();
    next.SetTexts(std::move(texts));
    Publish(std::move(next));
}

void Language::SetSoftLabelTable(std::vector<TextPair> labels) {
    LanguageState next = *Current();
    next.SetSoftLabels(std::move(labels));
    Publish(std::move(next));
}

void Language::StartForceTranslation() {
    LanguageState next = *Current();
    bool japanese = next.Number == JAPANESE;
    std::optional<Bytes> resources =
        japanese ? std::nullopt : Storage::Read(Storage::MEDIA_RESOURCE, u"xls.bytes");
    if (resources) {
        JarInflater archive(std::move(*resources));
        // Works on a copy, because the published table is shared and constant; without one, it
        // starts empty.
        TranslationTable texts = next.Texts ? *next.Texts : TranslationTable({}, japanese);
        for (const auto& [source, text] : PairResources(archive)) {
            texts.Add(source, text);
        }
        next.Texts = std::make_shared<const TranslationTable>(std::move(texts));
    }
    std::optional<Bytes> rules = Storage::Read(Storage::MEDIA_RESOURCE, u"force_translation.txt");
    std::vector<String> lines = StringUtil::Split(StringUtil::GetString(rules.value_or(Bytes())), u"\n");
    // The rules are set for Japanese too, and a missing file counts as empty text. StateOf hands
    // them on when another language is chosen.
    next.Forced = std::make_shared<const ForcedTexts>(lines, japanese);
    Publish(std::move(next));
}

} // namespace pelta
