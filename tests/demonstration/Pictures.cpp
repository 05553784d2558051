#include <cmath>
#include <numbers>

#include "demonstration/Cards.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "engine/action/SpriteActions.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/ProgressTimer.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "framework/view/TDClipLayer.h"

using namespace engine;
using cards::show;

namespace {

constexpr float kTau = 2 * std::numbers::pi_v<float>;
constexpr const char* kDish = "MergeItem/2006/1.png";
constexpr const char* kScenery = "MergeLayer/RestaurantBg/Bg_1.webp";

Sprite* dish(float scale = 0.75f, const char* name = kDish) {
    Sprite* const sprite = Sprite::createWithSpriteFrameName(name);
    if (sprite) sprite->setScale(scale);
    return sprite;
}

// Points on a circle around (radius, radius); every second one is drawn in when `inner` is smaller.
std::vector<Vec2> star(float radius, float inner, int corners) {
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) {
        const float angle = kTau * static_cast<float>(i) / static_cast<float>(corners);
        const float reach = i % 2 ? inner : radius;
        points.push_back({radius + reach * std::sin(angle), radius + reach * std::cos(angle)});
    }
    return points;
}

// A round piece of a large picture.
Sprite* roundPiece() {
    constexpr int kCorners = 32;
    Texture* const texture = TextureCache::shared().load(kScenery);
    if (!texture) return nullptr;
    const Size size = texture->getContentSize();
    const float radius = size.width / 8;
    SpritePolygon piece{
        texture, {size.width / 6 - radius, size.height / 2 - radius, 2 * radius, 2 * radius}, {}, {}};
    piece.corners = star(radius, radius, kCorners);
    for (uint16_t i = 1; i + 1 < kCorners; ++i)
        piece.triangles.insert(piece.triangles.end(), {0, i, static_cast<uint16_t>(i + 1)});
    Sprite* const sprite = Sprite::create(piece);
    if (sprite) sprite->setScale(44 / (2 * radius));
    return sprite;
}

Sprite* changingDish() {
    Vector<SpriteFrame*> frames;
    for (const char* name : {"MergeItem/2001/1.png", "MergeItem/2005/1.png", "MergeItem/2007/1.png"})
        if (SpriteFrame* const frame = FrameCache::shared().find(name)) frames.append(frame);
    Sprite* const sprite = dish();
    if (sprite && !frames.empty()) sprite->runAction(Repeat::create(FrameAnimation::create(frames, 0.7f)));
    return sprite;
}

ProgressTimer* timer(const char* name, ProgressTimer::Type type, float percentage) {
    ProgressTimer* const timer = ProgressTimer::create(Sprite::createWithSpriteFrameName(name));
    if (!timer) return nullptr;
    timer->setType(type);
    timer->setPercentage(percentage);
    return timer;
}

DrawNode* shapes() {
    DrawNode* const shapes = DrawNode::create(2);
    shapes->drawPolygon(star(20, 9, 10), {255, 170, 30});
    shapes->drawRect({46, 4, 26, 18}, {90, 180, 60});
    shapes->drawLine({42, 28}, {76, 38}, {200, 60, 40});
    shapes->setContentSize({78, 40});
    shapes->setAnchorPoint({0.5f, 0.5f});
    return shapes;
}

// What the clips cut: a picture that is larger than what may be seen of it.
Node* scenery(Size size) {
    Sprite* const picture = Sprite::create(kScenery);
    if (!picture) return nullptr;
    picture->setScale(std::max(size.width / picture->getContentSize().width,
                               size.height / picture->getContentSize().height));
    return picture;
}

Node* scissored(Size size, Node* content) {
    tandrel2d::TDClipLayer* const clip = tandrel2d::TDClipLayer::create(size);
    clip->ignoreAnchorForPosition(false);
    clip->addChild(ColorLayer::create({255, 225, 150}, size));
    show(*clip, content, size.corner() / 2);
    return clip;
}

// Cuts a picture to two overlapping stars, or two round holes into it.
Node* stencilled(Size size, bool inverted) {
    const std::vector<Vec2> shape = inverted ? star(17, 17, 32) : star(22, 10, 10);
    DrawNode* const stencil = DrawNode::create();
    for (const float x : {-12.0f, 12.0f}) {
        std::vector<Vec2> corners = shape;
        for (Vec2& corner : corners) corner += Vec2{x, 0} - Vec2{shape[0].x, shape[0].x};
        stencil->drawPolygon(corners, {});
    }
    ClipNode* const clip = ClipNode::create(stencil);
    clip->setInverted(inverted);
    if (Node* const picture = scenery(size)) clip->addChild(picture);
    return clip;
}

