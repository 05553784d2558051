/*
 * Builds the cover in one of two views, chosen once in init: a page with logo and changing tips,
 * or a background with a sign and one word on it. Both fill the same members, so fading, resizing
 * and the destructor need only isStartup_ to tell them apart. The view is laid out against the
 * window size at init and doesn't follow a later change. The tips start to change with show() and
 * stop with dismiss().
 */
#include "ui/LoadingLayer.h"

#include "engine/action/IntervalActions.h"
#include "engine/base/Random.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"
#include "framework/resolution/TDResolutionManager.h"
#include "ui/ResourceManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

struct Pictures {
    const char* background;
    const char* front;
};
constexpr Pictures kStartup{"StartupLayer/Background.webp", "StartupLayer/Logo.png"};
constexpr const char* kTipGround = "Common/tapToContinue_bg.webp";
constexpr Pictures kLoading{"LoadingLayer/LoadingLayerBg.webp", "LoadingLayer/Sign.webp"};

// The texts are numbered from 1, so the keys run from Startup.Tip1 to Startup.Tip12.
constexpr int kTips = 12;
constexpr float kFirstTip = 1.2f, kNextTip = 0.6f;  // seconds that a tip is shown
constexpr float kFadeOut = 0.4f;

// Design units of the start.
constexpr Size kPage{1620, 2880};
constexpr float kBackgroundWidth = 2160, kLogoWidth = 1124, kLogoY = 190, kTipY = 300, kTipWidth = 1380,
                kTipMiddle = 50;
constexpr Size kTipGroundSize{2600, 170};
constexpr TextLook kTip{.outline = 0x000000ff};

constexpr TextLook kWord{.size = 100, .shadow = 0x295dacff};
constexpr float kWordWidth = 350, kWordRotation = -5;
constexpr Vec2 kWordAt{0.5f, 0.4f};  // of the sign

// Without alpha: it is large, and nothing lies behind it.
SpriteExt* createOpaque(const char* file) {
    // The format is a default shared with every texture made later, so it is put back as soon as
    // this one exists.
    const TextureFormat before = Texture::getDefaultFormat();
    Texture::setDefaultFormat(TextureFormat::Rgb888);
    SpriteExt* const sprite = SpriteExt::create(file);
    Texture::setDefaultFormat(before);
    return sprite;
}

// A picture without a size gives 1 instead of a division by zero.
float ratio(float length, float own) { return own > 0 ? length / own : 1; }

// The scale at which a picture leaves nothing of an area free.
float covering(Size area, Size own) {
    // The larger ratio wins: an area of 1080 x 1920 over a picture of 1000 x 2000 gives 1.08 and
    // 0.96, so 1.08; the height then sticks out.
    return std::max(ratio(area.width, own.width), ratio(area.height, own.height));
}

}  // namespace

bool LoadingLayer::init(bool isStartup) {
    isStartup_ = isStartup;
    setContentSize(Director::shared().getWinSize());
    isStartup ? createStartupView() : createSign();
    return true;
}

LoadingLayer::~LoadingLayer() {
    // Must name the same pictures that init loaded, so isStartup_ may not change after it.
    const Pictures& pictures = isStartup_ ? kStartup : kLoading;
    ResourceManager::removeTextureForKey(pictures.background);
    ResourceManager::removeTextureForKey(pictures.front);
    if (isStartup_) ResourceManager::removeTextureForKey(kTipGround);
}

void LoadingLayer::createStartupView() {
    const Size size = getContentSize();
    // The smaller ratio keeps the whole page on the screen: 1080 x 2400 gives 0.667 by width and
    // 0.833 by height, so 0.667.
    const float unit = std::min(size.height / kPage.height, size.width / kPage.width);
    // Hangs a sprite by its upper edge, y page units below the top; its height follows from the
    // width.
    const auto hang = [&](SpriteExt* sprite, float width, float y) {
        put(this, sprite, anchor::top)->setAnchorPoint(anchor::top);
        sprite->setPositionY(size.height - y * unit);
        sprite->setScale(ratio(width * unit, sprite->getContentSize().width));
        return sprite;
    };
    background_ = hang(createOpaque(kStartup.background), kBackgroundWidth, 0);
    // The wanted width may leave a strip free on some screens; then the covering scale takes over.
    background_->setScale(std::max(background_->getScale(), covering(size, background_->getContentSize())));
    sign_ = hang(SpriteExt::create(kStartup.front), kLogoWidth, kLogoY);

    const float tipY = TDResolutionManager::getSafeBottomEdge() + kTipY * unit;
    SpriteExt* const ground = put(this, SpriteExt::create(kTipGround), anchor::bottom);
    ground->setPositionY(tipY + kTipMiddle * unit);
    ground->setScaleX(ratio(kTipGroundSize.width * unit, ground->getContentSize().width));
    ground->setScaleY(ratio(kTipGroundSize.height * unit, ground->getContentSize().height));
    label_ = put(this, label("", kTip), anchor::bottom);
    label_->setAnchorPoint(anchor::bottom);
    label_->setPositionY(tipY);
    // This is 1 where the width sets the unit. On 1500 x 2000 the height does: the unit is 0.694
    // and the tip shrinks to 0.75 along with the page.
    label_->setOriginalScale(unit * kPage.width / size.width);
    label_->setPerfectWidth(kTipWidth * unit);
    // Starts at a random tip and goes on in order; the call below fills the empty label at once.
    nextTip_ = Random::shared().between(0, kTips - 1);
    updateStartupTip(0);
}

void LoadingLayer::createSign() {
    background_ = put(this, createOpaque(kLoading.background), anchor::middle);
    const float scale = ratio(getContentSize().width, background_->getContentSize().width);
    background_->setScale(scale);
    sign_ = put(background_.get(), SpriteExt::create(kLoading.front), anchor::middle);

    label_ = put(sign_.get(), label(text("Common.open"), kWord), kWordAt);
    // The label hangs below the scaled background, so its scale and its width are divided by that
    // scale to come out unchanged on the screen.
    label_->setOriginalScale(1 / scale);
    label_->setPerfectWidth(design(kWordWidth) / scale);
    label_->setRotation(kWordRotation);
    prepareVerticalTransition(0);  // no scene may be seen above or below
}

void LoadingLayer::show() {
    setVisible(true);
    if (isStartup_) schedule(&LoadingLayer::updateStartupTip, kNextTip, Scheduler::forever, kFirstTip);
}

void LoadingLayer::updateStartupTip(float) {
    label_->setString(text("Startup.Tip" + std::to_string(nextTip_ + 1)));
    nextTip_ = (nextTip_ + 1) % kTips;
}

void LoadingLayer::dismiss() {
    unschedule(&LoadingLayer::updateStartupTip);
    runAction(FadeTo::out(kFadeOut));
}

float LoadingLayer::prepareVerticalTransition(float margin) {
    const Size size = getContentSize(), own = background_->getContentSize();
    // With a screen and a picture of 1080 x 1920 and a margin of 28.8 the area is 1977.6 high: the
    // scale is 1.03, the sign gets 1 / 1.03, and 1977.6 is returned.
    const float scale = covering({size.width, size.height + 2 * margin}, own);
    background_->setScale(scale);
    sign_->setScale(ratio(size.width, own.width) / scale);  // as large as before
    return own.height > 0 ? scale * own.height : size.height;
}
