#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace engine {

struct HttpResponse {
    bool succeeded = false;  // there was an answer, and its status says so
    int status = 0;          // 0 without an answer
    std::string body;
};

struct HttpRequest {
    enum class Method { Get, Post };

    std::string url;  // http or https
    Method method = Method::Get;
    std::function<void(const HttpResponse&)> onResponse;
};

// Sends requests side by side on a thread of its own. Every request is answered exactly once, on the game
// thread and after `send` has returned: also for a bad address, a refusal, a time-out and an answer larger
// than kLargestBody.
class HttpClient {
public:
    static constexpr std::size_t kLargestBody = 16 << 20;

    static HttpClient& shared();

    // Whole seconds, for all later requests.
    void setConnectTimeout(int seconds) { connectTimeout_ = seconds; }
    void setReadTimeout(int seconds) { readTimeout_ = seconds; }  // for the whole answer

    void send(HttpRequest request);

private:
    class Worker;

    HttpClient();
    ~HttpClient();
    void finish(int number, const HttpResponse& response);

    int connectTimeout_ = 30;
    int readTimeout_ = 60;
    int lastNumber_ = 0;
    // The functions stay on the game thread: what they hold is not counted for others.
    std::map<int, std::function<void(const HttpResponse&)>> waiting_;
    std::unique_ptr<Worker> worker_;
};

}  // namespace engine
