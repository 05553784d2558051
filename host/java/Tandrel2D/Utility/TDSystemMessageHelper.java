package Tandrel2D.Utility;

import engine.Engine;

public final class TDSystemMessageHelper {
    private TDSystemMessageHelper() {}

    static void showMessage(String message) {
        Engine.log("Message: " + message);
    }
}
