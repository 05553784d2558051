/*
 * Ties a product id to its table entry and keeps the price to show for it. The entry is looked up
 * through IAPManager when first needed and held in cfg_, so code that changes the id has to drop
 * cfg_ as well. A price from the store is tidied before it is kept; until one comes, the table's
 * price stands in. A save carries the id alone.
 */
#include "platform/IAPProduct.h"

#include <unicode/uchar.h>

#include <cctype>

#include "config/IAPProductCfg.h"
#include "engine/base/Create.h"
#include "engine/base/Text.h"
#include "framework/coding/TDCoder.h"
#include "platform/IAPManager.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKeyProductID = "id";

constexpr char32_t kArabicPoint = U'\u066B', kArabicComma = U'\u066C';

// What the price fonts lack, first of all names whose letters join.
constexpr std::pair<const char*, const char*> kSpellings[] = {
    {"\uFFE5", "\u00A5"}, {"\u00A0", " "}, {"ریال", "\uFDFC"}, {"नेरू", "Rs"}, {"රු", "Rs"}, {"ብር", "Br"}};

// The fonts have these alone. Text that is not UTF-8 stays as it is.
std::string withLatinDigits(const std::string& price) {
    std::u32string letters = engine::toCodePoints(price).value_or(U"");
    for (char32_t& letter : letters) {
        // The digit value is -1 for anything that is no decimal digit, so letters and signs pass
        // unchanged. U+0663, the Arabic-Indic three, has the value 3 and becomes '3'.
        if (const int digit = u_charDigitValue(static_cast<UChar32>(letter)); digit >= 0)
            letter = U'0' + digit;
        if (letter == kArabicPoint) letter = U'.';
        if (letter == kArabicComma) letter = U',';
    }
    return letters.empty() ? price : engine::toUtf8(letters).value_or(price);
}

// Cuts cents that are none. Digits behind them say that they are thousands.
bool cutZeroCents(std::string& price, const std::string& cents) {
    // The last match counts, as cents stand behind the thousands. In "1.000,00" the ".00" at 1 is
    // followed by a digit and stays; the call with ",00" then finds the end of the text and leaves
    // "1.000".
    const std::size_t at = price.rfind(cents);
    if (at == std::string::npos) return false;
    const std::size_t end = at + cents.size();
    // The cast is needed because bytes of a currency sign can be negative as char, which isdigit
    // does not allow.
    if (end < price.size() && std::isdigit(static_cast<unsigned char>(price[end]))) return false;
    price.erase(at, cents.size());
    return true;
}

void replaceFirst(std::string& text, const std::string& from, const std::string& to) {
    if (const std::size_t at = text.find(from); at != std::string::npos) text.replace(at, from.size(), to);
}

}  // namespace

IAPProduct::IAPProduct() = default;
IAPProduct::~IAPProduct() = default;

IAPProduct* IAPProduct::create() { return create(nullptr); }

IAPProduct* IAPProduct::create(IAPProductCfg* cfg) {
    auto* product = engine::makePooled<IAPProduct>();
    product->setProductCfg(cfg);
    return product;
}

// The same id keeps the entry found earlier. Another id drops it, and the next getProductCfg looks
// it up.
void IAPProduct::setProductID(IAPProductID id) {
    if (productID_ == id) return;
    productID_ = id;
    cfg_ = nullptr;
}

IAPProductCfg* IAPProduct::getProductCfg() {
    // Id 0 stands for no product and is not looked up. A look-up that finds nothing leaves cfg_
    // null, so the next call tries again.
    if (!cfg_ && productID_ != 0) cfg_ = IAPManager::sharedInstance()->getProductCfg(productID_);
    return cfg_;
}

void IAPProduct::setProductCfg(IAPProductCfg* cfg) {
    cfg_ = cfg;
    productID_ = cfg ? cfg->getProductID() : 0;
}

std::string IAPProduct::getProductIdentifier() {
    const IAPProductCfg* cfg = getProductCfg();
    return cfg ? cfg->getProductIdentifier() : "";
}
std::string IAPProduct::getProductName() {
    const IAPProductCfg* cfg = getProductCfg();
    return cfg ? cfg->getProductName() : "";
}
float IAPProduct::getPriceInUSD() {
    const IAPProductCfg* cfg = getProductCfg();
    return cfg ? cfg->getPriceInUSD() : 0;
}
// A product without an entry counts as consumable.
bool IAPProduct::isConsumable() {
    const IAPProductCfg* cfg = getProductCfg();
    return !cfg || cfg->isConsumable();
}

void IAPProduct::setLocalizedPrice(const std::string& price) {
    std::string tidy = withLatinDigits(price);
    // Runs after the digits and separators are Latin, or cents in other scripts would not match.
    // The comma is tried only if no cents were cut at a point, so one price loses at most one
    // pair.
    if (!cutZeroCents(tidy, ".00")) cutZeroCents(tidy, ",00");
    for (const auto& [told, shown] : kSpellings) replaceFirst(tidy, told, shown);
    localizedPrice_ = engine::make<TDString>(tidy);
}

// Without a store price each call builds a new string, which is empty when the product has no
// entry.
TDString* IAPProduct::getPrice() {
    if (localizedPrice_) return localizedPrice_;
    const IAPProductCfg* cfg = getProductCfg();
    return TDString::create(cfg ? cfg->getProductPrice() : "");
}

void IAPProduct::encodeWithCoder(TDCoder* coder) { coder->encodeIntForKey(productID_, kCoderKeyProductID); }

void IAPProduct::initWithCoder(TDCoder* coder) {
    productID_ = coder->decodeIntForKey(kCoderKeyProductID);
    // The entry held so far may belong to another id than the one just read.
    cfg_ = nullptr;
}
