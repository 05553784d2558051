package host;

import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;

/** How the stand-ins answer: set by the launcher's start options and by tests, at any time. */
public final class Options {
    private static final Map<String, String> values = new ConcurrentHashMap<>();
    private static final Map<String, Runnable> watchers = new ConcurrentHashMap<>();

    private Options() {}

    public static void set(String name, String value) {
        values.put(name, value);
        final Runnable watcher = watchers.get(name);
        if (watcher != null) watcher.run();
    }

    public static String get(String name, String otherwise) {
        return values.getOrDefault(name, otherwise);
    }

    public static boolean isOn(String name) {
        return get(name, "off").equals("on");
    }

    public static int number(String name, int otherwise) {
        try {
            return Integer.parseInt(get(name, ""));
        } catch (NumberFormatException notANumber) {
            return otherwise;
        }
    }

    /** Runs after each change of the option; one watcher an option. */
    public static void onChange(String name, Runnable watcher) {
        watchers.put(name, watcher);
    }
}
