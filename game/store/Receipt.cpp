/*
 * Holds a purchase's product id and its store JSON in scrambled form and answers questions from
 * them. The getters decode anew at each call: GetReceipt unscrambles, GetJson adjusts the result,
 * and order id, signature and Purchase are read from that JSON, so a text that can't be decoded
 * raises its error through all of them. Two answers are remembered, whether the product is virtual
 * currency and what the payment server said, and neither is saved.
 */
#include "game/store/Receipt.h"

#include <algorithm>

#include "framework/core/EncodeUtil.h"
#include "framework/core/RecordFields.h"
#include "framework/storage/CRC64.h"
#include "framework/storage/Compressor.h"
#include "framework/storage/Encrypter.h"
#include "game/state/MyConfig.h"
#include "game/store/Json.h"
#include "game/store/Payments.h"
#include "game/store/StoreBase.h"

namespace game {

using namespace pelta;

Receipt::Receipt(StringView productId, StringView receipt, ProductType type, int64_t purchaseTime)
    : productID_(PasswordEncode(productId)), receipt_(PasswordEncode(receipt)), productType_(type),
      purchaseTime_(purchaseTime) {}

String Receipt::GetProductID() const {
    return PasswordDecodeToString(productID_.Get());
}

String Receipt::GetReceipt() const {
    return PasswordDecodeToString(receipt_.Get());
}

String Receipt::GetJson() const {
    return Json::AdjustJson(GetReceipt());
}

std::optional<String> Receipt::GetJsonParam(StringView tag) const {
    return Json::ReadJSon(GetJson(), tag);
}

std::optional<String> Receipt::GetOrderId() const {
    return GetJsonParam(u"orderId");
}

Purchase Receipt::GetPurchase() const {
    // Decoded once for both uses. The signature is a field of this JSON because StoreBase::Keep
    // writes it in there.
    const String json = GetJson();
    return Purchase(GetItemType(productType_), json, Json::ReadJSon(json, u"signature").value_or(u""));
}

StringView Receipt::GetItemType(ProductType type) {
    return type == ProductType::Subscription ? IabHelper::ITEM_TYPE_SUBS : IabHelper::ITEM_TYPE_INAPP;
}

void Receipt::Consume() {
    if (productType_ == ProductType::Consumable) {
        state_ = int32_t(State::Consume);
    }
}

bool Receipt::IsConsume() const {
    return productType_ == ProductType::Consumable && state_ == int32_t(State::Consume);
}

bool Receipt::IsTicketProduct() const {
    // The answer is kept for the life of the object, so StoreBase::Init must have set the words
    // first: asked before that, it would stay at no. A product id that can't be read throws and
    // leaves the -1.
    if (IsTicketProductTmp_ == -1) {
        IsTicketProductTmp_ = StoreBase::IsPaymentProduct(GetProductID());
    }
    return IsTicketProductTmp_ == 1;
}

std::optional<String> Receipt::VerificationReceipt(bool sub) {
    const String json = GetJson();
    // The result is kept together with the JSON it belongs to, and only once the call has
    // returned. An exception therefore leaves the former pair in place and the next call asks
    // again, while a missing answer is remembered like any other.
    if (verificationJsonTmp_ != json) {
        const std::optional<String> token = Json::ReadJSon(json, u"token");
        verificationResultTmp_ = Payments::VerificationReceipt(
            GetProductID(), GetOrderId().value_or(u""),
            token ? *token : Json::ReadJSon(json, u"purchaseToken").value_or(u""), sub);
        verificationJsonTmp_ = json;
    }
    return verificationResultTmp_;
}

void Receipt::Copy(const Receipt& r) {
    productID_ = r.productID_;
    receipt_ = r.receipt_;
    state_ = r.state_;
    productType_ = r.productType_;
}

auto Receipt::Fields(auto& receipt) {
    // The saved layout, in this order for Save and Load.
    return std::tie(receipt.productID_, receipt.receipt_, receipt.state_, receipt.productType_,
                    receipt.paymentComplete_, receipt.purchaseTime_);
}

void Receipt::Save(OutputStream& stream) const {
    WriteFields(stream, Fields(*this));
}

std::shared_ptr<Receipt> Receipt::Load(InputStream& stream) {
    auto receipt = std::make_shared<Receipt>();
    ReadFields(stream, Fields(*receipt));
    return receipt;
}

String Receipt::PasswordEncode(std::span<const uint8_t> bytes) {
    const Bytes compressed = Compressor::Compress(bytes);
    // The checksum is taken over the compressed bytes, so that decoding can test it before it
    // expands them. PasswordDecodeToBytes undoes these steps in reverse order; the two have to
    // change together.
    const auto checksum = EncodeUtil::ToByteAry(CRC64::GetValue(compressed), false);
    Bytes pack(checksum.begin(), checksum.end());
    pack.insert(pack.end(), compressed.begin(), compressed.end());
    Encrypter::Encode(pack, MyConfig::RECEIPT_KEY);
    return Base64::Encode(pack);
}

String Receipt::PasswordEncode(StringView text) {
    const std::string utf8 = ToUtf8(text);
    return PasswordEncode(Bytes(utf8.begin(), utf8.end()));
}

std::optional<Bytes> Receipt::PasswordDecodeToBytes(StringView text) {
    std::optional<Bytes> pack = Base64::Decode(text);
    // Text that isn't Base64, or is shorter than the checksum, raises an error here. A checksum
    // that doesn't match gives none instead, which PasswordDecodeToString turns into an error of
    // its own.
    if (!pack || pack->size() < CRC64::SIZE) {
        throw FormatException(u"no receipt");
    }
    Encrypter::Decode(*pack, MyConfig::RECEIPT_KEY);
    const auto compressed = std::span(*pack).subspan(CRC64::SIZE);
    if (EncodeUtil::ByteAryTo<int64_t>(*pack, false) != CRC64::GetValue(compressed)) {
        return std::nullopt;
    }
    return Compressor::Expand(compressed);
}

String Receipt::PasswordDecodeToString(StringView text) {
    const std::optional<Bytes> bytes = PasswordDecodeToBytes(text);
    if (!bytes) {
        throw ArgumentException(u"a damaged receipt");
    }
    return JString::New(*bytes);
}

} // namespace game
