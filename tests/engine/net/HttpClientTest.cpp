/*
 * Drives the shared HTTP client end to end: a test starts LoopbackServer objects with a canned
 * answer, sends through fetch() and looks at the response. fetch() plays the game thread itself,
 * because answers are expected to arrive only while that thread is being served. The getaddrinfo
 * defined here is found before the C library's, so that one host name can hang on demand. The
 * client and its read timeout are shared by all tests, so a test that shortens the timeout sets it
 * back to 60.
 */
#include "engine/net/HttpClient.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <string_view>
#include <thread>

#include "engine/base/GameThread.h"
#include "engine/support/LoopbackServer.h"

using namespace engine;

namespace {

constexpr std::string_view kUnansweredHost = "unanswered.invalid";
std::atomic<bool> lookingUp = false;

// Sends and serves the game thread until the answer is there.
HttpResponse fetch(const std::string& url, HttpRequest::Method method = HttpRequest::Method::Get) {
    // The callback holds these by reference, so fetch() must not return before the answer has
    // come.
    int calls = 0;
    HttpResponse answer;
    const auto gameThread = std::this_thread::get_id();
    HttpClient::shared().send({url, method, [&](const HttpResponse& response) {
                                   ++calls;
                                   answer = response;
                                   EXPECT_EQ(std::this_thread::get_id(), gameThread);
                               }});
    EXPECT_EQ(calls, 0) << "answered inside the sending call";
    while (!calls) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        GameThread::shared().serve();
    }
    // One more round after the answer gives a second callback the chance to show itself; without
    // it the count of 1 would prove little.
    GameThread::shared().serve();
    EXPECT_EQ(calls, 1);
    return answer;
}

}  // namespace

// Stands before the C library's own: for one host the name servers stay silent for a long time.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** result) {
    if (host && host == kUnansweredHost) {
        lookingUp = true;
        // Ten seconds is far more than the read timeout of 1 that the test sets, so an answer that
        // comes while this still sleeps cannot have waited for it.
        std::this_thread::sleep_for(std::chrono::seconds(10));
        lookingUp = false;
        return EAI_AGAIN;
    }
    // RTLD_NEXT finds the next definition after this one, which is the real function; a plain call
    // by name would come back here.
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(host, service, hints, result);
}

TEST(HttpClient, TellsSuccessStatusAndBody) {
    LoopbackServer server("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n12345");
    const HttpResponse response = fetch(server.url());
    EXPECT_TRUE(response.succeeded);
    EXPECT_EQ(response.status, 200);
    EXPECT_EQ(response.body, "12345");
    EXPECT_TRUE(server.lastRequest().starts_with("GET / "));
    fetch(server.url(), HttpRequest::Method::Post);
    EXPECT_TRUE(server.lastRequest().starts_with("POST / "));
}

TEST(HttpClient, AsksThisMachineWithoutAProxy) {
    LoopbackServer server("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    LoopbackServer proxy("HTTP/1.1 502 Bad Gateway\r\nContent-Length: 0\r\n\r\n");
    const char* const before = std::getenv("http_proxy");
    // Copied because setenv may invalidate the pointer from getenv; afterwards the pointer only
    // tells whether the variable was set at all.
    const std::string kept = before ? before : "";
    ::setenv("http_proxy", proxy.url().c_str(), 1);
    std::string local = server.url();
    local.replace(local.find("127.0.0.1"), 9, "localhost");
    EXPECT_EQ(fetch(server.url()).status, 200);
    EXPECT_EQ(fetch(local).status, 200);
    // The 502 proves that the proxy is in force, without which the two 200s above would say
    // nothing.
    EXPECT_EQ(fetch("http://away.invalid/").status, 502);
    before ? ::setenv("http_proxy", kept.c_str(), 1) : ::unsetenv("http_proxy");
}

TEST(HttpClient, FailuresAreAnsweredOnceToo) {
    std::string closed;
    {
        // The server ends with this scope and only its address is kept, so nobody listens there
        // any more.
        LoopbackServer gone("x");
        closed = gone.url();
    }
    LoopbackServer refusing("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    LoopbackServer garbled("no http at all\r\n\r\n");
    // Without a Content-Length the size is not announced; the body runs one byte over the limit.
    LoopbackServer endless("HTTP/1.1 200 OK\r\n\r\n" + std::string(HttpClient::kLargestBody + 1, 'x'));
    for (const std::string& url : {closed, refusing.url(), garbled.url(), endless.url(), std::string(),
                                   std::string("not an address"), std::string("file:///etc/hostname")})
        EXPECT_FALSE(fetch(url).succeeded) << url;
    // A failure still carries the status that the server sent.
    EXPECT_EQ(fetch(refusing.url()).status, 404);
}

TEST(HttpClient, ASilentServerTimesOut) {
    LoopbackServer silent("");
    HttpClient::shared().setReadTimeout(1);
    EXPECT_FALSE(fetch(silent.url()).succeeded);
    HttpClient::shared().setReadTimeout(60);
}

TEST(HttpClient, ATimeOutDoesNotWaitForNameServers) {
    HttpClient::shared().setReadTimeout(1);
    EXPECT_FALSE(fetch("http://" + std::string(kUnansweredHost)).succeeded);
    // The lookup is still asleep, so the answer did not wait for it.
    EXPECT_TRUE(lookingUp);
    HttpClient::shared().setReadTimeout(60);
}
