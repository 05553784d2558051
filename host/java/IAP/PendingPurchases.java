package IAP;

import engine.Engine;
import host.Options;
import java.io.IOException;
import java.io.Reader;
import java.io.Writer;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.List;
import java.util.Properties;
import java.util.UUID;

/** Purchases that the game has not heard of, kept in the writable folder so that the next run can report them. */
final class PendingPurchases {
    private static int count = 0;

    private PendingPurchases() {}

    static List<String> transactions() {
        return List.copyOf(read().stringPropertyNames());
    }

    static String product(String transaction) {
        return read().getProperty(transaction);
    }

    /** Null when the purchase cannot be kept. */
    static String add(String product) {
        // New in every run, since the game rewards an id only once; a test that must repeat names its run.
        final String run = Options.get("run", UUID.randomUUID().toString());
        final String transaction = "TEST-" + run + "-" + ++count;
        final Properties purchases = read();
        purchases.setProperty(transaction, product);
        return write(purchases) ? transaction : null;
    }

    static void remove(String transaction) {
        final Properties purchases = read();
        purchases.remove(transaction);
        write(purchases);
    }

    private static Path file() {
        return Path.of(Options.get("writable", "."), "pending-purchases.properties");
    }

    private static Properties read() {
        final Properties purchases = new Properties();
        if (!Files.exists(file())) return purchases;
        try (Reader reader = Files.newBufferedReader(file(), StandardCharsets.UTF_8)) {
            purchases.load(reader);
        } catch (IOException | IllegalArgumentException error) {
            Engine.log("Cannot read " + file());
        }
        return purchases;
    }

    /** Beside the old list, which a full disk must not cut short. */
    private static boolean write(Properties purchases) {
        final Path written = file().resolveSibling(file().getFileName() + ".new");
        try {
            try (Writer writer = Files.newBufferedWriter(written, StandardCharsets.UTF_8)) {
                purchases.store(writer, null);
            }
            Files.move(written, file(), StandardCopyOption.REPLACE_EXISTING);
        } catch (IOException error) {
            Engine.log("Cannot write " + file());
            return false;
        }
        return true;
    }
}
