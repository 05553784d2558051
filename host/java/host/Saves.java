package host;

/** What the launcher knows of the game's save files. */
public final class Saves {
    private Saves() {}

    /** Whether anything could not be written yet: it would be lost if the game ended now. Game thread only. */
    public static native boolean areWaiting();
}
