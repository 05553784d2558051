/*
 * Loads pictures and textures in the background and checks that the requests still bound get one
 * answer each, null on failure. Requests are queued first, then frames run by hand deliver the
 * answers, which the callbacks note in widths. What cannot be found is answered at once, without a
 * frame.
 */
#include <vector>

#include "engine/base/Clock.h"
#include "engine/scene/Director.h"
#include "framework/sprite/SheetFixture.h"
#include "framework/sprite/TDImageHelper.h"
#include "framework/sprite/TDTextureHelper.h"

using namespace tandrel2d;

namespace {

class Loading : public SheetFixture {
protected:
    // The base class goes first because it moves the asset root to the folder, where the bare
    // names are looked up.
    void SetUp() override {
        SheetFixture::SetUp();
        engine::Clock::shared().driveByHand();  // frames wait for what is under way
        writePicture("page.png", 12, 34);
        // It exists, so it passes the lookup and fails only when it is decoded.
        files.write(folder.path() + "bad.png", "no picture");
    }
    static void frames(int count) {
        for (int i = 0; i < count; ++i) engine::Director::shared().frame(1 / 60.0f);
    }

    // Only their addresses matter: they tell the owners of requests apart.
    engine::Ref first, second;
    std::vector<int> widths;  // as they were answered, 0 for null
};

}  // namespace

TEST_F(Loading, PicturesComeFromTheWorker) {
    auto* helper = TDImageHelper::sharedInstance();
    const engine::Image* shared = nullptr;
    // Keeps the first image it gets, so that later answers for the picture must bring the same
    // object and not a second copy.
    const auto note = [&](engine::Image* image) {
        widths.push_back(image ? image->getWidth() : 0);
        EXPECT_TRUE(!image || !shared || shared == image);
        if (image) shared = image;
    };
    helper->loadImageAsync("", &first, note);
    helper->loadImageAsync("missing.png", &first, note);
    EXPECT_EQ(widths, (std::vector{0, 0}));

    widths.clear();
    helper->loadImageAsync("page.png", &first, note);
    helper->loadImageAsync("page.png", &first, note);  // waits already
    helper->loadImageAsync("page.png", &second, note);
    helper->loadImageAsync("page.png", nullptr, note);
    // Of four requests the repeated one and this one drop out. The first owner and the request
    // without an owner remain, hence two answers.
    helper->unbindLoadImageAsync("page.png", &second);
    EXPECT_TRUE(widths.empty());
    frames(3);
    EXPECT_EQ(widths, (std::vector{12, 12}));

    widths.clear();
    helper->loadImageAsync("bad.png", &first, note);
    frames(3);
    EXPECT_EQ(widths, std::vector{0});
}

TEST_F(Loading, EveryTextureRequestIsAnswered) {
    auto* helper = TDTextureHelper::sharedInstance();
    const auto note = [&](engine::Texture* texture) {
        widths.push_back(texture ? texture->getPixelsWide() : 0);
    };
    helper->loadTextureAsync("page.png", &first, note);
    helper->loadTextureAsync("page.png", &second, note);
    helper->loadTextureAsync("bad.png", &first, note);
    frames(3);
    // The order of answers between different pictures is left open, so they are sorted before
    // comparing.
    std::ranges::sort(widths);
    EXPECT_EQ(widths, (std::vector{0, 12, 12}));
    EXPECT_EQ(helper->loadTexture("page.png")->getPixelsHigh(), 34);
    EXPECT_EQ(helper->loadTexture("missing.png"), nullptr);
}
