package host;

import engine.Engine;
import java.util.HashSet;
import java.util.Set;

/** Reports to the game as a phone does: on the game thread, and never inside the call that caused it. */
public final class Game {
    private static final Set<String> missing = new HashSet<>();

    private Game() {}

    public static void report(Runnable callBack) {
        report(0, callBack);
    }

    public static void report(double seconds, Runnable callBack) {
        Engine.after(seconds, () -> call(callBack));
    }

    /** A function that the game does not have is named once, and its call is skipped. */
    public static void call(Runnable callBack) {
        try {
            callBack.run();
        } catch (UnsatisfiedLinkError error) {
            if (missing.add(error.getMessage())) Engine.log("The game does not export " + error.getMessage());
        }
    }
}
