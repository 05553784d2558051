#include "ui/AlertBoard.h"

#include <algorithm>

#include "common/EventManager.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "framework/event/TDEventCenter.h"
#include "framework/view/Tell.h"
#include "ui/AlertMenuItem.h"
#include "ui/Look.h"
#include "ui/PurchaseAlert.h"
#include "ui/ResourceManager.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kShadowFade = 0.3f;
constexpr float kShadowSize = 1.5f;  // of the window, for those that stand beside the middle
constexpr float kAnswerX = 340;

Size windowSize() { return Director::shared().getWinSize(); }

}  // namespace

AlertLook card(Size size, Vec2 closeAt) {
    return {.background = "Common/AlertBg_1.webp",
            .size = size,
            .close = "Common/button_close_7.png",
            .closeAt = closeAt};
}

AlertBoard::AlertBoard(AlertLook look, Animation animation) : look_(std::move(look)), animation_(animation) {}

AlertBoard::~AlertBoard() {
    for (const std::string& file : pictures_) ResourceManager::removeTextureForKey(file);
    for (const int fileID : skeletons_) UISpineLoader::sharedInstance()->unload(fileID);
}

// --- Building ---

bool AlertBoard::initAlert() {
    if (!init()) return false;
    load();
    setBackgroundNode(createBackgroundNode());
    if (layerContainer_) layerContainer_->setScale(alertContainerScale());
    return build();
}

void AlertBoard::load() {
    spriteFrameLoader_.load("Common/Common", kTextureWebp);
    for (const std::string& sheet : look_.sheets) spriteFrameLoader_.load(sheet, kTextureWebp);
}

Node* AlertBoard::createBackgroundNode() {
    if (!look_.background.empty()) return picture(look_.background, look_.size);
    return look_.size == Size::zero ? nullptr : group(look_.size);
}

Node* AlertBoard::picture(const std::string& file, Size size) {
    const bool isShared = file.starts_with("Common/");
    if (!isShared) pictures_.push_back(file);
    return ::picture(file, size);
}

UISpineAnimation* AlertBoard::skeleton(int fileID) {
    // What the screen below has loaded stays its own.
    if (!UISpineLoader::sharedInstance()->isLoaded(fileID)) skeletons_.push_back(fileID);
    return UISpineLoader::sharedInstance()->getAnimation(fileID);
}

float AlertBoard::alertContainerScale() {
    const float height = design(look_.perfectHeight);
    return look_.scale * std::min(windowSize().height / height, 1.0f);
}

bool AlertBoard::createView() {
    if (getLayerCreated()) return true;
    listenToTouches(true, true);
    if (!LayerBoard::createView()) return false;
    createShadowLayer();
    createCloseButton();
    return true;
}

void AlertBoard::createShadowLayer() {
    if (look_.shadow == 0) return;
    shadowLayer_ = ColorLayer::create({0, 0, 0, look_.shadow}, windowSize() * kShadowSize);
    shadowLayer_->ignoreAnchorForPosition(false);
    shadowLayer_->setAnchorPoint(anchor::middle);
    shadowLayer_->setPosition(getContentSize().corner() / 2);
    addChildInLayer(shadowLayer_, -1, 0);
}

void AlertBoard::createCloseButton() {
    if (look_.close.empty()) return;
    MenuItemSpriteExt* const button = MenuItemSpriteExt::create(
        frame(look_.close), [this](Ref* sender) { closeMenuItemAction(sender); }, design(look_.closeBox));
    closeMenuItem_ = put(menu_, button, anchor::bottomLeft, look_.closeAt);
}

void AlertBoard::updateTitleLabel(const std::string& text, bool recreate) {
    if (titleLabel_ && !recreate) return titleLabel_->setString(text);
    if (titleLabel_) titleLabel_->removeFromParent();
    titleLabel_ = put(this, label(text, style::cardTitle, {950}), anchor::top,
                      {0, ByLanguage(-120, {{kLanguageHindi, -140}})});
}

// --- Answers ---

MenuItem::Callback AlertBoard::answering(const Answer& answer) {
    return onClick(answer.call ? answer.call : [this] { dismissAlert(); });
}

void AlertBoard::addAnswers(const Answer& red, const Answer& green, float y) {
    AlertMenuItem* const left = NegativeAlertMenuItem::createWithTitle(red.title, answering(red));
    AlertMenuItem* const right = PositiveAlertMenuItem::createWithTitle(green.title, answering(green));
    put(menu_, left, anchor::bottom, {-kAnswerX, y})->setRepeatBonuceAction(false);
    put(menu_, right, anchor::bottom, {kAnswerX, y})->setRepeatBonuceAction(false);
}

PositiveAlertMenuItem* AlertBoard::addAnswer(const Answer& green, float y) {
    PositiveAlertMenuItem* const button =
        PositiveAlertMenuItem::createWithTitle(green.title, answering(green));
    put(menu_, button, anchor::bottom, {0, y})->setRepeatBonuceAction(false);
    return button;
}

// --- Children ---

bool AlertBoard::standsInContainer(const Node* child) const {
    return layerContainer_ && !dynamic_cast<const AlertBoard*>(child);
}

void AlertBoard::addChild(Node* child) {
    standsInContainer(child) ? layerContainer_->addChild(child) : addChildInLayer(child);
}

void AlertBoard::addChild(Node* child, int zOrder) {
    standsInContainer(child) ? layerContainer_->addChild(child, zOrder) : addChildInLayer(child, zOrder);
}

