package Analysis.Firebase;

public final class FirebaseManager {
    private FirebaseManager() {}

    static void staticInit() {}
}
