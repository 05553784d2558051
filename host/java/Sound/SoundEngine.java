package Sound;

/** Tells when a call or another app takes the sound, and when it is back. On a desktop nobody does. */
public final class SoundEngine {
    private SoundEngine() {}

    private static native void jniResignActive();
    private static native void jniResumeActvie();
}
