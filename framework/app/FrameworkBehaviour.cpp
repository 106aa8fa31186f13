/*
 * Gives behaviours their field values from text resources and takes them through creation and
 * start. Enter collects them in a shared list; CreateAll and StartAll run through it, and whoever
 * enters later catches up at once. Creation sets up the accessors and reads the resource named
 * after the class, while the start sets the fields that were left for it. CreateAll belongs before
 * StartAll, because a start isn't repeated for values read afterwards.
 */
#include "framework/app/FrameworkBehaviour.h"

#include "framework/core/ClassName.h"
#include "framework/core/Color.h"
#include "framework/core/Exception.h"
#include "framework/core/JNumber.h"
#include "framework/core/JString.h"
#include "framework/core/Log.h"
#include "framework/core/Rect.h"
#include "framework/core/StringUtil.h"
#include "platform/engine/Resources.h"

namespace pelta {

template <> void FrameworkBehaviour::Parse(StringView text, int32_t& field) {
    field = JInteger::ParseInt(text);
}
template <> void FrameworkBehaviour::Parse(StringView text, int64_t& field) {
    field = JLong::ParseLong(text);
}
template <> void FrameworkBehaviour::Parse(StringView text, float& field) {
    field = JFloat::ParseFloat(text);
}
template <> void FrameworkBehaviour::Parse(StringView text, double& field) {
    field = JDouble::ParseDouble(text);
}
template <> void FrameworkBehaviour::Parse(StringView text, String& field) {
    field = text;
}

template <> void FrameworkBehaviour::Parse(StringView text, bool& field) {
    const String word = StringEx::ToLowerCase(text);
    // Case is ignored, so "True" passes; "1" or "yes" throws rather than counting as false.
    if (word != u"true" && word != u"false") {
        throw FormatException(text);
    }
    field = word == u"true";
}

// 0xAARRGGBB, as a number.
template <> void FrameworkBehaviour::Parse(StringView text, Color& field) {
    field = JInteger::ParseInt(text);
}

// "(x:0.5, y:0, width:1, height:0.25)"
template <> void FrameworkBehaviour::Parse(StringView text, RectF& field) {
    // `at` lives on between the calls, so each name is searched for behind the previous value. In
    // "(x:0.5, y:0" the x is at 1 and its colon at 2; the digits run from 3 up to the comma at 6,
    // giving 0.5, and y is sought from there.
    auto side = [text, at = size_t(0)](StringView name) mutable {
        at = text.find(name, at);
        at = std::min(text.find(u':', at), text.size() - 1);
        const size_t begin = text.find_first_not_of(u" :", at);
        at = std::min(text.find_first_not_of(u"0123456789.", begin), text.size());
        // `begin` is npos when nothing follows the colon; the minimum keeps substr within the
        // text, which would otherwise throw.
        return JFloat::ParseFloat(text.substr(std::min(begin, at), at - std::min(begin, at)));
    };
    // Separate variables fix the order of the calls, which must follow the text; as arguments of
    // RectF they could run in any order.
    const float x = side(u"x"), y = side(u"y"), width = side(u"width"), height = side(u"height");
    field = RectF(x, y, width, height);
}

void FrameworkBehaviour::Enter(std::shared_ptr<FrameworkBehaviour> behaviour) {
    all_.push_back(behaviour);
    if (awake_) {
        behaviour->OnCreate();
    }
    if (running_) {
        behaviour->Start();
    }
}

void FrameworkBehaviour::CreateAll() {
    awake_ = true;
    // Runs over a copy, since an OnCreate may call Enter, which grows `all_`. Such a newcomer
    // isn't in the copy, but `awake_` is already set, so Enter creates it.
    for (const auto& behaviour : std::vector(all_)) {
        behaviour->OnCreate();
    }
}

void FrameworkBehaviour::StartAll() {
    running_ = true;
    for (const auto& behaviour : std::vector(all_)) {
        behaviour->Start();
    }
}

void FrameworkBehaviour::OnCreate() {
    // The flag is set before the work, so a repeated or nested call does nothing. The accessors
    // come first because ReadFields looks names up among them.
    if (!std::exchange(initialized_, true)) {
        OnInitFieldAccessor();
        ReadFields();
        Init();
    }
}

void FrameworkBehaviour::Start() {
    if (!std::exchange(started_, true)) {
        InitField(false);
    }
}

// A line for each field: "name = value". A wrong line keeps nothing from the other fields.
void FrameworkBehaviour::ReadFields() {
    const auto text = platform::Resources::Load("SerializedObjects/" + ToUtf8(ClassName(*this)));
    if (!text) {
        return;
    }
    for (const String& line : StringUtil::Split(ToUtf16(std::string(text->begin(), text->end())), u"\n")) {
        // The first "=" divides the line, so a value may contain others: "a = b=c" gives "a" and
        // "b=c".
        const size_t end = line.find(u'=');
        const StringView name = StringUtil::Trim(StringView(line).substr(0, end));
        auto field = std::ranges::find(fieldAccessors_, name, &FieldAccessor::Name);
        try {
            if (end == line.npos || field == fieldAccessors_.end()) {
                // Thrown inside the try, so that a line without "=" or with an unknown name is
                // logged and skipped just like a value that can't be read.
                throw FormatException(line);
            }
            field->Read(StringUtil::Trim(StringView(line).substr(end + 1)));
        } catch (const std::exception& error) {
            Log::Info(ClassName(*this), error);
        }
    }
}

void FrameworkBehaviour::InitField(bool onCreate) {
    for (const FieldAccessor& field : fieldAccessors_) {
        // Start passes false, and so passes over the fields marked OnCreate.
        if (field.OnCreate == onCreate) {
            field.Set();
        }
    }
}

} // namespace pelta
