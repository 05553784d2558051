package host;

import engine.Engine;
import java.io.IOException;
import java.net.URI;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;

/** Opens web and mail addresses with the desktop's own programs. */
public final class Opener {
    private Opener() {}

    /** The address is one argument of the program and never meets a shell. */
    public static void open(String address) {
        if (!isOpenable(address)) {
            Engine.log("Not opened, since it is neither https nor mailto: " + address);
            return;
        }
        Engine.log("Open " + address);
        if (!Options.isOn("desktop")) return;
        try {
            new ProcessBuilder("xdg-open", address).redirectErrorStream(true)
                    .redirectOutput(ProcessBuilder.Redirect.DISCARD).start();
        } catch (IOException error) {
            Engine.log("No program opens " + address);
        }
    }

    public static void writeMail(String address, String subject, String body) {
        open("mailto:" + encode(address).replace("%40", "@") + "?subject=" + encode(subject) + "&body=" + encode(body));
    }

    private static boolean isOpenable(String address) {
        try {
            final String scheme = new URI(address).getScheme();
            return "https".equalsIgnoreCase(scheme) || "mailto".equalsIgnoreCase(scheme);
        } catch (java.net.URISyntaxException notAnAddress) {
            return false;
        }
    }

    private static String encode(String text) {
        return URLEncoder.encode(text, StandardCharsets.UTF_8).replace("+", "%20");
    }
}
