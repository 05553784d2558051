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
    endInput();
    Director::shared().events().send(kEventComeToBackground);
    applicationDidEnterBackground();
}

void Application::enterForeground() {
    Director::shared().events().send(kEventComeToForeground);
    applicationWillEnterForeground();
}

void Application::loseFocus() {
    endInput();
    applicationWillResignActive();
}

bool Application::openUrl(const std::string& url) {
    const bool allowed = url.starts_with("https://") || url.starts_with("mailto:");
    if (!allowed || !urlOpener) return false;
    urlOpener(url);
    return true;
}

}  // namespace engine
