package Tandrel2D.Utility;

import engine.Engine;
import host.Game;

public final class TDSystemAlertHelper {
    private TDSystemAlertHelper() {}

    private static native void jniAlertCallback(int id, int index);

    static void showAlert(int id, String title, String message, String[] buttons) {
        Engine.ask(title, message, buttons, index -> Game.call(() -> jniAlertCallback(id, index)));
    }
}
