#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/support/TemporaryFolder.h"
#include "host/VirtualMachine.h"

// Tests against the app's Java part: one virtual machine for the whole program, a clock that the test moves.
class JavaFixture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        engine::Clock::shared().driveByHand();
        static const bool started = host::VirtualMachine::start();
        ASSERT_TRUE(started);
        host::VirtualMachine::setOption("data", VELMORRAND_HOST_DATA);
        host::VirtualMachine::setOption("writable", saves.path());
    }
    void SetUp() override {
        engine::setLogSink([this](std::string_view line) { lines.emplace_back(line); });
    }
    void TearDown() override { engine::setLogSink({}); }

    static void runFrames(double seconds) {
        for (double time = 0; time < seconds; time += 0.1) {
            engine::Clock::shared().advance(0.1);
            engine::GameThread::shared().serve();
        }
    }

    static inline const TemporaryFolder saves;
    std::vector<std::string> lines;
};
