package host;

import engine.Engine;
import java.io.IOException;
import java.io.Reader;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Properties;

/** Reads a `name = value` file of the folder that the option "data" names; without it there are no values. */
public final class Table {
    private Table() {}

    public static Properties read(String file) {
        final Properties values = new Properties();
        final Path path = Path.of(Options.get("data", "."), file);
        try (Reader reader = Files.newBufferedReader(path, StandardCharsets.UTF_8)) {
            values.load(reader);
        } catch (IOException | IllegalArgumentException error) {
            Engine.log("Cannot read " + path);
        }
        return values;
    }
}
