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
    // Without any Java part, as in tests, the engine's own clock answers.
    if (!engine::java::environment())
        return static_cast<double>(engine::Clock::shared().bootNanoseconds()) / 1e9;
    // A missing method answers 0: taken for a reading, it would stop the trusted time.
    return engine::java::hasMethod(kClass, kMethod, "()D") ? engine::java::call<double>(kClass, kMethod) : -1;
}

}  // namespace tandrel2d
