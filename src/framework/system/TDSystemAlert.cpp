#include "framework/system/TDSystemAlert.h"

#include "engine/base/Create.h"
#include "engine/base/GameThread.h"
#include "engine/base/Map.h"
#include "engine/java/JavaBridge.h"

namespace tandrel2d {
namespace {

constexpr const char* kAlertClass = "Tandrel2D/Utility/TDSystemAlertHelper";
constexpr const char* kAlertSignature = "(ILjava/lang/String;Ljava/lang/String;[Ljava/lang/String;)V";
constexpr const char* kMessageClass = "Tandrel2D/Utility/TDSystemMessageHelper";

// Game thread only.
engine::Map<int, TDSystemAlert*>& shownAlerts() {
    static auto* alerts = new engine::Map<int, TDSystemAlert*>;  // never destroyed: call-backs hold nodes
    return *alerts;
}

}  // namespace

TDSystemAlertButton* TDSystemAlertButton::create(const std::string& title, Callback callback) {
    return engine::createWith<TDSystemAlertButton>([&](TDSystemAlertButton& button) {
        button.title_ = title;
        button.callback_ = std::move(callback);
        return true;
    });
}

void TDSystemAlertButton::callback(TDSystemAlert* alert, TDSystemAlertButton* button) const {
    if (const Callback call = callback_) call(alert, button);
}

TDSystemAlert* TDSystemAlert::create(const std::string& title, const std::string& message) {
    return engine::createWith<TDSystemAlert>([&](TDSystemAlert& alert) {
        alert.title_ = title;
        alert.message_ = message;
        return true;
    });
}

void TDSystemAlert::addButton(const std::string& title, TDSystemAlertButton::Callback callback) {
    addButton(TDSystemAlertButton::create(title, std::move(callback)));
}

void TDSystemAlert::addButton(TDSystemAlertButton* button) {
    if (button) buttons_.append(button);
}

void TDSystemAlert::show() { TDSystemAlertHelper_Android::showAlert(this); }

TDSystemAlertButton* TDSystemAlert::getButton(int index) const { return buttons_.at(index); }

void TDSystemAlertHelper_Android::showAlert(TDSystemAlert* alert) {
    static int nextId = 0;
    if (!alert || !engine::java::hasMethod(kAlertClass, "showAlert", kAlertSignature)) return;
    const int id = nextId++;
    shownAlerts().insert(id, alert);
    std::vector<std::string> titles;
    for (const TDSystemAlertButton* button : alert->getButtons()) titles.push_back(button->getTitle());
    engine::java::call(kAlertClass, "showAlert",
                       {id, alert->getTitle(), alert->getMessage(), std::span(std::as_const(titles))});
}

void TDSystemAlertHelper_Android::buttonPressed(int alertId, int index) {
    const engine::Ptr<TDSystemAlert> alert = shownAlerts().find(alertId);
    if (!alert) return;
    const engine::Ptr<TDSystemAlertButton> button = alert->getButton(index);
    if (button) button->callback(alert, button);
    shownAlerts().erase(alertId);
}

TDSystemMessage* TDSystemMessage::create(const std::string& message) {
    return engine::createWith<TDSystemMessage>([&](TDSystemMessage& object) {
        object.message_ = message;
        return true;
    });
}

void TDSystemMessage::show() { TDSystemMessageHelper_Android::showMessage(this); }

void TDSystemMessageHelper_Android::showMessage(TDSystemMessage* message) {
    if (message) engine::java::call(kMessageClass, "showMessage", {message->getMessage()});
}

}  // namespace tandrel2d

extern "C" JNIEXPORT void JNICALL Java_Tandrel2D_Utility_TDSystemAlertHelper_jniAlertCallback(JNIEnv*, jclass,
                                                                                              jint alertId,
                                                                                              jint index) {
    engine::GameThread::shared().run(
        [=] { tandrel2d::TDSystemAlertHelper_Android::buttonPressed(alertId, index); });
}
