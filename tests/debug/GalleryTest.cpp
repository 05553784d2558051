#include "debug/Gallery.h"

#include "framework/LogLines.h"
#include "support/GameFixture.h"
#include "ui/AlertBoard.h"

using namespace engine;

namespace {

using GalleryTest = GameFixture;

TEST_F(GalleryTest, EverythingOpensWithAllItsArtAndCloses) {
    LogLines log;
    for (const GalleryEntry& entry : Gallery::entries()) {
        SCOPED_TRACE(entry.name);
        log.take();
        Node* const layer = Layer::create();
        show(layer);
        Node* const shown = Gallery::show(entry, layer);
        ASSERT_TRUE(shown);
        wait(2.5f);
        for (const std::string& line : log.take()) EXPECT_FALSE(line.starts_with("Missing")) << line;
        auto* const alert = dynamic_cast<AlertBoard*>(shown);
        if (!alert) continue;
        EXPECT_TRUE(alert->isEnabled());
        alert->dismissAlert();
        EXPECT_TRUE(until([&] { return layer->getChildrenCount() == 0; }, 1.5f));
    }
}

}  // namespace