// A small scene of its own, drawn once into a texture.
Node* photograph(Size size) {
    RenderTexture* const paper = RenderTexture::create(size);
    if (!paper) return nullptr;
    const Ptr<Node> scene = Node::create();
    if (Node* const picture = scenery(size)) show(*scene, picture, size.corner() / 2);
    if (Node* const food = dish(0.6f)) show(*scene, food, {size.width / 2, 22});
    Label* const text = Label::createWithTTF("Snap!", cards::kFont, 14);
    text->enableOutline({120, 40, 0}, 1.5f);
    show(*scene, text, {size.width / 2, size.height - 12});
    paper->begin({1, 1, 1, 1});
    scene->visit(Director::shared().renderer(), {}, 0);
    paper->end();
    paper->setAnchorPoint({0.5f, 0.5f});
    paper->setRotation(-5);
    return paper;
}

}  // namespace

void addSprites(Node& card) {
    struct Exhibit {
        const char* name;
        Sprite* sprite;
    };
    Sprite* const flipped = dish();
    flipped->setFlippedX(true);
    Sprite* const turned = dish();
    turned->setRotation(30);
    Sprite* const mirrored = dish();
    mirrored->setScaleY(-0.75f);
    Sprite* const tinted = dish();
    tinted->setColor({120, 200, 255});
    Sprite* const faded = dish();
    faded->setOpacity(110);
    Sprite* const grey = dish();
    grey->setProgram(Program::grey());
    const Exhibit exhibits[] = {
        {"plain", dish()},      {"flipped", flipped},      {"turned", turned},
        {"mirrored", mirrored}, {"tinted", tinted},        {"faded", faded},
        {"grey", grey},         {"polygon", roundPiece()}, {"frames", changingDish()}};
    float x = 30;
    for (const auto& [name, sprite] : exhibits) {
        show(card, sprite, {x, 40}, name);
        x += 50.5f;
    }
}

void addNineSlices(Node& card) {
    constexpr float kScale = 0.5f;
    struct Piece {
        const char* frame;
        Size size;
        Vec2 place;
    };
    const Piece pieces[] = {
        {"Common/buttonGreen_L_1.png", {96, 72}, {34, 56}},
        {"Common/buttonBlue_L_1.png", {190, 72}, {114, 56}},
        {"Common/buttonGreen_L_1.png", {34, 72}, {178, 56}},
        {"Common/buttonBlue_L_1.png", {10, 72}, {194, 56}},
        {"MergeGameLayer/Order/bg.png", {40, 130}, {213, 44}},
        {"Common/timerBg.png", {210, 33}, {64, 22}},
        {"Common/timerBg.png", {120, 56}, {158, 22}},
    };
    for (const auto& [frame, size, place] : pieces) {
        NineSlice* const picture = NineSlice::createWithSpriteFrameName(frame);
        if (!picture) continue;
        picture->setPreferredSize(size);
        picture->setScale(kScale);
        show(card, picture, place);
    }
}

void addTimersAndShapes(Node& card) {
    show(card, Sprite::createWithSpriteFrameName("MergeGameLayer/ItemInfo/cookProgressBg.png"), {84, 66});
    ProgressTimer* const bar = timer("MergeGameLayer/ItemInfo/cookProgress.png", ProgressTimer::Type::Bar, 0);
    bar->setMidpoint({0, 0});
    bar->setBarChangeRate({1, 0});
    bar->runAction(Repeat::create(Sequence::create(ProgressTo::create(3, 100), ProgressTo::create(1, 0))));
    show(card, bar, {84, 66});

    show(card, timer(kDish, ProgressTimer::Type::Radial, 70), {32, 30});
    ProgressTimer* const clock = timer("Common/icon_accelerate.png", ProgressTimer::Type::Radial, 100);
    clock->setReverseDirection(true);
    clock->runAction(Repeat::create(Sequence::create(ProgressTo::create(4, 0), ProgressTo::create(0, 100))));
    show(card, clock, {86, 30});
    ProgressTimer* const filling = timer("Common/icon_diamond.png", ProgressTimer::Type::Bar, 60);
    filling->setMidpoint({0, 0});
    filling->setBarChangeRate({0, 1});
    show(card, filling, {130, 30});

    show(card, shapes(), {188, 50});
    for (const int i : {0, 1, 2}) {
        ColorLayer* const square = ColorLayer::create(
            Color4(Color3{uint8_t(240 - 90 * i), uint8_t(80 + 60 * i), 90}, 170), {22, 22});
        square->ignoreAnchorForPosition(false);
        show(card, square, {176 + 12.0f * static_cast<float>(i), 17});
    }
}

void addClips(Node& card) {
    const Size size{78, 58};
    Sprite* const turning = dish(1.4f);
    turning->runAction(Repeat::create(RotateBy::create(6, 360)));
    show(card, scissored(size, turning), {60, 48}, "scissor");
    show(card, stencilled(size, false), {174, 48}, "stencil");
    show(card, scissored(size, stencilled(size, true)), {290, 48}, "inverted stencil");
    show(card, photograph(size), {404, 48}, "render texture");
}
