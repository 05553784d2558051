#include "engine/scene/Application.h"

#include "engine/java/JavaBridge.h"

namespace engine {
namespace {

constexpr const char* kAppHelper = "Tandrel2D/Utility/TDAppHelper";
Application* currentApplication = nullptr;

}  // namespace

Application::Application() { currentApplication = this; }

Application::~Application() {
    if (currentApplication == this) currentApplication = nullptr;
}

Application* Application::current() { return currentApplication; }

bool Application::openUrl(std::string_view url) {
    const bool allowed = url.starts_with("https://") || url.starts_with("mailto:");
    if (!allowed || !java::hasMethod(kAppHelper, "openInAppUrl", "(Ljava/lang/String;)V")) return false;
    java::call(kAppHelper, "openInAppUrl", {url});
    return true;
}

}  // namespace engine
