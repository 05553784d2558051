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
    const double told =
        engine::java::hasMethod(kClass, kMethod, "()D") ? engine::java::call<double>(kClass, kMethod) : 0;
    // The engine reads the same clock.
    return told > 0 ? told : static_cast<double>(engine::Clock::shared().bootNanoseconds()) / 1e9;
}

}  // namespace tandrel2d
