#pragma once

#include <functional>
#include <string>

#include "engine/base/Create.h"
#include "engine/net/HttpClient.h"

namespace tandrel2d {

enum HttpMethod : int { kHttpGet = 0, kHttpPost = 1 };

// One request that sends itself and lives until it has been answered.
class TDHttpRequest : public engine::Ref {
public:
    static TDHttpRequest* create(const std::string& url, HttpMethod method = kHttpGet);
    TDHttpRequest(const std::string& url, HttpMethod method) : url_(url), method_(method) {}

    // Set it before the start. Success, status and body are its own business.
    std::function<void(TDHttpRequest*, const engine::HttpResponse&)> requestCompletedCallback;

    HttpMethod getMethod() const { return method_; }
    void setMethod(HttpMethod method) { method_ = method; }
    const std::string& getUrl() const { return url_; }
    void setUrl(const std::string& url) { url_ = url; }
    float getTimeoutInterval() const { return timeout_; }
    void setTimeoutInterval(float seconds) { timeout_ = seconds; }
    engine::Ref* getUserData() const { return userData_; }
    void setUserData(engine::Ref* data) { userData_ = data; }
    bool isLoading() const { return loading_; }

    bool start();  // false while it runs, and without an address

protected:
    void requestCompleted(const engine::HttpResponse& response);

private:
    std::string url_;
    HttpMethod method_;
    float timeout_ = 60;
    bool loading_ = false;
    engine::Ptr<engine::Ref> userData_;
};

}  // namespace tandrel2d
