#pragma once

#include <string>

#include "engine/base/Ref.h"

// Players are divided into groups by the platform. 0 is not settled yet, 1 the fall-back.
using UserGroup = int;
using InAppEventType = int;

// The latest event that the platform reported to the running app.
class InAppEvent : public engine::Ref {
public:
    static constexpr const char* kEventKeyNewEvent = "InAppEventNewEvent";

    static InAppEvent* sharedInstance();
    static UserGroup getUserGroup();  // asks the platform

    const std::string& getEventName() const { return eventName_; }
    void setEventName(const std::string& name) { eventName_ = name; }
    InAppEventType getEventType() const { return eventType_; }
    void setEventType(InAppEventType type) { eventType_ = type; }
    void setUserGroup(UserGroup group) { userGroup_ = group; }

private:
    InAppEventType eventType_ = 0;
    std::string eventName_;
    UserGroup userGroup_ = 1;
};
