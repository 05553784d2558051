package host;

import com.sun.net.httpserver.HttpExchange;
import com.sun.net.httpserver.HttpServer;
import engine.Engine;
import java.io.IOException;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.nio.charset.StandardCharsets;

/** Stands in for the trusted time server, on a free port of this machine only; it follows the engine's clock. */
public final class TimeServer {
    private TimeServer() {}

    /** Answers the server's address, or an empty text when there is none. */
    public static String start() {
        try {
            final HttpServer server = HttpServer.create(new InetSocketAddress(InetAddress.getLoopbackAddress(), 0), 0);
            server.createContext("/", TimeServer::answer);
            server.start();
            return "http://127.0.0.1:" + server.getAddress().getPort() + "/";
        } catch (IOException error) {
            Engine.log("No time server: " + error.getMessage());
            return "";
        }
    }

    private static void answer(HttpExchange exchange) throws IOException {
        final String time = "{\"servertimestamp\":" + Engine.wallMicroseconds() / 1000 + "}";
        final byte[] body = time.getBytes(StandardCharsets.UTF_8);
        exchange.getResponseHeaders().set("Content-Type", "application/json");
        exchange.sendResponseHeaders(200, body.length);
        exchange.getResponseBody().write(body);
        exchange.close();
    }
}
