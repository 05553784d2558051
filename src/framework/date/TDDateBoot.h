#pragma once

#include "engine/base/Ref.h"

namespace tandrel2d {

// A point on the device's boot clock, which the player cannot set.
class TDDateBoot : public engine::Ref {
public:
    static TDDateBoot* now();
    TDDateBoot();

    // Since the device started; negative when the app cannot tell.
    double getSeconds() const { return seconds_; }

private:
    double seconds_;
};

class TDDateBoot_Android {
public:
    static double getSystemRealUpTime();
};

}  // namespace tandrel2d
