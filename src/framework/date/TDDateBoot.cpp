#include "framework/date/TDDateBoot.h"

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "engine/java/JavaBridge.h"

namespace tandrel2d {

TDDateBoot* TDDateBoot::now() { return engine::makePooled<TDDateBoot>(); }

TDDateBoot::TDDateBoot() : seconds_(TDDateBoot_Android::getSystemRealUpTime()) {}

double TDDateBoot_Android::getSystemRealUpTime() {
    const double told = engine::java::call<double>("Tandrel2D/Date/TDDateBoot", "getSystemRealUpTime");
    return told != 0 ? told : engine::Clock::shared().bootSeconds();  // it failed, or there is no Java part
}

}  // namespace tandrel2d
