#include "framework/date/TDDateBoot.h"

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "engine/java/JavaBridge.h"

namespace tandrel2d {

TDDateBoot* TDDateBoot::now() { return engine::makePooled<TDDateBoot>(); }

TDDateBoot::TDDateBoot() : seconds_(TDDateBoot_Android::getSystemRealUpTime()) {}

double TDDateBoot_Android::getSystemRealUpTime() {
    constexpr const char* kClass = "Tandrel2D/Date/TDDateBoot";
    constexpr const char* kMethod = "getSystemRealUpTime";
    if (engine::java::hasMethod(kClass, kMethod, "()D")) return engine::java::call<double>(kClass, kMethod);
    return static_cast<double>(engine::Clock::shared().bootNanoseconds()) / 1e9;
}

}  // namespace tandrel2d
