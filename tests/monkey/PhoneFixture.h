/*
 * Gives random play over the whole game its dice, its view of the screen and a fixture with a host
 * that answers like a phone. The helpers read the running scene anew at each call and keep
 * nothing, so their answers hold only until the next frame. The virtual machine outlives the
 * single test, while SetUp() sets its options again for each.
 */
#pragma once

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string>

#include "engine/base/Random.h"
#include "framework/date/TDDateOnline.h"
#include "host/VirtualMachine.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/NodeUtil.h"

// --- Chance ---

inline int below(int count) {
    return static_cast<int>(engine::Random::shared().below(static_cast<uint32_t>(count)));
}
inline bool oneIn(int count) { return below(count) == 0; }

// --- What a player sees ---

inline std::string nameOf(const engine::Node* node) {
    if (!node) return "nothing";
    // The ID is part of the name, so each guide counts as a window of its own.
    if (const auto* const guide = dynamic_cast<const MergeGuideLayer*>(node))
        return "guide " + std::to_string(guide->getGuideData()->getGuideID());
    int status = 0;
    // The demangler allocates its result with malloc, so it must be released with free. typeid of
    // the object gives its real class, not Node.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, &status), std::free);
    return name.get();
}

// Null while scenes change.
inline MainLayerBoard* mainScreen() {
    engine::Scene* const scene = engine::Director::shared().getRunningScene();
    return scene ? dynamic_cast<MainLayerBoard*>(scene->getChildByTag(kSceneLayerTag)) : nullptr;
}
inline MergeGameLayer* kitchen() { return dynamic_cast<MergeGameLayer*>(mainScreen()); }

inline engine::Vector<engine::MenuItem*> buttonsOn(engine::Node* node) {
    const engine::Rect screen(engine::Vec2{}, engine::Director::shared().getWinSize());
    engine::Vector<engine::MenuItem*> buttons;
    // A button counts only if its own position lies on the screen; one that merely reaches in from
    // outside is left out.
    for (engine::MenuItem* const button : find<engine::MenuItem>(node))
        if (button->isVisibleWithAncestors() && screen.contains(NodeUtil::convertToWorldSpace(button)))
            buttons.append(button);
    return buttons;
}

// The started game with stores, advertisers and a time server that answer as the phone's do.
class PhoneFixture : public GameFixture {
protected:
    static void SetUpTestSuite() {
        // Static, so a second suite built on this fixture reuses the running machine and does not
        // start another.
        static const bool started = host::VirtualMachine::start();
        ASSERT_TRUE(started);
        host::VirtualMachine::setOption("data", VELMORRAND_HOST_DATA);
        static const std::string server = host::VirtualMachine::startTimeServer();
        timeServer = server;
    }
    void SetUp() override {
        GameFixture::SetUp();
        isDrawn = false;
        tandrel2d::TDDateOnline::setServerAddresses({timeServer});
        // Comes after GameFixture::SetUp(), so the host writes to the folder of the current test.
        host::VirtualMachine::setOption("writable", folder.path());
        host::VirtualMachine::setOption("run", "1");
        host::VirtualMachine::setOption("shop", "success");
        host::VirtualMachine::setOption("video", "completed");
        host::VirtualMachine::setOption("network", "on");
    }

private:
    static inline std::string timeServer;
};
