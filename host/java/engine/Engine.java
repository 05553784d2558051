package engine;

import java.util.function.IntConsumer;

/** What the native engine offers the app's Java part. Any thread may use it. */
public final class Engine {
    private Engine() {}

    /** Runs the task on the game thread after this many seconds of the engine's clock, in the next frame at the earliest. */
    public static native void after(double seconds, Runnable task);

    /** Seconds since boot and microseconds since 1970, by the engine's clock. */
    public static native double bootSeconds();
    public static native long wallMicroseconds();

    /** Writes one line into the game's log. */
    public static native void log(String line);

    /**
     * Lays a page with this title over the game, or takes it away again: the game loses the focus and hears no touches.
     * On the game thread only.
     */
    public static native void cover(String title);
    public static native void uncover();

    /** Shows a dialog without stopping the game; the answer (the button's index) comes on the game thread. */
    public static native void ask(String title, String message, String[] buttons, IntConsumer answer);
}
