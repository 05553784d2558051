#include "framework/date/TDHttpRequest.h"

#include "engine/base/Number.h"

namespace tandrel2d {

TDHttpRequest* TDHttpRequest::create(const std::string& url, HttpMethod method) {
    return engine::makePooled<TDHttpRequest>(url, method);
}

bool TDHttpRequest::start() {
    if (loading_ || url_.empty()) return false;
    loading_ = true;

    engine::HttpClient& client = engine::HttpClient::shared();
    const int seconds = engine::saturate<int>(timeout_);
    client.setReadTimeout(seconds);
    client.setConnectTimeout(seconds);

    engine::HttpRequest request;
    request.url = url_;
    request.method =
        method_ == kHttpGet ? engine::HttpRequest::Method::Get : engine::HttpRequest::Method::Post;
    request.onResponse = [self = engine::Ptr<TDHttpRequest>(this)](const engine::HttpResponse& response) {
        self->requestCompleted(response);
    };
    client.send(std::move(request));
    return true;
}

void TDHttpRequest::requestCompleted(const engine::HttpResponse& response) {
    if (const auto call = requestCompletedCallback) call(this, response);
    loading_ = false;
}

}  // namespace tandrel2d
