#include "platform/IAPManager.h"

#include <algorithm>

#include "common/Player.h"
#include "common/Times.h"
#include "config/DataConfig.h"
#include "engine/base/ReleasePool.h"
#include "framework/coding/SaveSet.h"
#include "platform/AppData.h"
#include "platform/IAPCallback.h"
#include "platform/JavaClass.h"
#include "platform/TAEvents.h"

namespace {

constexpr JavaClass kStore{"IAP/IAPManager"};
constexpr double kLongestAnswer = 5;  // seconds: a store that stays silent may be asked again
constexpr int kMostPasses = 99;       // in one purchase

template <class T>
T* findByID(const engine::Vector<T*>& list, IAPProductID id) {
    const auto found =
        std::ranges::find_if(list, [id](const T* entry) { return entry->getProductID() == id; });
    return found == list.end() ? nullptr : *found;
}

// A new one where no price was tapped.
IAPTransaction* takeBegun(AppPurchase& purchases, const std::string& identifier) {
    IAPTransaction* const reported = IAPTransaction::create("", identifier);
    IAPTransaction* const begun = purchases.takeBegun(reported->getProductID());
    return begun ? begun : reported;
}

}  // namespace

IAPManager::IAPManager() = default;
IAPManager::~IAPManager() = default;

IAPManager* IAPManager::sharedInstance() {
    static auto* const instance = new IAPManager;  // never destroyed: reports may come to the very end
    return instance;
}

void IAPManager::init() {
    loadAllProducts();
    IAPManager_Android::init();
}

void IAPManager::loadAllProducts() {
    std::call_once(loaded_, [this] {
        const engine::ReleaseScope scope;  // the store may be the first to ask, on its own thread
        for (IAPProductCfg* cfg : DataConfig::shareInstance()->getAllIAPProductCfgArray()) {
            cfgs_.append(cfg);
            products_.append(IAPProduct::create(cfg));
            productsByIdentifier_[cfg->getProductIdentifier()] = products_.last();
        }
    });
}

void IAPManager::setSystemAlert(IAPSystemAlert mode) { IAPManager_Android::setSystemAlert(mode); }

IAPProductCfg* IAPManager::getProductCfg(IAPProductID id) { return findByID(getAllProductCfgs(), id); }
IAPProductCfg* IAPManager::getProductCfg(const std::string& identifier) {
    IAPProduct* product = getProduct(identifier);
    return product ? product->getProductCfg() : nullptr;
}

IAPProduct* IAPManager::getProduct(IAPProductID id) { return findByID(getAllProducts(), id); }
IAPProduct* IAPManager::getProduct(const std::string& identifier) {
    loadAllProducts();
    const auto found = productsByIdentifier_.find(identifier);
    return found == productsByIdentifier_.end() ? nullptr : found->second;
}

const engine::Vector<IAPProductCfg*>& IAPManager::getAllProductCfgs() {
    loadAllProducts();
    return cfgs_;
}
const engine::Vector<IAPProduct*>& IAPManager::getAllProducts() {
    loadAllProducts();
    return products_;
}

void IAPManager::updateAllPrices() {
    if (isUpdatingPrices_) return;
    isUpdatingPrices_ = true;
    IAPManager_Android::updateAllPrices();
}

void IAPManager::purchaseProduct(IAPProduct* product, TAEventPay* event,
                                 const engine::Vector<Reward*>& promised) {
    if (!product || bootTime() < awaitsAnswerUntil_) return;
    awaitsAnswerUntil_ = bootTime() + kLongestAnswer;
    eventPay_ = event;
    IAPTransaction* const transaction = IAPTransaction::create("", product);
    transaction->setEventPay(event);
    transaction->setPromised(promised);
    AppData::shared()->getAppPurchase()->addBegun(transaction);
    Player::current().saveAll();
    tandrel2d::SaveSet::finish();  // the answer may come in another run
    IAPManager_Android::purchaseProduct(product);
}

void IAPManager::restorePurchasedProducts() { IAPManager_Android::restorePurchasedProducts(); }

// --- The billing service

void IAPManager_Android::init() { kStore.call("staticInit"); }
void IAPManager_Android::setSystemAlert(IAPSystemAlert mode) { kStore.call("staticSetSystemAlert", {mode}); }
void IAPManager_Android::showAlertPurchaseSuccess(const std::string& text) {
    kStore.call("staticShowAlertPurchaseSuccess", {text});
}

void IAPManager_Android::updateAllPrices() {
    if (!kStore.has("staticUpdateAllPrices", "([Ljava/lang/String;)V"))
        return IAPCallback::updateAllPricesFailed();
    std::vector<std::string> identifiers;
    for (const IAPProductCfg* cfg : IAPManager::sharedInstance()->getAllProductCfgs())
        identifiers.push_back(cfg->getProductIdentifier());
    kStore.call("staticUpdateAllPrices", {identifiers});
}

