#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/support/LoopbackServer.h"
#include "framework/date/TDDateOnline.h"

// A time server answers with the time of the test's clock. The process knows the time from then on.
inline void tellTime() {
    using tandrel2d::TDDateOnline;
    const auto wait = [] {
        while (TDDateOnline::isUpdating()) engine::GameThread::shared().serve();
    };
    wait();  // an earlier question fails
    const std::string body =
        R"({"servertimestamp": )" + std::to_string(engine::Clock::shared().wallMicroseconds() / 1000) + "}";
    LoopbackServer server("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) +
                          "\r\nConnection: close\r\n\r\n" + body);
    TDDateOnline::setServerAddresses({server.url()});
    TDDateOnline::updateServerTime(5);
    wait();
    ASSERT_TRUE(TDDateOnline::isUpdated());
}
