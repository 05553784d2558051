#include "engine/scene/Application.h"

#include "engine/input/EventDispatcher.h"
#include "engine/platform/TextInput.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

Application* currentApplication = nullptr;

void endInput() {
    TextInput::shared().finish();
    Director::shared().events().cancelTouches();
}

}  // namespace

Application::Application() { currentApplication = this; }

Application::~Application() {
    if (currentApplication == this) currentApplication = nullptr;
}

Application* Application::current() { return currentApplication; }

void Application::enterBackground() {
    inBackground_ = true;
    endInput();
    Director::shared().events().send(kEventComeToBackground);
    applicationDidEnterBackground();
}

// With the sound: phones give it back by themselves only after a short loss.
void Application::enterForeground() {
    inBackground_ = false;
    hasSound_ = true;
    Director::shared().events().send(kEventComeToForeground);
    applicationWillEnterForeground();
}

void Application::loseFocus() {
    hasFocus_ = false;
    endInput();
    applicationWillResignActive();
}

void Application::gainFocus() {
    hasFocus_ = true;
    applicationDidBecomeActive();
}

void Application::loseSound() {
    hasSound_ = false;
    applicationWillResignActive();
}

void Application::gainSound() {
    hasSound_ = true;
    applicationDidBecomeActive();
}

bool Application::openUrl(const std::string& url) {
    const bool allowed = url.starts_with("https://") || url.starts_with("mailto:");
    if (!allowed || !urlOpener) return false;
    urlOpener(url);
    return true;
}

}  // namespace engine
