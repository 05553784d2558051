#include "engine/net/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/GameThread.h"

namespace engine {
namespace {

// A proxy would look for such an address on its own machine.
bool isLoopback(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
        curl_url_get(parts.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK)
        return false;
    const std::unique_ptr<char, decltype(&curl_free)> held(text, &curl_free);
    const std::string_view host = text;
    return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}

}  // namespace

// Owns the thread and everything that curl touches.
class HttpClient::Worker {
public:
    struct Transfer {
        int number;
        std::string url;
        HttpRequest::Method method;
        int connectTimeout, readTimeout;
        GameThread::Work work{};
        CURL* handle = nullptr;
        HttpResponse response{};
    };
    using Transfers = std::vector<std::unique_ptr<Transfer>>;

    Worker() : multi_(curl_multi_init()), thread_([this] { run(); }) {}
    ~Worker() {
        {
            const std::lock_guard lock(mutex_);
            stopping_ = true;
        }
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void add(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(mutex_);
            added_.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi_);
    }

private:
    void run() {
        Transfers running;
        while (takeAdded(running)) {
            int active = 0;
            curl_multi_perform(multi_, &active);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                if (message->msg != CURLMSG_DONE) continue;
                const CURL* handle = message->easy_handle;
                const CURLcode result = message->data.result;
                const auto done = std::ranges::find_if(
                    running, [&](const auto& transfer) { return transfer->handle == handle; });
                finish(**done, result);
                running.erase(done);
            }
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        for (const auto& transfer : running) close(*transfer);
    }

    // False when the client goes.
    bool takeAdded(Transfers& running) {
        Transfers added;
        {
            const std::lock_guard lock(mutex_);
            if (stopping_) return false;
            added.swap(added_);
        }
        for (auto& transfer : added) {
            if (open(*transfer)) running.push_back(std::move(transfer));
            else finish(*transfer, CURLE_FAILED_INIT);
        }
        return true;
    }

    bool open(Transfer& transfer) {
        CURL* handle = transfer.handle = curl_easy_init();
        if (!handle) return false;
        const auto set = [handle](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        set(CURLOPT_URL, transfer.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        if (isLoopback(transfer.url)) set(CURLOPT_NOPROXY, "*");
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);  // else a time-out waits for name servers that never answer
        // To curl 0 means "for ever"; a request must end.
        set(CURLOPT_CONNECTTIMEOUT, std::max<long>(transfer.connectTimeout, 1));
        set(CURLOPT_TIMEOUT, std::max<long>(transfer.readTimeout, 1));
        if (transfer.method == HttpRequest::Method::Post) set(CURLOPT_COPYPOSTFIELDS, "");
        set(CURLOPT_WRITEFUNCTION, &Worker::receive);
        set(CURLOPT_WRITEDATA, &transfer.response.body);
        return curl_multi_add_handle(multi_, handle) == CURLM_OK;
    }

    static std::size_t receive(const char* data, std::size_t, std::size_t count, std::string* body) {
        if (body->size() + count > kLargestBody) return CURL_WRITEFUNC_ERROR;
        body->append(data, count);
        return count;
    }

    void finish(Transfer& transfer, CURLcode result) {
        HttpResponse& response = transfer.response;
        if (transfer.handle) {
            long status = 0;
            curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
            response.status = status;
        }
        response.succeeded = result == CURLE_OK && response.status >= 200 && response.status < 300;
        close(transfer);
        GameThread::shared().run([number = transfer.number, response = std::move(response)] {
            HttpClient::shared().finish(number, response);
        });
    }

    void close(Transfer& transfer) {
        if (!transfer.handle) return;
        curl_multi_remove_handle(multi_, transfer.handle);
        curl_easy_cleanup(transfer.handle);
        transfer.handle = nullptr;
    }

    CURLM* multi_;
    std::mutex mutex_;
    bool stopping_ = false;
    Transfers added_;
    std::thread thread_;  // last: it uses all of the above
};

HttpClient::HttpClient() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    worker_ = std::make_unique<Worker>();
}

HttpClient::~HttpClient() = default;

HttpClient& HttpClient::shared() {
    static HttpClient client;
    return client;
}

void HttpClient::send(HttpRequest request) {
    const int number = ++lastNumber_;
    waiting_.emplace(number, std::move(request.onResponse));
    worker_->add(std::unique_ptr<Worker::Transfer>(
        new Worker::Transfer{number, std::move(request.url), request.method, connectTimeout_, readTimeout_}));
}

void HttpClient::finish(int number, const HttpResponse& response) {
    const auto call = waiting_.extract(number);
    if (call && call.mapped()) call.mapped()(response);
}

}  // namespace engine
