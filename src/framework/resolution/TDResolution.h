#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

// How wide a screen is in pixels, in four steps.
enum TDDefinitionType : int {
    kDefinitionNone = 0,
    kDefinition480 = 1,
    kDefinition720 = 2,
    kDefinition1080 = 3,
    kDefinition1620 = 4,
};

// A definition and how tall the screen is for its width, in seven steps: (definition - 1) x 100 + aspect
// class.
enum TDResolutionType : int {
    kResolution480x640 = 1,
    kResolution480x720,
    kResolution480x800,
    kResolution480x854,
    kResolution480x960,
    kResolution480x1039,
    kResolution480x1152,
    kResolution720x960 = 101,
    kResolution720x1080,
    kResolution720x1200,
    kResolution720x1280,
    kResolution720x1440,
    kResolution720x1558,
    kResolution720x1728,
    kResolution1080x1440 = 201,
    kResolution1080x1620,
    kResolution1080x1800,
    kResolution1080x1920,
    kResolution1080x2160,
    kResolution1080x2338,
    kResolution1080x2592,
    kResolution1620x2160 = 301,
    kResolution1620x2430,
    kResolution1620x2700,
    kResolution1620x2880,
    kResolution1620x3240,
    kResolution1620x3506,
    kResolution1620x3888,
};

// One resolution type as an object, and what is known of all of them. Any other number counts as 480 x 854.
class TDResolution : public engine::Ref {
public:
    static TDResolution* create(TDResolutionType type);

    static float getPortraitWidth(TDResolutionType type);
    static float getPortraitHeight(TDResolutionType type);
    static float getPortraitWidth(TDDefinitionType definition);
    // Turned on a landscape screen unless forced.
    static engine::Size getSize(TDResolutionType type, bool forcePortrait);
    static std::string getDescription(TDResolutionType type);  // never turned
    static TDDefinitionType getDefinition(TDResolutionType type);
    static std::vector<TDResolutionType> getResolutions(TDDefinitionType definition);

    TDResolution() = default;
    explicit TDResolution(TDResolutionType type) : type_(type) {}

    TDResolutionType getResolutionType() const { return type_; }
    void setResolutionType(TDResolutionType type) { type_ = type; }
    TDResolution& operator=(TDResolutionType type) {
        type_ = type;
        return *this;
    }
    TDResolution& operator=(const TDResolution* other) {
        if (other) type_ = other->type_;
        return *this;
    }

    bool isEqual(TDResolutionType type) const { return type_ == type; }
    bool isEqual(const TDResolution& other) const { return type_ == other.type_; }
    bool isEqual(const TDResolution* other) const { return other && type_ == other->type_; }
    template <class T>
    bool operator==(const T& other) const {
        return isEqual(other);
    }

    float getResolutionWidth() const { return getResolutionSize().width; }
    float getResolutionHeight() const { return getResolutionSize().height; }
    engine::Size getResolutionSize() const { return getSize(type_, false); }
    std::string getDescription() const { return getDescription(type_); }

private:
    TDResolutionType type_ = kResolution480x854;
};

}  // namespace tandrel2d
