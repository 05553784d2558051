#pragma once

namespace tandrel2d {

enum TDHapticStyle : int {
    kHapticClick = 1,
    kHapticMerge = 2,
};

// The device's vibration motor. Whether there is one is asked once in a process.
class TDHapticFeedback {
public:
    static bool isAvailable();
    static void hapticOccurred(TDHapticStyle style);

private:
    enum Status { kUnknown, kAvailable, kMissing };
    static Status m_status;
};

class TDHapticFeedback_Android {
public:
    static bool isAvailable();
    static void hapticOccurred(TDHapticStyle style);
};

}  // namespace tandrel2d
