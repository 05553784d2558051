package Tandrel2D.Utility;

public final class TDHapticFeedback {
    private TDHapticFeedback() {}

    static boolean isAvailable() {
        return false;
    }

    static void hapticOccurred(int style) {}
}
