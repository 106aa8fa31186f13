/*
 * Builds the player's text for a refused permission from translated advice, a line break and the
 * message, and takes the error's own text from the inner error where there is one.
 */
#include "framework/core/PeltaException.h"

#include "framework/core/PlayerLanguage.h"

namespace pelta {
namespace {

StringView Advice(NotPermitException::PermissionType type) {
    return type == NotPermitException::PermissionType::Storage
               ? u"権限：ストレージを許可して起動し直してください。<br>※ゲームの保存に必要となります。"
               : u"アプリの設定画面から「アプリの権限」をすべてオンにして再起動して下さい。";
}

} // namespace

// The message goes on twice: as it is, and at the end of the display text.
NotPermitException::NotPermitException(PermissionType type, StringView message, std::exception_ptr inner)
    : NotPermitException(type, message,
                         Text(PlayerLanguage::TranslateText(Advice(type), true), u"<br>", message),
                         std::move(inner)) {}

String NotPermitException::ToString() const {
    return Inner() ? ErrorText(Inner()) : Exception::ToString();
}

} // namespace pelta