void AlertBoard::addChild(Node* child, int zOrder, int tag) {
    standsInContainer(child) ? layerContainer_->addChild(child, zOrder, tag)
                             : addChildInLayer(child, zOrder, tag);
}

void AlertBoard::addChild(Node* child, int zOrder, std::string_view name) {
    standsInContainer(child) ? layerContainer_->addChild(child, zOrder, name)
                             : LayerBoard::addChild(child, zOrder, name);
}

// --- Input ---

void AlertBoard::onEnter() {
    LayerBoard::onEnter();
    if (auto* const below = dynamic_cast<LayerBoard*>(getParent())) belowHold_ = below->hold();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedLanguage, this,
                                                 [this](TDEvent* event) { listenUpdatedLanguage(event); });
}

void AlertBoard::onExit() {
    belowHold_ = nullptr;
    TDEventCenter::sharedInstance()->removeListener(this);
    LayerBoard::onExit();
}

// Its own listener takes every finger, so that none reaches what lies behind.
bool AlertBoard::letsTouch(const Node& control) const { return &control == this || !isHeld(); }

bool AlertBoard::onTouchBegan(Touch*, Event*) {
    if (awayHold_ && !didDismiss_) Layer::dropTouches();  // it still comes: this finger moves nothing
    return isVisibleWithAncestors();
}

void AlertBoard::onKeyBackClicked() {
    if (keyBackEnabled_) dismissAlert();
}

void AlertBoard::closeMenuItemAction(Ref*) {
    playEffect(kSoundButtonClick);
    dismissAlert();
}

void AlertBoard::onDiamondStorePurchaseCompleted(IAPTransaction* transaction) {
    if (transaction) open(PurchaseSuccessLayer::createIAPTransaction(transaction));
}

// --- Shadow ---

void AlertBoard::hiddenShadowLayer() {
    if (const Ptr<ColorLayer> shadow = std::exchange(shadowLayer_, nullptr)) shadow->removeFromParent();
}

void AlertBoard::showShadowLayer(bool animated) {
    if (!shadowLayer_) return;
    shadowLayer_->stopAllActions();
    shadowLayer_->setOpacity(animated ? 0 : look_.shadow);
    if (animated) shadowLayer_->runAction(FadeTo::create(kShadowFade, look_.shadow));
}

void AlertBoard::dismissShadowLayer(bool animated) {
    if (!shadowLayer_) return;
    shadowLayer_->stopAllActions();
    if (animated) shadowLayer_->runAction(FadeTo::out(kShadowFade));
    else shadowLayer_->setOpacity(0);
}

// --- Coming and going ---

void AlertBoard::showInNode(Node* node, Animation animation) {
    animation_ = animation;
    showInNode(node, true);
}

void AlertBoard::showInNode(Node* node, bool animated) {
    if (!node || didShow_) return;
    didShow_ = true;
    Director::shared().events().answerTaps();  // who taps on still means what it covers
    const Ptr<AlertBoard> held = this;
    ignoreAnchorForPosition(false);
    setAnchorPoint(anchor::middle);
    setPosition(node->convertToNodeSpace(windowSize().corner() / 2) + design(look_.offset));
    node->addChild(this, alertZorder(), alertTag());
    tell(willShowCallback, this);
    if (const SoundEffect sound = showSoundEffect()) playEffect(sound);
    showShadowLayer(animated);
    animated ? runShowAlertAction(animation_) : showActionDone();
}

void AlertBoard::showActionDone() {
    if (didDismiss_) return;
    const Ptr<AlertBoard> held = this;
    tell(didShowCallback, this);
    answer();
}

void AlertBoard::answer() {
    if (!didDismiss_) awayHold_ = nullptr;
}

void AlertBoard::dismiss(Animation animation) {
    animation_ = animation;
    dismiss(true);
}

void AlertBoard::dismiss(bool animated) {
    if (didDismiss_) return;
    didDismiss_ = true;
    Director::shared().events().answerTaps();  // who taps on still means this window
    const Ptr<AlertBoard> held = this;
    awayHold_ = hold();
    tell(willDismissCallback, this);
    dismissShadowLayer(animated);
    animated ? runDismissAlertAction(animation_, true) : dismissActionDone();
}

void AlertBoard::dismissActionDone() {
    const Ptr<AlertBoard> held = this;
    tell(didDismissCallback, this);
    removeFromParent();
}

// --- Windows on windows ---

void AlertBoard::pushAlert(AlertBoard* alert) {
    if (!alert || didDismiss_) return;
    alert->hiddenShadowLayer();
    alert->showInNode(this, FromRight);
    alert->isFromPush_ = true;
    runDismissAlertAction(FromLeft, false);
}

void AlertBoard::popAlert() {
    auto* const below = dynamic_cast<AlertBoard*>(getParent());
    if (!below) return;
    if (!below->didDismiss_) {
        below->awayHold_ = below->hold();
        below->runShowAlertAction(FromLeft);
    }
    dismiss(FromRight);
}

bool AlertBoard::open(AlertBoard* alert, std::function<void()> closed) {
    if (!alert || didDismiss_) {
        if (closed) closed();
        return false;
    }
    alert->collectRewardCallback = collectRewardCallback;
    if (closed) {
        alert->didDismissCallback = [this, closed, then = alert->didDismissCallback](AlertBoard* gone) {
            if (then) then(gone);
            runAction(Call::create(holdUntil([closed, held = Ptr<AlertBoard>(gone)] { closed(); })));
        };
    }
    alert->showInNode(this, true);
    return true;
}
