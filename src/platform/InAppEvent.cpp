/*
 * Hands out one event object, made on the first call, and asks the Java class anew for each
 * getUserGroup.
 */
#include "platform/InAppEvent.h"

#include "engine/base/Create.h"
#include "platform/JavaClass.h"

namespace {

constexpr JavaClass InAppEvent_Android{"velmorrand/InAppEvent"};

}  // namespace

InAppEvent* InAppEvent::sharedInstance() {
    static const engine::Ptr<InAppEvent> instance = engine::make<InAppEvent>();
    return instance;
}

UserGroup InAppEvent::getUserGroup() { return InAppEvent_Android.call<int>("getUserGroup"); }
