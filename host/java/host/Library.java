package host;

/** Brings the game's library into the virtual machine, as the app does on a phone. */
final class Library {
    private Library() {}

    static void load(String file) {
        System.load(file);
    }
}
