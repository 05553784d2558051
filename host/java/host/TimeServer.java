package host;

import Network.NetworkManager;
import engine.Engine;
import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;
import java.net.InetAddress;
import java.net.ServerSocket;
import java.net.Socket;
import java.nio.charset.StandardCharsets;

/**
 * Stands in for the trusted time server, on a free port of this machine only; it follows the engine's clock.
 * A bare socket, since the JDK's own HTTP server takes a tenth of a second to start.
 */
public final class TimeServer {
    private static final int PATIENCE_MILLISECONDS = 2000;

    private TimeServer() {}

    /** Answers the server's address, or an empty text when there is none. */
    public static String start() {
        try {
            final ServerSocket server = new ServerSocket(0, 0, InetAddress.getByAddress(new byte[] {127, 0, 0, 1}));
            final Thread thread = new Thread(() -> serve(server), "time server");
            thread.setDaemon(true);
            thread.start();
            return "http://127.0.0.1:" + server.getLocalPort() + "/";
        } catch (IOException error) {
            Engine.log("No time server: " + error.getMessage());
            return "";
        }
    }

    private static void serve(ServerSocket server) {
        while (true) {
            try (Socket client = server.accept()) {
                client.setSoTimeout(PATIENCE_MILLISECONDS);
                if (NetworkManager.isNetworkAvailable()) answer(client);
            } catch (IOException gone) {
                // the client's own time-out tells it
            }
        }
    }

    private static void answer(Socket client) throws IOException {
        final BufferedReader request =
                new BufferedReader(new InputStreamReader(client.getInputStream(), StandardCharsets.ISO_8859_1));
        for (String line = request.readLine(); line != null && !line.isEmpty(); line = request.readLine()) {}
        final String time = "{\"servertimestamp\":" + Engine.wallMicroseconds() / 1000 + "}";
        final String answer = "HTTP/1.1 200 OK\r\nContent-Type: application/json\r\nConnection: close\r\nContent-Length: "
                + time.length() + "\r\n\r\n" + time;
        client.getOutputStream().write(answer.getBytes(StandardCharsets.ISO_8859_1));
    }
}
