package Sound;

/** Audio focus lost and regained: on the desktop the window's focus already tells the game so. */
public final class SoundEngine {
    private SoundEngine() {}

    private static native void jniResignActive();
    private static native void jniResumeActvie();
}
