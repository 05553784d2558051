package Analysis.ThinkingAnalytics;

final class TAConstant {
    private TAConstant() {}

    static native String jniGetChannel();
}