void IAPManager_Android::purchaseProduct(IAPProduct* product) {
    const std::string identifier = product ? product->getProductIdentifier() : "";
    if (identifier.empty()) return IAPCallback::purchaseFailed(product, kIAPErrorInvalidProduct);
    if (!kStore.has("staticPurchaseProduct", "(Ljava/lang/String;Z)V"))
        return IAPCallback::purchaseFailed(product, kIAPErrorUnknow);
    kStore.call("staticPurchaseProduct", {identifier, product->isConsumable()});
}

bool IAPManager_Android::purchaseCompleted(const std::vector<std::string>& identifiers,
                                           const std::string& reportedId, int quantity, bool showAlert) {
    if (identifiers.empty()) return false;
    AppPurchase& purchases = *AppData::shared()->getAppPurchase();
    if (purchases.isAlreadyRewarded(reportedId)) {
        IAPCallback::purchaseFailed(IAPManager::sharedInstance()->getProduct(identifiers.front()),
                                    kIAPErrorProductRewarded);
        return false;
    }
    // Each pass is a purchase of its own: a season takes one.
    engine::Vector<IAPTransaction*> transactions;
    for (const std::string& identifier : identifiers) {
        const IAPProductCfg* const product = IAPManager::sharedInstance()->getProductCfg(identifier);
        const bool isPass = product && product->isSeasonPass();
        for (int left = isPass ? std::clamp(quantity, 1, kMostPasses) : 1; left > 0; --left) {
            transactions.append(takeBegun(purchases, identifier));
            transactions.last()->setQuantity(isPass ? 1 : quantity);
        }
    }
    // Stores leave the number out, for promotion codes for example.
    const std::string id = reportedId.empty() ? purchases.createTransactionID() : reportedId;
    for (int i = 0; i < transactions.size(); ++i)
        transactions[i]->setTransactionID(i == 0 ? id : id + "-" + std::to_string(i));
    // Before anybody hears of it: the store does not report the purchase again once it is known here.
    purchases.addPurchased(transactions.first());
    IAPCallback::purchaseCompleted(transactions);
    if (showAlert) showAlertPurchaseSuccess("");
    return true;
}

using engine::java::toText;
using engine::java::toTexts;

extern "C" {

JNIEXPORT jboolean JNICALL Java_IAP_IAPManager_jniIsConsumableProduct(JNIEnv* env, jclass,
                                                                      jstring identifier) {
    const IAPProductCfg* cfg = IAPManager::sharedInstance()->getProductCfg(toText(env, identifier));
    return !cfg || cfg->isConsumable();
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniUpdateAllPricesSuccess(JNIEnv* env, jclass,
                                                                     jobjectArray identifiers,
                                                                     jobjectArray prices) {
    const std::vector<std::string> ids = toTexts(env, identifiers), texts = toTexts(env, prices);
    for (std::size_t i = 0; i < std::min(ids.size(), texts.size()); ++i) {
        IAPProduct* product = IAPManager::sharedInstance()->getProduct(ids[i]);
        if (product && !texts[i].empty()) product->setLocalizedPrice(texts[i]);
    }
    IAPCallback::updateAllPricesCompleted();
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniUpdateAllPricesFailed(JNIEnv*, jclass) {
    IAPCallback::updateAllPricesFailed();
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniPurchaseCompleted(JNIEnv* env, jclass, jstring identifier,
                                                                jstring transaction, jboolean showAlert) {
    IAPManager_Android::purchaseCompleted(toText(env, identifier), toText(env, transaction), 1, showAlert);
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniPurchaseCompletedQuantity(JNIEnv* env, jclass,
                                                                        jstring identifier,
                                                                        jstring transaction, jint quantity,
                                                                        jboolean showAlert) {
    IAPManager_Android::purchaseCompleted(toText(env, identifier), toText(env, transaction), quantity,
                                          showAlert);
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniPurchaseCompletedMutiProducts(
    JNIEnv* env, jclass, jobjectArray identifiers, jstring transaction, jint quantity, jboolean showAlert) {
    IAPManager_Android::purchaseCompleted(toTexts(env, identifiers), toText(env, transaction), quantity,
                                          showAlert);
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniPurchaseFailed(JNIEnv* env, jclass, jstring identifier,
                                                             jint code) {
    IAPCallback::purchaseFailed(IAPManager::sharedInstance()->getProduct(toText(env, identifier)),
                                static_cast<IAPErrorCode>(code));
}

JNIEXPORT void JNICALL Java_IAP_IAPManager_jniPurchasePending(JNIEnv*, jclass) {
    IAPCallback::purchaseDeferred(nullptr);
}
}
