#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace engine {

// Keys that the game knows; others arrive with the platform's own number above 1000.
enum class KeyCode : int { None = 0, Back = 6, Enter = 35, Space = 59 };

// One finger from its first contact to its end; the same object all the while, so screens may keep it.
class Touch : public Ref {
public:
    Touch(int id, Vec2 location) : id_(id), start_(location), previous_(location), location_(location) {}

    int getId() const { return id_; }
    Vec2 getStartLocation() const { return start_; }  // all in world points
    Vec2 getPreviousLocation() const { return previous_; }
    Vec2 getLocation() const { return location_; }
    Vec2 getDelta() const { return location_ - previous_; }

    void moveTo(Vec2 location) {
        previous_ = location_;
        location_ = location;
    }

private:
    int id_;
    Vec2 start_, previous_, location_;
};

// What a listener is told besides the touch or the key.
class Event : public Ref {
public:
    enum class Kind { Touch, Keyboard, Custom };

    explicit Event(Kind kind, std::string name = {}, void* data = nullptr)
        : kind_(kind), name_(std::move(name)), data_(data) {}

    Kind getKind() const { return kind_; }
    const std::string& getName() const { return name_; }  // of a custom event
    void* getData() const { return data_; }

    // Every listener hears a key; whoever acts on it marks it, and the others leave it alone.
    bool isHandled() const { return handled_; }
    void setHandled(bool handled) { handled_ = handled; }

private:
    Kind kind_;
    std::string name_;
    void* data_;
    bool handled_ = false;
};

}  // namespace engine
