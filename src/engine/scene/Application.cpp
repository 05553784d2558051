#include "engine/scene/Application.h"

namespace engine {
namespace {

Application* currentApplication = nullptr;

}  // namespace

Application::Application() { currentApplication = this; }

Application::~Application() {
    if (currentApplication == this) currentApplication = nullptr;
}

Application* Application::current() { return currentApplication; }

bool Application::openUrl(const std::string& url) {
    const bool allowed = url.starts_with("https://") || url.starts_with("mailto:");
    if (!allowed || !urlOpener) return false;
    urlOpener(url);
    return true;
}

}  // namespace engine
