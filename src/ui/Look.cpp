/*
 * Small helpers with which screens are put together: they make pictures and labels from design
 * units, lay a look over a text, let a hint float and wrap the call-backs of buttons. Missing
 * pictures are logged, and the node is made all the same, so that callers can go on with the
 * result.
 */
#include "ui/Look.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"
#include "platform/SoundManager.h"
#include "ui/NodeUtil.h"
#include "ui/PackedColor.h"
#include "ui/PricePause.h"

using namespace engine;

// --- Pictures ---

SpriteExt* frame(const std::string& name) {
    if (!FrameCache::shared().find(name)) logOnce("Missing frame: " + name);
    return SpriteExt::createWithSpriteFrameName(name);
}

Scale9SpriteExt* stretched(const std::string& name, Size size) {
    if (!FrameCache::shared().find(name)) logOnce("Missing frame: " + name);
    return Scale9SpriteExt::createStretched(name, design(size));
}

Node* picture(const std::string& file, Size size) {
    // What is drawn for every class of screens has its size already; the rest grows with the screen.
    const Files& files = Files::shared();
    const bool grows = !files.fullPath(file).starts_with(files.searchFolders().front());
    Node* const node = size == Size::zero ? NodeUtil::createBackgroundNode(file, grows)
                                          : NodeUtil::createBackgroundNode(file, design(size), grows);
    // Asked only after the node was made, since that is what loads the picture; before it, a first
    // use would be logged as missing.
    if (!TextureCache::shared().find(file)) logOnce("Missing picture: " + file);
    return node;
}

Node* group(Size size) {
    Node* const node = Node::create();
    node->setContentSize(design(size));
    return node;
}

void mark(Ptr<SpriteExt>& slot, bool isShown, Node* parent, const std::string& name, Vec2 corner,
          Vec2 offset) {
    // Name, corner and offset count only when the sprite is first made. Later calls just switch
    // the one in the slot, and hiding one that was never shown creates nothing.
    if (isShown && !slot) slot = put(parent, frame(name), corner, offset);
    if (slot) slot->setVisible(isShown);
}

// --- Texts ---

LocalizedLabel* label(const std::string& text, const TextLook& look, Size fit) {
    // The 0 sets no line width; the fit below decides about the width instead.
    LocalizedLabel* label = LocalizedLabel::create(text, look.size, 0);
    applyLook(label, look);
    label->setPerfectDimension(design(fit));
    return label;
}

LocalizedLabel* tapHint() { return label(text("GameLayer.TapToSkip"), style::tapHint, {625}); }

void applyLook(LabelExt* label, const TextLook& look) {
    label->setLabelColor(look.color);
    if (look.outline) label->setLabelOutline(look.outline, look.outlineWidth);
    if (look.shadow)
        label->setLabelShadow(look.shadow, look.shadowOffset.x, look.shadowOffset.y, look.shadowBlur);
    // The upper colour switches the gradient on; a lower one alone has no effect.
    if (look.gradientTop)
        label->enableVerticalGradient(exColor4B(look.gradientTop), exColor4B(look.gradientBottom));
}

void floatAway(Node* node, Vec2 from, const Floating& way) {
    // Stops everything that runs on the node, not just an earlier float, so that two of them never
    // pull at its place and opacity.
    node->stopAllActions();
    node->setVisible(true);
    node->setOpacity(0);
    node->setPosition(node->getParent()->getContentSize().corner() / 2 + design(from));
    node->runAction(Sequence::create(
        Together::create(Ease::create(MoveBy::create(way.riseTime, {0, design(way.rise)}), ease::sineOut),
                         FadeTo::in(way.fadeIn)),
        Delay::create(way.hold), Ease::create(FadeTo::out(way.fadeOut), ease::sineIn), Show::hide()));
}

// --- Buttons ---

MenuItem::Callback onClick(std::function<void()> call) {
    // The function is moved into the call-back, which owns it from then on; what it captures must
    // live as long as the button can be clicked.
    return [call = std::move(call)](Ref*) {
        SoundManager::playEffect(kSoundButtonClick, false);
        call();
    };
}

MenuItem::Callback onPrice(std::function<void()> call) {
    // The check sits inside onClick, so the sound is heard even when the tap is then ignored.
    return onClick([call = std::move(call)] {
        if (PricePause::hears()) call();
    });
}
